/*
 * Checks what `PasswordChange.send` answers and compares that with what the test server really
 * holds afterwards. Faults on the paths for the password and the token stand for lost or foreign
 * answers.
 */
import { authToken } from '@/api/account';
import { storage } from '@/core/storage';
import { platform } from '@/platform/platform';
import { freshServer } from '../../server/testServer';
import { PasswordChange } from './changePassword';

const server = freshServer();
const NEW = 'new-456';
const PASSWORD = '/account/password';
const TOKEN = '/account/token';

beforeEach(async () => {
  platform.os = 'android';
  storage.resetStorageData();
  // A rejected sign-in fails the test right here, so 'abc123' must hold on the server again before
  // each one.
  const { data } = await authToken('supervisor', 'abc123');
  storage.saveLoginToken(data?.access_token ?? '', 7);
  storage.saveLoginUserName('supervisor');
});

/**
 * Any failure counts as "does not hold", which is why the faults are cleared before it is asked.
 */
const holds = (password: string) =>
  authToken('supervisor', password).then(
    () => true,
    () => false,
  );

const html = { body: '<html></html>', status: 403 };

// The columns are the case, the faults, the old password, the expected message and whether the new
// password holds. In the last case the change is stored, but both its answer and the check by
// signing in are dropped, so the message must leave it open.
it.each<[string, object[], string, string | undefined, boolean]>([
  ['the server has done it', [], 'abc123', undefined, true],
  ['only its answer got lost', [{ path: PASSWORD, afterStore: true, drop: true }], 'abc123', undefined, true],
  ['a Wi-Fi has answered', [{ path: PASSWORD, ...html }], 'abc123', '修改密码失败！', false],
  ['the old one is wrong', [], 'wrong1', '修改密码失败，请检查原密码！', false],
  [
    'nothing gets through any more',
    [
      { path: PASSWORD, afterStore: true, drop: true },
      { path: TOKEN, drop: true },
    ],
    'abc123',
    '未收到答复，密码可能已修改，请稍后再次提交确认',
    true,
  ],
])('tells whether the new password holds when %s', async (_, faults, old, failure, isChanged) => {
  await server.control('faults', faults);
  const change = new PasswordChange();
  expect(await change.send(old, NEW)).toBe(failure);
  await server.control('faults', []);
  expect(await holds(NEW)).toBe(isChanged);
  // The second try finds out.
  if (isChanged && failure) expect(await change.send(old, NEW)).toBeUndefined();
  // The account is remembered on the device exactly when the password has changed.
  expect(!!storage.getAccountInfo('supervisor')).toBe(isChanged);
});

it('says why the right password is refused after too many wrong ones', async () => {
  // Each try uses a new object, so the count cannot come from `PasswordChange` itself.
  for (let count = 0; count < 5; count += 1) await new PasswordChange().send('wrong1', NEW);
  expect(await new PasswordChange().send('abc123', NEW)).toBe('修改密码失败：密码错误次数过多，请稍后重试');
});

it('leaves nothing of the password in a browser', async () => {
  platform.os = 'web';
  expect(await new PasswordChange().send('abc123', NEW)).toBeUndefined();
  expect(storage.getAccountInfo('supervisor')).toBeUndefined();
});
