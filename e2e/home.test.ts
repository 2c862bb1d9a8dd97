/*
 * Tests what surrounds the modules: the home page and its menu, offline mode, the change of
 * projects, password, privacy policy and the ways out of the app. The server's side is shaped with
 * renew for the menus and with faults, which hold until they are replaced or their times are used
 * up. The app's side is read and rewritten through its stored document. Order matters throughout:
 * a fault is set before the tap or reload that sends the request, and cleared before the wait that
 * needs a real answer.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openMessage } from './openMessage';
import { openModule } from './openModule';
import { openPhone } from './phone';
import { askAs, readDocument, signIn, writeDocument } from './signIn';

const phone = openPhone();

/**
 * Ends when the tab 首页 is there, which says nothing about the tiles. Tests that need one wait for
 * it themselves.
 */
const enterProject = async (project = '滨江一期') => {
  await signIn(phone, 'supervisor');
  await phone.tap('测试地产');
  await phone.tap(project);
  await phone.page.getByRole('tab', { name: '首页' }).waitFor();
};

/**
 * A flat list that parentId turns into a tree: 1 is the root, 2 and 4 are pages, and 10, 20 and 30
 * are groups on the home page. Without further entries the groups stay empty, which stands for a
 * user who may open nothing.
 */
const portal = (...more: object[]) => [
  { id: 1, name: '项目门户' },
  { id: 2, parentId: 1, name: '首页', type: 'MainPage' },
  { id: 3, parentId: 1, type: 'Shortcut', moduleCode: 'Domvale_Shortcut_For_Mobile', ignoreAuth: false },
  { id: 4, parentId: 1, name: '我的', type: 'MyPage' },
  { id: 10, parentId: 2, name: '现场管理' },
  { id: 20, parentId: 2, name: '资料' },
  { id: 30, parentId: 2, name: '空分组' },
  ...more,
];

const path = 'MessageCenterPage';
/**
 * 还没有页面 names a page that the app doesn't have, so its tile must not show. The others share one
 * path because the tests need only a page that opens.
 */
const modules = [
  { id: 11, parentId: 10, name: '质量检查', path, icon: 'icon_main_bottom_quality.png' },
  { id: 12, parentId: 10, name: '安全隐患', path, icon: 'icon_main_bottom_security.png' },
  { id: 13, parentId: 10, name: '还没有页面', path: 'NoSuchPage' },
  { id: 21, parentId: 20, name: '文档中心', path, code: 'Domvale_Document_For_Mobile' },
];

test('the home page follows the menu, and the create button the rights', async () => {
  await phone.renew({ menus: portal(...modules) });
  const lost = '/account/authTargets?scope=1001&moduleCode=Domvale_Integration_Safety';
  // The path of the lost query also falls under the second fault, so the narrower one comes first.
  // Ten minutes of delay leave the other rights unanswered until the faults are cleared.
  await phone.control('faults', [
    // One lost answer hides nothing that the others have brought.
    { path: lost, status: 502 },
    { path: '/account/authTargets', delayMs: 600_000 },
  ]);
  await enterProject();
  const texts = await phone.page.locator('body').innerText();
  // Only white space may stand between the names, so 空分组 or 还没有页面 turning up among them would
  // break the match.
  assert.match(texts, /滨江一期\s+测试地产\s+现场管理\s+质量检查\s+安全隐患\s+资料\s+文档中心\s+首页\s+我的/);
  assert.equal((await phone.button('质量检查').boundingBox())?.width, 117);
  assert.equal(await phone.button('新建').count(), 0);
  // The second request shows that the app asks again by itself after the 502. Only then are the
  // faults lifted, and 新建 has to appear without a reload.
  await phone.waitForLog(2, lost);
  await phone.control('faults', []);
  await phone.button('新建').waitFor();
  await phone.shoot('home');
  await phone.button('新建').click();
  await phone.see('质检单');
  await phone.shoot('home-create');
  await phone.button('关闭').click();
  // Had both taps opened a page, the single 返回 below would end on another 消息中心 and not at home.
  await phone.doubleTap(phone.text('安全隐患'));
  await phone.see('消息中心');
  await phone.button('返回').click();
  await phone.button('新建').waitFor();
});

test('the second half of a double tap does nothing, also on a phone that takes its time', async () => {
  await enterProject();
  await phone.see('质量检查');
  // Each click that reaches the document adds a dot to the title and then blocks the page until
  // 700 ms after the click's own time: one made at 1000 ms holds it until 1700. The second tap
  // thus gets its turn late, and a title of '..' would mean that it came through.
  await phone.page.evaluate(() => {
    document.body.title = '';
    document.addEventListener(
      'click',
      ({ timeStamp }) => {
        document.body.title += '.';
        while (performance.now() < timeStamp + 700);
      },
      { capture: true },
    );
  });
  await phone.doubleTap(phone.text('质量检查'));
  await phone.see('质检清单');
  assert.equal(await phone.page.locator('body').getAttribute('title'), '.');
});

test('who may open nothing is told whom to ask, unless the server or the mode is why', async () => {
  await phone.renew({ menus: portal() });
  await enterProject();
  await phone.see('未授权，请联系管理员获取！');
  await phone.shoot('home-no-rights');
  // Takes the stored rights out of the document, so that the app has to ask for them and meets the
  // 503.
  const { actionRights_7_: _rights, ...document } = await readDocument(phone);
  await phone.control('faults', { path: '/app', status: 503 });
  await writeDocument(phone, document);
  await phone.see('权限获取失败，请稍后重试！');
  await phone.shoot('home-rights-lost');
  await phone.control('faults', []);
  await phone.tap('刷新');
  await phone.see('未授权，请联系管理员获取！');
  // In this key false means offline, as the message that follows shows.
  await writeDocument(phone, { ...document, offlineStatesupervisor: false });
  await phone.see('离线模式下没有可用的功能');
});

test('offline mode hides what needs the server, and ends with a tap', async () => {
  await phone.renew({ menus: portal(...modules) });
  await enterProject();
  await writeDocument(phone, { ...(await readDocument(phone)), offlineStatesupervisor: false });
  await phone.see('当前网络不畅，已进入');
  await phone.see('现场管理');
  assert.equal(await phone.page.getByText('资料').count(), 0);
  // The button has one of two names, depending on unread messages, and neither may be there.
  assert.equal(await phone.button('消息').or(phone.button('消息，有未读')).count(), 0);
  await phone.shoot('home-offline');
  await phone.button('关闭').click();
  await phone.tap('离线模式');
  await phone.tap('网络模式');
  await phone.see('资料');
  assert.equal(await phone.page.getByText('当前网络不畅，已进入').count(), 0);
});

test('the drawer leads to other projects, and a switch without rights changes nothing', async () => {
  await enterProject();
  await phone.button('项目菜单').click();
  await phone.tap('项目中心');
  await phone.tap('滨江二期');
  await phone.button('项目菜单').click();
  await phone.see('最近访问项目');
  await phone.shoot('home-drawer');
  await phone.control('faults', { path: '/app/portals/menus', status: 500, times: 1 });
  await phone.button('滨江一期').click();
  await phone.see('获取权限失败');
  await phone.tap('确定');
  // 1002 is 滨江二期, where the user was before the failed switch.
  assert.equal((await readDocument(phone)).currentProject_7_, '1002');

  // A message that is opened on the way stays open, in its project.
  const path = '/app/portals/menus';
  // Earlier steps have asked for menus too, so the held request is counted from here.
  const { length } = await phone.log(path);
  await phone.control('faults', { path, delayMs: 600_000, times: 1 });
  await phone.button('项目菜单').click();
  await phone.button('滨江一期').click();
  await phone.waitForLog(length + 1, path, 'GET', false);
  await openMessage(phone, 'supervisor', { deptId: 1002, targetId: 9010 });
  await phone.see('车库坡道面层裂缝。');
  // The late answer to the switch now comes in, and must not pull the user out of 滨江二期, where the
  // message belongs.
  await phone.control('faults', []);
  await phone.waitForLog(length + 1, path);
  await phone.button('返回').click();
  await phone.see('滨江二期');

  await phone.button('项目菜单').click();
  await phone.button('滨江一期').click();
  // Polls the app's own storage until the project and the version of its models are both there;
  // the fallback '{}' covers a document that isn't written yet.
  await phone.page.waitForFunction(() => {
    const document = JSON.parse(localStorage.getItem(`__storageData_${location.origin}`) ?? '{}');
    return document.currentProject_7_ === '1001' && document['latestVersionId_7_1001/model'];
  });
  await phone.see('滨江一期');
  // The new page lies where it should.
  await phone.tap('我的');
  await phone.see('离线管理');
});

test('what somebody is and may do on a site outlives a start without a signal', async () => {
  // Starts and ends at the home page, so it can run before and after the reload. 新建整改单 shows only
  // if role and rights are known.
  const seeWork = async () => {
    await phone.tap('质量检查');
    await phone.tap(/^待跟进/);
    await phone.button('新建整改单').waitFor();
    await phone.button('返回').click();
  };
  await openModule(phone, 'contractor', '质量检查');
  await phone.button('返回').click();
  await seeWork();
  await phone.control('faults', [
    { path: '/quality/1001/qualityInventory/currentDeptType', status: 502 },
    { path: '/account/authTargets', status: 502 },
  ]);
  await phone.page.reload();
  // Without this wait the check could pass before the app has met the failing answers.
  await phone.waitForLog(2, '/account/authTargets?scope=1001&moduleCode=Domvale_Integration_Quality_Manage');
  await seeWork();
});

test('a project that is gone leads to the others', async () => {
  await enterProject();
  await phone.see('质量检查');
  await askAs(phone, 'owner', 'DELETE', '/pmbasic/projects/1001');
  // With a minute of delay the app starts from what it has stored, and the drawer can be opened
  // before the news of the deleted project arrives.
  await phone.control('faults', { path: '/app/', delayMs: 60_000 });
  await phone.page.reload();
  await phone.button('项目菜单').click();
  await phone.see('最近访问项目');
  await phone.control('faults', []);
  await phone.see('项目列表');
  await phone.isGone('最近访问项目');
  await phone.tap('滨江二期');
  await phone.see('质量检查');
  await phone.page.reload();
  await phone.button('项目菜单').click();
  await phone.see('最近访问项目');
  await phone.button('滨江二期').waitFor();
  assert.equal(await phone.button('滨江一期').count(), 0);
});

test('whoever loses his only project can hand the phone on', async () => {
  // This user has a single project and lands in it without choosing, unlike in enterProject.
  await signIn(phone, 'viewer');
  await phone.see('质量检查');
  // No other trouble takes anybody out of his project.
  await phone.control('faults', { path: '/app/modules', status: 400, body: { code: 'BUSINESS_EXCEPTION' } });
  await phone.page.reload();
  await phone.waitForLog(2, '/app/modules');
  await phone.tap('质量检查');
  await phone.button('返回').click();
  await phone.control('faults', []);

  await askAs(phone, 'owner', 'DELETE', '/pmbasic/projects/1001');
  await phone.page.reload();
  await phone.see('请联系管理员分配项目', false);
  await phone.shoot('home-only-project-gone');
  await phone.button('退出登录').waitFor();
  await phone.button('返回').click();
  await phone.see('选择租户');
  await phone.button('返回').click();
  await phone.tap('我的');
  await phone.button('设置').click();
  await phone.tap('退出登录');
  await phone.answer('退出登录');
  await phone.see('用户登录');
});

test('a new password holds after signing out', async () => {
  // Exact, because 密码 is also a part of 原密码, 新密码 and 确认密码. The last match is taken in case a page
  // below has a field of the same name.
  const fill = (name: string, text: string) => phone.page.getByLabel(name, { exact: true }).last().fill(text);
  await enterProject();
  await phone.tap('我的');
  await phone.see('监理甲');
  await phone.shoot('home-mine');
  await phone.button('设置').click();
  await phone.see('切换项目');
  await phone.shoot('home-settings');
  await phone.tap('修改密码');
  await fill('原密码', 'wrong1');
  await fill('新密码', 'new-456');
  await fill('确认密码', 'new-456');
  await phone.tap('提交');
  await phone.see('修改密码失败，请检查原密码！');
  // Only the old password is typed again, so the new one must have stayed in its fields after the
  // refusal.
  await fill('原密码', 'abc123');
  await phone.tap('提交');
  await phone.see('修改成功');
  await phone.tap('退出登录');
  await phone.see('是否退出登录？');
  await phone.shoot('home-sign-out');
  await phone.tap('退出登录');
  await phone.see('用户登录');
  assert.ok(!(await readDocument(phone)).loginToken);
  await fill('密码', 'new-456');
  await phone.tap('登 录');
  await phone.see('滨江一期');
});

test('the second press of the back button leaves the app', async () => {
  await enterProject();
  // The presses belong together however long the machine takes between them.
  await phone.page.evaluate(() => {
    const time = performance.now();
    performance.now = () => time;
  });
  // With the clock held still, the time between the two presses is always 0.
  await phone.page.goBack();
  await phone.see('再按一次退出');
  assert.ok(phone.page.url().startsWith(phone.address));
  await phone.page.goBack();
  // The blank page is what lies before the app in the browser's history, so reaching it means that
  // the app was left.
  await phone.page.waitForURL('about:blank');
});

test('who refuses a changed privacy policy is signed out', async () => {
  await enterProject();
  await phone.control('faults', { path: '/app/config.html', body: { 'private-version': '2' } });
  await phone.page.reload();
  await phone.see('温馨提示');
  await phone.shoot('home-policy');
  // Large letters take as much room as a small screen.
  await phone.page.setViewportSize({ width: 375, height: 240 });
  await phone.shoot('home-policy-large');
  const refusal = await phone.text('暂不使用').elementHandle();
  // The page is 240 px high, so a lower edge at 300 would put the button out of sight. The check
  // is repeated until the layout has settled.
  await phone.page.waitForFunction(text => text && text.getBoundingClientRect().bottom <= 240, refusal);
  await phone.tap('暂不使用');
  // Refusing leaves the app, so it has to be opened anew to show that the sign-in is gone too.
  await phone.page.waitForURL('about:blank');
  await phone.page.goto(phone.address);
  await phone.see('用户登录');
});

test('the enterprise portal leads to its projects', async () => {
  await signIn(phone, 'owner');
  await phone.tap('示范集团');
  await phone.see('常用应用');
  await phone.shoot('portal');
  await phone.tap('我的');
  await phone.see('退出登录');
  await phone.tap('首页');
  // Without its rights a page opens with those that are known.
  await phone.control('faults', { path: '/account/authTargets', status: 500 });
  await phone.tap('在建项目');
  await phone.button('返回').click();
  await phone.control('faults', []);
  await phone.tap('项目列表');
  await phone.tap('示范广场');
  await phone.button('项目菜单').waitFor();
  // The key has a 10 where the projects of 测试地产 are kept under 7, so the choice made here doesn't
  // overwrite the one made there.
  assert.equal((await readDocument(phone)).currentProject_10_, '2001');
});
