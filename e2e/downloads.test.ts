/*
 * Caches bills, models and drawings, then reads them with the server stopped or the network off.
 * Basic data come first: without them the app doesn't let anyone into the offline downloads, so
 * `cacheBasicData` precedes `openDownloads`. The bill test also deletes a draft offline and
 * follows that unsent deletion through a clearing of the caches. The other one swaps the cached
 * pages for useless ones and expects the drawing to open all the same.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openOfflineManage } from './offlineBill';
import { openPhone } from './phone';
import { signIn } from './signIn';

const phone = openPhone();
const BILL = '三层外墙垂直度偏差 9 mm。';
const INVENTORY = '/quality/1001/qualityInventory';

const goBack = async () => {
  await phone.button('返回').click();
};

/**
 * Starts on the page for offline management and is done when the caching is finished. It is needed
 * again after the offline data are cleared.
 */
const cacheBasicData = async () => {
  await phone.tap('基础数据缓存');
  await phone.tap('开始');
  await phone.see('缓存完成');
};

const openDownloads = async () => {
  await phone.tap('离线数据缓存');
  await phone.see('质检清单');
};

/** Pictures that the browser has drawn, not marks in their place. */
const seePictures = () =>
  phone.page.waitForFunction(() => [...document.images].some(image => image.naturalWidth > 50));

/**
 * Returns as soon as caching has started, so that the caller can watch its progress.
 */
const chooseBills = async () => {
  await phone.button('缓存质检清单').click();
  await phone.see('单据来源');
  await phone.tap('近1月');
  await phone.tap('优秀做法');
  await phone.shoot('downloads-conditions');
  await phone.tap('缓存');
};

/**
 * Offline, the cached bills are all there is to read, so clearing them is refused. Three steps
 * back and a tap then lead to the home page, where `readOffline` goes on.
 */
const keepOffline = async () => {
  await openOfflineManage(phone);
  await openDownloads();
  await phone.tap('质检清单');
  await phone.button('清空').click();
  await phone.see('离线模式下需要这些数据，请恢复网络模式后再清除');
  await phone.shoot('downloads-kept');
  for (let page = 0; page < 3; page += 1) await goBack();
  await phone.tap('首页');
};

/**
 * Leaves the page of the bill for the list, where the caller finds the draft to delete.
 */
const readOffline = async () => {
  await phone.tap('进入离线模式');
  await phone.see('当前网络不畅，已进入');
  await keepOffline();
  await phone.tap('质量检查');
  await phone.see(BILL);
  await seePictures();
  await phone.shoot('downloads-offline-list');
  await phone.tap(BILL);
  for (const text of ['已按要求整改完成，请复查。', '整改合格。']) await phone.see(text);
  await seePictures();
  await phone.shoot('downloads-offline-bill');
  await goBack();
};

const deleteDraft = async () => {
  await phone.tap('删除');
  await phone.see('是否确认删除？');
  await phone.tap('删除');
  await phone.see('删除成功');
};

test('bills chosen by their conditions are read without the server, and cleared without losing work', async () => {
  await signIn(phone, 'supervisor');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await openOfflineManage(phone);
  await cacheBasicData();
  await openDownloads();
  await phone.shoot('downloads');
  // Holds back one of the seven bills, so the count stands still at 6/7 long enough to be seen.
  await phone.control('faults', { path: `${INVENTORY}/90`, delayMs: 600_000, times: 1 });
  await chooseBills();
  await phone.see('6/7');
  await phone.shoot('downloads-running');
  await phone.control('faults', []);
  await phone.page.getByText('正在缓存').waitFor({ state: 'detached' });
  const [list] = await phone.log(`${INVENTORY}/all`);
  // The query repeats its key for each type, and has two of them though one was tapped: 优秀做法
  // joined a type that was already on.
  assert.match(list.path, /inspectionTypes=inspection&inspectionTypes=practice&startDate=/);
  await phone.tap('质检清单');
  await phone.see('7条');
  await phone.shoot('downloads-records');
  await goBack();
  await goBack();

  await phone.stopServer();
  await readOffline();
  // Without a server the deletion can't be sent. It waits on the phone as work not yet
  // synchronized.
  await deleteDraft();
  await goBack();

  await phone.resumeServer();
  // The server is back, but deletions get no answer. The bill thus stays unsynchronized while the
  // rest of the app works.
  await phone.control('faults', { method: 'DELETE', path: '/quality', drop: true });
  await phone.page.reload();
  await phone.answer('恢复网络模式');
  await phone.see(/^后台已开始同步/);
  await openOfflineManage(phone);
  await openDownloads();
  await phone.tap('清除离线数据');
  await phone.see(/有1条单据尚未同步/);
  await phone.shoot('downloads-reset');
  await phone.tap('清除，保留未同步的单据');
  await phone.see('已清除');
  await phone.tap('离线数据缓存');
  await phone.see('您需要先缓存基础数据');
  await cacheBasicData();
  await openDownloads();
  await phone.see('尚未缓存');
  await phone.tap('清除离线数据');
  // The deletion has outlived the clearing: the app still counts one bill, although its caches
  // were emptied and the basic data fetched afresh.
  await phone.see(/有1条单据尚未同步/);
});

/**
 * A menu entry below the portal, whose id is 1. The key `Model` gives
 * `Domvale_Construction_Model_For_Mobile`.
 */
const designMenu = (id: number, key: string) => ({
  id,
  parentId: 1,
  moduleCode: `Domvale_Construction_${key}_For_Mobile`,
});

/** Its package is built for whoever asks first. */
const takeFirstFile = async () => {
  // Looked up anew at each click. The first one has the package built, and the second, once that
  // notice is gone, fetches it.
  const download = phone.page.getByRole('button', { name: '下载' }).first();
  await download.click();
  await phone.see(/^正在生成离线包/);
  await phone.isGone(/^正在生成离线包/);
  await download.click();
  await phone.see(/已缓存$/);
};

/** As if an older app had fetched the packages. */
const writeOldPages = async () => {
  const root = await navigator.storage.getDirectory();
  // The list grows while it is walked: a folder found is appended, and `for...of` reaches it
  // later, so nested folders are covered without recursion. The first one must exist already, or
  // the lookup throws.
  const folders = [await root.getDirectoryHandle('bimcache')];
  for (const folder of folders) {
    for await (const entry of folder.values()) {
      if (entry instanceof FileSystemDirectoryHandle) folders.push(entry);
      else if (entry.name === 'index.html') {
        const page = await entry.createWritable();
        await page.write('old');
        // What was written replaces the file's content at this point, not before.
        await page.close();
      }
    }
  }
};

test('models and drawings are taken along from their design stage and version', async () => {
  // Gives the server a menu with models and drawings, before signing in, as the app loads its
  // menus then.
  await phone.renew({
    menus: [
      { id: 1, name: '项目门户' },
      { id: 2, parentId: 1, name: '首页', type: 'MainPage' },
      { id: 3, parentId: 1, name: '我的', type: 'MyPage' },
      designMenu(4, 'Model'),
      designMenu(5, 'Drawing'),
    ],
  });
  await signIn(phone, 'supervisor');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await openOfflineManage(phone);
  await cacheBasicData();
  await phone.tap('离线数据缓存');
  await phone.tap('单体模型');
  await phone.see('施工图设计');
  await phone.shoot('downloads-stage');
  await phone.tap('查看文档');
  await phone.see('1#楼-结构.rvt');
  await takeFirstFile();
  await phone.shoot('downloads-models');
  await goBack();
  await goBack();
  await phone.tap('单体图纸');
  await phone.tap('查看文档');
  await phone.see('1#楼一层平面图.dwg');
  await takeFirstFile();
  await phone.page.evaluate(writeOldPages);
  await phone.setOffline(true);
  await phone.tap('1#楼一层平面图.dwg');
  // A button of the real viewer, which a page saying just "old" couldn't show. Being offline, the
  // app must have replaced that page from what it carries itself.
  await phone.page.frameLocator('iframe').getByRole('button', { name: '全图' }).waitFor();
});
