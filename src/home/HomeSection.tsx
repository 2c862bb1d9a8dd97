/*
 * Puts content under an optional group title and insets it by the page margin; with an empty or
 * missing title, the heading is left out altogether.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { GroupTitle } from '@/ui/rows/GroupTitle';

/** A part of a home page under its name. */
export const HomeSection = ({ title, children }: { title?: string; children: ReactNode }) => (
  <>
    {!!title && <GroupTitle text={title} />}
    <View style={styles.content}>{children}</View>
  </>
);

const styles = StyleSheet.create({
  content: { marginTop: 10, marginHorizontal: AppTheme.pageMargin },
});
