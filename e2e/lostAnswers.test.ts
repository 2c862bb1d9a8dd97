/*
 * Checks that written text is neither lost nor sent twice when answers fail, the app ends or the
 * session runs out. Faults on the server decide whether a request is stored before its answer goes
 * missing, and the server's log and the reopened forms show what became of it. Where another
 * person has to act meanwhile, requests under that person's name do so beside the phone. The last
 * part turns to forms and pages that must recover without a restart.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { enterOfflineManage, fillFirstStep, fillSecondStep } from './offlineBill';
import { openMessage } from './openMessage';
import { openModule } from './openModule';
import { openPhone } from './phone';
import { askAs } from './signIn';

const phone = openPhone();

const DEFECT = '剪力墙水平筋间距偏大，局部达到 250 mm。';
const DRAFT = '楼梯间梁底有细微裂缝，待测量宽度。';
const RECTIFICATION = '/quality/1001/qualityRectification/commit';
const PUBLIC_NETWORK = '<html><body>欢迎使用公共网络，请先登录</body></html>';

const description = () => phone.input('现场情况描述');

test('a rectification outlives messages, the page of a public network and a lost answer, and is sent once', async () => {
  await openModule(phone, 'contractor', '质量检查');
  await phone.tap(DEFECT);
  await phone.see('单据类型：');
  await phone.button('新建整改单').click();
  await description().fill('已加密');

  await openMessage(phone, 'contractor');
  await phone.see('待复查');
  await phone.page.goBack();
  await phone.see('单据详情');
  // This message belongs to department 1002 while the form belongs to 1001. Opening it would leave
  // the project, so the app asks first, and cancelling must keep the form as it is.
  await openMessage(phone, 'contractor', { deptId: 1002, targetId: 9010 });
  await phone.see('您还未保存当前数据！');
  await phone.answer('取消');

  // Each fault strikes once, in this order. The first try gets a web page instead of an answer,
  // the second is stored but answered with 502, and the third reaches the server undisturbed.
  await phone.control('faults', [
    { path: RECTIFICATION, body: PUBLIC_NETWORK, times: 1 },
    { path: RECTIFICATION, status: 502, afterStore: true, times: 1 },
  ]);
  await phone.tap('提交');
  await phone.see('提交失败：网络请求失败，请检查您的网络');
  await phone.tap('提交');
  await phone.see('提交失败');
  // The server already has 已加密 from the second try. The longer text comes too late, and the app
  // has to say so instead of showing it as sent.
  await description().fill('已加密，间距 200 mm');
  await phone.tap('提交');
  await phone.see('该单据此前已提交成功，之后的修改没有生效');
  await phone.see('已加密');
  await phone.see('待复查');
});

/** Once the server has the repair, somebody finds it wanting. */
const sendBack = async () => {
  const [{ body }] = await phone.waitForLog(1, RECTIFICATION, 'POST', false);
  const { inspectionId } = body;
  const bill = `/quality/1001/qualityInventory/${inspectionId}/detail`;
  // On the second call the log is already satisfied by the first repair, so only the state tells
  // that the new one has been stored. The loop has no limit of its own and ends when the bill is
  // unreviewed.
  for (;;) {
    const { inspectionInfo, progressInfos } = await askAs(phone, 'supervisor', 'GET', bill);
    if (inspectionInfo.qcState !== 'unreviewed') continue;
    const { id: rectificationId } = progressInfos.at(-1);
    // Seven days of 24 hours at 3,600,000 ms make 604,800,000 ms, so the new deadline is a week
    // ahead.
    const lastRectificationDate = Date.now() + 7 * 24 * 3600_000;
    const review = { inspectionId, rectificationId, lastRectificationDate, status: 'notAccepted' };
    return askAs(phone, 'supervisor', 'POST', '/quality/1001/qualityReviews/commit', review);
  }
};

test('a repair that arrives while the app ends is told of once, and is no beginning for the next one', async () => {
  const notice = /^提交时应用被关闭/;
  await openModule(phone, 'contractor', '质量检查');
  const openForm = async () => {
    await phone.tap(DEFECT);
    await phone.see('单据类型：');
    await phone.button('新建整改单').click();
    await description().waitFor();
  };
  // Ends the app between storing and answering: the answer is held for ten minutes and the reload
  // comes long before. sendBack has to run first, since it waits until the server has the repair;
  // an earlier reload could cut the request off.
  const endWhileSending = async (words: string) => {
    await description().fill(words);
    await phone.control('faults', { path: RECTIFICATION, delayMs: 600_000, afterStore: true, times: 1 });
    await phone.tap('提交');
    await sendBack();
    await phone.page.reload();
    await phone.see(notice);
  };
  await openForm();
  await endWhileSending('已加密');
  // The notice was shown after the first reload, so a second one must not bring it back.
  await phone.page.reload();
  await phone.tap('质量检查');
  assert.equal(await phone.page.getByText(notice).count(), 0);
  await openForm();
  // The delivered words must not return as a draft, or the same repair would be offered for
  // sending again.
  assert.equal(await description().inputValue(), '');

  // From its row the form is there before the bill.
  await endWhileSending('已补筋');
  await phone.tap('质量检查');
  await phone.see(DEFECT);
  await phone.page.getByRole('button', { name: '新建整改单' }).first().click();
  await phone.see('上次填写的内容已送达，请填写本次内容');
  assert.equal(await description().inputValue(), '');
});

const goOfflineWithBills = async () => {
  await enterOfflineManage(phone);
  await phone.tap('基础数据缓存');
  await phone.tap('开始');
  await phone.see('缓存完成');
  await phone.tap('离线数据缓存');
  await phone.button('缓存质检清单').click();
  await phone.see('单据来源');
  await phone.tap('缓存');
  // The page goes by itself when all is there.
  await phone.button('缓存质检清单').waitFor();
  await phone.button('返回').click();
  await phone.tap('进入离线模式');
  await phone.see('当前网络不畅，已进入');
  // The network is cut only after the bills are cached and offline mode is on, as both steps
  // before need the server.
  await phone.setOffline(true);
};

test('a draft whose submission was refused later can be submitted from its row again', async () => {
  await goOfflineWithBills();
  await phone.page.reload();
  await phone.tap('质量检查');
  await phone.see(DRAFT);
  await phone.button('提交').click();
  await phone.see('提交成功 已存本机，恢复网络模式后自动上传');
  const path = '/quality/1001/qualityInspection/9003/commit';
  // Refuses the stored submission once, when the phone uploads it. The draft must keep its button,
  // and the second try gives the log 400 and then 200.
  await phone.control('faults', { path, status: 400, body: { message: '质检项目已停用' }, times: 1 });
  await phone.setOffline(false);
  await phone.tap('恢复网络模式');
  await phone.see('有单据同步失败，请查看离线管理');
  await phone.tap('质量检查');
  await phone.button('提交').click();
  await phone.see('提交成功');
  assert.deepEqual(
    (await phone.log(path)).map(({ status }) => status),
    [400, 200],
  );
});

test('what was written into a new bill after it was saved waits with its draft, and is what is submitted', async () => {
  const LATER = '楼梯间墙面裂缝，已渗水';
  await openModule(phone, 'supervisor', '质量检查');
  await phone.button('新建').click();
  await phone.see('下一步');
  await fillFirstStep(phone, '楼梯间墙面裂缝');
  await fillSecondStep(phone);
  await phone.tap('保存');
  await phone.see('保存成功');
  await phone.button('返回').click();
  await phone.see('下一步');
  await description().fill(LATER);
  await phone.tap('下一步');
  await phone.see('提交');
  const path = '/quality/1001/qualityInspection';
  // The 401 stops the change before the server takes it and leads to the login. The later wording
  // then exists only on the phone, while the bill on the server still has the first one.
  await phone.control('faults', { path, method: 'PUT', status: 401, times: 1 });
  await phone.tap('提交');
  await phone.page.getByLabel('密码', { exact: true }).fill('abc123');
  await phone.tap('登 录');
  await phone.tap('质量检查');
  await phone.see('楼梯间墙面裂缝');
  // The newest bill comes first.
  await phone.page.getByRole('button', { name: '提交', exact: true }).first().click();
  await phone.see('下一步');
  // The bill was opened from its row, yet the form must show the text kept on the phone and not
  // the older one from the server.
  assert.equal(await description().inputValue(), LATER);
  await phone.tap('下一步');
  await phone.tap('提交');
  await phone.see('提交成功');
  await phone.see(LATER);
});

test('a record that cannot be drawn takes only its page away, until the server has mended it', async () => {
  const { page } = phone;
  await openModule(phone, 'supervisor', '安全隐患');
  await phone.see(/^四层楼板/);
  await phone.button('返回').click();
  // Turns the draft's description from a string into an object. The answer stays valid JSON, so
  // the trouble begins only when the page draws it, and the safety module must go on working.
  await page.route('**/quality/1001/**', async route => {
    const response = await route.fetch();
    const text = await response.text();
    await route.fulfill({ response, body: text.replace(`"${DRAFT}"`, '{"text":"裂缝"}') });
  });
  await phone.tap('质量检查');
  await phone.see('页面出现异常，已填写的内容仍会保留');
  await phone.tap('返回首页');
  await phone.tap('安全隐患');
  await phone.see(/^四层楼板/);
  await phone.button('返回').click();
  await phone.tap('质量检查');
  await phone.see('页面出现异常，已填写的内容仍会保留');
  // A request may still be passing through the handler when it is taken away, and its error would
  // otherwise fail the test.
  await page.unrouteAll({ behavior: 'ignoreErrors' });
  await phone.tap('重试');
  await phone.see(DRAFT);
});

test('a form comes back after a new sign-in but not when it was given up, and knows that its lost try may have arrived', async () => {
  const openForm = async () => {
    await phone.tap('车辆');
    await phone.see('沪A12345');
    await phone.tap('添加');
    await phone.input('车牌号').waitFor();
  };
  await openModule(phone, 'owner', '外来登记');
  await openForm();
  await phone.input('车牌号').fill('沪A');
  await phone.button('返回').click();
  await phone.tap('不保存');
  await openForm();
  assert.equal(await phone.input('车牌号').inputValue(), '');
  await phone.input('车牌号').fill('沪B54321');
  await phone.input('司机姓名').fill('司机乙');
  await phone.input('联系方式').fill('13900000003');
  const path = '/health/1001/antiepidemic/vehicle';
  // The vehicle is stored although the answer demands a new login. The second 确定 therefore sends a
  // record the server already has, and the list must still show it once.
  await phone.control('faults', { path, method: 'POST', status: 401, afterStore: true, times: 1 });
  await phone.tap('确定');
  await phone.page.getByLabel('密码', { exact: true }).fill('abc123');
  await phone.tap('登 录');
  await phone.tap('外来登记');
  await openForm();
  await phone.see('已恢复您上次填写的内容');
  await phone.tap('确定');
  await phone.see('保存成功');
  await phone.see('沪B54321');
  assert.equal(await phone.page.getByText('沪B54321').filter({ visible: true }).count(), 1);
});
