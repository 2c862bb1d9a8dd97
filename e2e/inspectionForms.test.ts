/*
 * Walks through the checks of inspection forms with a network, without one, and across the change
 * between the two. Ticks and texts go in through one shared submit step, which ends by waiting for
 * the message the app should give. For the offline tests the forms have to be cached while the
 * server can still be reached; what is written afterwards stays on the phone until network mode
 * returns.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { enterOfflineManage, goOffline, openOfflineManage } from './offlineBill';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();
const FORMS = '/vk-business/1001/inspectionForms';

/**
 * The name matches any part of a label. Hidden checkboxes are left out because a click on several
 * matches fails.
 */
const tick = (name: string) => phone.page.getByRole('checkbox', { name }).filter({ visible: true }).click();
const openForms = async () => {
  await openModule(phone, 'supervisor', '停止点见证点');
  await phone.see(/^地下室防水层/);
  await phone.shoot('forms-module');
  await phone.tap(/^地下室防水层/);
  await phone.see('1#楼_地下室外墙');
};

/**
 * Needs the page of a procedure to be open. The outcome tells the cases apart: one message for a
 * finished procedure, another for the end of this check, each with an addition when it was only
 * stored on the phone.
 */
const submit = async (items: string[], text: string, outcome: string) => {
  for (const item of items) await tick(item);
  await phone.input('检查记录').fill(text);
  await phone.tap('提交');
  await phone.see(outcome);
};

test('a form is checked procedure by procedure until it is closed', async () => {
  await openForms();
  await phone.shoot('forms-list');
  await phone.tap('1#楼_电梯基坑');
  await phone.see('工序4 保护层');
  // All of it is in sight.
  await phone.isGone('下一工序');
  await phone.button('返回').click();
  await phone.tap('继续检查');
  await phone.see('检查内容');
  await phone.tap('提交');
  await phone.see('请先填写 检查内容,检查记录');
  await phone.shoot('forms-record');
  await phone.tap('检查日期');
  // The year is taken when the test runs, so in 2030 the calendar must show 2030年 and offer no
  // 2031年.
  const year = new Date().getFullYear();
  await phone.see(`${year}年`);
  // No check is dated after today.
  assert.equal(await phone.text(`${year + 1}年`).count(), 0);
  await phone.shoot('forms-date');
  await phone.tap('取消');
  await submit(['穿墙管根部密封'], '穿墙管根部密封良好', '提交成功，已完成本道工序检查');
  await phone.shoot('forms-outcome');
  await phone.tap('继续检查');
  await phone.see('工序3 涂料防水层');
  // The next procedure opens on the same page, so the text just sent must not be carried over into
  // it.
  assert.equal(await phone.input('检查记录').inputValue(), '');
  await submit(['涂刷均匀、无漏刷'], '涂刷均匀', '提交成功，完成本次检查');
  await phone.tap('单据详情');
  await phone.see('检查中');
  await phone.shoot('forms-detail');
  await phone.button('下一工序').click();
  await phone.shoot('forms-detail-step');
  await phone.tap('继续检查');
  await phone.see('检查内容');
  assert.equal(await phone.page.getByRole('checkbox').filter({ visible: true }).count(), 2);
  await phone.tap('检查历史');
  await phone.see('穿墙管根部密封良好');
  await phone.shoot('forms-history');
  await phone.button('返回').click();
});

const takeFormsAlong = async () => {
  await enterOfflineManage(phone);
  await phone.tap('基础数据缓存');
  await phone.tap('开始');
  await phone.see('缓存完成');
  await phone.tap('离线数据缓存');
  await phone.button('缓存停止点见证点').click();
  await phone.tap('缓存');
  // The page goes by itself when all is there.
  await phone.button('缓存停止点见证点').waitFor();
  await phone.button('返回').click();
};

test('checks without a network, and after a restart there, reach the server afterwards', async () => {
  await takeFormsAlong();
  // After the reload the button can only come back from what the phone has stored, which shows
  // that the cache outlives the page.
  await phone.page.reload();
  await openOfflineManage(phone);
  await phone.tap('离线数据缓存');
  await phone.button('缓存停止点见证点').waitFor();
  await phone.button('返回').click();
  await phone.tap('进入离线模式');
  await phone.see('当前网络不畅，已进入');
  // The server goes only after offline mode has been entered, so from here on each form shown
  // comes from the phone.
  await phone.stopServer();
  await phone.tap('停止点见证点');
  await phone.tap(/^地下室防水层/);
  await phone.tap('开始检查');
  await submit(
    ['基层坚实平整、无起砂', '阴阳角做成圆弧', '基层含水率符合要求'],
    '转角已抹圆',
    '提交成功，已完成本道工序检查 已存本机，恢复网络模式后自动上传',
  );
  // The server is still stopped, so the finished procedure and its text have to be found in the
  // phone's own storage. The list then names the next procedure, 细部附加层.
  await phone.killApp();
  await phone.tap('停止点见证点');
  await phone.tap(/^地下室防水层/);
  await phone.see('待查工序：细部附加层');
  await phone.tap('1#楼_电梯基坑');
  await phone.see('转角已抹圆');
  await phone.tap('开始检查');
  await submit(['后浇带附加层宽度'], '宽度足够', '提交成功，完成本次检查 已存本机，恢复网络模式后自动上传');
  await phone.tap('完成');
  await phone.see('宽度足够');
  await phone.button('返回').click();
  await phone.see('待同步');
  await phone.shoot('forms-offline');
  await phone.resumeServer();
  await phone.page.reload();
  await phone.answer('恢复网络模式');
  await phone.see(/^后台已开始同步/);
  await phone.tap('停止点见证点');
  await phone.shoot('forms-online');
  await phone.tap(/^地下室防水层/);
  await phone.tap('1#楼_电梯基坑');
  await phone.see('转角已抹圆');
  await phone.see('宽度足够');
  await phone.shoot('forms-replayed');
  // Both offline checks must travel in the first POST, in the order they were written, because the
  // second builds on the procedure that the first one finished.
  const [{ body }] = await phone.log(`${FORMS}/`, 'POST');
  assert.deepEqual(
    body.records.map(({ description }: { description: string }) => description),
    ['转角已抹圆', '宽度足够'],
  );
});

test('a check that was begun with a signal is written without one', async () => {
  await openForms();
  await phone.tap('继续检查');
  await phone.see('检查内容');
  // Without this wait the network could be cut before the server was even asked for the items.
  await phone.waitForLog(1, `${FORMS}/procedureItems`);
  await tick('穿墙管根部密封');
  await phone.setOffline(true);
  await phone.answer('离线模式');
  // No items are passed because the tick was set while there was still a network. The submission
  // goes through only if that tick has outlived the change to offline mode.
  await submit([], '穿墙管根部密封良好', '提交成功，已完成本道工序检查 已存本机，恢复网络模式后自动上传');
  await phone.page.reload();
  await phone.tap('停止点见证点');
  await phone.tap(/^地下室防水层/);
  await phone.see('待同步');
});

test('a phone that has taken no forms along says so', async () => {
  await goOffline(phone);
  await phone.tap('停止点见证点');
  await phone.tap(/^地下室防水层/);
  await phone.see('本机未缓存单据，可在离线管理中缓存');
  await phone.shoot('forms-none');
});
