import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

/** A part of a home page under its name. */
export const HomeSection = ({ title, children }: { title?: string; children: ReactNode }) => (
  <View style={styles.section}>
    {!!title && <Text style={styles.title}>{title}</Text>}
    {children}
  </View>
);

const styles = StyleSheet.create({
  section: { marginTop: 20, marginHorizontal: AppTheme.pageMargin },
  title: {
    marginBottom: 10,
    marginLeft: 6,
    fontSize: 16,
    lineHeight: 24,
    fontWeight: '600',
    color: AppTheme.secondTextColor,
  },
});
