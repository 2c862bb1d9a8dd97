import type { ReactNode } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';

interface Props {
  /** Stays in reach while the rows scroll. */
  footer?: ReactNode;
  children: ReactNode;
}

/** A page of rows to fill in, which make room for the keyboard. */
export const FormPage = ({ footer, children }: Props) => (
  <View style={styles.page}>
    <ScrollView
      automaticallyAdjustKeyboardInsets
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.rows}
    >
      {children}
    </ScrollView>
    {footer}
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  rows: { paddingBottom: 24 },
});
