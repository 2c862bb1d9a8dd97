/*
 * Tests the way to a new password over HTTP, both for somebody who forgot the old one and for
 * somebody who is signed in. The helpers walk through the steps as a client would and read the
 * codes from the server's records through its control call. The tests count on fresh data each
 * time: the password 'abc123' works again after an earlier test has replaced it.
 */
import { freshServer } from '../testServer';

const server = freshServer();

/**
 * Returns the status beside the body, because the forgot steps tell failure in the body while the
 * sign-in and the password change tell it by status. The Authorization header is left out when
 * there is no token.
 */
const send = async (method: string, path: string, body: object, token?: string) => {
  const response = await fetch(`${server.address}/account/${path}`, {
    method,
    headers: { 'Content-Type': 'application/json', ...(token && { Authorization: `Bearer ${token}` }) },
    body: JSON.stringify(body),
  });
  return { status: response.status, body: await response.json() };
};

const forgot = async (step: string, body: object = {}) => (await send('POST', `forgot/${step}`, body)).body;
const signIn = (password: string, username = 'supervisor') => send('POST', 'token', { username, password });
/**
 * Takes the newest code of its kind, so it must be read after the call that makes the code and
 * before another one does.
 */
const lastCode = async (kind: string) =>
  (await server.control('codes')).filter((code: { kind: string }) => code.kind === kind).at(-1)?.code;

const username = 'supervisor';

/**
 * Each call fetches a picture of its own, since a picture is spent by one try.
 */
const sendPhoneCode = async () => {
  const { signupKey } = await forgot('picture');
  return forgot('code', { username, imageCode: await lastCode('picture'), signupKey });
};

it('shows the code in a picture', async () => {
  const { uri } = await forgot('picture');
  const response = await fetch(server.address + uri);
  const bytes = Buffer.from(await response.arrayBuffer());
  // Bytes 1 to 3 of a PNG file spell its name; byte 0 is no letter and is skipped.
  expect([response.headers.get('content-type'), bytes.toString('latin1', 1, 4)]).toEqual([
    'image/png',
    'PNG',
  ]);
});

it('replaces a forgotten password, and with it the lock and the old sign-ins', async () => {
  const token = await server.signIn('supervisor');
  // Five wrong passwords lock the account, so the right one fails in the next line too. The number
  // in the message has six digits and starts with 5, which puts it between 500000 and 599999.
  for (let count = 0; count < 5; count += 1) await signIn('wrong1');
  expect((await signIn('abc123')).body.message).toMatch(/^USER_LOCKED_5\d{5}$/);
  expect((await sendPhoneCode()).success).toBe(1);
  const verifyCode = await lastCode('phone');
  expect((await forgot('verify', { username, verifyCode })).success).toBe(1);
  // A password that breaks the rules is refused before the code is looked at, so the same code
  // still works in the next line. The verify step before has not used it up either.
  expect((await forgot('reset', { username, verifyCode, password: 'short' })).success).toBe(0);
  expect((await forgot('reset', { username, verifyCode, password: 'new-456' })).success).toBe(1);
  expect((await signIn('new-456')).status).toBe(200);
  expect((await signIn('abc123')).status).toBe(401);
  // The token dates from before the reset and has been dropped with the others. The last reset
  // fails because the code went with the first success.
  expect((await send('PUT', 'password', {}, token)).status).toBe(401);
  expect((await forgot('reset', { username, verifyCode, password: 'again-7' })).success).toBe(0);
});

it('takes a picture once, and asks for a new one after a wrong code', async () => {
  const { signupKey } = await forgot('picture');
  const imageCode = await lastCode('picture');
  expect(await forgot('code', { username, imageCode: 'x', signupKey })).toMatchObject({ statusCode: 601 });
  // The right code comes too late: the wrong try before it has removed the picture.
  expect(await forgot('code', { username, imageCode, signupKey })).toMatchObject({ statusCode: 601 });
});

it('forgets the phone code after five wrong ones', async () => {
  await sendPhoneCode();
  const verifyCode = await lastCode('phone');
  for (let count = 0; count < 5; count += 1) await forgot('verify', { username, verifyCode: 'x' });
  // The fifth wrong guess removes the code, so even the right one finds nothing to match.
  expect((await forgot('verify', { username, verifyCode })).success).toBe(0);
});

it('changes a password only for who knows the old one', async () => {
  // Two sign-ins of one account: the change is made with the second, which stays valid, while the
  // first ends.
  const other = await server.signIn('newcomer');
  const token = await server.signIn('newcomer');
  const change = (oldPassword: string, newPassword: string) =>
    send('PUT', 'password', { oldPassword, newPassword }, token);
  expect((await change('wrong1', 'new-456')).status).toBe(400);
  // The old password is right here, so it is the new one that is refused.
  expect((await change('abc123', '123456')).status).toBe(400);
  expect((await change('abc123', 'new-456')).status).toBe(200);
  expect((await signIn('new-456', 'newcomer')).status).toBe(200);
  const infoStatus = async (bearer: string) =>
    (await fetch(`${server.address}/account/info`, { headers: { Authorization: `Bearer ${bearer}` } }))
      .status;
  expect([await infoStatus(token), await infoStatus(other)]).toEqual([200, 401]);
});

it('sends ten phone codes an hour and no more', async () => {
  for (let count = 0; count < 10; count += 1) expect((await sendPhoneCode()).success).toBe(1);
  expect(await sendPhoneCode()).toMatchObject({ success: 0, statusCode: 429 });
  // After 61 minutes all ten earlier codes lie outside the hour that is counted. The mocked clock
  // reaches the server because it runs in the process of the test.
  const later = Date.now() + 61 * 60 * 1000;
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => later);
  expect((await sendPhoneCode()).success).toBe(1);
  clock.mockRestore();
});

it('counts a wrong old password like a failed sign-in', async () => {
  const token = await server.signIn('supervisor');
  const change = (oldPassword: string) =>
    send('PUT', 'password', { oldPassword, newPassword: 'new-456' }, token);
  for (let count = 0; count < 5; count += 1) await change('wrong1');
  // The old password is right this time, but the five wrong ones have locked the account for
  // changes and sign-ins alike.
  expect(await change('abc123')).toMatchObject({
    status: 400,
    body: { message: expect.stringContaining('次数过多') },
  });
  expect((await signIn('abc123')).body.message).toMatch(/^USER_LOCKED_/);
});

it('leaves whoever changes his password signed in, also when he came from a portal', async () => {
  const [own, other] = [await server.signIn(username), await server.signIn(username)];
  const passwords = { oldPassword: 'abc123', newPassword: 'new-456' };
  // A portal wraps the token in a longer text with the name and a number. The server has to find
  // the sign-in inside it, or it would drop the caller's own along with the other.
  const fromPortal = `ZEMH5_${username}_1700000000_${own}`;
  expect((await send('PUT', 'password', passwords, fromPortal)).status).toBe(200);
  const isSignedIn = async (token: string) => {
    const headers = { Authorization: `Bearer ${token}` };
    return (await fetch(`${server.address}/account/info`, { headers })).ok;
  };
  expect([await isSignedIn(fromPortal), await isSignedIn(other)]).toEqual([true, false]);
});
