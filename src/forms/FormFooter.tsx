/*
 * Lays its children on a bar with a hairline on top and pads its bottom by the safe-area inset.
 * Without a provider above it the insets are null, and the padding is just left undefined.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { AppTheme } from '@/framework/AppTheme';

/** Keeps the button that completes a form in reach of the thumb. */
export const FormFooter = ({ children }: { children: ReactNode }) => (
  <SafeAreaInsetsContext.Consumer>
    {insets => <View style={[styles.footer, { paddingBottom: insets?.bottom }]}>{children}</View>}
  </SafeAreaInsetsContext.Consumer>
);

const styles = StyleSheet.create({
  footer: {
    paddingHorizontal: AppTheme.pageMargin + 4,
    backgroundColor: AppTheme.cardColor,
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: AppTheme.lineColor,
  },
});
