/*
 * Builds the root reducer out of the dispatcher's reducers, the update slice and the slices of the
 * given packages.
 */
import { combineReducers, type Reducer } from 'redux';
import { updateDataReducer } from '@/core/updateData';
import { AppMessageDispatcher } from '@/framework/AppMessageDispatcher';
import type { FeaturePackage } from './FeaturePackage';

/**
 * When keys are equal the later spread wins, so a package's slice replaces an earlier one. A
 * package without `reducers` adds nothing, since `Object.assign` passes over undefined.
 */
export const createRootReducer = (packages: FeaturePackage[]) =>
  combineReducers({
    ...(AppMessageDispatcher.reducer as Record<string, Reducer>),
    updateData: updateDataReducer as Reducer,
    ...(Object.assign({}, ...packages.map(({ reducers }) => reducers)) as Record<string, Reducer>),
  });
