import type { ReactNode } from 'react';
import { Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Icon } from '@/ui/icons';

interface Props {
  time: string;
  /** The record's state, at the end of the first line. */
  mark: ReactNode;
  onPress?(): void;
  children: ReactNode;
}

/** A record in a list: a card that opens it, with its time and state in the first line. */
export const CardFrame = ({ time, mark, onPress, children }: Props) => (
  // Not one element for those who listen to the screen: they could not reach its buttons.
  <Pressable
    accessible={false}
    disabled={!onPress}
    style={({ pressed }) => [styles.card, pressed && styles.pressed]}
    onPress={onPress}
  >
    <View style={styles.header}>
      <Icon name="icon_time_black" size={14} />
      <Text style={styles.time}>{time}</Text>
      {mark}
    </View>
    {children}
  </Pressable>
);

/** The buttons of a card. The first one stands at the right edge, under the thumb. */
export const CardBar = ({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) => (
  <View style={[styles.bar, style]}>{children}</View>
);

const styles = StyleSheet.create({
  card: {
    marginHorizontal: AppTheme.pageMargin,
    marginBottom: 10,
    borderRadius: AppTheme.cardRadius,
    overflow: 'hidden',
    backgroundColor: AppTheme.cardColor,
  },
  pressed: { opacity: 0.5 },
  header: {
    minHeight: 32,
    paddingTop: 10,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
  },
  time: { flex: 1, fontSize: 13, color: AppTheme.thirdTextColor },
  bar: {
    height: 50,
    paddingHorizontal: 12,
    flexDirection: 'row-reverse',
    alignItems: 'center',
    gap: 10,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
});
