/*
 * Shows how much of the longest comment is used up, counted by the string's length, so twelve
 * letters read "12 /255".
 */
import { StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { LONGEST_COMMENT } from './mentions';

export const TextCountView = ({ text }: { text: string }) => (
  <Text style={styles.total}>
    <Text style={styles.count}>{text.length}</Text>
    {` /${LONGEST_COMMENT}`}
  </Text>
);

const styles = StyleSheet.create({
  total: { fontSize: 12, color: AppTheme.thirdTextColor },
  count: { color: AppTheme.labelTextActionColor },
});
