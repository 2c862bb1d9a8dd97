import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  title: string;
  /** At the row's end, such as who answers for the section. */
  rightText?: string;
  /** A part of a section. */
  isInner?: boolean;
}

/** Heads the steps of one place in a list. */
export const TitledSection = ({ title, rightText, isInner }: Props) => (
  <View style={[styles.row, isInner && styles.innerRow]}>
    <Text style={[styles.title, isInner && styles.innerTitle]}>{title}</Text>
    {!!rightText && <Text style={styles.right}>{rightText}</Text>}
  </View>
);

const styles = StyleSheet.create({
  row: {
    paddingTop: 16,
    paddingBottom: 8,
    paddingHorizontal: AppTheme.pageMargin + 4,
    flexDirection: 'row',
    alignItems: 'baseline',
    gap: 12,
  },
  innerRow: { paddingTop: 4 },
  title: { flex: 1, fontSize: 16, lineHeight: 23, fontWeight: 'bold', color: AppTheme.textColor },
  innerTitle: { fontSize: 14, lineHeight: 21, fontWeight: 'normal', color: AppTheme.secondTextColor },
  right: { fontSize: 14, lineHeight: 21, color: AppTheme.secondTextColor },
});
