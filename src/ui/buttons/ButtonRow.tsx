/*
 * Gives each child an equal share of the row; a child that is null or false gets no cell, so the
 * others grow wider.
 */
import { Children, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

/** Buttons of one width, side by side. */
export const ButtonRow = ({ children }: { children: ReactNode }) => (
  <View style={styles.row}>
    {Children.map(children, button => button && <View style={styles.cell}>{button}</View>)}
  </View>
);

const styles = StyleSheet.create({
  row: { paddingVertical: 8, flexDirection: 'row', gap: 12 },
  cell: { flex: 1 },
});
