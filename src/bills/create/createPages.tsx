/*
 * Connects the three page components to the state of one kind of bill. Each mapState reads through
 * the selectors of createState, and each action creator has the kind filled in, so the pages need
 * not pass it. The submit page and the page for choosing people share the notification keys: both
 * read them with getChosenUsers and write them with setNotificationUsers. The loaders return
 * functions of dispatch and getState, so the store needs thunk middleware.
 */
import { connect } from 'react-redux';
import type { Id } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import type { Page } from '@/core/storage';
import { ChooseUserPageView } from './ChooseUserPageView';
import type { CreateKind } from './CreateKind';
import { CreatePageView } from './CreatePageView';
import {
  getChosenUsers,
  getCreateInfo,
  patchCreateInfo,
  type RootState,
  resetCreation,
  setNotificationUsers,
} from './createState';
import type { CreateParams, Draft } from './Draft';
import { fetchCreateInfo } from './fetchCreateInfo';
import { fetchDeptsAndUsers } from './fetchDeptsAndUsers';
import { fetchSubmitInfo } from './fetchSubmitInfo';
import { SubmitPageView } from './SubmitPageView';
import { deleteInspection, save, submit } from './writes';

/**
 * connect makes a new component at each call, so these functions must not run during a render:
 * React would mount the page anew and its input would be lost.
 */
const createPage = (kind: CreateKind): Page => {
  const mapState = (state: RootState) => {
    const { inspectionInfo, UIState } = getCreateInfo(kind, state);
    return { kind, inspectionInfo, pageState: UIState.createPage };
  };
  return connect(mapState, {
    fetchCreateInfo: (params?: CreateParams, keptInput?: Draft) => fetchCreateInfo(kind, params, keptInput),
    patchCreateInfo: (fields: Draft) => patchCreateInfo(kind, fields),
    reset: () => resetCreation(kind),
  })(CreatePageView);
};

/**
 * Draws on two slices, the draft with its page state and the people chosen for the copy.
 */
const submitPage = (kind: CreateKind): Page => {
  const mapState = (state: RootState) => {
    const { inspectionInfo, UIState } = getCreateInfo(kind, state);
    const { users, notificationUsers } = getChosenUsers(kind, state);
    return { kind, inspectionInfo, users, notificationUsers, pageState: UIState.submitPage };
  };
  return connect(mapState, {
    fetchSubmitInfo: () => fetchSubmitInfo(kind),
    submit: (navigation: Navigation, bill: Draft) => submit(kind, navigation, bill),
    save: (navigation: Navigation, bill: Draft) => save(kind, navigation, bill),
    deleteInspection: (navigation: Navigation, id: Id, type: string) =>
      deleteInspection(kind, navigation, id, type),
    // No page states are passed, so saving the choices leaves loading and error as they are.
    saveSubmitPageData: (fields: Draft) => patchCreateInfo(kind, fields),
    selectedComplete: (keys: string[]) => setNotificationUsers(kind, keys),
  })(SubmitPageView);
};

const chooseUserPage = (kind: CreateKind): Page => {
  const mapState = (state: RootState) => ({
    ...getChosenUsers(kind, state),
    pageState: getCreateInfo(kind, state).UIState.choosePage,
  });
  // The kind is not among the props of this page; it reaches the actions through the closure.
  return connect(mapState, {
    fetchDeptsAndUsers: () => fetchDeptsAndUsers(kind),
    selectedComplete: (keys: string[]) => setNotificationUsers(kind, keys),
  })(ChooseUserPageView);
};

/** The pages on which a kind of bill is written. */
export const createPages = (kind: CreateKind) => ({
  CreatePage: Object.assign(createPage(kind), { navigationOptions: { title: kind.title } }),
  SubmitPage: Object.assign(submitPage(kind), { navigationOptions: { title: kind.title } }),
  ChooseUserPage: Object.assign(chooseUserPage(kind), { navigationOptions: { title: '抄送' } }),
});
