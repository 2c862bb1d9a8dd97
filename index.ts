import { registerRootComponent } from 'expo';
import { AppRegistry, LogBox } from 'react-native';
import { App } from '@/start/App';

LogBox.ignoreLogs(['componentWillMount', 'componentWillReceiveProps', 'componentWillUpdate']);
AppRegistry.registerComponent('domvale', () => App);
// The generated phone projects start the app under the toolkit's own key.
registerRootComponent(App);
