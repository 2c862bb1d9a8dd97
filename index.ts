import { registerRootComponent } from 'expo';
import { AppRegistry, LogBox } from 'react-native';
import { showPhoneFrame } from '@/platform/phoneFrame';

const startApp = () => {
  // Not imported: the window around a phone has no use for it.
  const { App } = require('@/start/App') as typeof import('@/start/App');
  LogBox.ignoreLogs(['componentWillMount', 'componentWillReceiveProps', 'componentWillUpdate']);
  AppRegistry.registerComponent('domvale', () => App);
  // The generated phone projects start the app under the toolkit's own key.
  registerRootComponent(App);
};

if (!showPhoneFrame()) startApp();
