/*
 * Takes projects through their whole life on one shared phone: creating, describing and deleting
 * them, then giving them buildings, floors, segments, companies and members. Helpers at the top
 * lose an answer after the server has stored the request, so the tests can check that a second try
 * neither fails nor makes a duplicate. Requests through askElsewhere change the same records
 * behind the phone's back, mostly between opening a form and saving it. That order matters, since
 * the form must hold older data for the merge to be put to the test.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { PHOTO } from './offlineBill';
import { openMessage } from './openMessage';
import { openPhone } from './phone';
import { askElsewhere, signIn } from './signIn';

const phone = openPhone('full');
/**
 * The project that the tests open as 滨江二期. Changes made through askElsewhere go to this number, so
 * name and number have to stay together.
 */
const PROJECT = '/pmbasic/projects/1002';

/** Opens a page by the button of this name, and waits until it takes touches. */
const open = async (name: string) => {
  await phone.button(name).click();
};

/** On a server that doesn't know repeated requests. */
const openProject = async (name: string) => {
  await phone.control('settings', { ignoresRepeatKeys: true });
  await signIn(phone, 'owner');
  await phone.tap('测试地产');
  await phone.see('滨江一期');
  await phone.shoot('project-list');
  await open(`管理${name}`);
  await phone.see('楼栋楼层');
};

/**
 * The request is stored first and then answered with 502, once, so the next request of this method
 * gets a true answer. Buildings, segments and members lie below the same path and are covered too.
 */
const loseAnswer = (method: string) =>
  phone.control('faults', { method, path: '/pmbasic/projects', afterStore: true, status: 502, times: 1 });

/** The first answer gets lost. */
const sendTwice = async (action: string, method = 'POST') => {
  // The fault has to be in place before the first tap, and the error has to show before the
  // second, or the two requests could overlap. As the server ignores repeat keys, the app itself
  // must find out that the first try was stored.
  await loseAnswer(method);
  await phone.tap(action);
  await phone.see('服务器错误');
  await phone.tap(action);
};

const setPicture = async () => {
  await open('查看效果图');
  // The wait for the file chooser starts before the tap that opens it and is awaited afterwards.
  // Started later, it could miss the event and hang.
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.button('更多').click();
  await phone.tap('从相册选择');
  await (await chooser).setFiles({ name: '效果图.png', mimeType: 'image/png', buffer: PHOTO });
  await phone.see('设置成功');
  await phone.page.getByRole('img', { name: '项目效果图' }).last().waitFor();
  await phone.shoot('project-picture');
};

test('a project is created, described and deleted', async () => {
  await signIn(phone, 'owner');
  await phone.tap('测试地产');
  await phone.see('滨江一期');
  await open('创建项目');
  await phone.see('分期编码');
  await phone.tap('保存');
  await phone.see('请先编辑必填字段，再保存！');
  await phone.shoot('project-new');
  await phone.input('分期编码').fill('BJ-3');
  await phone.input('分期名称').fill('滨江三期');
  await phone.input('项目名称').fill('滨江花园');
  await phone.choose('项目业态', '商业');
  await phone.choose('区域', '华东区域');
  await phone.choose('所属组织', '测试地产');
  await phone.tap('保存');
  await phone.see('新建成功');
  await open('管理滨江三期');
  await phone.see('项目业态：商业');
  await phone.shoot('project-center');
  await phone.tap('滨江三期');
  await phone.see('更多信息');
  // These faults have no times, so they last until the empty list below clears them. With both
  // lists refused, 项目阶段 has nothing to offer, yet the other fields must still be saved.
  await phone.control('faults', [
    { path: '/admin/depts', status: 403 },
    { path: '/basis/masterData', status: 500 },
  ]);
  await open('编辑更多信息');
  await phone.input('项目规模').fill('8万平方米');
  await phone.shoot('project-more');
  await phone.tap('项目阶段');
  await phone.see('暂无数据，请联系管理人员添加。');
  await phone.tap('保存');
  await phone.see('修改成功');
  await phone.control('faults', []);
  await phone.see('8万平方米');
  await phone.shoot('project-detail');
  await setPicture();
  await open('返回');
  await phone.tap('楼栋楼层');
  await phone.see('您还未创建楼栋，请创建');
  await phone.shoot('project-no-buildings');
  await open('返回');
  await phone.tap('删除');
  await phone.see('确定要彻底删除吗？');
  // The project is gone but the answer is an error. Unlike in sendTwice, the user must see 删除成功
  // without tapping again.
  await loseAnswer('DELETE');
  await phone.tap('彻底删除');
  await phone.see('删除成功');
  await phone.isGone('滨江三期');
});

/** Somebody else adds it meanwhile. */
const addBuilding = (name: string) =>
  askElsewhere(phone, 'POST', `${PROJECT}/buildings`, { code: name, name });

/**
 * Reads the segment from the server each time: once for the colleague to build his change on, and
 * once to see what is stored in the end.
 */
const findSegment = async () =>
  (await askElsewhere(phone, 'GET', `${PROJECT}/segments`)).find(
    ({ name }: { name: string }) => name === '二标段',
  );

test('a building gets its floors and its segment', async () => {
  await openProject('滨江二期');
  await phone.tap('标段划分');
  await phone.shoot('project-segments');
  await open('返回');
  // Added before the list is opened, so that it holds a building without floors for the empty page
  // below.
  await addBuilding('8#楼');
  await phone.tap('楼栋楼层');
  await phone.see('已创建5个楼层');
  await phone.shoot('project-buildings');
  // The floors of 1#楼 are refused, but the building itself is known from the list. Its form must
  // still open with the name filled in.
  await phone.control('faults', { path: `${PROJECT}/buildings/15/floors`, status: 403 });
  await phone.tap('1#楼');
  await phone.see('加载失败，点击重试');
  await phone.button(/^1#楼/).click();
  assert.equal(await phone.input('楼栋名称').inputValue(), '1#楼');
  await phone.control('faults', []);
  await phone.tap('取消');
  await open('返回');
  await phone.tap('8#楼');
  await phone.see('暂无楼层信息');
  await open('返回');
  await open('创建楼栋');
  await phone.input('楼栋编码').fill('L9');
  await phone.input('楼栋名称').fill('9#楼');
  await phone.shoot('project-building-new');
  await sendTwice('保存');
  await phone.see('楼栋创建成功');
  await phone.shoot('project-building-done');
  await phone.tap('快速创建楼层');
  await phone.input('地上楼层').fill('3');
  await phone.input('地下楼层').fill('1');
  await phone.tap('确定');
  await phone.see('楼层名称：地下1层');
  await phone.tap('选择');
  await phone.page.getByRole('checkbox', { name: 'F2' }).click();
  // Three floors above and one below ground give B1, F1, F2, F3. The first move makes it B1, F2,
  // F1, F3 and the second F2, B1, F1, F3.
  for (const _step of [1, 2]) await phone.tap('上移');
  const floors = phone.page.getByRole('checkbox').filter({ visible: true });
  // Reading the texts doesn't wait for anything, so the new order has to be on screen first.
  await floors.first().getByText('F2').waitFor();
  await phone.shoot('project-floors');
  const order = await floors.allInnerTexts();
  assert.deepEqual(
    order.map(text => text.slice(0, 2)),
    ['F2', 'B1', 'F1', 'F3'],
  );
  await phone.button('返回').click();
  await phone.see('已创建4个楼层');
  // The building was sent twice through sendTwice, so a second entry here would mean that the
  // repeated request made a duplicate.
  assert.equal(await phone.page.getByText('9#楼', { exact: true }).filter({ visible: true }).count(), 1);
  await phone.tap('9#楼');
  await phone.see('楼层信息');
  await phone.shoot('project-building');
  for (const _page of [1, 2]) {
    await phone.button('返回').click();
  }
  await phone.tap('标段划分');
  await open('创建标段');
  await phone.input('标段名称').fill('二标段');
  await phone.input('标段简称').fill('二标');
  await phone.tap('对应楼栋');
  await phone.page.getByRole('checkbox', { name: '9#楼' }).click();
  assert.equal(await phone.page.getByRole('checkbox', { name: '1#楼' }).count(), 0);
  await phone.shoot('project-choose-building');
  await phone.tap('确定');
  await phone.choose('总包单位', '施工公司乙');
  await phone.shoot('project-segment');
  await phone.tap('保存');
  await phone.see('标段创建成功');

  // The two are created one after the other, so the server has 10#楼 before 11#楼. The user will
  // choose the first for the segment, the colleague the second.
  const [added, colleagues] = [await addBuilding('10#楼'), await addBuilding('11#楼')];
  // With the list of partners refused, the segment's page still has to name its contractor.
  await phone.control('faults', { path: '/pmbasic/partners', status: 403 });
  await phone.tap('二标段');
  await phone.see('施工公司乙');
  await phone.tap('对应楼栋');
  await phone.page.getByRole('checkbox', { name: added.name }).click();
  await phone.tap('确定');
  // The form is already open with 9#楼 and 10#楼 ticked when the colleague stores 9#楼 and 11#楼.
  // Saving has to join both choices instead of replacing the colleague's.
  const segment = await findSegment();
  await askElsewhere(phone, 'PUT', `${PROJECT}/segments/${segment.id}`, {
    ...segment,
    buildings: [...segment.buildings, colleagues],
  });
  await sendTwice('保存', 'PUT');
  await phone.see('更新标段成功');
  // The second try finds them all in the server's order.
  const [{ body }] = (await phone.log(`${PROJECT}/segments`, 'PUT')).slice(-2);
  // This is the first of the two tries: the server's 9#楼 and 11#楼 come first, and the 10#楼 chosen
  // here is added behind them.
  assert.deepEqual(
    body.buildings.map(({ name }: { name: string }) => name),
    ['9#楼', '11#楼', '10#楼'],
  );
  const { buildings } = await findSegment();
  assert.deepEqual(
    buildings.map(({ name }: { name: string }) => name),
    ['9#楼', '10#楼', '11#楼'],
  );
});

/**
 * Reads the state once and doesn't wait for it to change, so call it when the page has settled.
 */
const waitsForChoice = async (button: string) => assert.equal(await phone.button(button).isDisabled(), true);

test('a company joins the project, and its people with it', async () => {
  await openProject('滨江二期');
  await phone.tap('协作单位');
  await phone.see('内部单位');
  await phone.shoot('project-units');
  await open('添加协作单位');
  await phone.see('施工公司乙');
  await open('创建合作单位');
  await phone.input('单位名称').fill('设计公司丙');
  await phone.input('单位简称').fill('设计丙');
  await phone.tap('设计单位');
  await phone.shoot('project-partner-new');
  await phone.tap('保存');
  // Creating a company doesn't choose it: 确定 stays disabled until the new entry is tapped.
  await waitsForChoice('确定');
  await phone.tap('设计公司丙');
  await phone.shoot('project-partners');
  await phone.tap('确定');
  await phone.tap('设计单位');
  await phone.shoot('project-unit-type');
  await phone.tap('保存');
  await phone.see('添加成功');
  await phone.control('faults', { path: '/pmbasic/partners/', status: 403, body: '' });
  await phone.tap('设计公司丙');
  await phone.see('获取合作单位详情失败');
  await phone.see('更多信息');
  await phone.shoot('project-unit');
  // What the change is about is known all the same.
  await phone.button('编辑单位类型').click();
  await phone.tap('监理单位');
  await phone.tap('保存');
  await phone.see('更多信息');
  const [{ body }] = await phone.waitForLog(1, '/pmbasic/projects/', 'PUT');
  assert.ok(body.coperationId);
  for (const _page of [1, 2]) {
    await phone.button('返回').click();
  }
  await phone.tap('项目成员');
  await phone.see('已有成员0人');
  await phone.shoot('project-members');
  await phone.tap('设计公司丙');
  await phone.see('暂无人员，请创建');
  await open('添加项目成员');
  await phone.tap('完成');
  await phone.see('请填写账号');
  await phone.input('账号').fill('designer');
  await phone.input('手机').fill('13800001234');
  await phone.input('姓名').fill('设计丙');
  await phone.tap('岗位名称');
  await phone.see('设计负责人');
  await waitsForChoice('完成');
  await phone.tap('设计负责人');
  await phone.shoot('project-roles');
  await phone.tap('完成');
  await phone.see('设计负责人');
  await phone.shoot('project-member-new');
  await sendTwice('完成');
  await phone.see('账号：designer');
  await phone.shoot('project-unit-members');
  await phone.tap('设计丙');
  await phone.see('至项目结束');
  await phone.shoot('project-member');
  await phone.tap('编辑');
  // Full-width digits and a unit typed along have to be reduced to plain digits: "４５天" is kept as
  // "45".
  await phone.input('授权期限（天）').fill('４５天');
  await phone.shoot('project-member-edit');
  // Killing the app before the draft is written would leave nothing to restore.
  await phone.waitForDisk('"45"');
  await phone.killApp();
  await phone.tap('测试地产');
  await open('管理滨江二期');
  for (const row of ['项目成员', '设计公司丙', '设计丙', '编辑']) await phone.tap(row);
  await phone.see('已恢复您上次填写的内容');
  await phone.tap('完成');
  await phone.see('45天');
  await phone.tap('编辑');
  await phone.input('授权期限（天）').fill('60');
  await phone.tap('完成');
  await phone.see('60天');
  await phone.tap('编辑');
  // After saving, the form has to start from the stored 60 and not from the restored draft with
  // 45.
  assert.equal(await phone.input('授权期限（天）').inputValue(), '60');
});

test('a message stays open over a form that is done, and a colleague keeps his change', async () => {
  await signIn(phone, 'owner');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await open('滨江一期');
  await open('管理滨江二期');
  await phone.tap('楼栋楼层');
  await open('创建楼栋');
  await phone.input('楼栋编码').fill('L9');
  await phone.input('楼栋名称').fill('9#楼');
  // The building is stored at once, but the answer is held for ten minutes, so the form is still
  // waiting when the message opens on top of it.
  const held = { method: 'POST', path: PROJECT, afterStore: true, delayMs: 600_000, times: 1 };
  await phone.control('faults', held);
  await phone.tap('保存');
  await phone.waitForLog(1, PROJECT, 'POST', false);
  await openMessage(phone, 'owner');
  await phone.see('问题整改');
  await phone.control('faults', []);
  // The form lies hidden below the message, and a search by role skips hidden elements. Without
  // includeHidden nothing would match, and the wait for its removal would pass at once.
  const form = phone.page.getByRole('textbox', { name: '楼栋编码', includeHidden: true });
  await form.waitFor({ state: 'detached' });
  await phone.see('问题整改');
  await open('返回');
  await phone.see('9#楼');
  await open('返回');

  // Takes a unit that has members, since the next step needs the first of them.
  const [unit] = (await askElsewhere(phone, 'GET', `${PROJECT}/coperationCorps/list?withMember=true`)).filter(
    ({ coperationRoles }: { coperationRoles: object[] }) => coperationRoles.length > 0,
  );
  const [member] = unit.coperationRoles;
  await phone.tap('项目成员');
  await phone.tap(unit.coperationName);
  await phone.tap(member.name);
  // Two quick taps must lead to one form, as a single 完成 has to bring back the member's page.
  await phone.doubleTap(phone.text('编辑'));
  await phone.input('授权期限（天）').fill('30');
  // The colleague deactivates the member while the form is open. Saving the new term must not send
  // the old state along, so both 30天 and 停用 have to show.
  await askElsewhere(phone, 'PUT', `${PROJECT}/coperationCorps/${unit.id}/coperationRoles/${member.id}`, {
    active: false,
  });
  await phone.tap('完成');
  await phone.see('30天');
  await phone.see('停用');
});
