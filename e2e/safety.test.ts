import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();

const COMMIT = '/safety/1001/safetyInspection/commit';
const FOUND = '三层楼板洞口敞开，旁边的工人没有系安全带';

const openNewBill = async () => {
  await phone.button('新建').click();
  await phone.see('下一步');
};

const pickHazards = async () => {
  await phone.tap('隐患项目');
  await phone.see('确定');
  await phone.input('隐患编码/名称/类型').fill('AQ-003');
  await phone.isGone('洞口未覆盖');
  await phone.tap('未系安全带');
  await phone.button('清除').click();
  await phone.input('隐患编码/名称/类型').fill('洞口');
  await phone.page.getByRole('checkbox', { name: '洞口未覆盖' }).click();
  await phone.shoot('safety-picker');
  await phone.tap('确定');
  await phone.see('全部隐患项目');
};

/** The place decides whether a building is asked for; here the segment has only one. */
const fillFirstStep = async () => {
  await phone.choose('标段', '一标段');
  await phone.input('现场情况描述').fill(FOUND);
  await phone.choose('地点', '办公区');
  assert.equal(await phone.page.getByText('单体', { exact: true }).count(), 0);
  await phone.choose('地点', '作业区');
  await phone.see('1#楼');
  await phone.choose('隐患类型', '现场防护');
  await pickHazards();
  await phone.shoot('safety-step1');
  await phone.tap('下一步');
  await phone.see('提交');
};

const submit = async () => {
  await phone.choose('责任人', '施工甲');
  await phone.tap('整改期限');
  await phone.tap('确定');
  await phone.see(/^\d{4}-\d\d-\d\d$/);
  await phone.shoot('safety-step2');
  await phone.tap('提交');
  await phone.see(/^提交成功/);
  await phone.isGone('下一步');
  await phone.see(FOUND);
};

const openBill = async (username: string) => {
  await openModule(phone, username, '安全隐患');
  await phone.tap(FOUND);
  await phone.see('单据类型：');
};

const takeStep = async (name: string, action: string, state: string) => {
  await phone.button(name).click();
  await phone.see('单据详情');
  await phone.input('现场情况描述').fill(`${name}好了`);
  await phone.shoot(`safety-${state}`);
  await phone.tap(action);
  await phone.isGone('单据详情');
  await phone.see(state);
};

test('a patrol finds two hazards, the contractor mends them, and the supervisor closes the bill', async () => {
  await openModule(phone, 'supervisor', '安全隐患');
  await phone.see(/^四层楼板/);
  await phone.shoot('safety-list');
  await openNewBill();
  await phone.tap('下一步');
  await phone.see('您还未选择标段、现场描述、地点、隐患类型、隐患项目!');
  await phone.shoot('safety-empty');
  await fillFirstStep();
  assert.equal(await phone.page.getByText('隐患程度').count(), 0);
  await submit();
  const [{ body }] = await phone.log(COMMIT);
  assert.deepEqual(
    [body.addressName, body.buildingName, body.lurkingPerilTypeName, body.flawLevel],
    ['作业区', '1#楼', '现场防护', 'GENERAL'],
  );
  assert.deepEqual(
    body.lurkingPerilItems.map(({ id, name }: { id: number | string; name: string }) => [Number(id), name]),
    [
      [3, '未系安全带'],
      [2, '洞口未覆盖'],
    ],
  );

  await openBill('contractor');
  await phone.shoot('safety-detail');
  await phone.button('查看洞口未覆盖的标准').click();
  await phone.see(/^短边 25 cm/);
  await phone.shoot('safety-standard');
  await phone.button('返回').click();
  await takeStep('新建整改单', '提交', '待复查');

  await openBill('supervisor');
  await takeStep('复查', '问题关闭', '已关闭');
  await phone.see('新建整改单好了');
  await phone.shoot('safety-closed');
});

test('from a hazard item the way leads to its bills and to a new one', async () => {
  await openModule(phone, 'supervisor', '安全隐患');
  await phone.tap('隐患项目');
  await phone.see('洞口未覆盖');
  await phone.shoot('safety-hazards');
  await phone.tap('洞口未覆盖');
  await phone.see('安检清单');
  await phone.see('电梯井口盖板松动。');
  assert.equal(
    await phone.page
      .getByText(/^外架作业人员/)
      .filter({ visible: true })
      .count(),
    0,
  );
  await phone.shoot('safety-of-hazard');
  await openNewBill();
  await phone.button('删除洞口未覆盖').waitFor();
  // Nothing was put in yet, so nothing is asked.
  await phone.button('返回').click();
  await phone.isGone('下一步');
  await phone.button('返回').click();
  await phone.isGone('安检清单');
  await phone.tap('安全隐患');
  await phone.button('搜索').click();
  await phone.shoot('safety-search');
  await phone.input('地点/隐患项目/隐患类型/构件名称').fill('安全带');
  await phone.page.keyboard.press('Enter');
  await phone.see('外架作业人员未系安全带。');
  await phone.shoot('safety-found');
});

test('a patrol without a network is kept, and waits', async () => {
  await openModule(phone, 'supervisor', '安全隐患');
  await phone.see(/^四层楼板/);
  await phone.button('返回').click();
  await phone.tap('我的');
  await phone.tap('离线管理');
  await phone.tap('基础数据缓存');
  await phone.tap('开始');
  await phone.see('缓存完成');
  await phone.tap('进入离线模式');
  await phone.see('当前网络不畅，已进入');
  await phone.setOffline(true);
  await phone.page.reload();
  await phone.tap('安全隐患');
  await openNewBill();
  await phone.tap('知道了');
  await fillFirstStep();
  await submit();
  await phone.see('待同步');
  await phone.page.reload();
  await phone.tap('安全隐患');
  await phone.tap(FOUND);
  await phone.see('洞口未覆盖');
  await phone.shoot('safety-offline');
  assert.deepEqual(await phone.log(COMMIT), []);
});
