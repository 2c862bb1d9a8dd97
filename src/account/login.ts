import type { Dispatch } from 'redux';
import { authToken, vkLogin } from '@/api/account';
import { isUnanswered, type RequestError } from '@/core/http';
import { storage } from '@/core/storage';
import type { Id, UserInfo } from '@/core/types';
import { Toast } from '@/framework/Toast';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { fetchAccount } from '@/services/fetchAccount';
import { registerForPush } from '@/services/tenantProjectApi';
import { UserProjectStore } from '@/services/UserProjectStore';
import { ToOfflineOverLay, ToOnlineOverLay } from '@/ui/offlineMode/modeOverLays';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { describeError, describeRefusedSignIn, describeSilence, NO_NETWORK } from './describeRefusedSignIn';
import { hasInitialPassword } from './hasInitialPassword';
import type { LoginInAction } from './loginIn';
import { rememberPassword } from './rememberPassword';

const PUSH_DELAY_MS = 3000;

type LoginDispatch = Dispatch<LoginInAction>;

interface Grant {
  token: string;
  user: object | null;
}

const refused = (userName = '', message = '登录失败'): LoginInAction => ({
  type: 'LOGIN_IN_ERROR',
  message,
  userName,
});

/** The account's id takes effect with the token and keys all that follows. */
const enter = (token: string, accountId: Id) => {
  storage.saveLoginToken(token, accountId);
  // Somebody else's messages may come to this phone by now: it is registered anew.
  storage.setDeviceToken('');
};

const storeAccount = (userName: string, token: string, info: UserInfo) => {
  const accountId = info.klvAccountId || '0';
  enter(token, accountId);
  storage.saveLoginUserName(userName);
  NetWorkUtil.setShow();
  // Offline mode may have kept him out until now.
  if (!OfflineStateUtil.isOnLine()) OfflineStateUtil.setMode(true);
  // A browser is no place for a token that outlives the sign-out.
  if (platform.os !== 'web') storage.saveOfflineToken(token, accountId);
  storage.saveUserInfo(info);
  new UserProjectStore().saveUserInfo(userName, info);
};

const registerLater = () => {
  setTimeout(() => storage.isLogin() && registerForPush(), PUSH_DELAY_MS);
};

const chooseOutcome = (info: UserInfo) => {
  if (hasInitialPassword(info)) return 'LOGIN_IN_DONE_WITH_DEFAULT_PWD';
  return storage.hasChoose() ? 'LOGIN_IN_DONE' : 'LOGIN_IN_DONE_CHOOSE';
};

const enterAccount = async (
  dispatch: LoginDispatch,
  userName: string,
  { token, user }: Grant,
  failure?: string,
) => {
  let info: UserInfo | null;
  // Nothing is stored on the way, so a login cut short leaves no half account behind.
  try {
    info = await fetchAccount(token);
  } catch (error) {
    if (failure) return dispatch(refused(userName, failure));
    // Whoever has given the right password must not be told that it is wrong.
    return Toast.info(describeError(error as RequestError), 2);
  }
  if (!info) return dispatch({ type: 'LOGIN_IN_RETRY' });
  if (!info.accountInfo) return dispatch(refused(userName, failure));
  storeAccount(userName, token, info);
  const type = chooseOutcome(info);
  dispatch({ type, user, userName });
  if (type === 'LOGIN_IN_DONE' && storage.loadLastTenant() !== '0') registerLater();
};

const requestGrant = async (userName: string, password: string, isInner: boolean): Promise<Grant> => {
  if (isInner) return { token: await vkLogin(userName, password), user: {} };
  const { data } = await authToken(userName, password);
  return { token: data?.access_token || 'cookie_token', user: data };
};

const loginOnline = async (dispatch: LoginDispatch, userName: string, password: string, isInner: boolean) => {
  let grant: Grant;
  try {
    grant = await requestGrant(userName, password, isInner);
  } catch (error) {
    if (isUnanswered(error as RequestError) && platform.os !== 'web')
      return offerOffline(dispatch, userName, password, describeSilence(error as RequestError));
    const notice = await describeRefusedSignIn(error as RequestError);
    return notice ? Toast.info(notice.text, notice.seconds) : dispatch(refused(userName));
  }
  if (!grant.token) return dispatch(refused(userName));
  const entering = enterAccount(dispatch, userName, grant);
  // A slow phone needs as long for it as the server for its answer, and begins when the question is on its way.
  const remembering = rememberPassword(userName, password);
  await entering;
  await remembering;
};

/** Answers whether this phone knows the account and its password; only then it may be in offline mode. */
const loginOffline = async (
  dispatch: LoginDispatch,
  userName: string,
  password: string,
): Promise<boolean> => {
  const accounts = new UserProjectStore();
  const isKnown = await accounts.checkAccountInfo(userName, password);
  const info = isKnown ? accounts.getUserInfo(userName) : undefined;
  const accountId = info?.accountInfo?.klvAccountId ?? '0';
  const token = storage.getOfflineToken(accountId);
  if (!info || !token) return false;
  enter(token, accountId);
  // Whoever has closed an offer before he signed out is asked once more.
  NetWorkUtil.setShow();
  if (OfflineStateUtil.isOnLine()) {
    OfflineStateUtil.toOffLine();
    ToOnlineOverLay.pause();
  }
  dispatch({ type: 'LOGIN_IN_DONE', user: info, userName });
  storage.saveLoginUserName(userName);
  return true;
};

const isConnected = () => new Promise<boolean>(answer => NetWorkUtil.isNetWorkConnected(answer));

/** Who has signed in on this phone before can go on without a network, or where it leads nowhere. */
const offerOffline = (dispatch: LoginDispatch, userName: string, password: string, reason = NO_NETWORK) => {
  if (!new UserProjectStore().isKnown(userName)) return Toast.info(reason, 2);
  // In offline mode the phone has said no already.
  if (!OfflineStateUtil.isOnLine()) return void dispatch(refused(userName));
  Toast.hide();
  // This question is the offer, and another one would lie over it.
  ToOfflineOverLay.hideShow();
  const onPress = async () => {
    if (!(await loginOffline(dispatch, userName, password))) dispatch(refused(userName));
  };
  ActionModal.alertConfirm('当前无法连接服务器', '是否以离线模式登录？', {}, { text: '离线模式', onPress });
};

/** Ends when the outcome is in the store, or told in a toast. */
export const login =
  (userName: string, password: string, isInner = false) =>
  async (dispatch: LoginDispatch): Promise<void> => {
    dispatch({ type: 'LOGIN_IN_DOING', userName });
    if (platform.os !== 'web') {
      OfflineStateUtil.setUserName(userName);
      const isOffline = !OfflineStateUtil.isOnLine();
      if (isOffline && (await loginOffline(dispatch, userName, password))) return;
      if (!(await isConnected()))
        return isOffline ? void dispatch(refused(userName)) : offerOffline(dispatch, userName, password);
    }
    await loginOnline(dispatch, userName, password, isInner);
  };

/** Names and tokens can hold the separator themselves. */
const SIGN_ON = /^ZEMH5_(.+?)_\d+_.+$/;
export const SIGN_ON_FAILED = '第三方登录失败';

/** A portal's sign-on, "ZEMH5_<uid>_<timestamp>_<token>": the whole text is the token. */
export const loginThird =
  (token: string) =>
  async (dispatch: LoginDispatch): Promise<void> => {
    const userName = SIGN_ON.exec(token)?.[1];
    if (userName) {
      dispatch({ type: 'LOGIN_IN_DOING', userName });
      await enterAccount(dispatch, userName, { token, user: null }, SIGN_ON_FAILED);
    } else dispatch(refused('', SIGN_ON_FAILED));
    // It has failed, and other windows stay signed in only for the user whom the portal has named.
    if (!storage.isLogin() && userName !== storage.getLoginUserName()) storage.logout();
  };

/**
 * Only the state of the login page; the token goes with `storage.logout`.
 * @public
 */
export const logout = (): LoginInAction => ({ type: 'LOGIN_IN_INIT' });
export const reset = (): LoginInAction => ({ type: 'LOGIN_IN_RESET' });
