/*
 * Keeps the picker's list in a redux slice and loads it. `fetchData` empties the shown list, asks
 * for the units and stores what `buildMemberLists` makes of them. `depts` holds the members of
 * folded units too, while `data` holds what is on show, so folding and searching need no new
 * request.
 */
import type { Dispatch } from 'redux';
import { getCoperationCorpsList } from '@/api/projectBasics';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { RequestError } from '@/core/http';
import { Latest } from '@/core/Latest';
import { storage } from '@/core/storage';
import * as projectBasics from '@/services/projectBasics';
import type { Section } from '../lists/paging';
import { buildMemberLists, type ListOptions, type MemberItem, type MemberLists } from './memberLists';

const DEFAULT_TYPES = ['JSDW', 'SJDW', 'JLDW', 'SGDW', 'NBDW'];

type UserListAction =
  | { type: 'USER_LIST_DOING' }
  | ({ type: 'USER_LIST_DONE' } & MemberLists)
  | { type: 'USER_LIST_ERROR'; error: RequestError }
  | { type: 'USER_LIST_INIT' };

export interface UserListState extends MemberLists {
  isLoading: boolean;
  error: RequestError | null;
  isSuccessed: boolean;
  actionType: string;
}

/**
 * Loading from the start, so a picker that has not asked yet is not taken for one with an empty
 * list.
 */
const initialState: UserListState = {
  isLoading: true,
  data: [],
  depts: [],
  error: null,
  isSuccessed: false,
  actionType: 'USER_LIST_INIT',
};

export const userListReducer = (state = initialState, action: UserListAction): UserListState => {
  const actionType = action.type;
  switch (action.type) {
    case 'USER_LIST_DOING':
      // Only `data` is emptied here; `depts` stays as it was until the next answer replaces it.
      return { ...state, actionType, isLoading: true, error: null, isSuccessed: false, data: [] };
    case 'USER_LIST_DONE': {
      const { data, depts } = action;
      return { actionType, isLoading: false, error: null, isSuccessed: true, data, depts };
    }
    case 'USER_LIST_ERROR':
      return { ...state, actionType, isLoading: false, isSuccessed: false, error: action.error };
    case 'USER_LIST_INIT':
      return initialState;
    default:
      return state;
  }
};

const latest = new Latest();

/** The slice serves every opening of the picker, so the late answer of an earlier one is dropped. */
export const fetchData =
  (userTypes: string[] | null | undefined, options: ListOptions) =>
  async (dispatch: Dispatch<UserListAction>): Promise<void> => {
    const isWanted = latest.begin();
    dispatch({ type: 'USER_LIST_DOING' });
    try {
      // Both sources get the same arguments. The default types stand in for null or undefined
      // only; an empty array is passed on as it is.
      const request = [storage.loadProject(), userTypes ?? DEFAULT_TYPES, true] as const;
      // The phone keeps only the units that offline work needs; other forms are sent in offline mode too.
      const answer =
        (await projectBasics.getCoperationCorpsList(...request)) ??
        (await getCoperationCorpsList(...request));
      if (!isWanted()) return;
      // An answer without data counts as no units, which is a success and not an error.
      dispatch({ type: 'USER_LIST_DONE', ...buildMemberLists(answer?.data ?? [], options) });
    } catch (error) {
      ConsoleUtil.reportFault(error);
      // A failure of an earlier opening is reported above, but must not put its error over the
      // newer list.
      if (isWanted()) dispatch({ type: 'USER_LIST_ERROR', error: error as RequestError });
    }
  };

/** Folds a unit that shows its members, and unfolds one that does not. */
export const expandCollapseSection = (
  sections: Section<MemberItem>[],
  depts: MemberLists['depts'],
  index: number,
): UserListAction => ({
  type: 'USER_LIST_DONE',
  depts,
  data: sections.map((section, position) => {
    if (position !== index) return section;
    // Unfolding takes the members back from `depts` by position, so both arrays must keep the same
    // order, as `buildSections` makes them.
    return { ...section, data: section.data.length > 0 ? [] : depts[index].childrens };
  }),
});

/** @public */
export const reset = (): UserListAction => ({ type: 'USER_LIST_INIT' });
