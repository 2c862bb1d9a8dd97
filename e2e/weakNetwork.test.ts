/*
 * Drives the app in a browser page while its requests hang, fail or are dropped, and checks that
 * the user is told and can go on without losing what was filled in. The tests share one phone.
 * They reach the screen they need while the network still works, and only then bring in the fault,
 * mostly through phone.control. What is typed before the fault is looked for again after it.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { enterOfflineManage, fillFirstStep, fillSecondStep, openNewBill } from './offlineBill';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();
const TITLE = '质量检查';
const RETRY = '加载失败，点击重试';

test('a list that gets no answer ends in a notice, and can be asked for anew', async () => {
  const { page } = phone;
  await openModule(phone, 'supervisor', TITLE);
  await phone.see('待整改');
  // Puts the page's timers in the test's hands, so that runFor can let the list's wait pass
  // without the test waiting as long.
  await page.clock.install();
  // A handler that neither answers, continues nor aborts leaves the request open. No error ever
  // comes from it, so only the app's own time limit can end the loading.
  await page.route('**/qualityInventory/all*', () => undefined);
  await page.goBack();
  await page.clock.runFor(1_000);
  await phone.tap(TITLE);
  // No longer than the list waits: what the app asks next needs real time for its answer.
  await page.clock.runFor(30_000);
  await phone.see(RETRY);
  // The held route has to go first, or the second attempt would hang like the first.
  await page.unrouteAll();
  await phone.tap(RETRY);
  await page.clock.runFor(1_000);
  await phone.isGone(RETRY);
});

// An HTML page where data was due must be taken for a missing network, and a 503 for a server that
// is away. Each has its own words.
for (const [what, fault, title] of [
  [
    'nothing gets through',
    { body: '<html><body>请先登录</body></html>' },
    '当前没有网络信号，建议您进入离线模式！',
  ],
  ['the server is away', { status: 503 }, '服务器暂时无法访问，建议您进入离线模式！'],
] as const)
  test(`a form can be kept on the phone while ${what}`, async () => {
    await openModule(phone, 'contractor', TITLE);
    await phone.tap('剪力墙水平筋间距偏大，局部达到 250 mm。');
    await phone.see('单据类型：');
    await phone.button('新建整改单').click();
    await phone.input('现场情况描述').fill('已加密');
    await phone.control('faults', { path: '/', ...fault });
    await phone.tap('提交');
    await phone.see(title);
    await phone.shoot('silent');
    await phone.button('离线模式').click();
    // The first tap only led to the offer; this one keeps the form on the phone.
    await phone.tap('提交');
    await phone.see('待同步');
    await phone.see('已加密');
  });

test('a form can be kept on the phone while its own server is away, and others answer', async () => {
  await openModule(phone, 'supervisor', TITLE);
  await phone.button('新建').click();
  await fillFirstStep(phone, '楼梯间墙面裂缝');
  await fillSecondStep(phone);
  // Only this path fails here, so the message asks to try later instead of reporting a missing
  // network.
  await phone.control('faults', { path: '/quality', status: 502, body: '<html>Bad Gateway</html>' });
  // The form has to survive a failure: the second attempt starts from the same screen and must end
  // in the same message.
  for (const _try of [1, 2]) {
    await phone.tap('提交');
    await phone.see('提交失败：服务器暂时无法访问，请稍后重试');
  }
  await phone.answer('离线模式');
  await phone.tap('提交');
  await phone.see('提交成功 已存本机，恢复网络模式后自动上传');
});

test('whoever starts the app where nothing gets through is offered what the phone has', async () => {
  await openModule(phone, 'supervisor', TITLE);
  await phone.see('待整改');
  // Has to be done before the fault: the reload below gets nothing from the network and must start
  // from what is installed.
  await phone.waitForInstallation();
  await phone.control('faults', { path: '/', drop: true });
  await phone.page.reload();
  await phone.answer('离线模式');
  await phone.see('当前网络不畅，已进入');
});

test('a half-filled form goes on with what the phone has where nothing can be read', async () => {
  // Fills the cache while there is still a network; the choices made after the fault are read from
  // it.
  await enterOfflineManage(phone);
  await phone.tap('基础数据缓存');
  await phone.tap('开始');
  await phone.see('缓存完成');
  await phone.button('返回').click();
  await openNewBill(phone);
  await phone.input('现场情况描述').fill('楼梯间墙面裂缝');
  await phone.control('faults', { path: '/', drop: true });
  await phone.tap('质检项目');
  await phone.answer('离线模式');
  await phone.tap('混凝土工程');
  await phone.tap('裂缝');
  await phone.see('下一步');
  await phone.see('楼梯间墙面裂缝');
});

/** Nothing gets through any more, and the user goes on offline. */
const goOnOffline = async (button: string) => {
  await phone.control('faults', { path: '/', body: '<html><body>请先登录</body></html>' });
  await phone.button(button).click();
  await phone.see('当前没有网络信号，建议您进入离线模式！');
  await phone.button('离线模式').click();
  await phone.button(button).click();
};

test('a review without words is not lost where nothing gets through', async () => {
  await openModule(phone, 'supervisor', TITLE);
  await phone.tap('待复查');
  await phone.button('复查').click();
  await phone.see('单据详情');
  // From then on the bill is on the phone.
  await phone.waitForLog(1, '/quality/1001/qualityInventory/9009/detail');
  await goOnOffline('问题关闭');
  await phone.see('提交成功 已存本机，恢复网络模式后自动上传');
});

test('a draft that was saved can be submitted where nothing gets through, as it was changed since', async () => {
  await openModule(phone, 'supervisor', TITLE);
  await phone.button('新建').click();
  await fillFirstStep(phone, '楼梯间墙面裂缝');
  await fillSecondStep(phone);
  await phone.tap('保存');
  await phone.see('保存成功');
  // Changed after the save, so the bill kept offline must carry this name and not the saved state.
  await phone.choose('责任人', '施工乙');
  await goOnOffline('提交');
  await phone.see('提交成功 已存本机，恢复网络模式后自动上传');
  await phone.tap('楼梯间墙面裂缝');
  await phone.see('施工乙', false);
});

test('a photo is shown although its address gets lost once, and then the photo itself', async () => {
  await openModule(phone, 'supervisor', TITLE);
  await phone.tap('剪力墙水平筋间距偏大，局部达到 250 mm。');
  await phone.button('查看图片1').waitFor();
  // Each fault strikes once, so the address and then the photo fail on the first request and
  // succeed on the next.
  await phone.control('faults', [
    { path: '/tolvex/attachment/attachment/url', status: 500, times: 1 },
    { path: '/storage', status: 502, times: 1 },
  ]);
  // Counted before the tap, as the log may already hold requests. Two more are due, the failed one
  // and its repeat: with 3 logged, the wait is for 5.
  const { length } = await phone.log('/storage');
  await phone.button('查看图片1').click();
  await phone.waitForLog(length + 2, '/storage');
  const photo = phone.page.getByLabel('图片1/1').locator('img');
  await photo.waitFor({ state: 'attached' });
  // Rejects if the picture can't be decoded, so an image element without a photo doesn't pass.
  await photo.evaluate((picture: HTMLImageElement) => picture.decode());
});

/** As the camera of a phone takes it. */
const takeLargePhoto = () =>
  phone.page.evaluate(async () => {
    const canvas = new OffscreenCanvas(4000, 3000);
    canvas.getContext('2d')?.fillRect(0, 0, 4000, 1500);
    const blob = await canvas.convertToBlob({ type: 'image/jpeg' });
    // A Blob can't be handed from the page to the test, but plain numbers can; Buffer.from makes
    // bytes of them again.
    return [...new Uint8Array(await blob.arrayBuffer())];
  });

test('a photo is made smaller before it goes on its way', async () => {
  await openModule(phone, 'supervisor', TITLE);
  await phone.button('新建').click();
  // Listens before the tap that opens the chooser, or the event could be missed. Awaiting it here
  // would block that tap.
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.button('添加图片').click();
  await phone.tap('相册');
  const buffer = Buffer.from(await takeLargePhoto());
  await (await chooser).setFiles({ name: '裂缝.jpeg', mimeType: 'image/jpeg', buffer });
  const photo = phone.button('图片1').locator('img');
  await photo.waitFor({ state: 'attached' });
  const size = await photo.evaluate(async (picture: HTMLImageElement) => {
    await picture.decode();
    return [picture.naturalWidth, picture.naturalHeight];
  });
  // The longer side is brought to 2048, a factor of 0.512, and 3000 × 0.512 is 1536, so the
  // proportions stay.
  assert.deepEqual(size, [2048, 1536]);
});
