/*
 * Holds the state of resetting a forgotten password and the actions that move it from page to
 * page. A request ends in one action, its own success or `FORGOT_ERROR`, which the reducer merges
 * into the state. Before asking, a request takes a turn, and its answer is dropped if a later turn
 * was taken meanwhile; `gotoPage` and `init` take turns too, to shut out pending answers. `turns`
 * and `tried` live in the module, not in the store, so resetting the state leaves them as they
 * are.
 */
import type { Dispatch } from 'redux';
import {
  type ForgotAnswer,
  forgotCaptchaUrl,
  forgotCheck,
  forgotCode,
  forgotCodeVerify,
  forgotReset,
} from '@/api/account';
import { isRefusal } from '@/core/http';
import { isPassword } from './isPassword';

export interface ForgotState {
  /** The message of the last failure. */
  status: string;
  isSuccess: boolean;
  /**
   * 1 for the name, 2 once a code was sent, 3 once that code was accepted.
   */
  page: number;
  url: string | null;
  userName: string | null;
  verifyCode: string;
  /**
   * Belongs to the picture in `url` and goes back to the server with the code read from it.
   */
  signupKey: string;
  tip: string | null;
  type: string | null;
  /** Moves with every answer, so that two equal ones still reach the page. */
  errorCount: number;
  statusCode?: number | string;
}

type ForgotAction =
  | { type: 'FORGOT_IMAGE_CODE'; url: string; signupKey: string }
  | { type: 'FORGOT_USER_CHECK' | 'FORGOT_PHONE_CODE'; userName: string }
  | { type: 'FORGOT_PHONE_CODE_VERIFY'; verifyCode: string }
  | { type: 'FORGOT_ERROR'; errorMessage: string; statusCode?: number | string }
  | { type: 'FORGOT_STEP'; page: number }
  | { type: 'FORGOT_RESET' | 'FORGOT_INIT' };

const initialState: ForgotState = {
  status: '',
  isSuccess: true,
  page: 1,
  url: null,
  userName: null,
  verifyCode: '',
  signupKey: '',
  tip: null,
  type: null,
  errorCount: 0,
};

/**
 * Returns only the fields that change. A picture, a checked name and a step leave `errorCount`
 * alone; the other answers raise it by one.
 */
const changesBy = (state: ForgotState, action: ForgotAction): Partial<ForgotState> => {
  const fine = { status: '', isSuccess: true, tip: null };
  const errorCount = state.errorCount + 1;
  switch (action.type) {
    case 'FORGOT_IMAGE_CODE':
      return { url: action.url, signupKey: action.signupKey, tip: null };
    case 'FORGOT_USER_CHECK':
      return { ...fine, userName: action.userName, page: 1 };
    case 'FORGOT_PHONE_CODE': {
      const { userName } = action;
      // A code accepted earlier is emptied, since a new one has been sent.
      return { ...fine, errorCount, userName, page: 2, verifyCode: '', tip: '手机验证码已经发送' };
    }
    case 'FORGOT_PHONE_CODE_VERIFY':
      return { ...fine, errorCount, verifyCode: action.verifyCode, page: 3 };
    case 'FORGOT_RESET':
      return { ...fine, errorCount, tip: '修改成功' };
    case 'FORGOT_ERROR': {
      const { errorMessage, statusCode } = action;
      // `page` is not among the changes, so a failure leaves the user on the same step.
      return { status: errorMessage, isSuccess: false, tip: null, statusCode, errorCount };
    }
    case 'FORGOT_STEP':
      return { ...fine, page: action.page };
    case 'FORGOT_INIT':
      // The reducer still puts the action's type on top, so `type` is 'FORGOT_INIT' afterwards and
      // not null.
      return initialState;
  }
};

/**
 * The prefix alone decides; actions of other reducers leave the state object untouched.
 */
const isOwn = (action: { type: string }): action is ForgotAction => action.type.startsWith('FORGOT_');

export const forgotReducer = (state = initialState, action: { type: string }): ForgotState =>
  isOwn(action) ? { ...state, ...changesBy(state, action), type: action.type } : state;

type ForgotDispatch = Dispatch<ForgotAction>;

const FAILED: ForgotAction = { type: 'FORGOT_ERROR', errorMessage: '请求出错' };

/**
 * Counted apart, so that loading a new picture does not discard the answer of a running step.
 */
const turns = { step: 0, picture: 0 };

/** An answer that comes after a later request, or after the page was left, must not move the steps. */
const takeTurn = (kind: keyof typeof turns) => {
  turns[kind] += 1;
  // If a first request holds 1 and a second then takes 2, the first finds 1 against 2 and stays
  // silent.
  const own = turns[kind];
  return () => own === turns[kind];
};

const DONE: ForgotAnswer = { success: 1, statusCode: 200 };

/**
 * `Number` lets the strings '1' and '200' pass as well as the numbers. Both fields must fit.
 */
const isDone = ({ success, statusCode }: ForgotAnswer) => Number(success) === 1 && Number(statusCode) === 200;

const toAction = (answer: ForgotAnswer, done: ForgotAction): ForgotAction => {
  if (isDone(answer)) return done;
  const { errorMessage, statusCode } = answer;
  return { type: 'FORGOT_ERROR', errorMessage: errorMessage || '请求出错', statusCode };
};

const takeStep =
  (request: () => Promise<ForgotAnswer>, done: ForgotAction) =>
  async (dispatch: ForgotDispatch): Promise<void> => {
    // Taken before the request starts, so the order of asking decides and not the order of the
    // answers.
    const isCurrent = takeTurn('step');
    const action = await request()
      .then(answer => toAction(answer, done))
      .catch(() => FAILED);
    if (isCurrent()) dispatch(action);
  };

export const imageCode =
  () =>
  async (dispatch: ForgotDispatch): Promise<void> => {
    // Has its own counter, but a failure here ends in the same `FORGOT_ERROR` as that of a step.
    const isCurrent = takeTurn('picture');
    const action = await forgotCaptchaUrl()
      .then(({ uri, signupKey }): ForgotAction => ({ type: 'FORGOT_IMAGE_CODE', url: uri, signupKey }))
      .catch(() => FAILED);
    if (isCurrent()) dispatch(action);
  };

export const userCheck = (userName: string) =>
  takeStep(() => forgotCheck(userName), { type: 'FORGOT_USER_CHECK', userName });

/** The server sends a text message to the account's phone. */
export const phoneCode = (userName: string, pictureCode: string, signupKey: string) =>
  takeStep(() => forgotCode(userName, pictureCode, signupKey), { type: 'FORGOT_PHONE_CODE', userName });

export const phoneCodeVerify = (userName: string, verifyCode: string) =>
  takeStep(() => forgotCodeVerify(userName, verifyCode), { type: 'FORGOT_PHONE_CODE_VERIFY', verifyCode });

/** The new password of a try without an answer: its code is used up, if it was taken. */
let tried = '';

/**
 * A try whose answer got lost may have set the password and used up the code, so a repeat is
 * refused although the aim is reached. Whatever fails here is therefore checked against the
 * password itself before it is reported.
 */
const resetOnce = async (userName: string, verifyCode: string, password: string): Promise<ForgotAnswer> => {
  // Asks only if this same password was tried before without an answer. True means it holds and
  // false forgets the try; undefined leaves it open and keeps `tried` for the next attempt.
  const isTaken = async () => {
    const isRight = tried === password && (await isPassword(userName, password));
    // Wrong passwords are counted.
    if (isRight === false) tried = '';
    return isRight;
  };
  try {
    const answer = await forgotReset(userName, verifyCode, password);
    return !isDone(answer) && (await isTaken()) ? DONE : answer;
  } catch (error) {
    // A refusal is a clear answer and marks nothing. With 'new-456' and a lost answer it is marked
    // here; if the check fails too, the error goes on, and the next try can still end in `DONE`.
    if (!isRefusal(error)) tried = password;
    if (await isTaken()) return DONE;
    throw error;
  }
};

export const reset = (userName: string, verifyCode: string, password: string) =>
  takeStep(() => resetOnce(userName, verifyCode, password), { type: 'FORGOT_RESET' });

export const gotoPage = (page: number): ForgotAction => {
  // Without this turn, an answer still under way could move the page again after the user has
  // changed it.
  takeTurn('step');
  return { type: 'FORGOT_STEP', page };
};

export const init = (): ForgotAction => {
  // Both counters move, so neither a late step nor a late picture gets into the emptied state.
  takeTurn('step');
  takeTurn('picture');
  return { type: 'FORGOT_INIT' };
};
