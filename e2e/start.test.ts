import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openPhone } from './phone';

const phone = openPhone();

const storedDocument = () =>
  phone.page.evaluate(() => JSON.parse(localStorage.getItem(`__storageData_${location.origin}`) ?? 'null'));

test('a document of an older version is wiped, and the login page shows', async () => {
  await phone.page.evaluate(() =>
    localStorage.setItem(
      `__storageData_${location.origin}`,
      '{"storageVersion":2,"loginToken":"T","userId":"9"}',
    ),
  );
  await phone.page.reload();
  await phone.see('用户登录');
  assert.deepEqual(await storedDocument(), { storageVersion: 3 });
});

test('the installed app starts without a server', async () => {
  await phone.see('用户登录');
  await phone.stopServer();
  await phone.page.reload();
  await phone.see('用户登录');
});
