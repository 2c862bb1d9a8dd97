/*
 * Drives the combined search in a real page, against a server that holds four equipment records of
 * its own. The tests share one phone, so each begins with enterSearch, which renews the server's
 * state and walks to the search page; only then does searchFor have a field to submit words in.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openPhone } from './phone';
import { signIn } from './signIn';

const phone = openPhone();

const makeEquipment = (facilityName: string, changes: object = {}) => ({
  facilityName,
  facilityCode: 'XB-001',
  batchCode: 'P-2405-01',
  approachDate: Date.parse('2024-05-16T10:00:00+08:00'),
  updateTime: Date.parse('2024-05-16T10:00:00+08:00'),
  creatorId: 501,
  committed: true,
  qualified: true,
  ...changes,
});

/**
 * The names all contain 裂缝, and there is one more of them than the three the combined page shows,
 * so the full list has something to add: 3 there, 4 here.
 */
const equipmentRecords = [
  makeEquipment('裂缝修补胶', { committed: false }),
  makeEquipment('环氧裂缝灌浆料', { qualified: false }),
  makeEquipment('裂缝观测仪'),
  makeEquipment('裂缝宽度尺'),
];

const bar = () => phone.page.getByPlaceholder('请输入构件名称').filter({ visible: true }).last();

const enterSearch = async () => {
  await phone.renew({ equipmentRecords });
  await signIn(phone, 'supervisor');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await phone.tap('综合搜索');
  await bar().waitFor();
};

const searchFor = async (keywords: string) => {
  await bar().fill(keywords);
  await bar().press('Enter');
};

test('shows the first records of each kind, and the way to all of them', async () => {
  await enterSearch();
  await searchFor('裂缝');
  await phone.see('质检清单');
  await phone.see('地下室顶板', false);
  await phone.see('材设清单');
  assert.equal(await phone.page.getByText('名称：').filter({ visible: true }).count(), 3);
  await phone.shoot('search-found');
  await phone.button('查看更多材设清单').click();
  await phone.see('2024-05-16');
  assert.equal(await phone.page.getByText('名称：').filter({ visible: true }).count(), 4);
  await phone.shoot('search-equipment');
  await phone.tap('取消');
  // The placeholder must contain both texts, which tells the combined page's field from that of
  // the equipment list just left.
  await bar().and(phone.page.getByPlaceholder('质检项')).waitFor();
  assert.equal(await bar().inputValue(), '裂缝');
  await searchFor('ZJ-');
  await phone.button('查看更多质检清单').click();
  await phone.see('填充墙灰缝不饱满，多处透光。');
});

test('looks again after a draft was deleted', async () => {
  await enterSearch();
  await searchFor('楼梯间梁底');
  await phone.tap('删除');
  await phone.see('是否确认删除？');
  await phone.tap('删除');
  // Nothing is submitted again: the page itself has to repeat the search once the draft is gone.
  await phone.see('很抱歉，没有找到相关的内容');
});

test('tells a failed search from one without a result', async () => {
  await enterSearch();
  const [bills, equipment] = ['qualityInventory', 'facilityAcceptance'].map(
    name => `/quality/1001/${name}/fuzzyMatchResults`,
  );
  // The first search fails for both kinds, the refresh brings equipment while bills fail a second
  // time, and the retry is the third request for bills, which succeeds.
  await phone.control('faults', [
    { path: bills, status: 500, times: 2 },
    { path: equipment, status: 500, times: 1 },
  ]);
  await searchFor('裂缝');
  await phone.see('加载失败');
  await phone.tap('刷新');
  await phone.see('材设清单');
  await phone.tap('加载失败，点击重试');
  await phone.see('质检清单');
  // Ten minutes outlast the test, so this answer is still pending when the next words are
  // submitted.
  await phone.control('faults', { path: bills, delayMs: 600_000, times: 1 });
  const { length } = await phone.log(bills);
  await searchFor('裂缝');
  // Without this wait the next search could start before there is a request for it to overtake.
  await phone.waitForLog(length + 1, bills, 'GET', false);
  await searchFor('灌浆料');
  await phone.see('环氧', false);
  await phone.control('faults', []);
  await phone.waitForLog(length + 2, bills);
  assert.equal(await phone.text('质检清单').count(), 0);
});
