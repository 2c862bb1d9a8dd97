/*
 * Draws the top row of a sheet: a cancel and a confirm button with a one-line title between them.
 * It keeps no state and closes nothing itself, as both taps go straight to the caller's callbacks.
 */
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  /**
   * Without it the empty text still takes the free width, so the buttons stay at the two edges.
   */
  title?: string;
  onCancel(): void;
  onOk(): void;
}

const Action = ({ text, onPress }: { text: string; onPress(): void }) => (
  <Pressable role="button" style={styles.action} onPress={onPress}>
    <Text style={styles.text}>{text}</Text>
  </Pressable>
);

export const SheetHeader = ({ title, onCancel, onOk }: Props) => (
  <View style={styles.header}>
    <Action text="取消" onPress={onCancel} />
    <Text numberOfLines={1} style={[styles.text, styles.title]}>
      {title}
    </Text>
    <Action text="确定" onPress={onOk} />
  </View>
);

const styles = StyleSheet.create({
  header: { flexDirection: 'row', alignItems: 'center', minHeight: AppTheme.rowHeight },
  action: { minHeight: AppTheme.touchSize, paddingHorizontal: 16, justifyContent: 'center' },
  text: { fontSize: 16, color: AppTheme.primaryColor },
  title: { flex: 1, fontWeight: 'bold', textAlign: 'center' },
});
