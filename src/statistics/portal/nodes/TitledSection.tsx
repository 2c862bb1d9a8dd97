import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { GroupTitle } from '@/ui/rows/GroupTitle';

interface Props {
  title: string;
  /** At the row's end, such as who answers for the section. */
  rightText?: string;
  /** A part of a section. */
  isInner?: boolean;
}

/** Heads the steps of one place in a list. */
export const TitledSection = ({ title, rightText, isInner }: Props) => (
  <View style={styles.row}>
    <View style={styles.title}>
      {isInner ? <Text style={styles.text}>{title}</Text> : <GroupTitle text={title} />}
    </View>
    {!!rightText && <Text style={styles.text}>{rightText}</Text>}
  </View>
);

const styles = StyleSheet.create({
  row: { paddingBottom: 8, flexDirection: 'row', alignItems: 'flex-end' },
  title: { flex: 1 },
  text: {
    marginHorizontal: AppTheme.pageMargin + 6,
    fontSize: 14,
    lineHeight: 21,
    color: AppTheme.secondTextColor,
  },
});
