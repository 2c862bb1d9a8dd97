import assert from 'node:assert/strict';
import { test } from 'node:test';
import { buttonOf, settle } from './offlineBill';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();
const button = (name: string | RegExp) => buttonOf(phone, name);
const field = (name: string) =>
  phone.page.getByRole('textbox', { name, exact: true }).filter({ visible: true });
const isGone = (text: string | RegExp) => phone.text(text).waitFor({ state: 'hidden' });

const choose = async (name: string) =>
  phone.page.getByRole('dialog').getByText(name, { exact: true }).click();

const setUp = async () => {
  await settle(phone);
  await phone.tap('主体结构');
  await phone.see('开始测量');
  await phone.shoot('m-setup-empty');
  await phone.tap('开始测量');
  await phone.see('您还未选择实测区域、实测细项!');
  await phone.tap('实测区域');
  await phone.see('选择实测区域');
  await choose('1#楼');
  await phone.shoot('m-area');
  await choose('1层');
  await phone.see('1#楼  1层');
  await settle(phone);
  await phone.tap('实测细项');
  await phone.tap('柱与墙');
  await phone.tap('表面平整度');
  await phone.tap('垂直度');
  await phone.shoot('m-items');
  await phone.tap('确定');
  await phone.see('已选2项');
  await settle(phone);
  await phone.shoot('m-setup');
  await phone.tap('开始测量');
  await phone.see('提交');
};

/** Presses the keys of the page, one after the other. */
const press = async (...keys: string[]) => {
  for (const key of keys) await button(key).click();
};

const openBill = async (username: string) => {
  await openModule(phone, username, '实测实量');
  await phone.see('抽检清单');
  await settle(phone);
  await phone.page.getByText('检查单详情').first().click();
  await phone.see('基本信息');
};

test('a wall is measured, fails, is mended and measured again', async () => {
  await openModule(phone, 'supervisor', '实测实量');
  await phone.see('抽检清单');
  await settle(phone);
  await button('新建').click();
  await phone.see('主体结构');
  await setUp();
  await settle(phone);
  await button('测量表面平整度').click();
  await phone.see('1/2');
  await press('3', '下一点', '5', '下一点', '7', '下一项');
  await phone.see('2/2');
  await press('4', '下一点', '1', '2');
  await phone.see('不合格');
  await press('保存');
  await isGone('标准说明');

  await phone.tap('提交');
  await phone.see('单据不合格，还未设置整改信息');
  await phone.shoot('m-question');
  await phone.tap('设置整改');
  await phone.see('责任单位');
  await phone.page.waitForTimeout(600);
  await phone.shoot('m-rectify');
  await phone.tap('保存');
  await phone.see('您还未选择责任人!');
  await phone.tap('责任人');
  await choose('施工甲');
  await phone.tap('保存');
  await phone.see('整改日期：');
  await phone.shoot('m-edit-3');
  await settle(phone);
  await phone.tap('提交');
  await phone.see('提交成功');

  await openBill('contractor');
  await phone.page.waitForTimeout(600);
  await phone.shoot('m-detail');
  await button('新建整改单').click();
  await phone.see('整改单');
  await phone.page.waitForTimeout(600);
  await phone.page
    .getByRole('textbox', { name: '现场情况描述' })
    .filter({ visible: true })
    .fill('已重新抹平');
  await phone.shoot('m-repair');
  await button('取消').click();
  await phone.see('是否确认退出当前页面？');
  await phone.page.getByRole('dialog').getByText('取消').click();
  await settle(phone);
  await button('提交').click();
  await phone.see('提交成功');

  await openBill('supervisor');
  await settle(phone);
  await button('复查').click();
  await phone.see('新建复查单');
  await phone.page.waitForTimeout(600);
  await phone.shoot('m-review');
  await phone.tap('垂直度');
  await phone.see('1/1');
  await phone.page.waitForTimeout(600);
  await field('记录项2').click();
  await press('删除一位', '删除一位', '6');
  await phone.shoot('m-review-record');
  await press('保存');
  await phone.see('下一步');
  await phone.page.waitForTimeout(600);
  await phone.shoot('m-review-2');
  await phone.tap('下一步');
  await phone.see('复查结果');
  await phone.page.waitForTimeout(600);
  await phone.shoot('m-review-result');
  await phone.tap('提交');
  await phone.see('提交成功');
  await phone.see('已关闭');
  await phone.page.waitForTimeout(3600);
  await phone.shoot('m-closed');
  await phone.page.getByText('监理甲').last().click();
  await phone.page.waitForTimeout(600);
  await phone.shoot('m-closed-2');
  assert.ok(true);
});
