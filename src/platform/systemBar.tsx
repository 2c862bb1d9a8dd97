import { createContext, type ReactNode, useContext, useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';

/** How much of the screen lies below the page. */
export const BelowPage = createContext(0);

/** Lets a page end above the system's own bar. What stands in it then finds nothing covered there. */
export const AboveSystemBar = ({ children }: { children: ReactNode }) => {
  const insets = useContext(SafeAreaInsetsContext);
  const rest = useMemo(() => insets && { ...insets, bottom: 0 }, [insets]);
  const bottom = insets?.bottom ?? 0;
  return (
    <View style={[styles.page, { paddingBottom: bottom }]}>
      <BelowPage.Provider value={bottom}>
        <SafeAreaInsetsContext.Provider value={rest}>{children}</SafeAreaInsetsContext.Provider>
      </BelowPage.Provider>
    </View>
  );
};

const styles = StyleSheet.create({ page: { flex: 1 } });
