import type { ReactNode } from 'react';
import { Dimensions, type ScaledSize, StyleSheet, useWindowDimensions, View } from 'react-native';
import { platform } from '@/platform/platform';
import { AppTheme } from './AppTheme';

const MOST = 720;
const SMALLEST_TABLET = 600;

/** Wider rows can't be read. A phone held sideways uses all of its width. */
const toColumn = ({ width, height }: ScaledSize) => {
  const isLimited = platform.os === 'web' || Math.min(width, height) >= SMALLEST_TABLET;
  return { width: isLimited ? Math.min(width, MOST) : width, height };
};

/** The room that the app has; in a large window that is less than the window. */
export const columnSize = () => toColumn(Dimensions.get('window'));
export const useColumnSize = () => toColumn(useWindowDimensions());

/** Stands around the whole app. */
export const Column = ({ children }: { children: ReactNode }) => (
  <View style={styles.ground}>
    <View style={[styles.column, { maxWidth: useColumnSize().width }]}>{children}</View>
  </View>
);

const styles = StyleSheet.create({
  ground: { flex: 1, alignItems: 'center', backgroundColor: AppTheme.lineColor },
  column: { flex: 1, width: '100%', overflow: 'hidden', backgroundColor: AppTheme.pageColor },
});
