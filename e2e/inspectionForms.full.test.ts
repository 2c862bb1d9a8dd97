import assert from 'node:assert/strict';
import { test } from 'node:test';
import { enterOfflineManage, openOfflineManage } from './offlineBill';
import { openModule } from './openModule';
import { openPhone } from './phone';
import { askElsewhere } from './signIn';

const phone = openPhone('full');
const FORMS = '/vk-business/1001/inspectionForms';

const tick = (name: string) => phone.page.getByRole('checkbox', { name }).filter({ visible: true }).click();
const openForms = async (username: string) => {
  await openModule(phone, username, '停止点见证点');
  await phone.see(/^地下室防水层/);
  await phone.shoot('forms-module');
  await phone.tap(/^地下室防水层/);
  await phone.see('1#楼_地下室外墙');
};

const submit = async (items: string[], text: string, outcome: string) => {
  for (const item of items) await tick(item);
  await phone.input('检查记录').fill(text);
  await phone.tap('提交');
  await phone.see(outcome);
};

test('a form is checked procedure by procedure until it is closed', async () => {
  await openForms('supervisor');
  await phone.shoot('forms-list');
  await phone.tap('继续检查');
  await phone.see('检查内容');
  await phone.tap('提交');
  await phone.see('请先填写 检查内容,检查记录');
  await phone.shoot('forms-record');
  await submit(['穿墙管根部密封'], '穿墙管根部密封良好', '提交成功，已完成本道工序检查');
  await phone.shoot('forms-outcome');
  await phone.tap('继续检查');
  await phone.see('工序3 涂料防水层');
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

/** As a colleague does while the form is open here. */
const renameElsewhere = async (position: string, building: string) => {
  const forms: { id: number; position: string }[] = await askElsewhere(phone, 'GET', `${FORMS}?segmentId=1`);
  const { id } = forms.find(form => form.position === position) ?? {};
  await askElsewhere(phone, 'PUT', `${FORMS}/${id}`, { building });
};

test('check positions are made, renamed and deleted', async () => {
  await openForms('supervisor');
  await phone.tap('+添加检查部位');
  await phone.tap('保存');
  await phone.see('请先填写单体信息及部位信息');
  await phone.shoot('forms-new');
  await phone.input('单体').fill('1#楼');
  await phone.input('部位').fill('地下室外墙');
  await phone.tap('保存');
  await phone.see('同一标段的同一单体和部位的表单已存在！');
  await phone.input('部位').fill('集水坑');
  await phone.tap('保存并继续新建');
  await phone.page.waitForFunction(() =>
    [...document.querySelectorAll('input')].every(({ value }) => !value),
  );
  await phone.input('单体').fill('2');
  await phone.button('返回').click();
  await phone.see('是否确认退出当前页面？');
  await phone.tap('退出');
  await phone.see('1#楼_集水坑');
  await phone.button('编辑1#楼_集水坑').click();
  await phone.see('编辑检查部位');
  await phone.shoot('forms-edit');
  await renameElsewhere('集水坑', '1号楼');
  await phone.input('部位').fill('1#集水坑');
  await phone.tap('保存');
  await phone.button('编辑1号楼_1#集水坑').click();
  await phone.see('编辑检查部位');
  await phone.control('faults', { method: 'DELETE', path: FORMS, afterStore: true, status: 502, times: 1 });
  await phone.tap('删除');
  await phone.answer('删除');
  await phone.see('服务器错误');
  await phone.tap('删除');
  await phone.answer('删除');
  await phone.isGone('编辑检查部位');
  await phone.isGone('1号楼_1#集水坑');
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

test('a check without a network reaches the server afterwards', async () => {
  await takeFormsAlong();
  await phone.page.reload();
  await openOfflineManage(phone);
  await phone.tap('离线数据缓存');
  await phone.button('缓存停止点见证点').waitFor();
  await phone.button('返回').click();
  await phone.tap('进入离线模式');
  await phone.see('当前网络不畅，已进入');
  await phone.stopServer();
  await phone.tap('停止点见证点');
  await phone.tap(/^地下室防水层/);
  await phone.tap('开始检查');
  await submit(['阴阳角做成圆弧'], '转角已抹圆', '提交成功，完成本次检查 已存本机，联网后自动上传');
  await phone.tap('完成');
  await phone.see('待查工序：基层处理');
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
  await phone.shoot('forms-replayed');
  await phone.see('转角已抹圆');
});

test('a check that was begun with a signal is written without one', async () => {
  await openForms('supervisor');
  await phone.tap('继续检查');
  await phone.see('检查内容');
  await phone.waitForLog(1, `${FORMS}/procedureItems`);
  await tick('穿墙管根部密封');
  await phone.setOffline(true);
  await phone.answer('离线模式');
  await submit([], '穿墙管根部密封良好', '提交成功，已完成本道工序检查 已存本机，联网后自动上传');
  await phone.page.reload();
  await phone.tap('停止点见证点');
  await phone.tap(/^地下室防水层/);
  await phone.see('待同步');
});
