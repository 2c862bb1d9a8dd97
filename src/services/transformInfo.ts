/*
 * Carries an element from one page to another through the Redux store. The action creators put the
 * element in the action itself, and the reducer merges the action's fields into its state.
 */
import type { Reducer } from 'redux';
import type { RelevantModel } from './bimPages';

export interface TransformInfoState {
  item: object;
  relevantEquipmentModle: RelevantModel;
}

/** Hands an element to the page of a new equipment record, which takes it when it opens. */
export const transformInfo = (relevantEquipmentModle: RelevantModel) => ({
  type: 'TRANSFORM_INFO_SET',
  relevantEquipmentModle,
});

/**
 * Goes through the same action with an empty object, so `item` keeps its value;
 * TRANSFORM_INFO_INIT restores both fields.
 */
export const resetTransformInfo = () => transformInfo({});

const initialState: TransformInfoState = { item: {}, relevantEquipmentModle: {} };

export const transformInfoReducer: Reducer<TransformInfoState> = (state = initialState, action) => {
  const { type, ...fields } = action as { type: string } & Partial<TransformInfoState>;
  switch (type) {
    case 'TRANSFORM_INFO_SET':
    case 'TRANSFORM_INFO_UPDATE':
      return { ...state, ...fields };
    case 'TRANSFORM_INFO_INIT':
      return initialState;
    default:
      return state;
  }
};
