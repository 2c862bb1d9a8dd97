/*
 * Checks the message centre and what happens when a message is opened from outside while the app
 * is busy with something else. Most tests start with enterProject, which puts the given messages
 * on the server and ends on the home page of 滨江一期; openMessage then brings up a bill or notice
 * over the current page. To fix the order of events, a test holds back one answer of the server,
 * acts in the meantime, and lets it go by emptying the faults. The back button then shows which
 * pages were kept, replaced or dropped.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openMessage } from './openMessage';
import { openModule } from './openModule';
import { openPhone } from './phone';
import { askElsewhere, readDocument, signIn } from './signIn';

const phone = openPhone();

const SUPERVISOR = 501;

/**
 * Builds an unread notice for the supervisor. The changes are spread last and so win over the
 * defaults. A notice carries its text inside JSON, while the MARK_UP message below is given plain
 * text.
 */
const makeMessage = (changes: object = {}) => ({
  receiverId: SUPERVISOR,
  messageType: 'NOTIFICATION',
  content: JSON.stringify({ messageType: '整改通知', messageContent: '您有一张质量整改单待处理。' }),
  sendTime: Date.parse('2024-05-16T10:00:00+08:00'),
  creatorId: 502,
  creatorName: '施工甲',
  beRead: false,
  ...changes,
});

/** A bill of 滨江二期. */
const ELSEWHERE = { deptId: 1002, targetId: 9010 };

/**
 * The messages are set before the sign-in, so the home page finds them at its first load.
 */
const enterProject = async (messages: object[]) => {
  await phone.renew({ messages });
  await signIn(phone, 'supervisor');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await phone.see('首页');
};

const openCentre = async () => {
  // The name is matched in part because it changes from 消息 to 消息，有未读 when something is unread.
  await phone.page.getByRole('button', { name: '消息', exact: false }).first().click();
  await phone.see('消息中心');
};

const goBack = async () => {
  await phone.button('返回').click();
};

/** A row of the message centre with the number at its picture. */
const seeEntry = (text: string) => phone.button(text).waitFor();

test('marks all messages as read, and tells which could not be', async () => {
  const markup = makeMessage({ messageType: 'MARK_UP', content: '@监理甲 请现场跟进。' });
  // 100 is the smallest number that no longer fits two digits, so the row must show 99+, while the
  // three markups show 3.
  const notices = Array.from({ length: 100 }, () => makeMessage());
  await enterProject([...notices, markup, markup, markup]);
  await phone.button('消息，有未读').waitFor();
  await openCentre();
  await seeEntry('3 沟通消息');
  await seeEntry('99+ 系统消息');
  await phone.shoot('centre');
  const allRead = '/message/messages/allRead?messageType=NOTIFICATION';
  // Fails one request, and for the notices alone. The markups are marked by a request of their own
  // and succeed.
  await phone.control('faults', { path: allRead, status: 500, times: 1 });
  await phone.tap('全部已读');
  await phone.see('失败');
  await seeEntry('沟通消息');
  // The notices keep their number after the failure, while the markups have lost theirs.
  await seeEntry('99+ 系统消息');
  await phone.tap('沟通消息');
  await phone.see('请现场跟进', false);
  await phone.shoot('markups');
  await goBack();
  await seeEntry('沟通消息');
  await seeEntry('99+ 系统消息');
  // A 400 with this code counts as done: 成功 follows, unlike after the 500 above.
  const body = { code: 'ERROR_DATA_CONSTRAINT' };
  await phone.control('faults', { path: allRead, status: 400, body, times: 1 });
  await phone.tap('全部已读');
  await phone.see('成功');
  await phone.tap('系统消息');
  await phone.see('您有一张质量整改单待处理。');
  await phone.shoot('notices');
  // The fault was used up by its one time, so the same button now gets an ordinary answer.
  await phone.tap('全部已读');
  await phone.see('操作成功');
  await goBack();
  await seeEntry('系统消息');
  await goBack();
  // The name without 有未读 shows that the home page has learnt of the reading too.
  await phone.button('消息').waitFor();
});

test('opens the bill that a message is about, or else the message', async () => {
  const link = JSON.stringify({ module: 'inspection' });
  await enterProject([
    makeMessage({ targetType: 'quality', targetId: 9001, link }),
    makeMessage({ content: '明日停电', sendTime: Date.parse('2024-05-15T10:00:00+08:00') }),
  ]);
  await openCentre();
  await phone.tap('系统消息');
  await phone.tap('您有一张质量整改单待处理。');
  await phone.see('问题整改');
  await phone.shoot('bill');
  await goBack();
  await phone.see('明日停电');
  // The same message is opened a second time, to see that it isn't reported as read again.
  await phone.tap('您有一张质量整改单待处理。');
  await phone.see('问题整改');
  await goBack();
  await goBack();
  // Two unread messages less the one opened leave 1.
  await seeEntry('1 系统消息');
  const reads = (await phone.log('/message/messages', 'PUT')).map(({ path }) => path);
  // One PUT for two openings.
  assert.equal(reads.length, 1);
  await phone.tap('系统消息');
  await phone.tap('明日停电');
  // This message has no target, so the failure is told and the message itself is shown instead.
  await phone.see('打开失败');
  await phone.see('消息详情');
  await phone.see('明日停电');
  await phone.shoot('message');
});

test('a push message switches the project and opens its bill', async () => {
  await enterProject([]);
  // Opens the menu of new bills, which the push message must close.
  await phone.button('新建').click();
  await phone.see('质检单');
  // 600 000 ms are ten minutes, far longer than the test needs. In effect the answer waits until
  // the faults are emptied.
  await phone.control('faults', { path: '/app/modules', delayMs: 600_000, times: 1 });
  await openMessage(phone, 'supervisor', ELSEWHERE);
  await phone.isGone('质检单');
  // Whoever went on in this project now would have his work end up in the other one.
  await phone.page.getByLabel('加载中').filter({ visible: true }).last().waitFor();
  await phone.control('faults', []);
  await phone.see('问题整改');
  await phone.see('车库坡道面层裂缝。');
  await phone.shoot('pushed-bill');
  await goBack();
  // Going back doesn't undo the switch: the home page is now that of the other project.
  await phone.see('滨江二期');

  // Of two messages the one that was opened last counts, whichever project answers first.
  const path = '/account/modules?scope=2001';
  await phone.control('faults', { path, delayMs: 600_000, times: 1 });
  await openMessage(phone, 'supervisor', { tenantId: 9002, deptId: 2001 });
  // With false the wait is over once the request has gone out, although its answer is still held.
  // The next message thus comes while the first is under way.
  await phone.waitForLog(1, path, 'GET', false);
  await openMessage(phone, 'supervisor');
  await phone.see('问题整改');
  await phone.control('faults', []);
  // Now the late answer of the first message has arrived. Without this wait the check of the
  // project below could pass too early.
  await phone.waitForLog(1, path);
  await goBack();
  await phone.see('滨江一期');

  // The wait for the first one ends with it.
  await phone.control('faults', { path: '/app/modules', delayMs: 600_000, times: 1 });
  await openMessage(phone, 'supervisor', ELSEWHERE);
  await phone.page.getByLabel('加载中').filter({ visible: true }).last().waitFor();
  await openMessage(phone, 'supervisor', { targetType: 'notice' });
  // Shows up while the modules are still held, so the loading sign of the first message is no
  // longer in the way.
  await phone.see('消息详情');
  await goBack();
  await phone.control('faults', []);
});

test('the back button gives up the way to another project, for good', async () => {
  await enterProject([]);
  const path = '/app/modules';
  await phone.control('faults', { path, delayMs: 600_000, times: 1 });
  await openMessage(phone, 'supervisor', ELSEWHERE);
  await phone.page.getByLabel('加载中').filter({ visible: true }).last().waitFor();
  // The browser's own back step, not the button that goBack presses: no page of the message is
  // open yet.
  await phone.page.goBack();
  await phone.button('新建').click();
  await phone.tap('质检单');
  await phone.input('现场情况描述').fill('楼梯间');
  // Counts the requests before the release; the wait below lasts until that many have been
  // answered.
  const { length } = await phone.log(path);
  await phone.control('faults', []);
  await phone.waitForLog(length, path);
  // By then the switch would have been made.
  await goBack();
  // The question proves that the form and its text are still there after the late answer.
  await phone.answer('放弃新建');
  await phone.see('滨江一期');
});

test('the next message takes the place of the last one, and never that of a form', async () => {
  await enterProject([]);
  // Opens a message and waits until its text could be clicked. With trial, Playwright makes its
  // checks without clicking, so nothing is opened by the wait.
  const openNext = async (
    about: { deptId?: number; targetType?: string; targetId?: number },
    text: string,
  ) => {
    await openMessage(phone, 'supervisor', about);
    // Not before the page stands still.
    await phone.text(text, false).click({ trial: true });
  };
  await openNext({ targetId: 9002 }, '剪力墙水平筋间距偏大');
  await openNext({}, '待复查');
  await phone.tap('复查');
  const input = phone.input('现场情况描述');
  await input.click();
  await input.fill('裂缝已修补');
  // Two messages follow each other above the form. The second replaces the first, but not the
  // form, so a single step back reaches the typed text.
  await openNext({ targetId: 9002 }, '剪力墙水平筋间距偏大');
  await openNext({ targetType: 'notice' }, '消息详情');
  await goBack();
  assert.equal(await input.inputValue(), '裂缝已修补');
  await phone.button('取消').click();
  await phone.answer('不保存');
  await phone.see('待复查');
  // With the form gone, the bill beneath is a mere message page again and gives way to the next,
  // so one step back leads to the home page.
  await openNext({ targetType: 'notice' }, '消息详情');
  await goBack();
  await phone.see('现场管理');
  await openNext(ELSEWHERE, '车库坡道面层裂缝。');
  // The same holds after a switch: one step back from the notice is the home page of 滨江二期.
  await openNext({ ...ELSEWHERE, targetType: 'notice' }, '消息详情');
  await goBack();
  await phone.see('滨江二期');
});

test('a message that is slow to load takes neither the place of the next, nor a question along', async () => {
  await enterProject([]);
  const path = '/tolvex/markups/comments/9002';
  // Holds back the comment that the first message has to load before its page can open.
  await phone.control('faults', { path, delayMs: 600_000, times: 1 });
  const params = { source: 'Domvale_Model_Drawing', viewerType: 'drawn', containerId: 3202, sourceId: 4201 };
  const link = JSON.stringify({ params: { ...params, projectId: 1001 } });
  const about = { messageType: 'MARK_UP', targetType: 'markupComment', targetId: 9002, link };
  await openMessage(phone, 'supervisor', about);
  await phone.waitForLog(1, path, 'GET', false);
  await openMessage(phone, 'supervisor', { targetType: 'notice' });
  // A tap, without which two pages at once would be taken for a double one.
  await phone.tap('消息详情');
  await phone.control('faults', []);
  const rights = '/account/authTargets?scope=1001&moduleCode=Domvale_Construction_Drawing_For_Mobile';
  // The wait for this request gives the late message time to go on; only then does it mean
  // something that the notice is still on top.
  await phone.waitForLog(1, rights);
  await phone.text('消息详情').click({ trial: true });
  await goBack();

  await phone.button('新建').click();
  await phone.tap('质检单');
  const input = phone.input('现场情况描述');
  await input.fill('楼梯间');
  await phone.control('faults', { path, delayMs: 600_000, times: 1 });
  await openMessage(phone, 'supervisor', about);
  // 2, because the first half of the test has already made this request once.
  await phone.waitForLog(2, path, 'GET', false);
  await phone.page.goBack();
  // The question about the form is open when the message arrives. The message must close it and
  // leave the form untouched beneath.
  await phone.see('放弃新建');
  await phone.control('faults', []);
  await phone.see('批注');
  await phone.isGone('放弃新建');
  await goBack();
  assert.equal(await input.inputValue(), '楼梯间');
});

test('a message of another project waits for the form that is being sent, and asks about no input', async () => {
  await openModule(phone, 'owner', '外来登记');
  await phone.tap('车辆');
  await phone.see('沪A12345');
  await phone.tap('添加');
  await phone.input('车牌号').fill('沪B54321');
  await phone.input('司机姓名').fill('司机乙');
  await phone.input('联系方式').fill('13900000003');
  const path = '/health/1001/antiepidemic/vehicle';
  // Holds the POST alone, so the list of vehicles, which is read from the server, isn't delayed.
  await phone.control('faults', { path, method: 'POST', delayMs: 600_000, times: 1 });
  await phone.button('确定').click();
  await phone.see('提交中...');
  await openMessage(phone, 'owner', ELSEWHERE);
  // The sending may end now. No question is answered before the bill appears, because the input
  // has been submitted.
  await phone.control('faults', []);
  await phone.see('车库坡道面层裂缝。');
});

test('what was given up for a message of another project does not come back', async () => {
  await openModule(phone, 'owner', '外来登记');
  await phone.tap('车辆');
  await phone.see('沪A12345');
  await phone.tap('添加');
  await phone.input('车牌号').fill('沪B54321');
  // The input must have reached the phone's storage first, or its absence at the end would prove
  // nothing.
  await phone.waitForDisk('沪B54321');
  await openMessage(phone, 'owner', ELSEWHERE);
  await phone.answer('不保存');
  await phone.see('车库坡道面层裂缝。');
  assert.equal((await readDocument(phone)).inputLeftOpen, undefined);
});

test('a changed password closes its own page, not the message above it', async () => {
  await enterProject([]);
  await phone.tap('我的');
  await phone.button('设置').click();
  await phone.tap('修改密码');
  await phone.input('原密码').fill('abc123');
  await phone.input('新密码').fill('new-456');
  await phone.input('确认密码').fill('new-456');
  await phone.control('faults', { path: '/account/password', delayMs: 600_000, times: 1 });
  await phone.tap('提交');
  await phone.waitForLog(1, '/account/password', 'PUT', false);
  // The message covers the password page while the change is still on its way.
  await openMessage(phone, 'supervisor');
  await phone.see('问题整改');
  await phone.control('faults', []);
  await phone.see('修改成功');
  // One step back from the message reaches 意见反馈, past the password page that closed itself
  // beneath.
  await goBack();
  await phone.see('意见反馈');
});

test('the red dot goes when the messages were read elsewhere meanwhile', async () => {
  await enterProject([makeMessage()]);
  await phone.button('消息，有未读').waitFor();
  // Marks the messages as read without a tap on this phone, whose dot stays until the app asks
  // again.
  await askElsewhere(phone, 'PUT', '/message/messages/allRead?messageType=NOTIFICATION&deptId=1001');
  // Nothing but hiding and showing the app happens here, so coming back to the front must be what
  // renews the dot.
  await phone.hideApp();
  await phone.showApp();
  await phone.button('消息').waitFor();
});
