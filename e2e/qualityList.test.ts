import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openModule } from './openModule';
import { openPhone } from './phone';
import { askElsewhere } from './signIn';

const phone = openPhone();

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const UTC_TO_CHINA = 8 * HOUR;

/** A time of the phone's yesterday, or so many days before: over at any hour of today. */
const at = (hour: number, daysBefore = 0) =>
  Math.floor((Date.now() + UTC_TO_CHINA) / DAY - 1 - daysBefore) * DAY - UTC_TO_CHINA + hour * HOUR;
const dayOf = (time: number) => new Date(time + UTC_TO_CHINA).toISOString().slice(0, 10);

const makeBill = (description: string, updateTime: number, fields: object = {}) => ({
  inspectionType: 'inspection',
  qcState: 'unrectified',
  committed: true,
  description,
  creatorId: 501,
  creatorName: '监理甲',
  responsibleUserId: 502,
  inspectionDate: updateTime,
  createTime: updateTime,
  updateTime,
  files: [],
  ...fields,
});

const openList = async (qualityBills?: object[]) => {
  if (qualityBills) await phone.renew({ qualityBills });
  await openModule(phone, 'supervisor', '质量检查');
};

/** The page's texts from top to bottom. */
const readTexts = async (wanted: RegExp) =>
  (await phone.page.getByText(wanted).filter({ visible: true }).allTextContents()).map(text => text.trim());

const openPage = async (name: string) => {
  await phone.button(name).click();
};

test('lists bills by day, with what the user may do, and deletes one', async () => {
  const draft = { qcState: 'staged', committed: false };
  await openList([
    makeBill('一号', at(10)),
    makeBill('二号', at(9), { ...draft, creatorId: 503, creatorName: '施工乙' }),
    makeBill('三号', at(18, 1), { inspectionType: 'practice', qcState: 'reviewed' }),
    makeBill('四号', at(8, 1), { inspectionType: 'acceptance', qcState: 'accepted' }),
    makeBill('五号', at(8, 2), draft),
  ]);
  await phone.text('五号').scrollIntoViewIfNeeded();
  await phone.shoot('list');
  assert.deepEqual(await readTexts(/^(.号|\d{4}-\d\d-\d\d|待整改|待提交|已关闭|已验收|提交|删除)$/), [
    '待提交',
    dayOf(at(0)),
    '待整改',
    '一号',
    '待提交',
    '二号',
    dayOf(at(0, 1)),
    '三号',
    '已验收',
    '四号',
    dayOf(at(0, 2)),
    '待提交',
    '五号',
    '提交',
    '删除',
  ]);

  await phone.control('faults', {
    method: 'DELETE',
    path: '/quality',
    status: 400,
    body: { message: '单据已提交' },
    times: 1,
  });
  // A thumb may miss the small button by a little.
  await phone.button('删除').click({ position: { x: 20, y: -3 } });
  await phone.see('是否确认删除？');
  await phone.shoot('delete');
  await phone.button('删除').click();
  await phone.see('删除失败：单据已提交');
  await phone.see('五号');

  await phone.button('删除').click();
  await phone.see('是否确认删除？');
  await phone.button('删除').click();
  await phone.see('删除成功');
  await phone.isGone('五号');
  await phone.isGone(dayOf(at(0, 2)));

  await phone.tap('二号');
  await phone.see('单据类型：');
});

test('tabs and filter narrow the list, and the counts follow', async () => {
  await openList([
    makeBill('一号', at(10)),
    makeBill('二号', at(9), { qcState: 'unreviewed' }),
    makeBill('三号', at(8), { qcState: 'staged', committed: false }),
    makeBill('四号', at(7), { qcState: 'reviewed' }),
    makeBill('五号', at(6), { qcState: 'delayed' }),
  ]);
  const tab = (name: RegExp) => phone.page.getByRole('tab', { name }).filter({ visible: true });
  await tab(/^待跟进\s*3$/).click();
  await phone.isGone('四号');
  await phone.see('二号');
  assert.deepEqual(await readTexts(/^.号$/), ['一号', '二号', '五号']);
  await tab(/^待提交\s*1$/).click();
  await phone.see('三号');
  await phone.shoot('drafts');
  await phone.button('提交').click();
  await phone.see('提交成功');
  await phone.see('暂无数据');
  await tab(/^待提交$/).waitFor();

  await tab(/^筛选/).click();
  await phone.tap('待整改');
  await phone.tap('已关闭');
  await phone.shoot('filter');
  await phone.tap('确定');
  await phone.see('四号');
  assert.deepEqual(await readTexts(/^.号$/), ['三号', '一号', '四号']);
  await phone.shoot('filtered');
  await tab(/^全部/).click();
  await phone.see('一号');
});

test('finds bills by keywords and remembers them', async () => {
  await openList([makeBill('东侧楼梯间', at(10)), makeBill('地下室', at(9))]);
  await openPage('搜索');
  const bar = phone.page.getByPlaceholder('请输入构件名称/质检项');
  await bar.fill('楼梯');
  await bar.press('Enter');
  await phone.see('东侧楼梯间');
  await phone.isGone('地下室');
  await phone.shoot('found');
  await bar.fill('屋面');
  await bar.press('Enter');
  await phone.see('很抱歉，没有找到相关的内容');
  await phone.tap('取消');
  await phone.see('地下室');

  await openPage('搜索');
  await phone.see('屋面');
  await phone.shoot('history');
  await phone.tap('楼梯');
  await phone.see('东侧楼梯间');
  assert.equal(await bar.inputValue(), '楼梯');
});

test('leads from a check point to its standards, its bills and a new one, which can be moved to another', async () => {
  const ofCrack = { qualityCheckpointId: 2, qualityCheckpointName: '裂缝' };
  await openList([makeBill('一号', at(10), ofCrack), makeBill('二号', at(9))]);
  await phone.see('二号');
  await phone.tap('质检项目');
  await phone.tap('混凝土工程');
  await phone.shoot('points');
  await openPage('裂缝质检标准');
  const standards = phone.page.frameLocator('iframe');
  await standards.getByText('主控项目').click();
  await standards.getByText('混凝土构件不得有影响结构性能或使用功能的裂缝。').waitFor();
  await phone.shoot('standards');
  await phone.button('返回').click();

  await phone.tap('裂缝');
  await phone.see('一号');
  await phone.isGone('二号');
  await phone.shoot('ofPoint');
  await openPage('新建');
  await phone.see('新建质检单');
  const checkPoint = phone.input('质检项目');
  assert.equal(await checkPoint.inputValue(), '裂缝');

  await phone.tap('质检项目');
  await phone.tap('钢筋工程');
  await phone.see('钢筋间距');
  await phone.tap(/^\s*钢筋工程$/);
  await phone.tap('混凝土工程');
  await phone.see('露筋');
  await phone.shoot('picker');
  await phone.tap('露筋');
  await phone.see('新建质检单');
  assert.equal(await checkPoint.inputValue(), '露筋');
});

test('shows what came while the phone was in the pocket, but moves nothing beneath a form', async () => {
  await openList([makeBill('一号', at(10))]);
  await phone.see('一号');
  const report = (description: string) =>
    askElsewhere(phone, 'POST', '/quality/1001/qualityInspection/commit', makeBill(description, at(11)));
  const countLoads = async () => (await phone.log('/quality/1001/qualityInventory')).length;
  await report('二号');
  await phone.hideApp();
  await phone.showApp();
  await phone.see('二号');
  await phone.button('新建').click();
  await phone.see('下一步');
  await report('三号');
  const loads = await countLoads();
  await phone.hideApp();
  await phone.showApp();
  assert.equal(await countLoads(), loads);
  await phone.button('返回').click();
  await phone.see('三号');
});
