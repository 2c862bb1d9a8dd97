/*
 * Runs login and loginThird against a test server with the real reducer, and compares what the
 * user is told with what storage keeps. Faults set through server.control take the place of single
 * answers, so refusals, server errors and dropped connections go through the same code as a good
 * login. The offline tests first sign in online, because that login leaves behind the token and
 * the password check that offline mode needs.
 */
import { applyMiddleware, combineReducers, createStore, type Reducer } from 'redux';
import { thunk } from 'redux-thunk';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { setNetworkState } from '@/platform/network.node';
import { platform } from '@/platform/platform';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { freshServer } from '../../server/testServer';
import { login, loginThird } from './login';
import { loginInReducer } from './loginIn';

const server = freshServer();
const toast = jest.spyOn(Toast, 'info');

const makeStore = () =>
  createStore(combineReducers({ loginIn: loginInReducer as Reducer }), applyMiddleware(thunk));
let store: ReturnType<typeof makeStore>;

// The platform goes back to android each time, because a portal test sets it to web, where login
// leaves out all offline steps.
beforeEach(() => {
  toast.mockClear();
  platform.os = 'android';
  store = makeStore();
});

/**
 * The thunk is called directly with the store's dispatch, so awaiting it means that the outcome is
 * in the store, told in a toast, or put as a question.
 */
const signIn = async (userName = 'supervisor', password = 'abc123') => {
  await login(userName, password)(store.dispatch);
  return store.getState().loginIn;
};

/**
 * Other paths are left out, so that only requests for a token or an account count.
 */
const accountCalls = async () =>
  (await server.control('log')).filter((entry: { path: string }) => entry.path.startsWith('/account'));

const refused = (message: string) => ({ path: '/account/token', status: 401, body: { message } });
const WRONG = '登录失败';

// The number in a lock is in milliseconds: 61000 is told as 1 minute 1 second, 60000 still as 60
// seconds, and 500 or abc only as a failed login. A dropped token request ends in a toast here
// because this user is not yet known to the phone; otherwise offline mode would be offered.
it.each([
  ['a wrong password', refused('USER_PASSWORD_ERROR'), WRONG],
  ['a lock of 61 s', refused('USER_LOCKED_61000'), '账户已锁定，请1分1秒后重试！'],
  ['a lock of 60 s', refused('USER_LOCKED_60000'), '账户已锁定，请60秒后重试！'],
  ['a lock of 30 s', refused('USER_LOCKED_30000'), '账户已锁定，请30秒后重试！'],
  ['a lock of 2 min', refused('USER_LOCKED_120000'), '账户已锁定，请2分后重试！'],
  ['a lock that is nearly over', refused('USER_LOCKED_500'), WRONG],
  ['a lock of no time', refused('USER_LOCKED_abc'), WRONG],
  ['an unreadable refusal', { path: '/account/token', status: 401, body: '{oops' }, WRONG],
  ['a server error', { path: '/account/token', status: 500 }, '500 服务器错误'],
  ['another failure', { path: '/account/token', status: 404 }, '登录失败\nNot Found'],
  ['no server', { path: '/account/token', drop: true }, '网络请求失败，请检查您的网络'],
  ['a server that is away', { path: '/account/token', status: 502 }, '服务器暂时无法访问，请稍后重试'],
  ['an account that cannot be read', { path: '/account/info', status: 500 }, '500 服务器错误'],
  [
    'a refused account',
    { path: '/account/info', status: 401 },
    '登录失败\n您没有浏览权限，请联系管理员进行授权',
  ],
  ['an account that does not arrive', { path: '/account/info', drop: true }, '网络请求失败，请检查您的网络'],
  [
    'an account whose server is away',
    { path: '/account/info', status: 503 },
    '服务器暂时无法访问，请稍后重试',
  ],
  ['an account without a person', { path: '/account/info', body: { klvAccountId: 7 } }, WRONG],
  ['no account', { path: '/account/info', body: 'null' }, WRONG],
])('tells of %s and stores no login', async (_, fault, text) => {
  await server.control('faults', fault);
  const { status, isSuccess } = await signIn();
  // A failure is told in one of two places. With a toast the status still reads 正在登录, so the toast
  // goes first.
  const told = toast.mock.calls[0]?.[0] ?? status;
  // The id stays '0' even where the token was granted, since login stores nothing before the
  // account has arrived.
  expect([told, isSuccess, storage.isLogin(), storage.getUserId()]).toEqual([text, false, false, '0']);
});

it('keeps the account and what an offline login needs, but no password', async () => {
  expect(await signIn()).toMatchObject({ status: '登录成功', isSuccess: true, userName: 'supervisor' });
  expect(String(storage.getUserId())).toBe('7');
  expect(storage.loadUserInfo().accountInfo?.userTenants.map(({ id }) => id)).toEqual([501, 601]);
  // The offline token is filed under the account's id, and on a phone it equals the login token.
  expect(storage.getOfflineToken(7)).toBe(storage.getLoginToken());
  // The whole storage is searched as text, so the password would be found under whatever key it
  // lay.
  expect(JSON.stringify(storage.storageData)).not.toContain('abc123');
  // This relies on the order of the requests: first the token, then the account that is read with
  // it.
  const [token, info] = await accountCalls();
  expect([token.headers.authorization, info.headers['x-perix-tenant']]).toEqual([undefined, undefined]);
});

// The forged answer has an empty list, so the two tenants found at the end must have come from
// another step.
it('fills in the tenants that the account came without', async () => {
  const accountInfo = { name: '监理甲', klvAccountId: 7, userTenants: [] };
  await server.control('faults', { path: '/account/info', body: { klvAccountId: 7, accountInfo } });
  await signIn();
  expect(storage.loadUserInfo().accountInfo?.userTenants).toHaveLength(2);
});

it.each([
  ['newcomer', '初始登录成功'],
  ['supervisor', '登录成功'],
])('sends %s on with "%s"', async (userName, status) => {
  // Without this feature hasInitialPassword answers false for everybody, and the newcomer would
  // get 登录成功 too.
  process.env.EXPO_PUBLIC_FEATURES = 'resetDefaultPassword';
  expect((await signIn(userName)).status).toBe(status);
});

describe('offline', () => {
  const goOffline = (userName: string) => {
    storage.saveCurrentUsername(userName);
    storage.setOfflineState(false);
  };
  // The network state is shared by the whole module, so a test that cuts the line must not leave
  // it cut for the next.
  afterEach(() => setNetworkState({ type: 'wifi', isConnected: true }));

  // Only the first row gets in: the second has a wrong password, and the third names a user who
  // has not signed in on this phone.
  it.each([
    ['supervisor', 'abc123', '登录成功'],
    ['supervisor', 'abc124', WRONG],
    ['owner', 'abc123', WRONG],
  ])('checks %s with %s against the last online login', async (userName, password, status) => {
    await signIn();
    const token = storage.getLoginToken();
    // A mark to be lost: an offline login sets the device token to '', while after a refusal it is
    // undefined from the logout.
    storage.setDeviceToken('phone');
    storage.logout();
    // Counted after the online login and the logout, so a request made by the offline attempt
    // would show as a difference.
    const before = (await accountCalls()).length;
    goOffline(userName);
    setNetworkState({ type: 'none', isConnected: false });
    storage.setToOnlineIsShow(false);
    expect((await signIn(userName, password)).status).toBe(status);
    // The logout has emptied the login token, and the offline login puts the same one back from
    // the offline token.
    expect(storage.getLoginToken()).toBe(status === WRONG ? '' : token);
    // Whoever has closed the way back before he signed out is asked again.
    expect(storage.getToOnlineIsShow()).toBe(status !== WRONG);
    // Somebody else may have registered the phone for his messages.
    expect(storage.getDeviceToken()).toBe(status === WRONG ? undefined : '');
    expect(await accountCalls()).toHaveLength(before);
  });

  // The network is up here, so a failed offline check goes on to the server. A login granted there
  // also ends offline mode, which is why one flag stands for both checks. In the last row the
  // status stays at 正在登录, because a silent server is told only in a toast.
  it.each([
    ['lets in whom this phone does not know', 'owner', 'abc123', {}, '登录成功', true],
    ['refuses a wrong password', 'supervisor', 'abc124', {}, WRONG, false],
    ['leaves a silent server undecided', 'owner', 'abc123', { drop: true }, '正在登录', false],
  ])('asks the server where there is one, and %s', async (_, userName, password, fault, status, isOnline) => {
    await signIn();
    storage.logout();
    goOffline(userName);
    if ('drop' in fault) await server.control('faults', { path: '/account/token', ...fault });
    expect((await signIn(userName, password)).status).toBe(status);
    expect([storage.isLogin(), OfflineStateUtil.isOnLine()]).toEqual([isOnline, isOnline]);
  });
});

it('lets somebody in offline whose line is there, but leads nowhere', async () => {
  await signIn();
  storage.logout();
  // The dialog is replaced by an empty function, so nothing happens until the test presses the
  // button itself.
  const ask = jest.spyOn(ActionModal, 'alertConfirm').mockImplementation();
  await server.control('faults', { path: '/account/token', body: '<html>请先登录</html>' });
  await signIn();
  // Asking alone changes nothing: nobody is signed in and the mode is still online.
  expect([storage.isLogin(), OfflineStateUtil.isOnLine()]).toEqual([false, true]);
  // Subscribed before the press, because onPress checks the password asynchronously and dispatches
  // only later.
  const isIn = new Promise(resolve => store.subscribe(() => resolve(store.getState().loginIn.isSuccess)));
  ask.mock.calls[0][3]?.onPress?.();
  expect(await isIn).toBe(true);
  expect(OfflineStateUtil.isOnLine()).toBe(false);
});

describe('from a portal', () => {
  it('signs in with the whole text as the token', async () => {
    platform.os = 'web';
    // The user name is read from the text before the digits, but the text as a whole is sent and
    // stored as the token.
    const text = `ZEMH5_supervisor_1700000000_${await server.signIn('supervisor')}`;
    await loginThird(text)(store.dispatch);
    expect(store.getState().loginIn).toMatchObject({ status: '登录成功', userName: 'supervisor' });
    expect(storage.getLoginToken()).toBe(text);
  });

  it.each([
    ['a token without its user', 'ZEMH5_1_TOKEN'],
    ["somebody else's token", 'ZEMH5_owner_1_TOKEN'],
    ['a token that is none', 'ZEMH5_super_visor_1_abc'],
  ])('refuses %s', async (_name, text) => {
    // The last row holds no TOKEN and keeps abc. Its user name contains the separator: SIGN_ON
    // reads super_visor, then 1, then abc, so this one is refused only after the account was asked
    // for.
    const token = text.replace('TOKEN', await server.signIn('supervisor'));
    await loginThird(token)(store.dispatch);
    expect([store.getState().loginIn.status, storage.isLogin()]).toEqual(['第三方登录失败', false]);
  });
});
