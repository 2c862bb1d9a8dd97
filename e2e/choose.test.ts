/*
 * Signs users in and follows the choice of tenant and project up to what the app stores. The
 * results are read from the app's document in `localStorage`, whose keys end in the user's number:
 * 7 for the supervisor, 9 for the viewer. Faults and the request log show that a choice is stored
 * as a whole or not at all, and that its requests go out step by step. The waiting helpers are
 * needed because the document is written some time after the tap.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openModule } from './openModule';
import { openPhone } from './phone';
import { readDocument, signIn } from './signIn';

const phone = openPhone();

/**
 * The values in the order of the names, `undefined` for a key that isn't there. The suffix is
 * fixed, so this works for the supervisor alone; the viewer's keys are read directly.
 */
const stored = async (...names: string[]) => {
  const document = await readDocument(phone);
  return names.map(name => document[`${name}_7_`]);
};

/**
 * The function runs in the page and sees nothing of this file, so key and id are handed over as
 * arguments. A document that isn't there yet counts as an empty one, and the polling goes on. Ids
 * are compared as strings.
 */
const waitForProject = (userId: number, projectId: string) =>
  phone.page.waitForFunction(
    ([key, id]) => JSON.parse(localStorage.getItem(`__storageData_${location.origin}`) ?? '{}')[key] === id,
    [`currentProject_${userId}_`, projectId],
  );

/** Ends every choice. */
const waitForDevice = () =>
  phone.page.waitForFunction(
    () => 'deviceToken_7_' in JSON.parse(localStorage.getItem(`__storageData_${location.origin}`) ?? '{}'),
  );

/**
 * Keeps the log's order and drops every path outside the choice, so that the steps can be cut off
 * the front one after another.
 */
const requestsInOrder = async () =>
  (await phone.log())
    .map(({ path }) => path)
    .filter(path => /sysconfig|menus|modules|authTargetRights|available/.test(path));

test('a user with one tenant and one project is asked nothing', async () => {
  await signIn(phone, 'viewer');
  await waitForProject(9, '1001');
  const document = await readDocument(phone);
  assert.equal(document.currentTenant_9_, '503');
  assert.equal(document.lastTenant_9_, '9001');
  // The entry is itself a JSON text inside the JSON document, hence the second parse.
  assert.equal(JSON.parse(document.currentTenantInfo_9_ as string).key, 'A00');
  const requests = await requestsInOrder();
  // Those of one step go out together, and come in any order.
  const steps = [
    [
      '/account/modules?scope=enterprise',
      '/app/portals/menus/byPortalType?portalType=enterprise&portalPlatform=MOBILE',
      '/basis/sysconfig/configs/Domvale_Mobile_Config',
    ],
    ['/admin/auths/authTargetRights/Domvale_Project_List'],
    ['/pmbasic/projects/available?sort=createTime,desc&page=0&size=35'],
    [
      '/account/modules?scope=1001',
      '/app/portals/menus/byPortalType?portalType=project&portalPlatform=MOBILE',
      '/basis/sysconfig/configs/Domvale_Mobile_Config',
    ],
  ];
  // Each pass cuts as many requests as the step has, 3, 1, 1 and 3, and sorts them. The expected
  // lists must therefore be in sorted order, and a request that comes a step early fails the
  // comparison.
  for (const step of steps) assert.deepEqual(requests.splice(0, step.length).sort(), step);
  assert.match(requests[0], /^\/app\/modules\?codes=Domvale_/);
  // The home page goes on with the rights that the choice has brought.
  await phone.waitForLog(1, '/quality/1001/qualityInventory/currentDeptType');
  // Counted after the home page has made a request of its own, when a second load of the rights
  // would have shown up.
  assert.equal((await phone.log('/account/modules?scope=1001')).length, 1);
});

test('whoever gets into no project can hand the phone on', async () => {
  const signOut = async () => {
    await phone.tap('退出登录');
    await phone.answer('退出登录');
    await phone.see('用户登录');
  };
  await signIn(phone, 'supervisor');
  await phone.see('选择租户');
  await signOut();
  // The viewer's only project is chosen without asking, so this refusal leaves no list to go back
  // to. The way out must be on the error page itself.
  await phone.control('faults', { path: '/account/modules?scope=1001', status: 403 });
  await signIn(phone, 'viewer');
  await phone.see('获取权限失败');
  await phone.shoot('only-project-refused');
  await signOut();
});

test('a tenant and a project are chosen, and nothing is stored before the end', async () => {
  await signIn(phone, 'supervisor');
  await phone.see('选择租户');
  await phone.shoot('tenants');
  await phone.tap('测试地产');
  await phone.see('滨江一期');
  await phone.shoot('projects');
  // The tenant is already tapped and its projects are listed, yet neither key exists.
  assert.deepEqual(await stored('currentTenant', 'currentProject'), [undefined, undefined]);
  // No project matches 桥, while 二期 below matches one, which is then taken without a tap.
  await phone.page.getByPlaceholder('搜索').fill('桥');
  await phone.page.keyboard.press('Enter');
  await phone.see('很抱歉，没有找到相关的内容');
  await phone.shoot('nothing-found');
  // The only hit is the choice.
  await phone.page.getByPlaceholder('搜索').fill('二期');
  await phone.page.keyboard.press('Enter');
  await waitForProject(7, '1002');
  assert.deepEqual(await stored('currentTenant', 'lastTenant', 'partalType'), ['501', '9001', '']);
  await waitForDevice();
});

test('each window of a browser keeps its project when it is loaded anew', async () => {
  await openModule(phone, 'supervisor', '质量检查');
  await phone.button('返回').click();
  // The helpers work on `phone.page`, so replacing it points them at another window. Both windows
  // share one `localStorage`, where the second stores 1002; the first must still come back with
  // 滨江一期 after its reload.
  const first = phone.page;
  phone.page = await first.context().newPage();
  await phone.page.goto(phone.address);
  // The new window opens in the project chosen last. A tap on its name leads to the list with the
  // other one.
  await phone.tap('滨江一期');
  await phone.tap('滨江二期');
  await waitForProject(7, '1002');
  phone.page = first;
  await first.reload();
  await phone.see('质量检查');
  await phone.see('滨江一期');
  // A new one opens what was chosen last.
  phone.page = await first.context().newPage();
  await phone.page.goto(phone.address);
  await phone.see('滨江二期');
});

test('a tenant with an enterprise portal needs no project, and a message of another one leads there', async () => {
  await signIn(phone, 'supervisor');
  await phone.tap('示范集团');
  // No project gets stored on this way, so the end of the choice is seen by the device token.
  await waitForDevice();
  assert.deepEqual(await stored('currentTenant', 'lastTenant', 'partalType'), ['601', '9002', 'enterprise']);
  // The message belongs to tenant 9001 and project 1002 while 9002 is open. The app has to change
  // both, and `partalType` goes from `enterprise` back to empty.
  await phone.control('push', { user: 'supervisor', tenantId: 9001, data: { deptId: 1002 } });
  await waitForProject(7, '1002');
  assert.deepEqual(await stored('currentTenant', 'lastTenant', 'partalType'), ['501', '9001', '']);
  const [entry] = await stored('currentTenantInfo');
  assert.equal(String(JSON.parse(entry as string).value.tenantId), '9001');

  // Without a network the app still has the menus of the portal.
  await phone.setOffline(true);
  await phone.button('离线模式').click();
  await phone.see('当前网络不畅，已进入');
  await phone.button('项目菜单').click();
  await phone.tap('切换租户');
  await phone.tap('测试地产');
  await phone.see('项目列表');
});

test('a choice whose rights cannot be loaded changes nothing', async () => {
  await signIn(phone, 'supervisor');
  // Fails once, so the same tap on the tenant gets through the second time.
  await phone.control('faults', { path: '/app/portals/menus', status: 500, times: 1 });
  await phone.tap('测试地产');
  await phone.see('获取权限失败');
  await phone.shoot('tenant-refused');
  await phone.tap('测试地产');
  await phone.see('滨江一期');
  // A later request of the same choice fails now, after the tenant was accepted. Still nothing may
  // be stored, not even the tenant.
  await phone.control('faults', { path: '/app/modules', status: 500, times: 1 });
  await phone.tap('滨江一期');
  await phone.see('获取权限失败');
  assert.deepEqual(await stored('currentTenant', 'currentProject', 'partalType'), [
    undefined,
    undefined,
    undefined,
  ]);
  await phone.tap('滨江一期');
  await waitForProject(7, '1001');
});
