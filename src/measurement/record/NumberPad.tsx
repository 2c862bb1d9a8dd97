import { useEffect } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { AppTheme } from '@/framework/AppTheme';
import { useColumnSize } from '@/framework/column';
import { Toast } from '@/framework/Toast';
import { toNumberText } from '@/ui/inputs/toNumberText';

const DELETE = '⌫';
const SIGN = '±';
const KEYS = ['1', '2', '3', '4', '5', '6', '7', '8', '9', SIGN, '0', '.'];
const LABELS: Record<string, string | undefined> = { [DELETE]: '删除一位', [SIGN]: '正负号', '.': '小数点' };

/** As much as a field shows at once; a thumb resting on a key must not write beyond its edge. */
const LONGEST = 10;

export interface Entry {
  text: string;
  /** The end of the text that the next digit replaces. */
  old: string;
}

/** What a key makes of the text in a field. A sign that was set before the first digit stays in front of it. */
export const pressKey = ({ text, old }: Entry, key: string): Entry => {
  if (key === DELETE) return { text: text.slice(0, -1), old: '' };
  const amount = text.replace('-', '');
  if (key === SIGN) return { text: text === amount ? `-${amount}` : amount, old: old && amount };
  const begun = text.slice(0, text.length - old.length);
  return { text: begun.length < LONGEST ? toNumberText(begun + key) : begun, old: '' };
};

interface KeyProps {
  name: string;
  onPress(key: string): void;
}

const Key = ({ name, onPress }: KeyProps) => (
  <Pressable
    role="button"
    accessibilityLabel={LABELS[name] ?? name}
    style={({ pressed }) => [styles.key, pressed && styles.pressed]}
    onPress={() => onPress(name)}
  >
    <Text style={styles.digit}>{name}</Text>
  </Pressable>
);

interface Props {
  onKey(key: string): void;
  nextLabel: string;
  onNext(): void;
}

const KEY_HEIGHT = 52;
const GAP = 6;
/** Of a phone held sideways, four rows of keys would leave nothing for the fields. */
const LOW_WINDOW = 450;

/** Large keys for one thumb; the largest leads on. */
export const NumberPad = ({ onKey, nextLabel, onNext }: Props) => {
  const rowCount = useColumnSize().height < LOW_WINDOW ? 2 : 4;
  const width = `${(100 * rowCount) / KEYS.length}%` as const;
  useEffect(() => Toast.standAbove(rowCount * (KEY_HEIGHT + GAP) + GAP), [rowCount]);
  return (
    <SafeAreaInsetsContext.Consumer>
      {insets => (
        <View style={[styles.pad, { paddingBottom: 6 + (insets?.bottom ?? 0) }]}>
          <View style={styles.keys}>
            {KEYS.map(name => (
              <View key={name} style={[styles.cell, { width }]}>
                <Key name={name} onPress={onKey} />
              </View>
            ))}
          </View>
          <View style={styles.side}>
            <Key name={DELETE} onPress={onKey} />
            <Pressable
              role="button"
              style={({ pressed }) => [styles.next, pressed && styles.nextPressed]}
              onPress={onNext}
            >
              <Text style={styles.nextLabel}>{nextLabel}</Text>
            </Pressable>
          </View>
        </View>
      )}
    </SafeAreaInsetsContext.Consumer>
  );
};

const styles = StyleSheet.create({
  pad: {
    padding: GAP,
    flexDirection: 'row',
    gap: GAP,
    backgroundColor: AppTheme.lineColor,
  },
  keys: { flex: 3, flexDirection: 'row', flexWrap: 'wrap', rowGap: GAP, marginHorizontal: -GAP / 2 },
  cell: { paddingHorizontal: GAP / 2 },
  side: { flex: 1, gap: GAP },
  key: {
    height: KEY_HEIGHT,
    borderRadius: AppTheme.buttonRadius,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.cardColor,
  },
  pressed: { backgroundColor: AppTheme.waitingColor },
  digit: { fontSize: 24, color: AppTheme.textColor },
  next: {
    flex: 1,
    borderRadius: AppTheme.buttonRadius,
    justifyContent: 'center',
    alignItems: 'center',
    backgroundColor: AppTheme.btnPrimaryColor,
  },
  nextPressed: { backgroundColor: AppTheme.btnPressedColor },
  nextLabel: { fontSize: 18, fontWeight: '600', color: '#FFFFFF' },
});
