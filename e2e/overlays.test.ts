/*
 * Tests touches and keys at awkward moments: a second tap on a delete button, focus inside a
 * sheet, and views that move or vanish under the finger. Each journey starts from a renewed phone
 * and signs in by itself. The outcome is read from what the screen shows afterwards, so a tap that
 * went through to something else is noticed.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { PHOTO } from './offlineBill';
import { openPhone } from './phone';
import { signIn } from './signIn';

const phone = openPhone();

const openNewBill = async () => {
  await signIn(phone, 'supervisor');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await phone.button('新建').click();
  await phone.tap('质检单');
  await phone.see('下一步');
};

test('a double tap deletes one photo', async () => {
  await openNewBill();
  for (const name of ['图片1', '图片2', '图片3']) {
    const chooser = phone.page.waitForEvent('filechooser');
    await phone.button('添加图片').click();
    await phone.tap('相册');
    await (await chooser).setFiles({ name: `${name}.png`, mimeType: 'image/png', buffer: PHOTO });
    await phone.button(name).waitFor();
  }
  await phone.button('删除图片1').click();
  await phone.doubleTap(phone.page.getByRole('dialog').getByText('删除', { exact: true }));
  // The names are renumbered: of three photos, two remain as 图片1 and 图片2. Had the second tap
  // deleted another, the viewer could not show 2/2 below.
  await phone.button('图片3').waitFor({ state: 'detached' });
  await phone.button('图片2').click();
  await phone.see('2/2');
  await phone.doubleTap(phone.button('删除'));
  await phone.see('1/1');
  await phone.button('返回').click();
  await phone.button('图片1').waitFor();
});

test('the keyboard stays inside a sheet, closes it, and goes on where it was', async () => {
  const { page } = phone;
  const focused = () => page.evaluate(() => document.activeElement?.textContent);
  await openNewBill();
  await phone.button(/^标段/).focus();
  await page.keyboard.press('Enter');
  await phone.see('选择标段');
  // The sheet has three stops, so the fourth Tab is back at the first, and Shift+Tab goes from
  // there to the last.
  for (const text of ['一标段', '二标段', '取消', '一标段']) {
    await page.keyboard.press('Tab');
    assert.equal(await focused(), text);
  }
  await page.keyboard.press('Shift+Tab');
  assert.equal(await focused(), '取消');
  await page.keyboard.press('Escape');
  await phone.isGone('选择标段');
  assert.equal(await focused(), '标段必填项');
  await phone.button('返回').click();
  await page.getByRole('tab', { name: '我的' }).press('Space');
  await phone.see('离线管理');
});

test('what slides on under the finger takes the tap', async () => {
  const { page } = phone;
  await signIn(phone, 'supervisor');
  const tenant = phone.button(/^测试地产/);
  await tenant.hover();
  await page.mouse.down();
  // The button moves 300px while the pointer is held and stays there, so the release comes where
  // it no longer is.
  await tenant.evaluate(view => view.animate({ translate: '0 300px' }, { fill: 'forwards' }));
  await page.mouse.up();
  await phone.see('滨江一期');
});

test('a touch on a sheet that goes meanwhile presses nothing, there or behind it', async () => {
  const { page } = phone;
  await signIn(phone, 'supervisor');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await phone.button('新建').click();
  const entry = phone.text('质检单');
  // A trial click presses nothing but waits until the entry stands still, so the box measured next
  // is its final place.
  await entry.click({ trial: true });
  const { x = 0, y = 0 } = (await entry.boundingBox()) ?? {};
  await page.evaluate(() => {
    const press = new KeyboardEvent('keydown', { key: 'Escape', bubbles: true });
    // Escape closes the sheet on release, before the click that follows it, which must then find
    // no target.
    addEventListener('pointerup', () => document.body.dispatchEvent(press), { once: true });
  });
  await page.touchscreen.tap(x + 5, y + 5);
  await phone.isGone('质检单');
  await phone.tap('我的');
  await phone.see('离线管理');
});
