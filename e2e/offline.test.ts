/*
 * Walks the app on an emulated phone through its offline mode: what must be cached before it
 * opens, what works without a server or a signal, and what becomes of bills written there. The
 * journeys share one `phone`, which is renewed before each of them, so none relies on what another
 * left. Within a journey the order counts: offline mode opens only after basic data was cached,
 * and a one-time notice has to be closed on the first new bill of a run.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import {
  closeOfflineNotice,
  enterOfflineManage,
  fillFirstStep,
  fillSecondStep,
  goOffline,
  openNewBill,
  openOfflineManage,
  submitBill,
  submitSecondStep,
} from './offlineBill';
import { openPhone } from './phone';
import { readDocument, writeDocument } from './signIn';

const phone = openPhone();

/**
 * Returns as soon as caching has begun, not when it is done, so that a journey can wait for
 * success, wait for failure or end the app halfway.
 */
const cacheBasicData = async () => {
  await phone.tap('基础数据缓存');
  await phone.see('是否开始缓存？');
  await phone.tap('开始');
  await phone.see('缓存中');
};

/** Not even the browser finds a network any more. */
const cutOff = async () => {
  // `stopServer` first waits until the app is kept on the phone; without that the reload below
  // would have nothing to load. If the server has already stopped, it closes nothing more.
  await phone.stopServer();
  await phone.setOffline(true);
  await phone.page.reload();
  await phone.see('当前网络不畅，已进入');
};

test('offline mode waits for the basic data, and then has every choice without the server', async () => {
  await enterOfflineManage(phone);
  await phone.shoot('offline-manage');
  for (const entry of ['离线数据缓存', '进入离线模式']) {
    await phone.tap(entry);
    await phone.see('您需要先缓存基础数据');
    // The first notice has to leave the screen, or the second entry's wait could be met by it.
    await phone.isGone('您需要先缓存基础数据');
  }
  await cacheBasicData();
  await phone.shoot('offline-caching');
  await phone.see('缓存完成');

  // The second run meets a 500, and the steps below still expect the choices: a failed run must
  // not cost what the earlier one cached.
  await phone.control('faults', { path: '/quality/1001/checkpoints', status: 500 });
  await cacheBasicData();
  await phone.see(/^缓存失败，请稍后重试/);
  await phone.shoot('offline-failed');

  await phone.stopServer();
  await phone.tap('进入离线模式');
  await phone.see('当前网络不畅，已进入');
  await cutOff();
  await phone.shoot('offline-home');
  await openNewBill(phone);
  await closeOfflineNotice(phone);
  // `fillFirstStep` picks 一标段 next, so the companies on the second step are checked after a change
  // of section.
  await phone.choose('标段', '二标段');
  await fillFirstStep(phone, '地下室外墙渗水');
  for (const text of ['监理公司甲', '施工公司甲']) await phone.see(text);
  await phone.choose('责任人', '施工乙');
  await phone.choose('责任单位', '施工公司乙');
  await phone.see('您需要去PC端添加责任人数据');
  await phone.tap('抄送');
  await phone.see('业主甲');
  await phone.shoot('offline-copied');
});

/**
 * Declines the offer, so offline mode stays on and the offer can come again.
 */
const closeWayBack = async () => {
  await phone.see('网络信号已恢复，建议您恢复至网络模式！');
  await phone.button('关闭').click();
};

test('a bill can be written without the server though the app has ended amid the basic data', async () => {
  await enterOfflineManage(phone);
  // 600,000 ms are ten minutes against a patience of one, so this request is still open when the
  // app is killed.
  await phone.control('faults', { path: '/quality/acceptanceStandard/templates/2/', delayMs: 600_000 });
  await cacheBasicData();
  // Only answered requests count here, so the held one is not among the nine.
  await phone.waitForLog(9, '/quality/acceptanceStandard/templates/');
  await phone.killApp();
  await openOfflineManage(phone);
  await phone.see(/^已缓存.*\s质检标准未齐$/);
  await phone.shoot('offline-partly-cached');
  await phone.stopServer();
  await phone.tap('进入离线模式');
  await phone.see('当前网络不畅，已进入');
  await submitBill(phone, '地下室外墙渗水');
});

test('a second window says why it has nothing of the device', async () => {
  await enterOfflineManage(phone);
  // The first page stays open in the same context. The helpers follow `phone.page`, so from here
  // on they act in the second window.
  phone.page = await phone.page.context().newPage();
  await phone.page.goto(phone.address);
  await openOfflineManage(phone);
  await phone.tap('离线进程跟踪');
  await phone.see(/^无法打开本机数据/);
  await writeDocument(phone, { ...(await readDocument(phone)), offlineStatesupervisor: false });
  await closeWayBack();
  await phone.tap('质量检查');
  await phone.see(/^无法打开本机数据/);
});

test('the way back keeps off a form, and comes after each write until it is taken', async () => {
  await enterOfflineManage(phone);
  await cacheBasicData();
  await phone.see('缓存完成');
  await phone.button('返回').click();
  await phone.tap('首页');
  await phone.setOffline(true);
  await phone.answer('离线模式');
  await openNewBill(phone);
  await closeOfflineNotice(phone);
  // Text in the form makes 返回 ask before giving it up; an untouched form closes without a
  // question, as the restart journey shows.
  await phone.input('现场情况描述').fill('负二层');
  await phone.setOffline(false);
  await phone.button('返回').click();
  await phone.answer('放弃新建');
  await closeWayBack();
  await openNewBill(phone);
  await fillFirstStep(phone, '负二层集水井盖板缺失');
  await submitSecondStep(phone);
  await closeWayBack();
  await openNewBill(phone);
  await fillFirstStep(phone, '负一层墙面渗水');
  await submitSecondStep(phone);
  await phone.answer('恢复网络模式');
  // Two bills were submitted; the one given up at the start does not count.
  await phone.see('2张单据已同步');
});

/**
 * `parentId` makes the tree: 1 → 2 → 4 → 5 and 1 → 2 → 6 → 7. Group 6 holds only the document
 * center, and its heading is expected to be gone offline.
 */
const MENUS = [
  { id: 1, name: '项目门户' },
  { id: 2, parentId: 1, name: '首页', type: 'MainPage' },
  { id: 3, parentId: 1, type: 'Shortcut', moduleCode: 'Domvale_Shortcut_For_Mobile', ignoreAuth: false },
  { id: 4, parentId: 2, name: '现场管理' },
  {
    id: 5,
    parentId: 4,
    name: '质量检查',
    path: 'QualityModulePage',
    moduleCode: 'Domvale_Integration_Quality_Manage_For_Mobile',
  },
  { id: 6, parentId: 2, name: '资料' },
  { id: 7, parentId: 6, name: '文档中心', path: 'SearchPage', code: 'Domvale_Document_For_Mobile' },
];

test('a bill made offline is there after a restart, and waits', async () => {
  await phone.renew({ menus: MENUS });
  await goOffline(phone);
  // Else the way back could be offered above the buttons.
  await phone.setOffline(true);
  assert.equal(await phone.page.getByText('资料', { exact: true }).count(), 0);
  assert.equal(await phone.page.getByRole('button', { name: /^消息/ }).count(), 0);

  await openNewBill(phone);
  await closeOfflineNotice(phone);
  await phone.button('返回').click();
  await phone.isGone('下一步');
  await openNewBill(phone);
  assert.equal(await phone.page.getByText('提示信息').count(), 0);

  // Counts the requests other than GET. The log is asked of the server, so the comparison has to
  // come before `cutOff`; an equal count shows that a returning signal alone uploads nothing.
  const writes = async () => (await phone.log()).filter(({ method }) => method !== 'GET').length;
  const before = await writes();
  await fillFirstStep(phone, '地下室外墙渗水');
  await submitSecondStep(phone);
  await phone.setOffline(false);
  await closeWayBack();
  await phone.tap('质量检查');
  await phone.see('地下室外墙渗水');
  assert.equal(await writes(), before);

  await cutOff();
  await phone.tap('质量检查');
  await phone.see('地下室外墙渗水');
  await phone.see('待同步');
  await phone.shoot('offline-listed');
  await phone.tap('质检项目');
  await phone.tap('混凝土工程');
  await phone.see('裂缝');
});

test('without a signal nothing is called on its way, and no tenant empty', async () => {
  await goOffline(phone);
  await phone.setOffline(true);
  await submitBill(phone, '地下室外墙渗水');
  await phone.button('项目菜单').click();
  await phone.tap('切换租户');
  await phone.tap('示范集团');
  await phone.see('项目未缓存，请恢复网络模式后重试');
  await phone.page.reload();
  await phone.tap('离线模式');
  await phone.tap('网络模式');
  await phone.see('当前没有网络信号，建议您进入离线模式！');
  // Kept notices carry their text as a title until the next tap, so this also catches one that has
  // already left the screen.
  assert.equal(await phone.page.getByTitle(/^后台已开始同步/).count(), 0);
});

test('a safety bill finds its choices without the server too', async () => {
  await goOffline(phone);
  await cutOff();
  await phone.tap('安全隐患');
  await phone.button('新建').click();
  await closeOfflineNotice(phone);
  await phone.choose('标段', '一标段');
  await phone.choose('地点', '作业区');
  await phone.see('1#楼');
  await phone.choose('隐患类型', '现场防护');
  await phone.input('现场情况描述').fill('三层楼板洞口敞开');
  await phone.tap('隐患项目');
  await phone.tap('洞口未覆盖');
  await phone.tap('确定');
  await phone.see('下一步');
  await phone.tap('下一步');
  await submitSecondStep(phone);
  await phone.see('三层楼板洞口敞开');
  await phone.see('待同步');
  await phone.shoot('offline-safety');
});

test('what was written on a saved bill when the phone died is there again, in that bill and with its photo', async () => {
  await goOffline(phone);
  await phone.setOffline(true);
  await openNewBill(phone);
  await closeOfflineNotice(phone);
  await fillFirstStep(phone, '地下室外墙渗水');
  await fillSecondStep(phone);
  await phone.button('保存').click();
  await phone.see(/^保存成功/);
  await phone.button('返回').click();
  await phone.input('现场情况描述').fill('地下室外墙渗水，已扩大');
  // The text must be on the disk before the kill, which gives the app no chance to write it down.
  await phone.waitForDisk('已扩大');
  await phone.killApp();
  await phone.see(/^应用关闭时/);

  await openNewBill(phone);
  await closeOfflineNotice(phone);
  assert.equal(await phone.input('现场情况描述').inputValue(), '');
  await phone.button('返回').click();
  await phone.setOffline(false);
  await phone.answer('恢复网络模式');
  await phone.see('1张单据已同步');
  await phone.tap('质量检查');
  // The text matches exactly, so this finds the bill as it was saved and uploaded; the later words
  // come back only when it is opened.
  await phone.tap('地下室外墙渗水');
  await phone.see('已恢复您上次填写的内容');
  assert.equal(await phone.input('现场情况描述').inputValue(), '地下室外墙渗水，已扩大');
  await phone.tap('下一步');
  await phone.tap('提交');
  const [{ body }] = await phone.waitForLog(1, '/quality/1001/qualityInspection/', 'PUT');
  assert.deepEqual([body.description, body.files.length], ['地下室外墙渗水，已扩大', 1]);
});
