/*
 * Checks that in the web build a bill still waiting for its upload opens from the list with its
 * photo, drawn from a `blob:` address.
 */
import { test } from 'node:test';
import { fillFirstStep, goOffline, openNewBill, submitSecondStep } from './offlineBill';
import { openPhone } from './phone';

const phone = openPhone('web');

test('a bill that waits in the web build shows its photo', async () => {
  await goOffline(phone);
  await openNewBill(phone);
  await fillFirstStep(phone, '外墙渗水');
  await submitSecondStep(phone);
  await phone.tap('质量检查');
  await phone.tap('外墙渗水');
  await phone.see('单据类型：');
  await phone.page.locator('img[src^="blob:"]').filter({ visible: true }).first().waitFor();
});
