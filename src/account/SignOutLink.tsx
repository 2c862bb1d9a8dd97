import { Pressable, StyleSheet, Text } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import { askToSignOut } from './askToSignOut';

/** For pages before the home page: whoever gets no further there can still hand the phone on. */
export const SignOutLink = () => (
  <Pressable role="button" style={styles.link} onPress={askToSignOut}>
    <Text style={styles.text}>退出登录</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  link: { minHeight: AppTheme.rowHeight, justifyContent: 'center', alignItems: 'center' },
  text: { fontSize: 15, color: AppTheme.primaryColor },
});
