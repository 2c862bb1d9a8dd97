import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

/** A value that takes as many lines as it needs. */
export const LabelValueRow = ({ title, detail = '' }: { title: string; detail?: string }) => (
  <View style={styles.row}>
    <Text numberOfLines={1} style={styles.title}>
      {title}
    </Text>
    <Text style={styles.detail}>{detail}</Text>
  </View>
);

const styles = StyleSheet.create({
  row: {
    minHeight: 44,
    paddingVertical: 10,
    paddingHorizontal: AppTheme.pageMargin,
    flexDirection: 'row',
    gap: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
  title: { fontSize: 15, lineHeight: 23, color: AppTheme.thirdTextColor },
  detail: {
    flex: 1,
    // Or browsers give a long number all the room.
    minWidth: 0,
    fontSize: 15,
    lineHeight: 23,
    textAlign: 'right',
    color: AppTheme.textColor,
  },
});
