/*
 * Shows the logo with one line of text, made of the name and version that the installed app
 * reports or, where it reports none, those of the configuration.
 */
import { StyleSheet, Text, View } from 'react-native';
import { LoginLogo } from '@/account/LoginLogo';
import { BASE_CONFIG } from '@/core/config';
import { AppTheme } from '@/framework/AppTheme';
import { appInfo } from '@/platform/appInfo';

/** Names the app and its version. */
export const AboutPage = () => {
  const name = appInfo.name ?? BASE_CONFIG.APP_NAME;
  // The parentheses matter, because + binds tighter than ??. With version "2.1" and build info
  // "b7" this gives "2.1b7"; without them the result would be just "2.1".
  const version = (appInfo.version ?? BASE_CONFIG.APP_VERSION) + BASE_CONFIG.APP_BUILD_INFO;
  return (
    <View style={styles.page}>
      <LoginLogo />
      <Text style={styles.text}>{` ${name} ${version} `}</Text>
    </View>
  );
};

AboutPage.navigationOptions = { title: '关于' };

const styles = StyleSheet.create({
  page: {
    flex: 1,
    paddingBottom: 80,
    justifyContent: 'center',
    alignItems: 'center',
    gap: 20,
    backgroundColor: AppTheme.pageColor,
  },
  text: { fontSize: 16, color: AppTheme.thirdTextColor },
});
