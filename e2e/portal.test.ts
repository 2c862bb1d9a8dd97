import assert from 'node:assert/strict';
import { test } from 'node:test';
import { buttonOf, choosePhoto } from './offlineBill';
import { openPhone } from './phone';
import { signIn } from './signIn';

const phone = openPhone();

const enterPortal = async () => {
  await signIn(phone, 'owner');
  await phone.tap('示范集团');
  await phone.see('计划跟踪');
};

const open = async (name: string | RegExp) => {
  await buttonOf(phone, name).click();
};

test('a department reports on its steps of the internal plan', async () => {
  await enterPortal();
  await buttonOf(phone, /^内控节点 2/).waitFor();
  await phone.shoot('portal-home');
  await buttonOf(phone, /^内控节点/).click();
  await phone.see('已逾期');
  await phone.shoot('internal-nodes');

  await open('未完成反馈');
  await phone.tap('受上游部门原因未完成');
  await phone.tap('完成');
  await phone.see('请填写未完成原因');
  await phone.page.getByLabel('具体原因').fill('等待图纸');
  await phone.shoot('internal-reason');
  await phone.tap('完成');
  await phone.see('待办内控节点');

  await open('样板间验收的现场照片');
  await choosePhoto(phone, '添加图片');
  await buttonOf(phone, '图片1').waitFor();
  await phone.page.getByLabel('描述信息').fill('样板间已铺砖');
  await phone.shoot('internal-photo');
  await phone.setOffline(true);
  await phone.tap('完成');
  await phone.see('暂无网络，请稍后重试');
  await phone.setOffline(false);
  await phone.tap('完成');
  await phone.see('待办内控节点');

  await phone.tap('样板间验收');
  for (const text of ['样板间已铺砖', '未完成原因：受上游部门原因未完成', '等待图纸']) await phone.see(text);
  await phone.shoot('internal-detail');
  await open('返回');
  await phone.see('待办内控节点');
  await phone.tap('任务完成');
  await phone.page.getByText('样板间验收').waitFor({ state: 'detached' });
  await open('返回');
  await buttonOf(phone, /^内控节点 1/).waitFor();
});

test('a contractor completes a step of a building', async () => {
  await enterPortal();
  await buttonOf(phone, /^楼栋节点 1/).click();
  await phone.see('示范广场_示范广场_一标段_1#楼');
  await phone.see('主体结构');
  await phone.shoot('building-nodes');
  await phone.tap('砌体施工');
  await open('现场图片');
  await phone.page.getByLabel('描述信息').fill('砌到五层');
  await phone.tap('完成');
  await phone.see('砌到五层');
  await phone.shoot('building-detail');
  await phone.tap('任务完成');
  await phone.see(/^\d{4}年$/);
  await phone.tap('确定');
  await phone.see('逾期完成');
  await phone.shoot('building-completed');
  assert.equal(await buttonOf(phone, '任务完成').count(), 0);
  await open('返回');
  await buttonOf(phone, /^楼栋节点 0/).waitFor();
});

test('a completion rate leads to the steps behind it', async () => {
  await enterPortal();
  await phone.tap('内控计划');
  await phone.see('职能部门完成率');
  await phone.tap('本月');
  await phone.tap('近30天');
  await phone.see('50%');
  await phone.shoot('assessment');
  await open(/^一标段/);
  await phone.see('标段统计数据');
  await phone.page.getByText('完成率').filter({ visible: true }).first().click();
  await phone.see('上游影响滞后');
  await phone.shoot('assessment-departments');
  await phone.tap('工程管理部');
  await phone.see('标段: 示范广场_示范广场_一标段');
  await phone.shoot('assessment-nodes');
  await open(/^施工图审查/);
  await phone.see(/^计划完成日期：\d/);
  for (const _page of ['detail', 'nodes', 'departments']) await open('返回');

  await phone.tap('管理报表');
  await phone.see('请先筛选条件');
  await phone.tap('全部节点');
  await phone.tap('逾期未完成');
  await phone.shoot('report-filter');
  await phone.tap('确定');
  await phone.see(/示范广场_示范广场_一标段|暂无数据/);
  await phone.shoot('report');
  const [{ path }] = await phone.log(
    '/plan/statistic/planTasks/taskNodeInfo?page=0&size=20&sort=plannedEndDate,desc&status',
  );
  assert.match(path, /status=UNFINISHED&startTime=\d{4}-\d\d-01&endTime=/);
});
