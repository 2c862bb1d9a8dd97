/*
 * Runs the actions for a forgotten password against a test server and a real Redux store, and
 * checks the state they leave. Delayed and dropped answers cover the cases where replies overtake
 * each other or get lost.
 */
import { applyMiddleware, createStore, type Reducer } from 'redux';
import { thunk } from 'redux-thunk';
import { freshServer } from '../../server/testServer';
import {
  forgotReducer,
  gotoPage,
  imageCode,
  init,
  phoneCode,
  phoneCodeVerify,
  reset,
  userCheck,
} from './forgot';

const server = freshServer();
const makeStore = () => createStore(forgotReducer as Reducer, applyMiddleware(thunk));
let store: ReturnType<typeof makeStore>;

beforeEach(() => {
  // Only the store is new for each test; the turn counters and the last tried password belong to
  // the module and live on.
  store = makeStore();
});

/**
 * The order matters: the picture brings the `signupKey` into the store, and its code is the latest
 * on the server until the text message is sent.
 */
const sendCode = async () => {
  await imageCode()(store.dispatch);
  const picture = (await server.control('codes')).at(-1);
  await phoneCode('supervisor', picture.code, store.getState().signupKey)(store.dispatch);
};

const lateAnswer = { path: '/account/forgot/check', delayMs: 300 };

it('does not go back to the first step when the check of the name answers last', async () => {
  await server.control('faults', lateAnswer);
  // Not awaited yet, so that the later request for the code overtakes this delayed one.
  const check = userCheck('supervisor')(store.dispatch);
  await sendCode();
  await check;
  expect(store.getState()).toMatchObject({ page: 2, tip: '手机验证码已经发送', userName: 'supervisor' });
});

it('stays empty when an answer comes after the page was left', async () => {
  await server.control('faults', lateAnswer);
  const check = userCheck('nobody')(store.dispatch);
  store.dispatch(init());
  await check;
  expect(store.getState()).toMatchObject({ status: '', userName: null, errorCount: 0 });
});

it('counts equal failures and forgets the message with the next step', async () => {
  await sendCode();
  await phoneCodeVerify('supervisor', 'x')(store.dispatch);
  await phoneCodeVerify('supervisor', 'x')(store.dispatch);
  // Three, because the sent code has counted one and the two failures one each.
  expect(store.getState()).toMatchObject({ page: 2, status: '验证码错误', isSuccess: false, errorCount: 3 });
  store.dispatch(gotoPage(1));
  expect(store.getState()).toMatchObject({ page: 1, status: '', isSuccess: true });
});

// In the first case the check by signing in finds the new password at once. In the second that
// check is dropped as well: the first try ends without a tip, and the repeated one, whose code is
// already used, finds out.
it.each([
  ['at once', [{ path: '/account/forgot/reset', afterStore: true, drop: true, times: 1 }], ['修改成功']],
  [
    'with the next try',
    [
      { path: '/account/forgot/reset', afterStore: true, drop: true, times: 1 },
      { path: '/account/token', drop: true, times: 1 },
    ],
    [null, '修改成功'],
  ],
])('finds out %s that a new password holds whose answer got lost', async (_, faults, tips) => {
  await sendCode();
  const { code } = (await server.control('codes')).at(-1);
  await server.control('faults', faults);
  for (const tip of tips) {
    await reset('supervisor', code, 'new-456')(store.dispatch);
    expect(store.getState().tip).toBe(tip);
  }
});

it('tells when the server does not answer', async () => {
  await server.control('faults', { path: '/account/forgot/verify', status: 500 });
  await phoneCodeVerify('supervisor', 'x')(store.dispatch);
  // A request that throws gives the general message and no status code.
  expect(store.getState()).toMatchObject({ status: '请求出错', statusCode: undefined });
});
