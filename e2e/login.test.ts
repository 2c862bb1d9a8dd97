/*
 * Covers the ways into and out of the app: consent to the policy, refused and offline logins,
 * forced and forgotten passwords, and several windows side by side. The tests steer it from both
 * ends, by faults and codes on the server and by editing the document the app keeps in
 * localStorage. Helpers act on whichever window phone.page points to, so a test that opens a
 * second one has to keep the first itself and switch back.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();

/**
 * The match is exact because 密码 is also part of 新密码 and 确认密码.
 */
const field = (name: string) => phone.page.getByLabel(name, { exact: true }).filter({ visible: true });
const storedText = () =>
  phone.page.evaluate(() => localStorage.getItem(`__storageData_${location.origin}`) ?? '');
/**
 * A kind can have several codes, as a refused picture is followed by a new one. The last of its
 * kind is the one that counts.
 */
const lastCode = async (kind: string) => {
  const codes = (await phone.control('codes')) as { kind: string; code: string }[];
  return codes.filter(code => code.kind === kind).at(-1)?.code ?? '';
};

const type = async (userName: string, password: string) => {
  await field('账户名').fill(userName);
  await field('密码').fill(password);
};

/** The mark by the policy's name, so that the login asks no more. */
const agree = () => phone.page.getByRole('checkbox', { name: '登录即代表您已同意' }).click();

/**
 * Consent is not given here. A test that is not about the policy calls agree first, or the login
 * stops at the question.
 */
const signIn = async (userName: string, password = 'abc123') => {
  await type(userName, password);
  await phone.tap('登 录');
};

test('the first login asks for the consent, and only that one', async () => {
  await signIn('supervisor');
  await phone.see('请阅读相关协议');
  await phone.tap('《Kelvorn信息保护及');
  await phone.page.frameLocator('iframe').getByText('您的权利').waitFor();
  await phone.shoot('policy');
  await phone.button('返回').click();
  await phone.tap('已阅读并同意');
  await phone.shoot('consent');
  await phone.tap('开始访问');
  await phone.see('选择租户');
  await phone.shoot('choose');
  assert.ok(!(await storedText()).includes('abc123'));
  // Only the token is emptied, which signs the user out but leaves the consent and the user name.
  // That is why the password alone is enough below, without a second question.
  await phone.page.evaluate(() => {
    const key = `__storageData_${location.origin}`;
    const document = JSON.parse(localStorage.getItem(key) ?? '{}');
    localStorage.setItem(key, JSON.stringify({ ...document, loginToken: '' }));
  });
  await phone.page.reload();
  await field('密码').fill('abc123');
  await field('密码').press('Enter');
  await phone.see('选择租户');
});

test('a policy that has changed is asked about again', async () => {
  await agree();
  // The consent was given to the version named before. Once the page names version 2, the reload
  // must show the mark unticked.
  await phone.control('faults', { path: '/app/config.html', body: { 'private-version': '2' } });
  await phone.page.reload();
  await phone.page.getByRole('checkbox', { name: '登录即代表您已同意', checked: false }).waitFor();
  await signIn('supervisor');
  await phone.see('请阅读相关协议');
});

test('a policy whose page names no version any more is agreed to once', async () => {
  await agree();
  await phone.control('faults', { path: '/app/config.html', body: {} });
  await phone.page.reload();
  await phone.page.getByRole('checkbox', { name: '登录即代表您已同意', checked: false }).waitFor();
  await agree();
  // The count is taken before the reload: after 3 requests the wait is for the 4th. The login thus
  // comes after the app has asked for the policy again, and shows that the consent still holds.
  const { length } = await phone.log('/app/config.html');
  await phone.page.reload();
  await phone.waitForLog(length + 1, '/app/config.html');
  await signIn('supervisor');
  await phone.see('选择租户');
});

test('refusals keep the input, and a double tap sends one request', async () => {
  await agree();
  await signIn('supervisor', 'wrong1');
  await phone.see('账号或密码错误');
  await phone.shoot('wrong-password');
  await phone.tap('知道了');
  assert.deepEqual(
    [await field('账户名').inputValue(), await field('密码').inputValue()],
    ['supervisor', 'wrong1'],
  );
  await signIn('locked');
  await phone.see(/账户已锁定，请\d+分/, false);
  await phone.shoot('locked');
  await phone.stopServer();
  await signIn('supervisor');
  await phone.see('网络请求失败，请检查您的网络');
  await phone.resumeServer();
  // Holding the answer for 600,000 ms, ten minutes, makes sure that the second tap falls while the
  // first request is still under way. Clearing the faults then lets the login finish.
  await phone.control('faults', { path: '/account/token', delayMs: 600_000 });
  await phone.doubleTap(phone.text('登 录'));
  await phone.control('faults', []);
  await phone.see('选择租户');
  assert.equal((await phone.log('/account/token')).length, 1);
});

test('whoever has signed in before can do so without a network', async () => {
  await agree();
  await signIn('supervisor');
  await phone.see('选择租户');
  // Makes the phone look signed out while the rest of what the login stored remains. The offline
  // login can only be checked against that.
  await phone.page.evaluate(() => {
    const key = `__storageData_${location.origin}`;
    const document = JSON.parse(localStorage.getItem(key) ?? '{}');
    localStorage.setItem(
      key,
      JSON.stringify({ ...document, loginToken: '', userId: '0', offlineStatesupervisor: false }),
    );
  });
  await phone.stopServer();
  await phone.page.reload();
  // With the server stopped the phone itself has to tell abc124 from abc123, so a wrong password
  // must be refused here too.
  await signIn('supervisor', 'abc124');
  await phone.see('账号或密码错误');
  await phone.tap('知道了');
  await signIn('supervisor');
  await phone.see('选择租户');
});

test('an initial password is replaced before anything else', async () => {
  await agree();
  // Keeps the window that stays at the login, to look at it again once the newcomer is in.
  const other = phone.page;
  await openWindow();
  await signIn('newcomer');
  await phone.see('重置密码');
  await phone.shoot('change-empty');
  await phone.button('返回').click();
  await phone.see('用户登录');
  // Going back from the forced change must leave no token, or a reload would let the user in with
  // the initial password.
  assert.ok(!JSON.parse(await storedText()).loginToken);
  await phone.tap('登 录');
  await phone.see('重置密码');
  await phone.page.reload();
  await signIn('newcomer');
  await field('新密码').fill('abc123');
  await field('确认密码').fill('abc123');
  await phone.tap('提交');
  await phone.see('新密码不能与旧密码相同');
  await phone.shoot('change-fault');
  await field('新密码').fill('new-456');
  await field('确认密码').fill('new-456');
  await field('确认密码').press('Enter');
  // With one tenant there is nothing to choose before the projects.
  await phone.see('项目列表');
  assert.equal(await phone.button('返回').count(), 0);
  await phone.page.reload();
  await phone.see('项目列表');
  phone.page = other;
  await phone.see('用户登录');
});

test('a forgotten password is replaced in three steps', async () => {
  await agree();
  await field('账户名').fill('supervisor');
  await phone.tap('忘记密码');
  await phone.see('找回密码（1/3）');
  await field('图片验证码').fill('x123');
  await phone.shoot('forgot-1');
  await phone.tap('下一步');
  await phone.see('图片验证码错误，请重新输入');
  await phone.shoot('forgot-1-error');
  // The refusal empties the field. Filling in the new code before that could lose it again.
  await phone.page.waitForFunction(
    () => !document.querySelector<HTMLInputElement>('[aria-label="图片验证码"]')?.value,
  );
  await field('图片验证码').fill(await lastCode('picture'));
  await phone.tap('下一步');
  await phone.see('找回密码（2/3）');
  // Of the ten letters of supervisor the first three and the last four are shown, and four stars
  // stand for the three between them, erv.
  await phone.see('请输入 sup****isor 收到的短信验证码');
  await phone.shoot('forgot-2');
  await field('手机验证码').fill(await lastCode('phone'));
  await field('手机验证码').press('Enter');
  await phone.see('找回密码（3/3）');
  await field('密码').fill('new-456');
  await field('确认').fill('new-457');
  await phone.tap('完  成');
  await phone.see('两次密码输入不一致！');
  await phone.shoot('forgot-3-error');
  await field('确认').fill('new-456');
  await phone.tap('完  成');
  await phone.see('修改成功');
  await phone.see('用户登录');
  await signIn('supervisor', 'new-456');
  await phone.see('选择租户');
});

/**
 * A page of the same browser context shares localStorage with the first, as a second window does.
 * It becomes phone.page at once, so the caller has to remember the old one beforehand.
 */
const openWindow = async () => {
  phone.page = await phone.page.context().newPage();
  await phone.page.goto(phone.address);
};

test('who signs out or in at one window does so at all, and a half-filled form waits for its user', async () => {
  await openModule(phone, 'supervisor', '质量检查');
  const first = phone.page;
  await phone.button('新建').click();
  await phone.input('现场情况描述').fill('外墙渗水');
  await openWindow();
  await phone.tap('我的');
  await phone.button('设置').click();
  await phone.tap('退出登录');
  await phone.answer('退出登录');
  await phone.see('用户登录');
  const second = phone.page;

  // Nothing is tapped in the first window: it must have followed the sign-out made in the second.
  phone.page = first;
  await phone.see('用户登录');
  // With the blank that keyboards put behind what they suggest.
  await signIn('contractor ');
  await phone.see('项目列表');
  // This time the second window follows the sign-in made in the first, and shows the projects of
  // the contractor.
  phone.page = second;
  await phone.tap('滨江一期');
  await phone.tap('我的');
  await phone.see('施工甲');
  await phone.button('设置').click();
  await phone.tap('退出登录');
  await phone.answer('退出登录');

  phone.page = first;
  await phone.see('用户登录');
  // The text was written before the contractor used the same phone. It is kept for its user and
  // must come back only now.
  await signIn('supervisor');
  await phone.tap('质量检查');
  await phone.button('新建').click();
  await phone.see('已恢复您上次填写的内容');
  assert.equal(await phone.input('现场情况描述').inputValue(), '外墙渗水');
});
