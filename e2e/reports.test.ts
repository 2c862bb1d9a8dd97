import assert from 'node:assert/strict';
import { test } from 'node:test';
import { choosePhoto } from './offlineBill';
import { openPhone } from './phone';
import { askElsewhere, signIn } from './signIn';

const phone = openPhone();

const DAY = /^\d{4}-\d\d-\d\d$/;
const SPAN = /^\d\d\.\d\d - \d\d\.\d\d$/;

const enterPortal = async () => {
  await signIn(phone, 'owner');
  await phone.tap('示范集团');
  await phone.see('常用应用');
};

const fold = (name: string | RegExp, index = 0) =>
  phone.page.getByRole('button', { name }).filter({ visible: true }).nth(index).click();

const goBack = async () => {
  await phone.button('返回').click();
};

test('a building is found by what is known of it', async () => {
  await enterPortal();
  await phone.shoot('reports-portal');
  const project = await askElsewhere(phone, 'GET', '/pmbasic/projects/2001');
  const segments = [{ id: 99, name: '二标段', buildings: null }, ...project.segments];
  // For the lists of conditions and for the choice of buildings.
  await phone.control('faults', {
    method: 'GET',
    path: '/pmbasic/projects/2001',
    body: { ...project, segments },
    times: 2,
  });
  await phone.tap('楼栋检索');
  await phone.tap('楼栋');
  await phone.see('选择楼栋');
  for (const index of [0, 1]) await fold('示范广场', index);
  await fold('一标段');
  await phone.tap('1#楼');
  await phone.shoot('retrieval-tree');
  await phone.tap('确定');
  await phone.see('示范广场_1#楼');
  await phone.tap('施工单位');
  await phone.tap('施工公司甲');
  await phone.shoot('retrieval-list');
  await phone.tap('确定');
  await phone.page.getByLabel('地上层起始楼层').fill('3');
  await phone.shoot('retrieval');
  await phone.tap('开始日期');
  await phone.answer('确定');
  // Nobody waits until he sees the day.
  await phone.tap('确定');
  await phone.see('一标段_1#楼');
  await phone.shoot('retrieval-result');
  const [{ body }] = await phone.waitForLog(1, '/halcyra-statistics/statistics/building/multiconditions');
  assert.deepEqual([body.buildingIds, body.constructionDeptIds].map(String), ['25', '22']);
  assert.deepEqual(body.overgroundRange, { minimum: 3 });
  assert.match(body.completionDate.minimum, DAY);
  await phone.tap('一标段_1#楼');
  await phone.see('桩基开工一级节点');
  await phone.shoot('building');
  await goBack();
  await goBack();
  await phone.button('删除示范广场_1#楼').click();
  await phone.page.getByLabel('地上层起始楼层').fill('40');
  const page = '<html><body>请先登录</body></html>';
  await phone.control('faults', { path: '/halcyra-statistics/statistics', body: page, times: 1 });
  await phone.tap('确定');
  await phone.see('网络不畅，请稍后重试');
  await phone.tap('刷新');
  await phone.see('很抱歉，没有找到相关的内容');
});

test('the projects of the enterprise lead to their buildings', async () => {
  await enterPortal();
  await phone.tap('在建项目');
  await fold('示范广场');
  await fold('示范广场', 1);
  await phone.tap('一标段');
  await phone.see(/施工公司甲/);
  await phone.shoot('my-projects');
  await phone.tap('内控信息');
  await phone.see('内控节点列表');
  // Whoever has ended a step late can still say that it was not his fault.
  await phone.tap('任务完成');
  await phone.see('园林方案评审');
  await phone.page.getByText('任务完成').filter({ visible: true }).nth(1).waitFor({ state: 'detached' });
  await phone.page.getByText('未完成反馈').filter({ visible: true }).nth(1).click();
  await phone.tap('受上游部门原因未完成');
  await phone.input('具体原因').fill('等待图纸');
  await phone.tap('完成');
  await phone.see('内控节点列表');
  await phone.shoot('my-steps');
  await phone.tap('样板间验收');
  await phone.see('未完成原因：受上游部门原因未完成');
  await goBack();
  await goBack();
  await phone.tap('楼栋信息');
  await phone.shoot('my-buildings');
  await phone.tap('1#楼');
  await phone.see('施工公司甲');
  await phone.see('一标段');
  await phone.tap('查看节点信息');
  await phone.see('楼栋节点列表');
});

test('the reports of a stage are read and filled in', async () => {
  await enterPortal();
  // Which form this has is each server's own affair.
  await phone.control('faults', {
    path: '/plan/statistic/planTasks/filter',
    body: { projects: ['示范广场'] },
  });
  await phone.tap('分析');
  await phone.see('职能部门成果完成情况');
  await phone.see('工程管理部');
  await phone.shoot('weekly');
  await phone.tap('填报');
  await phone.see('填报日期：');
  await phone.page.getByLabel('填报内容').fill('完成样板间验收');
  await phone.shoot('weekly-report');
  const reports = '/halcyra-statistics/weekly/report/project/2001/responsible';
  await phone.control('faults', { method: 'POST', path: reports, afterStore: true, times: 1 });
  await phone.tap('填报');
  await phone.waitForLog(1, reports, 'POST');
  await phone.isGone('填报中');
  await phone.tap('填报');
  await phone.tap('工程管理部');
  await phone.see('完成样板间验收');
  assert.equal(await phone.button('填报').count(), 0);
  for (const index of [0, 1]) await fold(/^一标段/, index);
  await phone.shoot('weekly-open');
  await choosePhoto(phone);
  await phone.button('更换现场照片').scrollIntoViewIfNeeded();
  await phone.shoot('weekly-photo');
  // The office has filed more photos than the report shows.
  const pictures = '/halcyra-statistics/weekly/report/segment/';
  const [{ path, body }] = await phone.waitForLog(1, pictures, 'POST');
  const others = [{ objectId: 'a' }, { objectId: 'b' }];
  const idsOf = (photos: { objectId: string }[]) => photos.map(({ objectId }) => ({ objectId }));
  await askElsewhere(phone, 'POST', path, [...body, ...others]);
  await choosePhoto(phone, '更换现场照片');
  const [, , replaced] = await phone.waitForLog(3, pictures, 'POST');
  assert.notEqual(replaced.body[0].objectId, body[0].objectId);
  assert.deepEqual(idsOf(replaced.body).slice(1), others);

  await phone.button(/^时间/).click();
  await phone.see('选择时间');
  await phone.shoot('weekly-weeks');
  await phone.tap('开始时间');
  await phone.answer('确定');
  await phone.see(DAY);
  await phone.tap('结束时间');
  await phone.answer('确定');
  await phone.tap('确定');
  // What is told of a whole week says so, beside the days that were chosen.
  await phone.page.getByText(SPAN).filter({ visible: true }).nth(1).waitFor();
  await phone.shoot('weekly-own-days');
  await phone.button(/^时间/).click();

  const departments = '/halcyra-statistics/weekly/report/project/2001/plan/task/responsible';
  const before = await phone.log(departments);
  await phone.button(/月\d\d日/).click();
  await phone.tap('确定');
  await phone.see('职能部门成果完成情况');
  const later = (await phone.waitForLog(before.length + 1, departments)).at(-1)?.path;
  assert.ok(before.every(({ path }) => path !== later));
  await phone.shoot('weekly-later');

  await phone.tap('车库');
  await phone.see('还未填报');
  await phone.shoot('garage-empty');
  await phone.button('填报').click();
  await phone.page.getByPlaceholder('请输入车库区域').fill('A区');
  await phone.page.getByPlaceholder('请输入施工状态').fill('顶板浇筑');
  await choosePhoto(phone, '选择车库图纸');
  await phone.shoot('garage-form');
  await phone.tap('保存');
  await phone.see('顶板浇筑');
  await phone.shoot('garage');
  const garages = '/halcyra-statistics/statistics/project/2001/garages';
  const { id, files, constructionProcess } = await askElsewhere(phone, 'GET', garages);
  const record = { files: [...files, ...others], constructionProcess };
  await askElsewhere(phone, 'PUT', `${garages}/${id}`, record);
  await phone.button('填报').click();
  await phone.page.getByPlaceholder('请输入施工状态').fill('已封顶');
  await choosePhoto(phone, '选择车库图纸');
  const another = { name: 'B区', description: '开挖' };
  await askElsewhere(phone, 'PUT', `${garages}/${id}`, {
    ...record,
    constructionProcess: [...constructionProcess, another],
  });
  await phone.tap('保存');
  await phone.see('已封顶');
  const changed = await askElsewhere(phone, 'GET', garages);
  assert.deepEqual(changed.constructionProcess, [{ name: 'A区', description: '已封顶' }, another]);
  assert.notEqual(changed.files[0].objectId, files[0].objectId);
  assert.deepEqual(idsOf(changed.files).slice(1), others);

  await phone.tap('运营统计');
  await phone.see('完成率');
  await phone.shoot('operation');
  await phone.tap('在建');
  await phone.see('1#楼');
  await phone.shoot('operation-buildings');
});
