/*
 * Merges the message reducer, the update data and the slices of all features into one root
 * reducer.
 */
import { combineReducers, type Reducer } from 'redux';
import { updateDataReducer } from '@/core/updateData';
import { AppMessageDispatcher } from '@/framework/AppMessageDispatcher';
import { featurePackages } from './featurePackages';

/**
 * Features without reducers add nothing, since `Object.assign` skips undefined.
 */
const featureReducers: Record<string, Reducer> = Object.assign(
  {},
  ...featurePackages.map(feature => feature.reducers),
);

export const rootReducer = combineReducers({
  ...(AppMessageDispatcher.reducer as Record<string, Reducer>),
  updateData: updateDataReducer as Reducer,
  ...featureReducers,
});
