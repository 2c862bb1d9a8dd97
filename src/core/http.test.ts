import { platform } from '@/platform/platform';
import { freshServer } from '../../server/testServer';
import { type RequestError, requestJSON } from './http';
import { storage } from './storage';

const server = freshServer();

beforeEach(() => {
  platform.os = 'android';
});

const failingWith = async (status: number, body: unknown = { message: 'x' }) => {
  await server.control('faults', { path: '/account/info', status, body });
};

const failure = (options = {}) =>
  requestJSON('/account/info', options).then(
    () => null,
    (error: RequestError) => error,
  );

const lastHeaders = async () => (await server.control('log')).at(-1).headers;

it('sends the token and the tenant of the signed-in user', async () => {
  storage.saveLoginToken(await server.signIn('supervisor'), 7);
  storage.saveLastTenant(9001);
  const { data } = await requestJSON('/account/info');
  expect(data.username).toBe('supervisor');
  expect(await lastHeaders()).toMatchObject({ 'x-perix-tenant': '9001', 'cache-control': 'no-cache' });
});

it('names the tenant but sends no token for a login by cookie', async () => {
  storage.saveLoginToken('cookie_token', 7);
  storage.saveLastTenant(9001);
  await failure();
  const headers = await lastHeaders();
  expect(headers['x-perix-tenant']).toBe('9001');
  expect(headers.authorization).toBeUndefined();
});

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
  ['broken JSON', '{oops'],
  ['the sign-in page of a public network', '<html><body>Welcome</body></html>'],
])('takes %s for no answer', async (_, body) => {
  await failingWith(200, body);
  expect(await failure()).toMatchObject({ OffNetWork: true });
});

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

it('signs out on a refused token, but not the user who came after', async () => {
  const dispatch = jest.fn();
  const navigation = { dispatch } as never;
  storage.setRootNavigation(navigation);
  storage.saveLoginToken('dead', 7);
  const late = failure();
  storage.saveLoginToken('fresh', 8);
  await late;
  expect(storage.getLoginToken()).toBe('fresh');
  await failure({ slient: true });
  expect(storage.getLoginToken()).toBe('fresh');
  await failure();
  expect(storage.isLogin()).toBe(false);
  expect(dispatch).toHaveBeenCalledTimes(1);
});
