import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openOfflineManage } from './offlineBill';
import { openModule } from './openModule';
import { openPhone } from './phone';
import { askAs, readDocument, writeDocument } from './signIn';

const phone = openPhone();

const BILL = '剪力墙水平筋间距偏大，局部达到 250 mm。';
const STEPS = '/quality/1001/qualityRectification/commit';
const REVIEWS = '/quality/1001/qualityReviews/commit';

const tapBill = async () => {
  await phone.tap(BILL);
  await phone.see('单据类型：');
};

const openBill = async (username: string) => {
  await openModule(phone, username, '质量检查');
  await tapBill();
};

const openForm = async (name: string) => {
  await phone.button(name).click();
  await phone.see('单据详情');
};

/** Sends the form, and comes back to the bill as the server or this device has it now. */
const send = async (name: string, state: string) => {
  await phone.tap(name);
  await phone.page.getByText('单据详情').filter({ visible: true }).waitFor({ state: 'detached' });
  await phone.see(state);
};

const describe = (text: string) => phone.input('现场情况描述').fill(text);

const choosePhoto = async (name: string) => {
  const picture = await phone.page.screenshot();
  await phone.button('添加图片').click();
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.tap('相册');
  await (await chooser).setFiles({ name, mimeType: 'image/png', buffer: picture });
};

const addPhoto = async (name: string) => {
  await choosePhoto(name);
  await phone.button('图片1').waitFor();
};

/** A slow phone takes its time to make a photo smaller, and a quick thumb doesn't wait for it. */
const addPhotoAndSendAtOnce = async () => {
  await phone.page.evaluate(`
    const draw = createImageBitmap;
    window.createImageBitmap = async photo => {
      await new Promise(resolve => { window.finishPhoto = resolve; });
      return draw(photo);
    };
  `);
  await choosePhoto('repaired.png');
  await phone.page.waitForFunction('window.finishPhoto');
  await phone.page.getByLabel('加载中').waitFor();
  // The question whether to leave would uncover the form.
  await phone.page.goBack();
  const { x, y } = (await phone.text('提交').boundingBox()) ?? { x: 0, y: 0 };
  await phone.page.mouse.click(x + 5, y + 5);
  await phone.page.evaluate('finishPhoto()');
  await phone.button('图片1').waitFor();
};

/** The steps as the page lists them, without the button for the next one. */
const readTimeline = (): Promise<string[]> =>
  phone.page
    .getByText(/^(检查|整改|复查)$/)
    .and(phone.page.locator(':not([role="button"] *)'))
    .filter({ visible: true })
    .allTextContents();

test('a defect is mended, sent back, mended again and closed, and both sides see the same', async () => {
  await openBill('contractor');
  assert.equal((await phone.log('/quality/1001/qualityInventory/9002')).length, 1);
  await phone.shoot('detail-open');
  await openForm('新建整改单');
  await phone.shoot('repair');
  await describe('已修补');
  await send('提交', '待复查');
  await phone.see('已修补');
  assert.deepEqual(await readTimeline(), ['整改', '检查']);
  assert.equal(await phone.button('新建整改单').count(), 0);
  const [{ body }] = await phone.log(STEPS);
  const { inspectionId, flawId, ...words } = body;
  assert.deepEqual(
    [Number(inspectionId), Number(flawId), words],
    [9002, 9002, { description: '已修补', files: [] }],
  );

  await openBill('supervisor');
  await openForm('复查');
  await phone.page.getByRole('switch').click();
  await phone.tap('问题退回');
  await phone.see('您还未选择整改期限!');
  await describe('间距仍偏大');
  await phone.tap('整改期限');
  await phone.tap('确定');
  await phone.see(/^\d{4}-\d\d-\d\d$/);
  await phone.shoot('review');
  await send('问题退回', '待整改');
  await phone.see('间距仍偏大');
  assert.deepEqual(await readTimeline(), ['复查', '整改', '检查']);

  await openBill('contractor');
  await openForm('新建整改单');
  await describe('已重新绑扎');
  await addPhotoAndSendAtOnce();
  await phone.shoot('repair-photo');
  await send('提交', '待复查');
  const repairs = await phone.log(STEPS);
  assert.deepEqual(
    repairs.map(repair => repair.body.files.length),
    [0, 1],
  );

  await openBill('supervisor');
  assert.deepEqual(await readTimeline(), ['整改', '复查', '整改', '检查']);
  await phone.shoot('detail-steps');
  await phone.button('查看图片1').first().click();
  await phone.see('1/1');
  await phone.page.getByRole('img', { name: '图片1/1' }).waitFor();
  await phone.shoot('big-picture');
  await phone.button('返回').click();
  await openForm('复查');
  await send('问题关闭', '已关闭');
  assert.equal(await phone.button('复查').count(), 0);
  await phone.shoot('detail-closed');
});

test('the contractor hands a rectification to somebody else of his unit', async () => {
  await openBill('contractor');
  await openForm('新建整改单');
  await phone.tap('分派任务');
  await phone.tap('施工乙');
  await phone.shoot('assign');
  await phone.tap('确定');
  await phone.see('任务分派成功, 整改任务已分派给施工乙');
  await phone.see('被分派人：');
  await phone.see('施工乙');
  await phone.shoot('assigned');
});

/** Somebody else mends the defect meanwhile, and that is not good enough. */
const goOnElsewhere = async (description: string) => {
  const inspectionId = 9002;
  const repair = { inspectionId, description: '临时加固' };
  const { id: rectificationId } = await askAs(phone, 'contractor', 'POST', STEPS, repair);
  const lastRectificationDate = Date.now() + 7 * 24 * 3600_000;
  const review = { inspectionId, rectificationId, description, lastRectificationDate };
  await askAs(phone, 'supervisor', 'POST', REVIEWS, { ...review, status: 'notAccepted' });
};

test('a rectification written without a network outlives a restart, and goes on from what others did meanwhile', async () => {
  await openBill('contractor');
  // Its photos are asked for in full size once the bill itself is on the phone.
  const isKept = phone.page.waitForRequest(/thumbnail=false/);
  await openForm('新建整改单');
  await isKept;
  await writeDocument(phone, { ...(await readDocument(phone)), offlineStatecontractor: false });
  await phone.setOffline(true);
  await phone.page.reload();
  const open = async () => {
    await phone.tap('质量检查');
    await tapBill();
  };
  await open();
  await phone.shoot('offline-detail');
  await openForm('新建整改单');
  assert.equal(await phone.button('分派任务').count(), 0);
  await describe('已加密钢筋');
  await addPhoto('offline.png');
  await send('提交', '待同步');
  await phone.page.reload();
  await open();
  await phone.see('已加密钢筋');
  assert.deepEqual(await readTimeline(), ['整改', '检查']);
  await phone.shoot('offline-sent');
  assert.deepEqual(await phone.log(STEPS), []);

  await goOnElsewhere('护栏不牢');
  await phone.setOffline(false);
  await phone.tap('恢复网络模式');
  await phone.see('有单据同步失败，请查看离线管理');
  await openOfflineManage(phone);
  await phone.tap('离线进程跟踪');
  await phone.tap('已失败');
  await phone.see('单据已有新的处理记录，请查看后重新提交');
  await phone.tap('查看详情');
  await phone.button('图片1').waitFor();
  assert.equal(await phone.input('现场情况描述').inputValue(), '已加密钢筋');
  await phone.see('护栏不牢');
  await phone.shoot('refused-repair');
  await goOnElsewhere('护栏仍不牢');
  await phone.tap('提交');
  await phone.see('提交失败：单据已有新的处理记录，请查看后重新提交');
  await phone.see('护栏仍不牢');
  await phone.tap('提交');
  await phone.see('暂无已失败任务');
  assert.deepEqual(
    (await phone.log(STEPS)).map(({ status }) => status),
    [200, 409, 200, 409, 200],
  );
});
