import { StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

/** Stands above a group of rows. */
export const GroupTitle = ({ text }: { text: string }) => <Text style={styles.title}>{text}</Text>;

const styles = StyleSheet.create({
  title: {
    marginTop: 16,
    marginHorizontal: AppTheme.pageMargin + 6,
    fontSize: 15,
    lineHeight: 21,
    fontWeight: '600',
    color: AppTheme.secondTextColor,
  },
});
