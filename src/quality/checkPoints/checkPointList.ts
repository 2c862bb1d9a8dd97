/*
 * Loads the check points of the current project into a Redux slice. The thunk clears the old
 * error, asks the service, and dispatches either the list or the error. The list carries its
 * project id, so a reader can tell whose it is.
 */
import type { Dispatch } from 'redux';
import type { CheckPoint } from '@/api/billCalls';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { RequestError } from '@/core/http';
import { storage } from '@/core/storage';
import { PAGE_FAILED } from '@/core/updateData';
import { requireCached } from '@/services/basicData/NotCached';
import { getCheckPoints as requestCheckPoints } from '@/services/qualityService';

type CheckPointAction =
  | { type: 'CHECK_POINT_LOAD'; projectId: string; allNode: CheckPoint[] }
  | { type: 'CHECK_POINT_ERROR'; error: RequestError | null }
  | { type: typeof PAGE_FAILED };

export interface CheckPointListState {
  /** The project whose check points these are. Each visit begins with those known from the last one. */
  projectId: string;
  allNode: CheckPoint[];
  error: RequestError | null;
}

const initialState: CheckPointListState = { projectId: '', allNode: [], error: null };

export const checkPointListReducer = (
  state = initialState,
  action: CheckPointAction,
): CheckPointListState => {
  switch (action.type) {
    case 'CHECK_POINT_LOAD':
      return { projectId: action.projectId, allNode: action.allNode, error: null };
    case 'CHECK_POINT_ERROR':
      // The list known so far stays beside the error, as it does when the error is cleared before
      // a new try.
      return { ...state, error: action.error };
    case PAGE_FAILED:
      return initialState;
    default:
      return state;
  }
};

export const getCheckPoints =
  () =>
  async (dispatch: Dispatch<CheckPointAction>): Promise<void> => {
    // Read once before the wait, so the list is stored under the project it was asked for, even if
    // another one is chosen meanwhile.
    const projectId = storage.loadProject();
    // Else nothing would show that it is tried again.
    dispatch({ type: 'CHECK_POINT_ERROR', error: null });
    try {
      const answer = requireCached(await requestCheckPoints(projectId));
      dispatch({ type: 'CHECK_POINT_LOAD', projectId, allNode: answer?.data ?? [] });
    } catch (error) {
      ConsoleUtil.reportFault(error);
      dispatch({ type: 'CHECK_POINT_ERROR', error: error as RequestError });
    }
  };
