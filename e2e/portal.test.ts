/*
 * Plays a department's and a contractor's work in the portal on one shared phone, and each test
 * begins by signing in through enterPortal. Screens are driven by visible text, and waiting for a
 * text or button marks that a page has come. Requests through askElsewhere play a colleague who
 * changes the same step while the phone shows older data, so the tests can check whose values
 * survive. Faults set through phone.control make requests fail, and the request log shows what was
 * really sent.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { choosePhoto } from './offlineBill';
import { openPhone } from './phone';
import { askElsewhere, signIn } from './signIn';

const phone = openPhone();

const enterPortal = async () => {
  await signIn(phone, 'owner');
  await phone.tap('示范集团');
  await phone.see('计划跟踪');
};

/**
 * Takes a RegExp too, for buttons whose name holds a changing part, such as the count in "内控节点 2".
 */
const open = async (name: string | RegExp) => {
  await phone.button(name).click();
};

test('a department reports on its steps of the internal plan', async () => {
  await enterPortal();
  // The name carries the number of open steps. It starts at 2 and has to read 1 at the end of the
  // test, once 样板间验收 is completed.
  await phone.button(/^内控节点 2/).waitFor();
  await phone.shoot('portal-home');
  await phone.button(/^内控节点/).click();
  await phone.see('已逾期');
  await phone.shoot('internal-nodes');

  await open('未完成反馈');
  // A chosen reason alone is not enough: 完成 has to be held back until 具体原因 is filled in too.
  await phone.tap('受上游部门原因未完成');
  await phone.tap('完成');
  await phone.see('请填写未完成原因');
  await phone.page.getByLabel('具体原因').fill('等待图纸');
  await phone.shoot('internal-reason');
  await phone.tap('完成');
  await phone.see('待办内控节点');

  await open('样板间验收的现场照片');
  await choosePhoto(phone);
  await phone.button('图片1').waitFor();
  await phone.page.getByLabel('描述信息').fill('样板间已铺砖');
  await phone.shoot('internal-photo');
  // The first 完成 fails without a network, and the form has to keep its photo and text, because the
  // second 完成 sends them without filling anything in again.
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
  await phone.button(/^内控节点 1/).waitFor();
});

test('what a colleague does at a step stays, and a step is completed once', async () => {
  await enterPortal();
  const { content } = await askElsewhere(phone, 'GET', '/plan/statistic/planTasks/taskNodeInfo?size=99');
  const [{ id, projectId }] = content.filter(({ name }: { name: string }) => name === '样板间验收');
  const photos = () => open('样板间验收的现场照片');
  // Sent before the list is opened, so the phone loads the step with neither description nor
  // files, and whatever turns up later was put there by this test.
  await askElsewhere(phone, 'POST', `/plan/${projectId}/plans/tasks/${id}`, {
    attachmentDescription: null,
    files: null,
  });
  await phone.button(/^内控节点 2/).click();
  await phone.see('样板间验收');

  await phone.button('未完成反馈').click();
  await phone.input('具体原因').fill('等待图纸');
  // The colleague's feedback is stored while the phone's form is already open with 等待图纸. After 完成
  // the colleague's 总包未进场 has to show.
  await askElsewhere(phone, 'PUT', `/plan/${projectId}/plans/uncompleted/feedback/${id}`, {
    reason: 'UPSTREAM_DEPT_UNFINISHED',
    reasonDescription: '总包未进场',
    predictFinishDate: '2026-09-20',
  });
  await phone.tap('完成');
  await phone.see('总包未进场');
  await phone.shoot('internal-reason-given');
  await open('返回');

  await photos();
  // Here the two change different things: the colleague writes a description, the user adds just a
  // photo. Saving the photo must not put the old empty description back.
  await askElsewhere(phone, 'POST', `/plan/${projectId}/plans/tasks/${id}`, {
    attachmentDescription: '已铺砖',
    files: [],
  });
  await choosePhoto(phone);
  await phone.button('图片1').waitFor();
  await phone.tap('完成');
  await phone.see('待办内控节点');
  await phone.tap('样板间验收');
  await phone.see('已铺砖');
  await phone.shoot('internal-both');
  await open('返回');

  await photos();
  await phone.input('描述信息').fill('已铺砖，待清理');
  // Now both change the description, which can't be merged. The first 完成 has to stop with a
  // notice, and the second one confirms and goes through.
  await askElsewhere(phone, 'POST', `/plan/${projectId}/plans/tasks/${id}`, {
    attachmentDescription: '已清理',
    files: [],
  });
  await phone.tap('完成');
  await phone.see(/刚被他人改过/);
  await phone.tap('完成');
  await phone.see('待办内控节点');

  const path = `/plan/${projectId}/plans/tasks/completed/${id}`;
  // The server stores the completion but its answer is lost. The step still has to leave the list,
  // and the log must hold a single PUT, so the phone may not simply send it again.
  await phone.control('faults', { path, afterStore: true, times: 1 });
  await phone.tap('任务完成');
  await phone.page.getByText('样板间验收', { exact: true }).waitFor({ state: 'detached' });
  await phone.see('园林方案评审');
  assert.equal(
    (await phone.log('/plan', 'PUT')).filter(entry => entry.path.includes('/completed/')).length,
    1,
  );
});

test('of the photos that the office has attached, only those go that the user takes away', async () => {
  await enterPortal();
  // Asks the server anew on each call, so the checks below compare what is stored, not what the
  // phone shows.
  const readTask = async () =>
    (await askElsewhere(phone, 'GET', '/plan/statistic/planTasks/taskNodeInfo?size=99')).content.find(
      ({ name }: { name: string }) => name === '样板间验收',
    );
  const { id, projectId } = await readTask();
  const photos = ['a', 'b', 'c', 'd'].map(objectId => ({ objectId, name: `${objectId}.png` }));
  const readPhotos = async () => (await readTask()).files.map((photo: { name: string }) => photo.name);
  const attach = (count: number) =>
    askElsewhere(phone, 'POST', `/plan/${projectId}/plans/tasks/${id}`, {
      attachmentDescription: '',
      files: photos.slice(0, count),
    });
  await attach(3);
  await phone.button(/^内控节点 2/).click();

  await open('样板间验收的现场照片');
  await phone.button('图片3').waitFor();
  await phone.input('描述信息').fill('已铺砖');
  await phone.tap('完成');
  await phone.see('待办内控节点');
  // Saving a new description must leave the three attached files as they were.
  assert.deepEqual(await readPhotos(), ['a.png', 'b.png', 'c.png']);

  await open('样板间验收的现场照片');
  await phone.button('删除图片2').click();
  await phone.answer('删除');
  await phone.button('图片3').waitFor({ state: 'detached' });
  // The fourth photo arrives after the phone has loaded three and the user has deleted the second.
  // The deletion has to be applied to the server's present list: a, b, c, d without b gives a, c,
  // d.
  await attach(4);
  await phone.shoot('internal-photos');
  await phone.tap('完成');
  await phone.see('待办内控节点');
  assert.deepEqual(await readPhotos(), ['a.png', 'c.png', 'd.png']);
});

test('a contractor completes a step of a building', async () => {
  await enterPortal();
  await phone.button(/^楼栋节点 1/).click();
  await phone.see('示范广场_示范广场_一标段_1#楼');
  await phone.see('主体结构');
  await phone.shoot('building-nodes');
  await phone.tap('砌体施工');
  await open('现场图片');
  await phone.page.getByLabel('描述信息').fill('砌到五层');
  await phone.tap('完成');
  await phone.see('砌到五层');
  await phone.shoot('building-detail');
  // The phone's own request is sent again with another description, so the colleague's version
  // differs in that field alone. Completing the step afterwards must not bring 砌到五层 back.
  const [{ path, body }] = await phone.waitForLog(1, '/halcyra-statistics/buildingPlan/', 'PUT');
  await askElsewhere(phone, 'PUT', path, { ...body, description: '砌到六层' });
  await phone.tap('任务完成');
  await phone.see(/^\d{4}年$/);
  await phone.tap('确定');
  await phone.see('逾期完成');
  await phone.tap('砌体施工');
  await phone.see('砌到六层');
  await open('返回');
  await phone.shoot('building-completed');
  // A completed step can't be completed again, so its page no longer offers the button.
  assert.equal(await phone.button('任务完成').count(), 0);
  await open('返回');
  await phone.button(/^楼栋节点 0/).waitFor();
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
  // Pages below the present one may still hold the same text, so hidden matches are left out
  // before the first is taken.
  await phone.page.getByText('完成率').filter({ visible: true }).first().click();
  await phone.see('上游影响滞后');
  await phone.shoot('assessment-departments');
  await phone.tap('工程管理部');
  await phone.see('标段: 示范广场_示范广场_一标段');
  await phone.shoot('assessment-nodes');
  await open(/^施工图审查/);
  await phone.see(/^计划完成日期：\d/);
  for (const _page of ['detail', 'nodes', 'departments']) await open('返回');

  const departments = '/plan/statistic/planTasks/responsibleDepts';
  // Set before the report opens, so the refused list of departments meets it on the way in. The
  // filter and the report have to work without that list.
  await phone.control('faults', { path: departments, status: 403, times: 1 });
  await phone.tap('管理报表');
  await phone.see('请先筛选条件');
  await phone.tap('全部节点');
  await phone.tap('逾期未完成');
  await phone.shoot('report-filter');
  await phone.tap('确定');
  await phone.see(/示范广场_示范广场_一标段|暂无数据/);
  await phone.shoot('report');
  const [{ path }] = await phone.waitForLog(
    1,
    '/plan/statistic/planTasks/taskNodeInfo?page=0&size=20&sort=plannedEndDate,desc&status',
  );
  // The choice 逾期未完成 has to reach the server as UNFINISHED, with a period that starts on the first
  // day of a month, such as 2026-09-01.
  assert.match(path, /status=UNFINISHED&startTime=\d{4}-\d\d-01&endTime=/);

  await phone.tap('分析');
  await phone.page.getByRole('tab', { name: '周报', selected: true }).waitFor();
});
