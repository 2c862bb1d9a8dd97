/*
 * Sends real requests to a test server and checks what callers get back. A case first tells the
 * server through `control('faults')` how to answer `/account/info`, then makes the request and
 * looks at the data, the error or the logged headers. Token, tenant and platform are shared state,
 * so a case sets those it depends on before it sends.
 */
import { platform } from '@/platform/platform';
import { freshServer } from '../../server/testServer';
import { isRefusal, isUnanswered, type RequestError, readReason, requestHTML, requestJSON } from './http';
import { storage } from './storage';

const server = freshServer();

// Some cases switch to 'web', which would otherwise leak into the next ones.
beforeEach(() => {
  platform.os = 'android';
});

/**
 * Without `times` the fault outlasts one request; a case below relies on that for two in a row. A
 * text goes out as it is, which allows broken JSON and pages.
 */
const failingWith = async (status: number, body: unknown = { message: 'x' }) => {
  await server.control('faults', { path: '/account/info', status, body });
};

/**
 * Hands the error over as a value. A request that succeeds gives null, so an expected failure that
 * doesn't come makes the matcher fail.
 */
const failure = (options = {}) =>
  requestJSON('/account/info', options).then(
    () => null,
    (error: RequestError) => error,
  );

/**
 * Reads the newest entry of the log, so no other request may come between the one in question and
 * this.
 */
const lastHeaders = async () => (await server.control('log')).at(-1).headers;

it('sends the token and the tenant of the signed-in user', async () => {
  storage.saveLoginToken(await server.signIn('supervisor'), 7);
  storage.saveLastTenant(9001);
  const { data } = await requestJSON('/account/info');
  expect(data.username).toBe('supervisor');
  expect(await lastHeaders()).toMatchObject({ 'x-perix-tenant': '9001', 'cache-control': 'no-cache' });
});

// 'cookie_token' marks a login whose session lies in a cookie; it must not go out as if it were a
// token.
it('names the tenant but sends no token for a login by cookie', async () => {
  storage.saveLoginToken('cookie_token', 7);
  storage.saveLastTenant(9001);
  await failure();
  const headers = await lastHeaders();
  expect(headers['x-perix-tenant']).toBe('9001');
  expect(headers.authorization).toBeUndefined();
});

// The server says 'x' in every row, so the texts come from the status and not from the body. A 404
// keeps its own words unless the request has a `syncKey`.
it.each([
  [403, {}, '您没有浏览权限，请联系管理员进行授权'],
  [401, {}, '您没有浏览权限，请联系管理员进行授权'],
  [500, {}, '数据获取失败'],
  [404, {}, 'Not Found'],
  [404, { syncKey: 'k' }, '数据获取失败'],
])('turns status %i into a text for the user (%j)', async (status, options, message) => {
  await failingWith(status);
  expect(await failure(options)).toMatchObject({ message, response: { status } });
});

it.each([
  ['broken JSON', 200, '{oops'],
  ['the sign-in page of a public network', 200, '<html><body>Welcome</body></html>'],
  ['the page of a proxy', 404, ' <!doctype html><p>Not here</p>'],
])('takes %s for no answer', async (_, status, body) => {
  await failingWith(status, body);
  expect(await failure()).toMatchObject({ OffNetWork: true });
});

// Here the status decides before the body does: even the page that comes with 503 doesn't set
// `OffNetWork`, unlike the pages above. `isUnanswered` holds all the same.
it.each([
  ['words', 502, 'upstream timed out'],
  ['a page', 503, '<html>Service Temporarily Unavailable'],
  ['a record', 504, { status: 504 }],
])('blames the network for no server that is away, as its gateway says with %s', async (_, status, body) => {
  await failingWith(status, body);
  const error = (await failure()) as RequestError;
  expect(error).toMatchObject({ message: '服务器暂时无法访问，请稍后重试', isAway: true });
  expect([isUnanswered(error), error.OffNetWork]).toEqual([true, undefined]);
});

// The 4xx rows count as refusals and a plain 500 doesn't, except where its body carries the code
// of a business rule. Words that an engine fills in by itself give no reason to show.
it.each([
  ['words', 400, '名称已存在', { isRefused: true, reason: '名称已存在' }],
  ['a record', 409, { message: '名称已存在' }, { isRefused: true, reason: '名称已存在' }],
  [
    'the words of an engine',
    404,
    { message: 'No message available' },
    { isRefused: true, reason: undefined },
  ],
  ['an error', 500, { message: '服务器错误' }, { isRefused: false, reason: '服务器错误' }],
  ['a silent error', 500, '', { isRefused: false, reason: undefined }],
  ['a rule', 500, { code: 'BUSINESS_EXCEPTION', message: '已存在' }, { isRefused: true, reason: '已存在' }],
])('reads a failure that comes as %s', async (_, status, body, { isRefused, reason }) => {
  await failingWith(status, body);
  const error = await failure();
  expect(error?.response?.status).toBe(status);
  expect(isRefusal(error)).toBe(isRefused);
  expect(await readReason(error)).toBe(reason);
});

// The long number stays a text because it lies beyond what a JavaScript number holds exactly. An
// empty body is null here, whereas `requestHTML` treats it as a failure.
it.each([
  ['{"a": 1}', { a: 1 }],
  ['"text"', 'text'],
  ['null', null],
  ['42', 42],
  ['12345678901234567890', '12345678901234567890'],
  ['已保存', '已保存'],
  ['', null],
])('reads %s whatever type it claims', async (body, data) => {
  for (const type of ['text/plain', 'application/json']) {
    await server.control('faults', { path: '/account/info', body, type, times: 1 });
    expect(await requestJSON('/account/info')).toEqual({ data });
  }
});

// With `isSpecial` a 404 doesn't reject, and the body is still unread, so the caller can take its
// text.
it.each(['android', 'web'] as const)('answers what has come as it is, if asked to, on %s', async os => {
  platform.os = os;
  await failingWith(404, 'Not here');
  for (const request of [requestJSON, requestHTML]) {
    const response = await request('/account/info', { isSpecial: true });
    expect([response.status, await response.text()]).toEqual([404, 'Not here']);
  }
});

it('takes an empty page for none', async () => {
  await failingWith(200, '');
  await expect(requestHTML('/account/info')).rejects.toMatchObject({
    message: '没有数据返回',
    response: null,
  });
});

// The first request takes the only delayed answer; the 50 ms let it reach the server before the
// second, which then overtakes it. On android the older promise resolves with nothing rather than
// rejecting, or `Promise.all` would fail. On web both get their data.
it.each([
  ['android', [undefined, 'supervisor']],
  ['web', ['supervisor', 'supervisor']],
] as const)('answers the newest request under a key on %s', async (os, expected) => {
  platform.os = os;
  storage.saveLoginToken(await server.signIn('supervisor'), 7);
  await server.control('faults', { path: '/account/info', delayMs: 300, times: 1 });
  const first = requestJSON('/account/info', { syncKey: 'account' });
  await new Promise(done => setTimeout(done, 50));
  const second = requestJSON('/account/info', { syncKey: 'account' });
  expect((await Promise.all([first, second])).map(answer => answer?.data.username)).toEqual(expected);
});

// The request with 'dead' is still under way when user 8 signs in, so its refusal must not remove
// the token 'fresh'.
it('signs out on a refused token, but not the user who came after', async () => {
  const dispatch = jest.fn();
  const navigation = { dispatch } as never;
  storage.setRootNavigation(navigation);
  storage.saveLoginToken('dead', 7);
  const late = failure();
  storage.saveLoginToken('fresh', 8);
  await late;
  expect(storage.getLoginToken()).toBe('fresh');
  // A request with `slient` leaves the user signed in when it fails.
  await failure({ slient: true });
  expect(storage.getLoginToken()).toBe('fresh');
  // A page that comes with 401 is still a refused login and not a missing network.
  await failingWith(401, '<html>Please sign in</html>');
  expect(await failure()).toMatchObject({ needLogin: true });
  expect(storage.isLogin()).toBe(false);
  // One dispatch in all three failures: the late one and the silent one moved nobody to another
  // page.
  expect(dispatch).toHaveBeenCalledTimes(1);
});
