import type { Action, Reducer } from 'redux';

type Reducers = Record<string, Reducer>;

const resetType = (moduleKey: string) => `ACTION_MODULE_${moduleKey}_RESET`;

/** Store helpers of the feature slices. */
export const KLVRedux = {
  makeActionCreator:
    <Type extends string>(type: Type, ...fields: string[]) =>
    // biome-ignore lint/suspicious/noExplicitAny: an action carries whatever its slice takes.
    (...values: any[]): { type: Type; [field: string]: any } =>
      Object.assign({ type }, Object.fromEntries(fields.map((field, index) => [field, values[index]]))),

  moduleResetAction: (moduleKey: string): Action => ({ type: resetType(moduleKey) }),

  /** Wraps slices so that the reset of their module puts each back to its initial state. */
  composeResetReducer<Slices extends Reducers>(reducers: Slices, moduleKey: string): Slices {
    const wrap = (reducer: Reducer): Reducer => {
      const initialState = reducer(undefined, { type: '' });
      return (state, action) => {
        const next = reducer(state, action);
        return action.type === resetType(moduleKey) ? initialState : next;
      };
    };
    return Object.fromEntries(
      Object.entries(reducers).map(([key, reducer]) => [key, wrap(reducer)]),
    ) as Slices;
  },
};
