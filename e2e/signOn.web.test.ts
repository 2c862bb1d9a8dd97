/*
 * Tests how the web app signs a user in from the uid, timestamp and token in its address, as a
 * portal would open it. getToken fetches a genuine token straight from the server, and each test
 * puts it into an address of its own. The results are read from the page and from the stored
 * document.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openPhone } from './phone';
import { readDocument } from './signIn';

const phone = openPhone('web');

const getToken = async (username = 'supervisor') => {
  const response = await fetch(`${phone.address}/account/token`, {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ username, password: 'abc123' }),
  });
  return (await response.json()).access_token;
};

test('a portal signs its user in by the address', async () => {
  const token = await getToken();
  await phone.page.goto(`${phone.address}/?uid=supervisor&timestamp=1700000000&token=${token}`);
  await phone.see('选择租户');
  const document = await readDocument(phone);
  // The stored token joins a prefix, the user, the timestamp and the portal's token with
  // underscores, so all parts of the address have to arrive.
  assert.equal(document.loginToken, `ZEMH5_supervisor_1700000000_${token}`);
  // The token must be gone from the address once it has been used.
  assert.ok(!phone.page.url().includes(token));
});

test('a form stays open while the portal opens another window for its user, but not for somebody else', async () => {
  const enter = async (username: string) => {
    const query = `uid=${username}&timestamp=1700000000&token=${await getToken(username)}`;
    await phone.page.goto(`${phone.address}/?${query}`);
  };
  await enter('supervisor');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await phone.answer('同意');
  await phone.tap('质量检查');
  await phone.button('新建').click();
  await phone.input('现场情况描述').fill('外墙渗水');
  // The phone's helpers act on phone.page, so assigning it switches windows. Pages of one context
  // share their storage, which is how a sign-in in one window reaches the form in another.
  const first = phone.page;
  phone.page = await first.context().newPage();
  await enter('supervisor');
  await phone.see('质量检查');
  // Nor does it matter to the form that the server is away for another one.
  phone.page = await first.context().newPage();
  await phone.control('faults', { path: '/account/info', status: 503 });
  await enter('supervisor');
  await phone.answer('知道了');
  await phone.control('faults', []);
  phone.page = first;
  assert.equal(await phone.input('现场情况描述').inputValue(), '外墙渗水');
  phone.page = await first.context().newPage();
  await enter('viewer');
  await phone.see('项目列表');
  phone.page = first;
  // A sign-in as another user must take the form away from the first window, although nothing was
  // touched there.
  await phone.input('现场情况描述').waitFor({ state: 'detached' });
});

test('a token that does not belong to the named user signs nobody in', async () => {
  // The token is the supervisor's, by getToken's default, while the address names owner.
  const token = await getToken();
  await phone.page.goto(`${phone.address}/?uid=owner&timestamp=1700000000&token=${token}`);
  await phone.see('第三方登录失败');
  assert.ok(!(await readDocument(phone)).loginToken);
});

test('a newcomer whom a portal has signed in can replace his initial password', async () => {
  const token = await getToken('newcomer');
  await phone.page.goto(`${phone.address}/?uid=newcomer&timestamp=1700000000&token=${token}`);
  await phone.see('重置密码');
  await phone.input('原密码').fill('abc123');
  await phone.shoot('change-from-portal');
  for (const name of ['新密码', '确认密码']) await phone.input(name).fill('new-456');
  await phone.tap('提交');
  await phone.see('项目列表');
});
