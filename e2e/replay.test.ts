import assert from 'node:assert/strict';
import { test } from 'node:test';
import { shiftClock } from './clock';
import {
  fillFirstStep,
  goOffline,
  openNewBill,
  openOfflineManage,
  submitBill,
  submitSecondStep,
} from './offlineBill';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();
const COMMIT = '/quality/1001/qualityInspection/commit';
const REFUSAL = { status: 400, body: { message: '质检项目已停用' } };

const openLog = async () => {
  await openOfflineManage(phone);
  await phone.tap('离线进程跟踪');
  await phone.see('清除日志');
};

const correct = async (description: string) => {
  await phone.tap('查看详情');
  await phone.see('下一步');
  await phone.shoot('log-corrected');
  await phone.input('现场情况描述').fill(description);
  await phone.tap('下一步');
  await phone.tap('提交');
};

const askToSignOut = async () => {
  await phone.tap('我的');
  await phone.button('设置').click();
  await phone.tap('退出登录');
};

const clearLog = async () => {
  await phone.button('清除日志').click();
  await phone.see('此操作将清空所有日志信息，确定删除吗？');
  await phone.shoot('log-clear');
  await phone.answer('删除');
  await phone.see('日志清除成功');
  await phone.see('暂无已成功任务');
};

test('work without a network reaches everybody afterwards, and what is refused can be corrected', async () => {
  await goOffline(phone);
  await phone.stopServer();
  await submitBill(phone, '负二层集水井盖板缺失');
  await openNewBill(phone);
  await fillFirstStep(phone, '坡道排水沟堵塞');
  await submitSecondStep(phone);
  await phone.resumeServer();
  const fault = { path: COMMIT, times: 1, delayMs: 600_000 };
  await phone.control('faults', [fault, { ...fault, ...REFUSAL }]);
  // The app is started anew, and finds the network.
  await phone.page.reload();
  await phone.see('网络信号已恢复，建议您恢复至网络模式！');
  await phone.tap('恢复网络模式');
  await phone.see(/^后台已开始同步/);
  await phone.tap('质量检查');
  await phone.see('坡道排水沟堵塞');
  await phone.see('待同步');
  await phone.shoot('log-list');
  await phone.button('返回').click();

  await openLog();
  await phone.see('坡道排水沟堵塞');
  await phone.see('待同步');
  await phone.page.getByLabel('同步中').first().waitFor();
  await phone.shoot('log-waiting');
  // Each takes its own fault.
  await phone.waitForLog(2, COMMIT, 'POST', false);
  await phone.control('faults', []);
  await phone.see(/有单据同步失败，请查看离线管理$/);
  await phone.see('暂无待处理任务');
  await phone.tap('已成功');
  await phone.see(/^ZJ-\d+$/);
  await phone.see('已同步');
  await phone.shoot('log-done');
  await phone.tap('已失败');
  await phone.see('质检项目已停用');
  await phone.shoot('log-failed');
  await correct('排水沟堵塞，已清理');
  await phone.see('暂无已失败任务');
  await phone.tap('已成功');
  await clearLog();

  const sent = await phone.log(COMMIT);
  assert.deepEqual(
    sent.map(({ body, status }) => [status, body.files.length]),
    [
      [200, 1],
      [400, 1],
      [200, 1],
    ],
  );
  // The bills set out side by side: either can be the first.
  const [taken, refused] = sent.map(({ body }) => body.description);
  assert.deepEqual([taken, refused].sort(), ['坡道排水沟堵塞', '负二层集水井盖板缺失']);
  await openModule(phone, 'owner', '质量检查');
  await phone.see('排水沟堵塞，已清理');
  await phone.tap(taken);
  await phone.see('单据类型：');
  await phone.page.waitForFunction(() => [...document.images].some(image => image.naturalWidth === 10));
  await phone.shoot('log-owner');
});

test('what the server refuses is told until it is decided, wherever its user goes', async () => {
  await goOffline(phone);
  await phone.stopServer();
  await submitBill(phone, '负二层集水井盖板缺失');
  await askToSignOut();
  await phone.see('还有 1 张单据未上传');
  await phone.shoot('sign-out-unsent');
  await phone.resumeServer();
  await phone.control('faults', { path: COMMIT, times: 1, delayMs: 600_000, ...REFUSAL });
  await phone.answer('先上传');
  await phone.tap('质量检查');
  await phone.see('待同步');
  await phone.waitForLog(1, COMMIT, 'POST', false);
  await phone.control('faults', []);
  await phone.see('同步失败');
  await phone.button('返回').click();
  await phone.see('有1张单据同步失败');
  await phone.page.reload();
  await phone.see('有1张单据同步失败');
  await phone.shoot('home-refused');

  await phone.tap('滨江一期');
  await phone.tap('滨江二期');
  // Also where he was taken out of the project meanwhile.
  await phone.control('faults', { path: '/account/modules?scope=1001', status: 403 });
  await phone.tap('滨江一期有1张单据同步失败');
  await phone.see('有1张单据同步失败');
  await phone.tap('质量检查');
  await phone.see('同步失败');
  await phone.control('faults', []);
  await phone.tap('负二层集水井盖板缺失');
  await phone.tap('下一步');
  await phone.tap('提交');
  await phone.see('提交成功');
  await phone.button('返回').click();
  await phone.isGone('有1张单据同步失败');
  await askToSignOut();
  await phone.see('是否退出登录？');
});

test('a bill that is due today is taken from a phone whose clock is a day behind', async () => {
  await phone.page.context().addInitScript(shiftClock, -86_400_000);
  await phone.page.reload();
  await goOffline(phone);
  await phone.setOffline(true);
  await submitBill(phone, '负二层集水井盖板缺失');
  await phone.setOffline(false);
  await phone.answer('恢复网络模式');
  await phone.see('1张单据已同步');
});
