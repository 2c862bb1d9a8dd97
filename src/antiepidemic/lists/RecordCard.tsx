/*
 * Draws one record as a card: an icon, a title line with an optional mark, some lines of text,
 * then whatever children are passed, and a strip at the foot. The parts that are left out take no
 * room, so lists with little to show use the same card. It holds no state; the texts come ready
 * made from the kinds of records.
 */
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { Card, CardTitle } from '@/ui/Card';
import { Icon, type IconName, ModuleIcon } from '@/ui/icons/icons';

interface Props {
  icon: IconName;
  title: string;
  /** At the end of the first line. */
  mark?: ReactNode;
  /**
   * Each text serves as its own React key, so no two lines of a card may be equal. The same goes
   * for the two texts of the foot.
   */
  lines: string[];
  /** What was recorded where or by whom, and when. */
  foot?: [string, string];
  /**
   * Goes to both the card and its title, and its presence also brings up the arrow.
   */
  onPress?(): void;
  children?: ReactNode;
}

export const RecordCard = ({ icon, title, mark, lines, foot, onPress, children }: Props) => (
  <Card onPress={onPress}>
    <View style={styles.head}>
      <ModuleIcon name={icon} size={44} />
      <View style={styles.texts}>
        <View style={styles.first}>
          <CardTitle style={styles.title} onPress={onPress}>
            {title}
          </CardTitle>
          {mark}
          {onPress && <Icon name="icon_arrow_right_gray" size={16} />}
        </View>
        {lines.map(line => (
          <Text key={line} style={styles.line}>
            {line}
          </Text>
        ))}
      </View>
    </View>
    {children}
    {foot && (
      <View style={styles.foot}>
        {foot.map(text => (
          <Text key={text} style={styles.note}>
            {text}
          </Text>
        ))}
      </View>
    )}
  </Card>
);

/**
 * The title's flex pushes mark and arrow to the right end. The foot wraps, so that two long texts
 * stand below each other instead of being squeezed.
 */
const styles = StyleSheet.create({
  head: { padding: 12, flexDirection: 'row', gap: 12 },
  texts: { flex: 1, gap: 2 },
  first: { minHeight: 24, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1, fontSize: 16, lineHeight: 23, fontWeight: 'bold', color: AppTheme.textColor },
  line: { fontSize: 14, lineHeight: 21, color: AppTheme.secondTextColor },
  foot: {
    paddingVertical: 10,
    paddingHorizontal: 12,
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    gap: 4,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  note: { fontSize: 13, lineHeight: 18, color: AppTheme.thirdTextColor },
});
