import { registerRootComponent } from 'expo';
import { AppRegistry, LogBox } from 'react-native';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { showPhoneFrame } from '@/platform/phoneFrame';

const startApp = () => {
  // Not imported: the window around a phone has no use for it.
  const { App } = require('@/start/App') as typeof import('@/start/App');
  LogBox.ignoreLogs(['componentWillMount', 'componentWillReceiveProps', 'componentWillUpdate']);
  AppRegistry.registerComponent('domvale', () => App);
  // The generated phone projects start the app under the toolkit's own key.
  registerRootComponent(App);
  // Phones end an app for an error that nobody has caught, in a timer or a tap; browsers go on. One that comes before
  // still ends it, as does one that takes the whole app off the screen: that would stay white.
  if (!__DEV__ && process.env.EXPO_OS !== 'web') ErrorUtils.setGlobalHandler(ConsoleUtil.report);
};

if (!showPhoneFrame()) startApp();
