/*
 * Draws the bar under a comment being written, with an @ button and the length against the limit.
 * It holds no state: the text comes from the parent, and a press is handed back to it.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { LONGEST_COMMENT } from './mentions';

interface Props {
  /**
   * Its length is counted in UTF-16 units, so a single emoji can add two or more. The bar shows
   * the limit but doesn't cut the text.
   */
  text: string;
  onMention(): void;
}

/** Below a comment: the way to people to mention, and how long it is. */
export const CommentTools = ({ text, onMention }: Props) => (
  <View style={styles.bar}>
    <Pressable role="button" accessibilityLabel="提醒他人" style={styles.at} onPress={onMention}>
      <Text style={styles.sign}>@</Text>
    </Pressable>
    <Text style={styles.total}>
      <Text style={styles.count}>{text.length}</Text>
      {` /${LONGEST_COMMENT}`}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', justifyContent: 'space-between', alignItems: 'center' },
  at: { width: AppTheme.touchSize, height: AppTheme.touchSize, justifyContent: 'center' },
  sign: { fontSize: 22, color: AppTheme.secondTextColor },
  total: { fontSize: 12, color: AppTheme.thirdTextColor },
  count: { color: AppTheme.labelTextActionColor },
});
