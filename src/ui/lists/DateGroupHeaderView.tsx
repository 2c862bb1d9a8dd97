/*
 * Draws a text between two thin lines. It shows `text` as given, so the caller words the date;
 * both lines have `flex: 1` and share the remaining width equally, which keeps the text centred.
 */
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

/** Heads the records of one day. */
export const DateGroupHeaderView = ({ text }: { text: string }) => (
  <View style={styles.row}>
    <View style={styles.line} />
    <Text style={styles.text}>{text}</Text>
    <View style={styles.line} />
  </View>
);

const styles = StyleSheet.create({
  row: {
    paddingHorizontal: AppTheme.pageMargin,
    paddingVertical: 10,
    flexDirection: 'row',
    justifyContent: 'center',
    alignItems: 'center',
    gap: 12,
    backgroundColor: AppTheme.pageColor,
  },
  line: { flex: 1, height: StyleSheet.hairlineWidth, backgroundColor: '#DDE2E9' },
  text: { fontSize: 13, color: AppTheme.thirdTextColor },
});
