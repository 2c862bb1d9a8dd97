/*
 * Signs a user in over HTTP and writes the result into the app's localStorage document, so that a
 * test can start behind the login page. It also makes requests beside the app: askAs with a fresh
 * token in a fixed tenant, askElsewhere with the token and tenant read back from the stored
 * document. Both end in ask, which fails the test unless the status is 200.
 */
import assert from 'node:assert/strict';
import type { Phone } from './phone';

/** Of 测试地产. */
const FIRST_TENANT = 9001;

const post = async (phone: Phone, path: string, body: object) => {
  const headers = { 'Content-Type': 'application/json' };
  return (await fetch(phone.address + path, { method: 'POST', headers, body: JSON.stringify(body) })).json();
};

/** Starts the app as it is after a sign-in, for journeys that begin behind the login page. */
export const signIn = async (phone: Phone, username: string, more: object = {}): Promise<void> => {
  const { access_token: token } = await post(phone, '/account/token', { username, password: 'abc123' });
  const headers = { Authorization: `Bearer ${token}` };
  const read = async (path: string) => (await fetch(phone.address + path, { headers })).json();
  const info = await read('/account/info');
  // The tenants are asked for separately only if the account info came without them.
  info.accountInfo.userTenants ??= await read('/account/tenants');
  const userId = String(info.klvAccountId);
  // The login page has to show first, so that the app's own start is over before its document is
  // replaced.
  await phone.see('用户登录');
  // The version must be the app's current one, since a document with an older one is wiped at the
  // start. Entries in more come last and replace those above.
  await writeDocument(phone, {
    storageVersion: 3,
    guide: '1',
    userId,
    loginToken: token,
    loginUserName: username,
    currentAccountUsername: username,
    __KEY_PRIVATE_STATUS: false,
    __KEY_PRIVATE_VERSION: '1',
    [`offlineToken${userId}`]: token,
    [`userInfo_${userId}_`]: info,
    ...more,
  });
};

/**
 * Replaces the whole document, then reloads, because the app takes it in when it starts.
 */
export const writeDocument = async (phone: Phone, document: object): Promise<void> => {
  await phone.page.evaluate(
    text => localStorage.setItem(`__storageData_${location.origin}`, text),
    JSON.stringify(document),
  );
  await phone.page.reload();
};

/**
 * Resolves to null when nothing is stored.
 */
export const readDocument = (phone: Phone): Promise<Record<string, unknown>> =>
  phone.page.evaluate(() => JSON.parse(localStorage.getItem(`__storageData_${location.origin}`) ?? 'null'));

const ask = async (
  phone: Phone,
  [token, tenantId]: string[],
  method: string,
  path: string,
  body?: object,
) => {
  const headers = {
    Authorization: `Bearer ${token}`,
    'X-PERIX-TENANT': tenantId,
    'Content-Type': 'application/json',
    'X-Whole-Answer': 'yes',
  };
  const answer = await fetch(phone.address + path, { method, headers, body: body && JSON.stringify(body) });
  assert.equal(answer.status, 200);
  return answer.json();
};

/** What a colleague in 测试地产 does meanwhile. */
export const askAs = async (phone: Phone, username: string, method: string, path: string, body?: object) => {
  const { access_token: token } = await post(phone, '/account/token', { username, password: 'abc123' });
  return ask(phone, [token, String(FIRST_TENANT)], method, path, body);
};

/** What the user does at another device meanwhile, in the tenant that is chosen on this one. */
export const askElsewhere = async (
  phone: Phone,
  method: string,
  path: string,
  body?: object,
  // biome-ignore lint/suspicious/noExplicitAny: each call answers its own shape.
): Promise<any> => {
  const document = await readDocument(phone);
  // Without a stored tenant Number gives NaN, and the first tenant, 9001, is taken instead.
  const tenantId = String(Number(document[`lastTenant_${document.userId}_`]) || FIRST_TENANT);
  return ask(phone, [String(document.loginToken), tenantId], method, path, body);
};
