/*
 * Opens the app in a window of 1280 by 960, where it runs inside the frame `#phone` at 390 by 844.
 * Sign-in, choice and a module are walked through by locators of that frame, as the app is no
 * longer in the outer page.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openPhone } from './phone';

const phone = openPhone();

test('a wide window shows a phone, and the app inside works as on one', async () => {
  const { page } = phone;
  await page.setViewportSize({ width: 1280, height: 960 });
  await page.reload();
  const app = page.frameLocator('#phone');
  const tap = (text: string) => app.getByText(text, { exact: true }).filter({ visible: true }).last().click();
  await app.getByLabel('账户名', { exact: true }).fill('supervisor');
  await app.getByLabel('密码', { exact: true }).fill('abc123');
  await app.getByRole('checkbox', { name: '登录即代表您已同意' }).click();
  await phone.shoot('desk');
  await tap('登 录');
  await tap('测试地产');
  await tap('滨江一期');
  await tap('质量检查');
  await app.getByRole('heading', { name: '质检清单' }).waitFor();
  // Going back in the outer page also takes back steps made inside the frame.
  await page.evaluate(() => history.back());
  await app.getByText('安全隐患', { exact: true }).filter({ visible: true }).waitFor();
  const size = await app.locator('body').evaluate(() => [window.innerWidth, window.innerHeight]);
  assert.deepEqual(size, [390, 844]);

  await phone.setOffline(true);
  await page.reload();
  await app.getByText('滨江一期', { exact: true }).waitFor();
});
