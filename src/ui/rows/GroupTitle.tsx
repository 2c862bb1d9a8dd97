import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  text: string;
  /** At the end of the line: how it stands with the whole group. */
  children?: ReactNode;
}

/** Stands above a group of rows or cards. */
export const GroupTitle = ({ text, children }: Props) => (
  <View style={styles.row}>
    <Text style={styles.title}>{text}</Text>
    {children}
  </View>
);

const styles = StyleSheet.create({
  row: {
    marginTop: 16,
    marginHorizontal: AppTheme.pageMargin + 6,
    flexDirection: 'row',
    alignItems: 'center',
  },
  title: { flex: 1, fontSize: 15, lineHeight: 21, fontWeight: '600', color: AppTheme.secondTextColor },
});
