/*
 * Draws a bar of two halves, one that cancels and one that puts the carried files into the folder
 * now open. It keeps no state: the caller decides through the props what the right half says and
 * whether it can be pressed. Both presses go through callOnceInInterval, and the padding below
 * follows the safe area, or is 0 where no insets are provided.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { callOnceInInterval } from '@/core/callOnceInInterval';
import { AppTheme } from '@/framework/AppTheme';
import type { CarryKind } from './privileges';

interface Props {
  kind: CarryKind;
  onCancel(): void;
  /** Missing until the folder has shown what lies in it. */
  onPutDown?(): void;
}

/**
 * Typed over CarryKind, so a new kind does not compile until it has its text here.
 */
const TEXTS: Record<CarryKind, string> = { move: '移动到此处', copy: '复制到此处' };

/** Stands below the folders while the user looks for a place for his files. */
export const CarryBar = ({ kind, onCancel, onPutDown }: Props) => (
  <SafeAreaInsetsContext.Consumer>
    {insets => (
      <View style={[styles.bar, { paddingBottom: insets?.bottom ?? 0 }]}>
        <Pressable role="button" style={styles.half} onPress={() => callOnceInInterval(onCancel)}>
          <Text style={styles.cancel}>取消</Text>
        </Pressable>
        <Pressable
          role="button"
          disabled={!onPutDown}
          style={({ pressed }) => [styles.half, styles.here, (pressed || !onPutDown) && styles.faded]}
          onPress={() => onPutDown && callOnceInInterval(onPutDown)}
        >
          <Text style={styles.hereText}>{TEXTS[kind]}</Text>
        </Pressable>
      </View>
    )}
  </SafeAreaInsetsContext.Consumer>
);

/**
 * The bottom inset is added below the halves and takes nothing from their height of 52.
 */
const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    backgroundColor: AppTheme.cardColor,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  half: { flex: 1, height: 52, justifyContent: 'center', alignItems: 'center' },
  here: { backgroundColor: AppTheme.primaryColor },
  faded: { opacity: 0.6 },
  cancel: { fontSize: 16, color: AppTheme.secondTextColor },
  hereText: { fontSize: 16, color: '#FFFFFF' },
});
