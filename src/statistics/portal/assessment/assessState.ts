/*
 * Loads the completion figures of departments and of roles for one filter and keeps them in the
 * store with the choices for that filter. A load first announces its query, which decides whether
 * the old figures may stay on screen, then asks for both statistics at once and stores the result
 * or the error. Loads can overlap, so a shared counterpart of the newest one decides whose outcome
 * still reaches the reducer.
 */
import type { Action, Dispatch, Reducer } from 'redux';
import { type PlanFilter, type PlanProject, statisticPlanTasksStatistics } from '@/api/plan';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { RequestError } from '@/core/http';
import { Latest } from '@/core/Latest';
import type { Id } from '@/core/types';
import { KLVRedux } from '@/framework/KLVRedux';
import { loadPlanProjects } from '../filter/loadChoices';

interface Counts {
  taskNumber?: number;
  finishedNumber?: number;
  delayFinishedNumber?: number;
}

/** How a department kept its plan in one segment. Rates are in percent. */
export interface DeptCompletion extends Counts {
  responsibleDeptId: Id;
  responsibleDeptName?: string;
  deptFinishRate?: number;
  upsteamDeptReasonNumber?: number;
}

export interface SegmentCompletion {
  projectStageName?: string;
  segmentName?: string;
  segmentId: Id;
  segmentFinishedRate?: number;
  depts?: DeptCompletion[];
}

export interface ProjectCompletion {
  projectName?: string;
  projectId: Id;
  projectFinishedRate?: number;
  segments?: SegmentCompletion[];
}

/** A segment with the project that it belongs to. */
export type PlacedSegment = SegmentCompletion & Pick<ProjectCompletion, 'projectName' | 'projectId'>;

/** How a role of the project teams kept its plan. */
export interface RoleCompletion extends Counts {
  responderTitle?: string;
  roleId: Id;
  responderFinishedRate?: number;
}

/**
 * Both lists are absent until a load has succeeded. An empty list means that the server had
 * nothing for the filter.
 */
interface AssessData {
  dept?: ProjectCompletion[];
  title?: RoleCompletion[];
  /** What the user can choose from. */
  filter?: PlanProject[];
}

export interface AssessState {
  isLoading: boolean;
  error: RequestError | null;
  data: AssessData;
  /** What was asked for last. */
  query?: PlanFilter;
}

export const ASSESS_MODULE = 'ASSESS_MODULE';

const ACTION_TYPES = {
  ASSESS_LIST_DOING: 'ASSESS_LIST_DOING',
  ASSESS_LIST_DONE: 'ASSESS_LIST_DONE',
  ASSESS_LIST_ERROR: 'ASSESS_LIST_ERROR',
} as const;

/**
 * Loading is true from the start, so that a view drawn before the first dispatch does not pass for
 * an empty result.
 */
const initialState: AssessState = { isLoading: true, error: null, data: {} };

const reducer: Reducer<AssessState> = (state = initialState, action) => {
  switch (action.type) {
    case ACTION_TYPES.ASSESS_LIST_DOING: {
      const { data } = state;
      // The queries are compared as JSON text: stages [1002] after [1002] keeps the figures,
      // [1001] after [1002] drops them. The order of keys and of values counts too, so the same
      // filter written in another order is taken for a new one.
      const query = action.query as PlanFilter;
      // Under another period the old figures would be taken for its own.
      const isSame = JSON.stringify(query) === JSON.stringify(state.query);
      // The choices do not depend on the query, so they outlive a change of filter and need not be
      // loaded again.
      return { isLoading: true, error: null, data: isSame ? data : { filter: data.filter }, query };
    }
    case ACTION_TYPES.ASSESS_LIST_DONE:
      return { ...state, isLoading: false, error: null, data: action.data as AssessData };
    // The data is left alone. Figures that survived the start of the load therefore stay visible
    // beside the error.
    case ACTION_TYPES.ASSESS_LIST_ERROR:
      return { ...state, isLoading: false, error: action.error as RequestError };
    default:
      return state;
  }
};

const dispatchDone = KLVRedux.makeActionCreator(ACTION_TYPES.ASSESS_LIST_DONE, 'data');
const dispatchError = KLVRedux.makeActionCreator(ACTION_TYPES.ASSESS_LIST_ERROR, 'error');

export const assessReducers = KLVRedux.composeResetReducer(
  { assessReducer: reducer as Reducer },
  ASSESS_MODULE,
);

export interface AssessRoot {
  assessReducer: AssessState;
}

/**
 * One instance for the whole module, since a load must be able to outdate another that was started
 * by a different call.
 */
const latest = new Latest();

/** Both statistics for a filter and, until they are known, the choices that it offers. */
export const fetchData =
  (filter: PlanFilter) =>
  async (dispatch: Dispatch, getState: () => AssessRoot): Promise<void> => {
    // Begun before anything is awaited, so that the order of the calls decides which load is the
    // newest, not the order of the answers.
    const isWanted = latest.begin();
    // The result and the error both go through here. An outdated load must not end the loading
    // state of the newer one or overwrite its figures.
    const end = (action: Action) => {
      if (isWanted()) dispatch(action);
    };
    dispatch({ type: ACTION_TYPES.ASSESS_LIST_DOING, query: filter });
    // Read after the dispatch above, which keeps the choices in either case. They are undefined
    // until a first load has succeeded.
    const known = getState().assessReducer.data.filter;
    try {
      // If one request fails, the results of the others are dropped as well, and choices loaded
      // for the first time are asked for again by the next load.
      const [dept, title, choices] = await Promise.all([
        statisticPlanTasksStatistics('dept', filter),
        statisticPlanTasksStatistics('title', filter),
        known ?? loadPlanProjects(),
      ]);
      end(dispatchDone({ dept: dept.data ?? [], title: title.data ?? [], filter: choices }));
    } catch (error) {
      // Reported even when a newer load has taken over. The error is not thrown on, so a caller
      // has to look for it in the state.
      ConsoleUtil.reportFault(error);
      end(dispatchError(error));
    }
  };
