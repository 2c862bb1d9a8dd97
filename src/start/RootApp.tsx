/*
 * Puts the Redux store around the navigator, for its pages to use.
 */
import { Provider } from 'react-redux';
import { AppNavigator } from './AppNavigator';
import { store } from './store';

export const RootApp = () => (
  <Provider store={store}>
    <AppNavigator />
  </Provider>
);
