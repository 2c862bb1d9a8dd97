/*
 * Creates the Redux store with thunks and shows the messages of `AppMessageDispatcher` as toasts.
 */
import { applyMiddleware, createStore } from 'redux';
import { thunk } from 'redux-thunk';
import { AppMessageDispatcher } from '@/framework/AppMessageDispatcher';
import { Toast } from '@/framework/Toast';
import { rootReducer } from './rootReducer';

export const configureStore = () => {
  const store = createStore(rootReducer, applyMiddleware(thunk));
  // Subscribed once per store, so a second store brings its own subscription.
  AppMessageDispatcher.subscribe(store, message => Toast.info(message.text));
  return store;
};

/** The one store of the app. */
export const store = configureStore();
