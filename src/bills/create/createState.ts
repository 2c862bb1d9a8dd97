/*
 * Holds the state in which a bill is created, with separate slices and action types for each kind.
 * One slice has the draft and the state of the three pages, one the people to choose from and
 * those chosen, and one the lists that the last form offered. The first two are emptied by
 * resetCreation, while the lists outlast it, so that the next form can open at once. Loaders write
 * through the action creators and read through the selectors at the end.
 */
import type { Reducer } from 'redux';
import type { Id } from '@/core/billTypes';
import type { CoperationCorp } from '@/core/types';
import { KLVRedux } from '@/framework/KLVRedux';
import type { CreateKind } from './CreateKind';
import type { Draft } from './Draft';

/**
 * Loaders compare these objects by identity: each puts its own loading object into the state and,
 * once the answer is here, goes on only if that very object is still there. Copying one in a
 * reducer would make every answer look unwanted.
 */
export interface PageState {
  loading: boolean;
  error: boolean;
  message?: string;
}

type PageName = 'createPage' | 'submitPage' | 'choosePage';
export type UIState = Record<PageName, PageState>;

interface CreateInfoState {
  inspectionInfo: Draft;
  UIState: UIState;
}

/** Someone who can be told of a bill's progress. */
export interface Member {
  userId: Id;
  name: string;
  deptId: Id;
  coperationName?: string;
}

/** A unit with the keys of its members. */
export type Unit = Omit<CoperationCorp, 'coperationRoles'> & { coperationRoles: string[] };

export interface ChooseUserState {
  /** In the order in which they are shown; nothing before they are loaded. */
  deptList?: Id[] | null;
  /**
   * Null while just the people whom the bill already names are known.
   */
  depts: Record<string, Unit> | null;
  /** By unit and person, since one person can belong to two units. */
  users: Record<string, Member>;
  /**
   * Keys into users, in the form that toMemberKey gives.
   */
  notificationUsers: string[];
}

export const LOADED: PageState = { message: '', loading: false, error: false };
export const failed = (message = ''): PageState => ({ message, loading: false, error: true });

type Name = Pick<CreateKind, 'name'>;

/**
 * The name is put in upper case, so a kind named "demo" gets ACTION_DEMO_PATCH_UISTATE. Names that
 * differ only in case would share their actions.
 */
const typeOf = ({ name }: Name, action: string) => `ACTION_${name.toUpperCase()}_${action}`;

/** A field that is missing keeps its value; one that is given as undefined is emptied. */
export const patchCreateInfo = (kind: Name, inspectionInfo?: Draft, pages?: Partial<UIState>) => ({
  type: typeOf(kind, 'PATCH_CREATE_INFO'),
  inspectionInfo,
  UIState: pages,
});

export const patchUIState = (kind: Name, pages: Partial<UIState>) => ({
  type: typeOf(kind, 'PATCH_UISTATE'),
  UIState: pages,
});

export const setDeptsAndUsers = (
  kind: Name,
  { deptList, depts, users }: Omit<ChooseUserState, 'notificationUsers'>,
) => ({ type: typeOf(kind, 'SET_DEPTS_AND_USERS'), deptList, depts, users });

export const setNotificationUsers = (kind: Name, notificationUsers: string[]) => ({
  type: typeOf(kind, 'SET_NOTIFICATION_USERS'),
  notificationUsers,
});

const moduleKeyOf = ({ name }: Name) => `${name.toUpperCase()}_CREATE`;

/** Ends a creation: both slices are empty again. */
export const resetCreation = (kind: Name) => KLVRedux.moduleResetAction(moduleKeyOf(kind));

/**
 * Pages start as loading, so nothing empty shows before the first fetch. No loader takes this
 * object for its own, hence it does not count as a load under way.
 */
const loading: PageState = { loading: true, error: false };
const initialInfo: CreateInfoState = {
  inspectionInfo: {},
  UIState: { createPage: loading, submitPage: loading, choosePage: loading },
};

const createInfo =
  (kind: Name): Reducer<CreateInfoState> =>
  (state = initialInfo, action) => {
    // Read from every action, whatever its type; the values mean something only in the matching
    // cases.
    const { inspectionInfo, UIState: pages } = action as unknown as Partial<CreateInfoState>;
    switch (action.type) {
      case typeOf(kind, 'PATCH_CREATE_INFO'):
        // Spreading undefined adds nothing, so a patch without a draft or without pages leaves
        // that part as it was.
        return {
          inspectionInfo: { ...state.inspectionInfo, ...inspectionInfo },
          UIState: { ...state.UIState, ...pages },
        };
      case typeOf(kind, 'PATCH_UISTATE'):
        return { ...state, UIState: { ...state.UIState, ...pages } };
      default:
        return state;
    }
  };

const initialUsers: ChooseUserState = { depts: {}, users: {}, notificationUsers: [] };

const chooseUser =
  (kind: Name): Reducer<ChooseUserState> =>
  (state = initialUsers, action) => {
    const { deptList, depts, users, notificationUsers } = action as unknown as ChooseUserState;
    switch (action.type) {
      case typeOf(kind, 'SET_DEPTS_AND_USERS'):
        // The users are replaced, not merged. Whoever wants to keep people known before must put
        // them into the action, as fetchDeptsAndUsers does.
        return { ...state, deptList, depts, users };
      case typeOf(kind, 'SET_NOTIFICATION_USERS'):
        return { ...state, notificationUsers };
      default:
        return state;
    }
  };

/** What the last form offered to choose from. */
interface KeptLists {
  /** Tells for whom and in which project. */
  key: string;
  lists: Draft;
}

/**
 * Replaces key and lists together, so that lists are not found under the key of another user or
 * project.
 */
export const keepLists = (kind: Name, kept: KeptLists) => ({ type: typeOf(kind, 'KEEP_LISTS'), kept });

const keptLists =
  (kind: Name): Reducer<KeptLists> =>
  (state = { key: '', lists: {} }, action) =>
    action.type === typeOf(kind, 'KEEP_LISTS') ? (action as unknown as { kept: KeptLists }).kept : state;

export type RootState = Record<string, unknown>;

/**
 * The result belongs at the root of the store, because the selectors look up these very names
 * there.
 */
export const createReducers = (kind: Name): Record<string, Reducer> => ({
  ...KLVRedux.composeResetReducer(
    {
      [`${kind.name}CreateInfo`]: createInfo(kind) as Reducer,
      [`${kind.name}ChooseUser`]: chooseUser(kind) as Reducer,
    },
    moduleKeyOf(kind),
  ),
  [`${kind.name}Lists`]: keptLists(kind) as Reducer,
});

export const getCreateInfo = ({ name }: Name, state: RootState) =>
  state[`${name}CreateInfo`] as CreateInfoState;
export const getKeptLists = ({ name }: Name, state: RootState) => state[`${name}Lists`] as KeptLists;
export const getChosenUsers = ({ name }: Name, state: RootState) =>
  state[`${name}ChooseUser`] as ChooseUserState;
