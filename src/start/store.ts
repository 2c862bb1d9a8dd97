import { applyMiddleware, createStore } from 'redux';
import { thunk } from 'redux-thunk';
import { AppMessageDispatcher } from '@/framework/AppMessageDispatcher';
import { Toast } from '@/framework/Toast';
import type { FeaturePackage } from './FeaturePackage';
import { firstPackages } from './firstPackages';
import { createRootReducer } from './rootReducer';

export const configureStore = () => {
  const store = createStore(createRootReducer(firstPackages), applyMiddleware(thunk));
  AppMessageDispatcher.subscribe(store, message => Toast.info(message.text));
  return store;
};

/** The one store of the app. */
export const store = configureStore();

/** Adds the slices of features that came after the start. */
export const addFeatures = (packages: FeaturePackage[]): void =>
  store.replaceReducer(createRootReducer([...firstPackages, ...packages]));
