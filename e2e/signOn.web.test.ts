import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openPhone } from './phone';
import { readDocument } from './signIn';

const phone = openPhone('web');

const getToken = async () => {
  const response = await fetch(`${phone.address}/account/token`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ username: 'supervisor', password: 'abc123' }),
  });
  return (await response.json()).access_token;
};

test('a portal signs its user in by the address', async () => {
  const token = await getToken();
  await phone.page.goto(`${phone.address}/?uid=supervisor&timestamp=1700000000&token=${token}`);
  await phone.see('选择租户');
  const document = await readDocument(phone);
  assert.equal(document.loginToken, `ZEMH5_supervisor_1700000000_${token}`);
  assert.ok(!phone.page.url().includes(token));
});

test('a token that does not belong to the named user signs nobody in', async () => {
  const token = await getToken();
  await phone.page.goto(`${phone.address}/?uid=owner&timestamp=1700000000&token=${token}`);
  await phone.see('第三方登录失败');
  assert.ok(!(await readDocument(phone)).loginToken);
});
