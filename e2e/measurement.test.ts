/*
 * Takes measurement bills through the screens of one phone that the three tests share, from the
 * setup of an area and its items to measured points, a failed bill, its repair and its review. The
 * helpers move from page to page by waiting for texts, so they work in one order: openNewBill,
 * setUp, the number keys, then conclude. The first test closes a bill with a network, handing it
 * from supervisor to contractor and back. The second makes a like bill offline and checks what the
 * sync sends; the third ends a review offline.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { closeOfflineNotice, goOffline } from './offlineBill';
import { openMessage } from './openMessage';
import { openModule } from './openModule';
import { openPhone } from './phone';
import { readDocument } from './signIn';

const phone = openPhone();

/** Presses the keys of the page, one after the other. */
const press = async (...keys: string[]) => {
  // The clicks must not overlap, since the order of the keys makes the number: '1', '2' gives 12.
  for (const key of keys) await phone.button(key).click();
};

/**
 * Leaves the phone on the empty setup page of a bill for 主体结构, where setUp begins.
 */
const openNewBill = async () => {
  await phone.see('抽检清单');
  await phone.button('新建').click();
  await phone.see('主体结构');
  await phone.tap('主体结构');
  await phone.see('开始测量');
};

/**
 * Needs the setup page. It chooses two items, which is why the measuring pages later count 1/2 and
 * 2/2, and it ends on the page where records are added.
 */
const setUp = async () => {
  await phone.tap('实测区域');
  await phone.page.getByRole('dialog').getByText('1#楼', { exact: true }).click();
  await phone.answer('1层');
  await phone.see('1#楼 1层');
  await phone.tap('实测细项');
  await phone.tap('柱与墙');
  await phone.tap('表面平整度');
  await phone.tap('垂直度');
  await phone.shoot('measurement-items');
  await phone.tap('确定');
  await phone.see('已选2项');
  await phone.tap('实测参与方');
  await phone.page.getByRole('checkbox', { name: '施工方' }).click();
  await phone.shoot('measurement-parties');
  await phone.tap('确定');
  await phone.see(/施工方/);
  await phone.shoot('measurement-setup');
  await phone.tap('开始测量');
  await phone.see('添加测量记录');
};

const addPhoto = async () => {
  // The current screen serves as the photo, so the test needs no picture file.
  const picture = await phone.page.screenshot();
  await phone.button('添加图片').click();
  // The wait is set up before the tap that opens the chooser and awaited after it; set up later,
  // it could miss the event.
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.tap('相册');
  await (await chooser).setFiles({ name: 'wall.png', mimeType: 'image/png', buffer: picture });
  await phone.button('图片1').waitFor();
};

/** A message opens another bill above the one that is being measured. */
const reviewAnother = async () => {
  await openMessage(phone, 'supervisor', { targetType: 'measurement' });
  await phone.button('复查').click();
  // This item isn't among the two of setUp, so seeing it proves that the other bill is open.
  await phone.see('截面尺寸');
  await phone.button('返回').click();
  await phone.button('复查').waitFor();
  await phone.button('返回').click();
  // The measuring must stand where it was left, at the second item, because the caller goes on
  // typing there.
  await phone.see('2/2');
};

/** The bill has failed, so it goes to the contractor. */
const conclude = async () => {
  await phone.tap('提交');
  // The first 提交 is met with this text instead of a success. A responsible person has to be saved
  // before the second one goes through.
  await phone.see('单据不合格，还未设置整改信息');
  await phone.shoot('measurement-question');
  await phone.tap('设置整改');
  await phone.see('施工公司甲');
  await phone.tap('责任人');
  await phone.answer('施工甲');
  await phone.tap('保存');
  await phone.see('整改日期：');
  // A second tap on the same place would be taken for an echo of the first.
  await phone.shoot('measurement-measured');
  await phone.tap('提交');
  await phone.see(/^提交成功/);
};

/**
 * Takes the top entry of the list, so a bill just made has to stand first there.
 */
const openFirst = async () => {
  await phone.see('抽检清单');
  await phone.page.getByText('检查单详情').first().click();
  await phone.see('基本信息');
};

const openNewest = async (username: string) => {
  await openModule(phone, username, '实测实量');
  await openFirst();
};

/** Types a value that is never saved, and goes on with it when the review is to be ended. */
const dieInReview = async () => {
  // Begins with the 6 that the caller has saved at 记录项2. One deletion and a 5 replace it, and the
  // reload comes before 保存.
  await phone.tap('垂直度');
  await phone.input('记录项2').click();
  await press('删除一位', '5');
  await phone.page.reload();
  await phone.tap('实测实量');
  await openFirst();
  await phone.button('复查').click();
  await phone.see('有未保存的数据');
  await phone.tap('下一步');
  await phone.see('已恢复上次未保存的数据');
  // 5 and not 6: the unsaved value is back, not the one saved last.
  assert.equal(await phone.input('记录项2').inputValue(), '5');
  await press('保存');
};

test('a wall fails by one point, is mended, measured again and closed', async () => {
  await openModule(phone, 'supervisor', '实测实量');
  await phone.shoot('measurement-list');
  await openNewBill();
  // Starting with nothing chosen is refused with a message, and the same page can then be filled
  // in by setUp.
  await phone.tap('开始测量');
  await phone.see('您还未选择实测区域、实测细项!');
  await setUp();
  await phone.button('测量表面平整度').click();
  await phone.see('1/2');
  await addPhoto();
  // Gives the first item the points 3, 5 and 7; 下一项 then moves on to the second.
  await press('3', '下一点', '5', '下一点', '7', '下一项');
  await phone.see('2/2');
  // The second item gets a 4, and its next point is still empty when the other bill is opened. The
  // '1', '2' after that make it 12, the value that fails.
  await press('4', '下一点');
  await reviewAnother();
  await press('1', '2');
  await phone.see('不合格');
  await phone.shoot('measurement-point');
  await press('保存');
  await phone.isGone('标准说明');
  await conclude();
  // With the bill submitted, no input may be left to be restored.
  assert.equal((await readDocument(phone)).inputLeftOpen, undefined);

  await openNewest('contractor');
  await phone.shoot('measurement-detail');
  await phone.button('新建整改单').click();
  await phone.input('现场情况描述').fill('已重新抹平');
  // Leaving with text typed in raises a question. Its answer 取消 stays on the page, so 提交 below
  // still finds the form.
  await phone.button('取消').click();
  await phone.see('是否确认退出当前页面？');
  await phone.answer('取消');
  await phone.shoot('measurement-repair');
  await phone.button('提交').click();
  await phone.see('提交成功');

  await openNewest('supervisor');
  await phone.button('复查').click();
  await phone.see('新建复查单');
  // The item with 3, 5 and 7 passed, so the review must not show it. count() doesn't wait, which
  // is why the page's title is awaited first.
  assert.equal(await phone.page.getByText('表面平整度').filter({ visible: true }).count(), 0);
  await phone.tap('垂直度');
  await phone.see('1/1');
  await phone.input('记录项2').click();
  await press('6', '保存');
  await phone.see('下一步');
  await dieInReview();
  await phone.see('下一步');
  await phone.shoot('measurement-review');
  await phone.tap('下一步');
  await phone.see('复查结果');
  await phone.shoot('measurement-result');
  await phone.tap('提交');
  await phone.see('提交成功');
  await phone.see('已关闭');
  await phone.see('问题关闭');
  await phone.shoot('measurement-closed');
  await phone.button('返回').click();
  // It can be found again under the name of its state.
  await phone.page.getByRole('tab', { name: '已关闭' }).click();
  await phone.see('1#楼_1层');
});

test('without a network nothing is lost between two points, not even when the phone dies', async () => {
  await goOffline(phone);
  await phone.setOffline(true);
  await phone.tap('实测实量');
  await openNewBill();
  await closeOfflineNotice(phone);
  await setUp();
  // Opens the second item directly, so the counter starts at 2/2.
  await phone.button('测量垂直度').click();
  await phone.see('2/2');
  await press('1', '2', '下一点');
  // The reload stands for the dying phone: 12 is typed and 下一点 pressed, but 保存 isn't.
  await phone.page.reload();

  await phone.tap('实测实量');
  await phone.see('待提交');
  await phone.page.getByText('检查单详情').first().click();
  await phone.see('有未保存的数据');
  await phone.tap('提交');
  await phone.see('已恢复上次未保存的数据');
  // The first point is back from the phone itself, as there is still no network.
  assert.equal(await phone.input('记录项1').inputValue(), '12');
  await phone.shoot('measurement-restored');
  await phone.button('返回').click();
  await phone.see('是否确认退出当前页面？');
  await phone.answer('取消');
  // The keys go on at the point that was left.
  await press('3', '保存');
  await phone.isGone('标准说明');
  await phone.button('测量表面平整度').click();
  await press('3', '下一点', '5', '下一点', '7', '下一项');
  await phone.see('2/2');
  await phone.button('返回').click();
  await phone.isGone('标准说明');
  await conclude();

  await phone.setOffline(false);
  await phone.page.reload();
  await phone.tap('恢复网络模式');
  await phone.see(/^后台已开始同步/);
  // The sync has to have posted the bill before the contractor looks for it.
  const sent = await phone.waitForLog(1, '/measurement/1001/measurementInspection', 'POST');
  await openNewest('contractor');
  await phone.see('待整改');
  await phone.see('12');
  // Comparing the whole list also proves that the bill was posted once: one answer 200, a failed
  // bill, and two records, one for each item.
  assert.deepEqual(
    sent.map(({ status, body }) => [status, body.stateInfo.isOk, body.records.length]),
    [[200, false, 2]],
  );
});

test('a review that begins in the basement is ended in offline mode, and sent on the way back', async () => {
  await openModule(phone, 'supervisor', '实测实量');
  await phone.page.getByRole('tab', { name: /^待复查/ }).click();
  await phone.button('复查').click();
  await phone.see('截面尺寸');
  // The network goes in the middle of the review, and the app asks whether to go on in 离线模式.
  await phone.setOffline(true);
  await phone.answer('离线模式');
  await phone.tap('截面尺寸');
  await phone.see('标准说明');
  await phone.input('记录项2').click();
  await press('删除一位', '9', '保存');
  await phone.see('下一步');
  // Its bill still stands among those that wait for it.
  await phone.button('返回').click();
  await phone.see('待同步');
  await phone.button('复查').click();
  await phone.see('下一步');
  await phone.tap('下一步');
  await phone.input('现场情况描述').fill('已复测');
  // The network is back before 提交, yet the app is still in offline mode. The review is therefore
  // stored on the phone and goes out once 恢复网络模式 is answered.
  await phone.setOffline(false);
  await phone.tap('提交');
  await phone.see('提交成功 已存本机，恢复网络模式后自动上传');
  await phone.answer('恢复网络模式');
  const [{ body }] = await phone.waitForLog(1, '/measurement/1001/measurementReviews', 'POST');
  // The text was typed without a network, so finding it in the request shows that the stored
  // review was sent whole.
  assert.equal(body.stateInfo.description, '已复测');
});
