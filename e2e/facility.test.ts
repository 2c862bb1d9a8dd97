/*
 * Drives the two delivery modules, 材设进场 and 材设记录, through a browser page, from the first form to
 * the final result. One phone is opened for the whole run, and the tests switch between
 * contractor, supervisor and owner by opening the module under another name. In the first test
 * each turn depends on the state in which the user before left the bill, so its blocks can't be
 * reordered. Where the screen proves too little, a test reads the log of requests and checks a
 * path, a body or a header.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();

/**
 * The picture is a screenshot of the current page, so no image file is needed. The helper ends
 * when the button 图片1 shows, which is a sign of success only in a row that had no photo before.
 */
const addPhoto = async (row: string) => {
  const picture = await phone.page.screenshot();
  const photos = phone.page.getByLabel(row, { exact: true }).filter({ visible: true });
  await photos.getByRole('button', { name: '添加图片' }).click();
  // The wait for the chooser begins before the tap that opens it; begun afterwards, it could miss
  // the event and run into its timeout.
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.tap('相册');
  await (await chooser).setFiles({ name: `${row}.png`, mimeType: 'image/png', buffer: picture });
  await photos.getByRole('button', { name: '图片1', exact: true }).waitFor();
};

/**
 * Both arguments go into regular expressions unescaped, so brackets or dots in them would change
 * the pattern. The last wait wants one button that starts with the title and then has the name, as
 * in ^监理.*监理甲, which shows that the choice has reached the form.
 */
const pickPerson = async (title: string, name: string) => {
  await phone.button(new RegExp(`^${title}`)).click();
  await phone.page.getByRole('checkbox', { name }).filter({ visible: true }).click();
  await phone.tap('确定');
  await phone.button(new RegExp(`^${title}.*${name}`)).waitFor();
};

/** The next request of this kind finds the sign-in expired; the user signs in again and opens the module. */
const expireSignIn = async (method: string, button: string, module: string) => {
  // Naming the method keeps a GET that the page sends in between from using up the fault. With
  // times: 1 the requests after the new sign-in get real answers.
  await phone.control('faults', { method, path: '/quality', status: 401, times: 1 });
  await phone.tap(button);
  await phone.see('用户登录');
  await phone.input('密码').fill('abc123');
  await phone.tap('登 录');
  await phone.tap(module);
};

const openList = async (username: string) => {
  await openModule(phone, username, '材设进场');
  await phone.see(/^进场时间/);
};

/**
 * Expects the list to be open. The first 申请进场验收 comes before a material is chosen and must be
 * refused with a request for its name; the second comes with the form filled, and the button must
 * then go away.
 */
const apply = async () => {
  await phone.button('新建').click();
  // Nobody picks 施工甲 here: the form puts the receiver in by itself, and the wait keeps the picture
  // from being taken too early.
  await phone.button(/^接收人.*施工甲/).waitFor();
  await phone.shoot('facility-apply-empty');
  await phone.choose('标段', '一标段');
  await phone.tap('申请进场验收');
  await phone.see('请选择材设名称');
  await phone.button(/^材设名称/).click();
  await phone.tap('设备类型');
  await phone.see('风机盘管');
  await phone.shoot('facility-names');
  await phone.tap('风机盘管');
  await phone.see('卧式暗装_FP-68');
  await phone.input('进场数量').fill('40');
  await addPhoto('进场材料及运输车辆照片信息');
  await pickPerson('监理', '监理甲');
  await phone.choose('建设方验收人', '业主甲');
  await phone.input('品牌').fill('城南');
  await phone.input('补充说明').fill('首批到场');
  await phone.shoot('facility-apply-full');
  await phone.tap('申请进场验收');
  await phone.isGone('申请进场验收');
};

/** Opens the newest entry, which is the one that has just been applied for. */
const openBill = async (username: string) => {
  await openList(username);
  // More than one entry can bear this name, and a click on several matches would fail, so the
  // topmost is taken.
  await phone.page.getByText('风机盘管', { exact: true }).filter({ visible: true }).first().click();
  await phone.see('材设申请');
};

/**
 * Needs a bill on the screen that offers this step.
 */
const takeStep = async (step: string) => {
  await phone.tap(step);
  await phone.see('基本信息');
};

// The bill passes through 待确认 after the supervisor, 待送检 after the owner, 送检中 after the samples are
// sent, and 送检合格 at the end.
test('a delivery is applied for, accepted, confirmed and tested', async () => {
  await openList('contractor');
  await phone.shoot('facility-list');
  await apply();
  await phone.see('风机盘管');

  await openBill('supervisor');
  await phone.shoot('facility-detail');
  await takeStep('进场验收');
  await phone.tap('验收合格');
  await phone.see('请上传材料出厂证明');
  await addPhoto('材料出厂证明（必填项）');
  // Leaving with a photo in the form has to ask first. 取消 stays on the page, so the next photo can
  // go into the same form.
  await phone.button('返回').click();
  await phone.see('您还未保存当前数据！');
  await phone.tap('取消');
  await addPhoto('现场验收情况（必填项）');
  await phone.page.getByRole('switch', { name: '是否送检' }).click();
  await phone.button(/^送检人.*监理甲/).waitFor();
  await phone.shoot('facility-accept');
  await phone.tap('验收合格');
  await phone.see('确认后结果不可更改。');
  await phone.shoot('facility-accept-ask');
  await phone.tap('确认合格');
  await phone.see('待确认');
  await phone.shoot('facility-accepted');

  await openBill('owner');
  await takeStep('验收确认');
  await phone.see('材料出厂证明');
  await addPhoto('现场验收情况（必填项）');
  await phone.shoot('facility-confirm');
  await phone.tap('验收合格');
  await phone.tap('确认合格');
  await phone.see('待送检');

  await openBill('supervisor');
  await takeStep('取样送检');
  await phone.input('送检数量').fill('3');
  await addPhoto('送检照片（必填项）');
  await phone.shoot('facility-test');
  await expireSignIn('POST', '提交送检记录', '材设进场');
  // The new sign-in ended at the module's list, so the bill and its step have to be opened again
  // before the draft can be checked.
  await phone.page.getByText('风机盘管', { exact: true }).filter({ visible: true }).first().click();
  await takeStep('取样送检');
  // An empty form would give '' here; the 3 was typed before the sign-in expired.
  assert.equal(await phone.input('送检数量').inputValue(), '3');
  await phone.tap('提交送检记录');
  await phone.see('送检中');
  // Takes the first POST whose body has a sendDate. If there is none, the destructuring throws and
  // the test fails here.
  const [{ body: sample }] = (await phone.log('/quality', 'POST')).filter(({ body }) => body?.sendDate);
  // The T must follow the day, so 2024-05-01T08:00 passes and a bare 2024-05-01 does not.
  assert.match(sample.sendDate, /^\d{4}-\d\d-\d\dT/);
  // The bill is still on the screen after the submission, so the next step follows without
  // openBill.
  await takeStep('报告结果');
  await phone.see('3组');
  await addPhoto('送检报告（必填项）');
  await phone.tap('材设单详情');
  await phone.see('取样送检');
  await phone.shoot('facility-report');
  await phone.tap('送检合格');
  // 送检合格 is the button as well as the resulting state, so seeing it proves little. That the other
  // button has gone shows that the choice was taken.
  await phone.isGone('送检不合格');
  await phone.see('送检合格');
  await phone.shoot('facility-tested');
  assert.equal(await phone.text('报告结果').count(), 1);
});

test('what was put in outlives a lost answer, and makes one bill', async () => {
  await openList('contractor');
  // The bill is stored before the 502 goes out, so the app can't know that its application
  // arrived, and the user sends it a second time.
  await phone.control('faults', {
    method: 'POST',
    path: '/quality/1001/facilityAcceptances/commit',
    afterStore: true,
    status: 502,
    times: 1,
  });
  await phone.button('新建').click();
  await phone.button(/^接收人.*施工甲/).waitFor();
  await phone.choose('标段', '一标段');
  await phone.button(/^材设名称/).click();
  await phone.see('Φ20_HRB400');
  await phone.tap('Φ20_HRB400');
  await phone.input('进场数量').fill('7');
  await pickPerson('监理', '监理甲');
  await phone.tap('申请进场验收');
  await phone.see('服务器错误');
  assert.equal(await phone.input('进场数量').inputValue(), '7');
  await phone.tap('申请进场验收');
  await phone.isGone('申请进场验收');
  const sent = await phone.log('/quality/1001/facilityAcceptances/commit');
  // Two attempts with different keys would make a set of 2; one key lets the second be known as a
  // repeat.
  assert.equal(new Set(sent.map(({ headers }) => headers['x-repeat-key'])).size, 1);
});

test('the list is filtered by state and time', async () => {
  await openList('supervisor');
  await phone.tap('筛选');
  await phone.tap('待验收');
  await phone.tap('近一周');
  await phone.shoot('facility-filter');
  await phone.tap('确定');
  await phone.isGone('待确认');
  await phone.see('待验收');
  await phone.shoot('facility-filtered');
  // The question mark keeps the commits out of the log, and the last entry is the query that the
  // filter caused.
  const last = (await phone.log('/quality/1001/facilityAcceptances?')).at(-1);
  assert.match(last?.path ?? '', /qcState=unaccept&startDate=\d+-\d+-\d+&endDate=\d+-\d+-\d+$/);
});

test('a long list is as long as before when another tab was looked at', async () => {
  // The dates lie one day apart, 86,400,000 ms. 第1批 arrives today and 第30批 29 days earlier, so the
  // newest-first order puts it at the very end.
  const facilityAcceptances = Array.from({ length: 30 }, (_, index) => ({
    name: `第${index + 1}批`,
    qcState: 'accepted',
    approachDate: Date.now() - index * 86_400_000,
  }));
  await phone.renew({ facilityAcceptances });
  await openList('supervisor');
  // The wheel turns whatever lies under the mouse, so the mouse has to be over the list first.
  await phone.text('第1批').hover();
  while ((await phone.text('第30批').count()) === 0) await phone.page.mouse.wheel(0, 400);
  await phone.tap('抄送我的');
  await phone.see('暂无数据');
  await phone.tap('全部');
  const loads = await phone.waitForLog(
    3,
    '/quality/1001/facilityAcceptances?sort=approachDate,desc&sort=createTime,desc&page=0',
  );
  // One request for 40 covers all 30 entries, so 第30批 is back without scrolling.
  assert.match(loads[2].path, /size=40$/);
  await phone.see('第30批');
});

test('a record of an arrival goes from its first step to its acceptance', async () => {
  await openModule(phone, 'supervisor', '材设记录');
  await phone.see(/^进场日期/);
  await phone.page.getByRole('tab', { name: /^合格\s*[1-9]/ }).waitFor();
  await phone.shoot('records-list');
  await phone.button('新建').click();
  await phone.see('监理公司甲');
  await phone.shoot('records-base');
  await phone.input('批次编号：').fill('P-09');
  await phone.input('材设编码：').fill('FJ-7');
  await phone.input('材设名称：').fill('离心风机');
  // A double tap may move on by one step only; a second step would skip 构件位置.
  await phone.doubleTap(phone.text('下一步'));
  await phone.see('构件位置：');
  await phone.input('进场数量：').fill('4');
  await phone.shoot('records-other');
  await phone.tap('下一步');
  await phone.see('验收合格:');
  await phone.shoot('records-image');
  await phone.tap('下一步');
  await phone.see('现场照片');
  await phone.shoot('records-overview');
  await phone.button('返回').click();
  await phone.see('您还未保存当前数据！');
  await phone.page.getByRole('dialog').getByRole('button', { name: '保存', exact: true }).click();
  await phone.see('保存成功');
  await phone.see('删除');
  await phone.button('其他信息').click();
  await phone.input('品牌：').fill('江北');
  await phone.tap('确定');
  await phone.see('江北');
  // The record was saved before, so submitting it is a PUT and not a POST.
  await expireSignIn('PUT', '提交', '材设记录');
  await phone.see('名称：离心风机');
  await phone.shoot('records-draft');
  await phone.button('新建').click();
  await phone.see('批次编号：');
  // The draft in the list must not spill over into a new record.
  assert.equal(await phone.input('批次编号：').inputValue(), '');
  await phone.button('返回').click();
  await phone.tap('名称：离心风机');
  await phone.see('江北');
  await phone.tap('提交');
  await phone.see('提交成功');
  await phone.page.getByRole('tab', { name: /^合格/ }).click();
  await phone.tap('名称：离心风机');
  await phone.see('江北');
  assert.equal(await phone.text('提交').count(), 0);
  await phone.shoot('records-submitted');
});

test('records lie on the models, and an element picked there begins a new one', async () => {
  await openModule(phone, 'supervisor', '材设记录');
  await phone.tap('模型');
  await phone.button('搜索模型').click();
  const search = async (name: string) => {
    await phone.input('搜索').fill(name);
    await phone.page.keyboard.press('Enter');
  };
  await search('结构');
  await phone.see('2#楼-结构.rvt');
  await phone.control('faults', { path: '/model/1001/docs/versions', status: 500, times: 1 });
  await search('幕墙');
  await phone.see('加载失败');
  await phone.tap('刷新');
  await phone.see('很抱歉，没有找到相关的内容');
  await phone.tap('取消');
  await phone.shoot('records-models');
  await phone.tap('1#楼-结构.rvt');
  const viewer = phone.page.frameLocator('iframe >> visible=true').last();
  await viewer.getByRole('button', { name: '单据' }).first().click();
  await phone.tap('查看详情');
  await phone.see('材设进场记录');
  await phone.see('混凝土矩形柱 600 × 600');
  await phone.button('返回').click();
  // The element is picked by a point on the screen, so this depends on the page's size and the
  // model's view. The wait for 取消选择 shows that something was hit.
  await phone.page.mouse.click(187, 400);
  await viewer.getByRole('button', { name: '取消选择' }).waitFor();
  await phone.button('添加').click();
  for (const name of ['批次编号：', '材设编码：', '材设名称：']) await phone.input(name).fill('FJ-8');
  await phone.tap('下一步');
  await phone.see(/^(混凝土|现浇)/);
  await phone.shoot('records-on-model');
});
