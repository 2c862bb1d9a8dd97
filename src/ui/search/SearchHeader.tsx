import { useIsFocused } from '@react-navigation/native';
import type { ReactNode } from 'react';
import { StatusBar, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppTheme } from '@/framework/AppTheme';

/** The coloured ground under the bar; pages above have a bright one, and dark signs on it. */
export const SearchHeader = ({ children }: { children: ReactNode }) => (
  <View style={[styles.ground, { paddingTop: useSafeAreaInsets().top }]}>
    {useIsFocused() && <StatusBar barStyle="light-content" />}
    {children}
  </View>
);

const styles = StyleSheet.create({
  ground: { overflow: 'hidden', backgroundColor: AppTheme.primaryColor },
});
