import { useIsFocused } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { ScrollView, StatusBar, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppTheme } from '@/framework/AppTheme';
import { BlueGround } from './BlueGround';

interface Props {
  /** Buttons that stay in reach while the page scrolls. */
  left?: ReactNode;
  right?: ReactNode;
  head: ReactNode;
  children: ReactNode;
}

/** Browsers know neither `bounces` nor `overScrollMode`, and some would show the blue below the page's end. */
const still = { overscrollBehavior: 'none' } as object;

/** A coloured head, and the page's content on a bright sheet that slides over it. */
export const HomeFrame = ({ left, right, head, children }: Props) => {
  const { top } = useSafeAreaInsets();
  const isFocused = useIsFocused();
  return (
    <View style={styles.page}>
      {isFocused && <StatusBar barStyle="light-content" />}
      <BlueGround />
      <View style={[styles.bar, { marginTop: top }]}>
        <View>{left}</View>
        <View>{right}</View>
      </View>
      <ScrollView
        style={[styles.scroll, still]}
        contentContainerStyle={styles.content}
        bounces={false}
        overScrollMode="never"
        showsVerticalScrollIndicator={false}
      >
        <View style={styles.head}>{head}</View>
        <View style={styles.sheet}>{children}</View>
      </ScrollView>
    </View>
  );
};

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  bar: {
    minHeight: 48,
    paddingHorizontal: 6,
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignItems: 'center',
  },
  scroll: { flex: 1 },
  content: { flexGrow: 1 },
  head: { paddingTop: 10, paddingHorizontal: 20, paddingBottom: 28 },
  sheet: {
    flexGrow: 1,
    paddingBottom: 32,
    borderTopLeftRadius: 20,
    borderTopRightRadius: 20,
    backgroundColor: AppTheme.pageColor,
  },
});
