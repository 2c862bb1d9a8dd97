import type { Reducer } from 'redux';

export interface UpdateDataState {
  updateIndex: number;
}

/** Told after every write; lists load again when the counter has moved. */
export const updateData = () => ({ type: 'UPDATE_DATA_UPDATE' }) as const;

/** What was read from the server may have broken a page. Slices that keep it drop it, so that a retry reads anew. */
export const PAGE_FAILED = 'PAGE_FAILED';

export const updateDataReducer: Reducer<UpdateDataState> = (state = { updateIndex: 0 }, action) => {
  switch (action.type) {
    case 'UPDATE_DATA_SET':
      return { updateIndex: (action as unknown as UpdateDataState).updateIndex };
    case 'UPDATE_DATA_UPDATE':
      return { updateIndex: state.updateIndex + 1 };
    case 'UPDATE_DATA_INIT':
      return { updateIndex: 0 };
    default:
      return state;
  }
};
