/*
 * Tests how the app starts: with an outdated or broken stored document, with scripts missing,
 * without a server, and in two windows at once. The tests change localStorage, the page's HTML or
 * the server's answers and then reload, since the start is what they look at. Form texts count as
 * kept once waitForDisk has returned; only then may the app be killed or a window reloaded.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openModule } from './openModule';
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
  const { storageVersion, loginToken, userId } = await storedDocument();
  // The new document has the current version and neither token nor user, so the old values were
  // dropped and not carried over.
  assert.deepEqual([storageVersion, loginToken, userId], [3, undefined, undefined]);
});

test('the page says that the app is on its way, or that it never came', async () => {
  const page = await (await fetch(phone.address)).text();
  // With the script tags cut out nothing can replace the HTML's own text, so the loading message
  // stays.
  await phone.page.setContent(page.replace(/<script.*?<\/script>/g, ''));
  await phone.see('加载中');
  await phone.shoot('start-loading');
  // Only the first script address is changed, which is enough to keep the app from starting.
  await phone.page.setContent(page.replace(/src="\/_expo/, 'src="/missing'));
  await phone.see('加载失败');
  await phone.shoot('start-failed');
  await phone.button('刷新').click();
  await phone.see('用户登录');
});

/** Runs in the page. */
const findMissingFiles = async () => {
  const files: string[] = await (await caches.match('/app-files.json'))?.json();
  // The page itself is there for who opens it, see below.
  const inside = files.filter(file => file !== '/');
  // Waits for every file, so that one rejected request doesn't hide the others. A fetch rejects
  // when no answer comes at all, not on an error status.
  const answers = await Promise.allSettled(inside.map(file => fetch(file)));
  return inside.filter((_file, index) => answers[index].status === 'rejected');
};

test('the installed app is whole without a server', async () => {
  await phone.see('用户登录');
  await phone.stopServer();
  assert.deepEqual(await phone.page.evaluate(findMissingFiles), []);
  await phone.page.reload();
  await phone.see('用户登录');

  // Connected, but nothing gets through.
  await phone.resumeServer();
  // The start page is held back for ten minutes, so the app has to come from its installed copy
  // without waiting for the server.
  await phone.control('faults', { path: '/', delayMs: 600_000 });
  await phone.page.reload();
  await phone.see('用户登录');
  await phone.control('faults', []);
});

test('only a broken document is lost, not the one that follows it', async () => {
  await phone.see('用户登录');
  // The JSON breaks off in the middle of a key and can't be parsed.
  await phone.page.evaluate(() => localStorage.setItem(`__storageData_${location.origin}`, '{"storageV'));
  await phone.page.reload();
  await phone.page.getByLabel('账户名', { exact: true }).fill('supervisor');
  await phone.page.getByLabel('密码', { exact: true }).fill('abc123');
  await phone.tap('登 录');
  await phone.tap('已阅读并同意');
  await phone.tap('开始访问');
  await phone.see('选择租户');
  // What is written before the next start is kept as ever.
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await phone.tap('质量检查');
  await phone.button('新建').click();
  await phone.input('现场情况描述').fill('楼梯间');
  await phone.waitForDisk('楼梯间');
  await phone.killApp();
  await phone.see('滨江一期');
});

const openForm = async (module: string) => {
  await phone.tap(module);
  await phone.button('新建').click();
};

test('a second window leaves the forms to the first one until that is closed, and asks before it takes its own along', async () => {
  await openModule(phone, 'supervisor', '首页');
  await openForm('质量检查');
  await phone.input('现场情况描述').fill('外墙渗水');
  await phone.waitForDisk('外墙渗水');
  const first = phone.page;
  // A page of the same context shares the first one's storage, so the two windows compete for the
  // same saved forms.
  phone.page = await first.context().newPage();
  await phone.page.goto(phone.address);
  await phone.see('质量检查');
  const second = phone.page;
  // The helper acts on the current page, so the second window is hidden before phone.page goes
  // back to the first.
  await phone.hideApp();
  phone.page = first;
  await phone.page.reload();
  await openForm('质量检查');
  await phone.see('已恢复您上次填写的内容');
  phone.page = second;
  await phone.showApp();
  await openForm('安全隐患');
  await phone.input('现场情况描述').fill('临边无防护');
  // The wait is set up before the page is closed, or the dialog could come and go unnoticed.
  const question = phone.page.waitForEvent('dialog');
  // With runBeforeUnload the page may ask before it closes; dismissing the question keeps the
  // window open.
  await phone.page.close({ runBeforeUnload: true });
  await (await question).dismiss();
  await first.close();
  // The second window's text reaches the disk only after the first has been closed, so this wait
  // can't come earlier.
  await phone.waitForDisk('临边无防护');
  await phone.killApp();
  await openForm('安全隐患');
  await phone.see('已恢复您上次填写的内容');
  assert.equal(await phone.input('现场情况描述').inputValue(), '临边无防护');
  // The first window's form must have survived as well, beside the one that the second window
  // saved later.
  await phone.page.reload();
  await openForm('质量检查');
  await phone.see('已恢复您上次填写的内容');
  assert.equal(await phone.input('现场情况描述').inputValue(), '外墙渗水');
});
