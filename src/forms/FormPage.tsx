import { NavigationContext } from '@react-navigation/native';
import { type ReactNode, useContext, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { KeyboardScrollView } from '@/platform/keyboard';
import { Refusals } from '@/ui/rows/RequiredStarLabel';
import { LeaveGuard } from './LeaveGuard';
import { onRefused } from './refuse';

interface Props extends Partial<Omit<React.ComponentProps<typeof LeaveGuard>, 'ref'>> {
  /** Stays in reach while the rows scroll. */
  footer?: ReactNode;
  children: ReactNode;
}

const useRefusals = (): number => {
  const navigation = useContext(NavigationContext);
  const [refusals, setRefusals] = useState(0);
  useEffect(
    () =>
      onRefused(() => {
        // Another form may lie below the one that was refused.
        if (navigation?.isFocused() ?? true) setRefusals(count => count + 1);
      }),
    [navigation],
  );
  return refusals;
};

/** A page of rows to fill in, which make room for the keyboard. */
export const FormPage = ({ footer, children, hasInput = false, ...guard }: Props) => (
  <View style={styles.page}>
    <LeaveGuard hasInput={hasInput} {...guard} />
    <Refusals.Provider value={useRefusals()}>
      <KeyboardScrollView contentContainerStyle={styles.rows}>{children}</KeyboardScrollView>
    </Refusals.Provider>
    {footer}
  </View>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  rows: { paddingBottom: 24 },
});
