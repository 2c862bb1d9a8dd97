import { type Action, combineReducers, type Reducer } from 'redux';

export const dispatchReset = (sliceKey: string): Action => ({ type: `ACTION_${sliceKey}_RESET` });
export const dispatchModuleReset = (moduleKey: string): Action => ({
  type: `ACTION_MODULE_${moduleKey}_RESET`,
});

/** Combines slices that can be put back to their initial state one by one or all together. */
export const combine = (reducers: Record<string, Reducer>, moduleKey: string): Reducer => {
  const wrap = (sliceKey: string, reducer: Reducer): Reducer => {
    const initialState = reducer(undefined, { type: '' });
    const resets = [dispatchReset(sliceKey).type, dispatchModuleReset(moduleKey).type];
    return (state, action) => reducer(resets.includes(action.type) ? initialState : state, action);
  };
  return combineReducers(
    Object.fromEntries(Object.entries(reducers).map(([key, reducer]) => [key, wrap(key, reducer)])),
  );
};
