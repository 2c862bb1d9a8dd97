import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Card } from '@/ui/Card';
import { Icon } from '@/ui/icons/icons';

interface Props {
  time: string;
  /** The record's state, at the end of the first line. */
  mark: ReactNode;
  onPress?(): void;
  children: ReactNode;
}

/** A record in a list: a card that opens it, with its time and state in the first line. */
export const CardFrame = ({ time, mark, onPress, children }: Props) => (
  <Card style={styles.card} onPress={onPress}>
    <View style={styles.header}>
      <Icon name="icon_time_black" size={14} />
      <Text style={styles.time}>{time}</Text>
      {mark}
    </View>
    {children}
  </Card>
);

/** The buttons of a card. The first one stands at the right edge, under the thumb. */
export const CardBar = ({ style, children }: { style?: StyleProp<ViewStyle>; children: ReactNode }) => (
  <View style={[styles.bar, style]}>{children}</View>
);

const styles = StyleSheet.create({
  card: {
    marginTop: 0,
    marginBottom: 10,
  },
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
    minHeight: 52,
    paddingVertical: 8,
    paddingHorizontal: 12,
    flexDirection: 'row-reverse',
    alignItems: 'center',
    gap: 16,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
});
