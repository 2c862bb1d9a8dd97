/*
 * Turns the actions of a login into what the login page shows: a status text, whether it
 * succeeded, the user and the attempts left. Outcomes other than a finished login start from a
 * copy of the state without success and user.
 */
import { storage } from '@/core/storage';

const RETRIES = 3;

export interface LoginInState {
  status: string;
  isSuccess: boolean;
  user: object | null;
  retryTimes: number;
  /** Moves with every error, so that two equal ones still reach the page. */
  update: number;
  userName: string;
}

export type LoginInAction =
  | { type: 'LOGIN_IN_DOING'; userName: string }
  | {
      type: 'LOGIN_IN_DONE' | 'LOGIN_IN_DONE_CHOOSE' | 'LOGIN_IN_DONE_WITH_DEFAULT_PWD';
      user: object | null;
      userName: string;
    }
  | { type: 'LOGIN_IN_ERROR'; message: string; userName: string }
  | { type: 'LOGIN_IN_INIT' | 'LOGIN_IN_RETRY' | 'LOGIN_IN_RESET' };

/**
 * A function, so the last user name is read from storage when the reducer first runs, not when the
 * module loads.
 */
const initialState = (): LoginInState => ({
  status: '点击登录',
  isSuccess: false,
  user: null,
  retryTimes: RETRIES,
  update: 0,
  userName: storage.getLoginUserName(),
});

export const loginInReducer = (state = initialState(), action: LoginInAction): LoginInState => {
  // Keeps the user name, the attempts and the error count; each case overrides what it needs after
  // the spread.
  const ended = { ...state, isSuccess: false, user: null };
  switch (action.type) {
    case 'LOGIN_IN_DOING':
      return { ...ended, status: '正在登录', userName: action.userName };
    case 'LOGIN_IN_DONE':
    case 'LOGIN_IN_DONE_CHOOSE':
    case 'LOGIN_IN_DONE_WITH_DEFAULT_PWD': {
      const { type, user, userName } = action;
      // Only the initial password gets a text of its own; whether a tenant must still be chosen is
      // not kept in the state.
      const status = type === 'LOGIN_IN_DONE_WITH_DEFAULT_PWD' ? '初始登录成功' : '登录成功';
      return { ...state, status, isSuccess: true, user, userName, retryTimes: RETRIES };
    }
    case 'LOGIN_IN_ERROR':
      return { ...ended, status: action.message, update: state.update + 1, userName: action.userName };
    case 'LOGIN_IN_INIT':
      return { ...ended, status: '点击重新登录', retryTimes: RETRIES };
    // Takes one attempt away, 3 to 2 at first; a finished login or LOGIN_IN_INIT brings back all
    // three.
    case 'LOGIN_IN_RETRY':
      return { ...ended, status: '登录失败', retryTimes: state.retryTimes - 1 };
    case 'LOGIN_IN_RESET':
      return { ...ended, status: '重置', isSuccess: true };
    default:
      return state;
  }
};
