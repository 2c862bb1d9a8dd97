/*
 * Takes a quality bill through its two steps on one shared phone: what each step demands, how it
 * is submitted, and how a draft is edited and deleted. The helpers build on each other:
 * enterProject opens an empty bill, completeFirstStep fills it in and moves on, and next expects
 * either a complaint or the second step. The longer tests break the flow by an expired sign-in or
 * a killed app, then check that the input comes back and that the log holds the expected requests.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { choosePhoto } from './offlineBill';
import { openPhone } from './phone';
import { askElsewhere, signIn } from './signIn';

const phone = openPhone();

const openNewBill = async () => {
  await phone.button('新建').click();
  await phone.tap('质检单');
  await phone.see('下一步');
};

const enterProject = async () => {
  await signIn(phone, 'supervisor');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await openNewBill();
};

const pickCheckPoint = async () => {
  await phone.tap('质检项目');
  await phone.tap('混凝土工程');
  await phone.tap('裂缝');
  await phone.see('下一步');
};

/**
 * With a message the first step is expected to refuse and show it. Without one the second step has
 * to open, which 提交 gives away.
 */
const next = async (message?: string) => {
  await phone.tap('下一步');
  await (message ? phone.see(message) : phone.see('提交'));
};

test('the first step tells what is missing, and keeps or drops what depends on each other', async () => {
  await enterProject();
  await phone.shoot('step1-empty');
  await next('您还未选择标段、现场描述、质检项目、单体!');
  await phone.shoot('step1-errors');
  await phone.choose('标段', '一标段');
  await phone.see('1#楼');
  // Choosing 一标段 has brought its building 1#楼 along, so of the four missing things just two are
  // left.
  await next('您还未填写现场描述和选择质检项目!');
  await phone.input('现场情况描述').fill('');
  // Typed key by key, 260 characters have to stop at 255.
  await phone.input('现场情况描述').pressSequentially('裂'.repeat(260));
  assert.equal((await phone.input('现场情况描述').inputValue()).length, 255);
  await phone.shoot('step1-long');
  // The building belongs to the old segment and has to go with it, while the description stays.
  // The next message therefore names the building again but not the description.
  await phone.choose('标段', '二标段');
  await phone.isGone('1#楼');
  await next('您还未选择质检项目、单体!');
  await pickCheckPoint();
  await phone.button('验收标准').waitFor();
  await phone.shoot('step1-picked');
  await phone.input('质检项目').click();
  // Once the picked text is edited by hand it no longer stands for the picked item, so its 验收标准
  // has to go.
  await phone.page.keyboard.type(' 2');
  await phone.button('验收标准').waitFor({ state: 'detached' });
  const checkPoint = phone.input('质检项目');
  const { width = 0 } = (await checkPoint.boundingBox()) ?? {};
  // A click 4 pixels from the right edge puts the cursor behind the text, so the 3 must land at
  // the very end.
  await checkPoint.click({ position: { x: width - 4, y: 22 } });
  await phone.page.keyboard.type('3');
  assert.match(await checkPoint.inputValue(), /裂.*3$/);
  await phone.button('返回').click();
  await phone.see('是否放弃新建单据？');
  await phone.shoot('step1-leave');
  await phone.tap('再想想');
  await phone.see('下一步');
  // Going back in the browser has to ask the same question as the button on the page.
  await phone.page.goBack();
  await phone.tap('放弃新建');
  await phone.isGone('下一步');
});

const addPhoto = async () => {
  await choosePhoto(phone);
  await phone.button('图片1').waitFor();
};

const completeFirstStep = async () => {
  await phone.choose('标段', '一标段');
  await phone.input('现场情况描述').fill('3层东侧楼梯间墙面裂缝，长约40厘米');
  await addPhoto();
  await pickCheckPoint();
  await phone.shoot('step1-full');
  await next();
};

const DAY_MS = 86_400_000;

/** The date picker opens on the day that the phone's clock shows. */
const chooseDeadline = async (day = Date.now()) => {
  await phone.page.clock.setSystemTime(day);
  await phone.tap('整改期限');
  await phone.shoot('step2-date');
  await phone.tap('确定');
  await phone.see(/^\d{4}-\d\d-\d\d$/);
  // Puts the phone back to today. Left on the chosen day, it would take yesterday's deadline for
  // today's and accept it.
  await phone.page.clock.setSystemTime(Date.now());
};

test('the second step submits one bill', async () => {
  await enterProject();
  await completeFirstStep();
  for (const text of ['监理公司甲', '施工公司甲', '一般']) await phone.see(text);
  assert.equal(await phone.page.getByText('需要整改').count(), 0);
  await phone.shoot('step2-empty');
  await phone.tap('提交');
  await phone.see('您还未选择责任人、整改期限!');
  await phone.shoot('step2-errors');
  // A deadline of yesterday counts as filled in, so the first complaint is about the person alone.
  // The date is refused once the person is chosen.
  await chooseDeadline(Date.now() - DAY_MS);
  await phone.tap('提交');
  await phone.see('您还未选择责任人!');
  assert.equal(await phone.page.getByLabel('必填').count(), 2);
  await phone.choose('责任人', '施工甲');
  await phone.tap('提交');
  await phone.see('整改期限不能早于当前日期！');
  await phone.choose('责任单位', '施工公司乙');
  await phone.see('您需要去PC端添加责任人数据');
  await phone.shoot('step2-nobody');
  // An incomplete second step begins anew.
  await phone.button('返回').click();
  await next();
  await phone.see('施工公司甲');
  await phone.choose('责任人', '施工甲');
  await chooseDeadline();
  await phone.shoot('step2-full');

  // The sign-in expires, and what was written waits for the next one.
  const commit = '/quality/1001/qualityInspection/commit';
  await phone.control('faults', { path: commit, status: 401, times: 1 });
  await phone.tap('提交');
  await phone.page.getByLabel('密码', { exact: true }).fill('abc123');
  await phone.tap('登 录');
  await openNewBill();
  await phone.see('3层东侧楼梯间墙面裂缝，长约40厘米');
  await next();
  await phone.tap('提交');
  await phone.see('提交成功');
  await phone.isGone('下一步');

  const paths = (await phone.log('/', 'POST')).map(({ path }) => path.split('?')[0]);
  const sent = ['/tolvex/attachment/operationCode', '/trell/v1/insecure/objects', commit];
  // The photo's two requests must appear once and the commit twice: the try after signing in again
  // reuses the uploaded photo.
  assert.deepEqual(
    paths.filter(path => sent.includes(path)),
    [...sent, commit],
  );
  // Skips the first commit, which was answered with 401, and looks at the repeated one.
  const [, { body }] = await phone.log(commit);
  assert.equal(body.responsibleUserTitle, '项目经理');
  assert.equal(body.flawLevel, 'GENERAL');
  assert.equal('position' in body, false);

  await phone.tap('质量检查');
  await phone.see('3层东侧楼梯间墙面裂缝，长约40厘米');
  await phone.shoot('listed');
  await phone.button('返回').click();
  await openNewBill();
  // The next new bill has to begin with the segment of the last one.
  await phone.see('一标段');
});

test('a draft is gone on with, copied to others and deleted', async () => {
  await signIn(phone, 'supervisor');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await phone.tap('质量检查');
  await phone.see(/^楼梯间梁底/);
  // At another device its author has taken the photos away, and copied it to the contractor.
  const { inspectionInfo } = await askElsewhere(phone, 'GET', '/quality/1001/qualityInventory/9003/detail');
  const contractor = { userId: 502, userName: '施工甲', deptId: 2, deptName: '施工公司甲' };
  const lastRectificationDate = new Date(Date.now() + 3 * DAY_MS).toISOString().slice(0, 10);
  // Keeps the bill as the server gave it and replaces three fields. The photos are gone, so the
  // phone must accept a draft without any.
  const draft = { ...inspectionInfo, files: [], notificationUsers: [contractor], lastRectificationDate };
  await askElsewhere(phone, 'PUT', '/quality/1001/qualityInspection/9003', draft);
  await phone.tap('楼梯间梁底有细微裂缝，待测量宽度。');
  await phone.see('下一步');
  await phone.input('现场情况描述').fill('梁底裂缝宽0.3毫米');
  await phone.button('返回').click();
  await phone.see('是否放弃已编辑的数据？');
  await phone.answer('再想想');
  await next();
  await phone.tap('抄送');
  await phone.page.getByRole('checkbox', { name: '业主甲' }).click();
  await phone.tap('确定');
  await phone.button('删除业主甲').waitFor();
  await phone.tap('保存');
  await phone.see('保存成功');
  await phone.shoot('draft');
  // The first PUT is the one sent by askElsewhere above, so the second is the phone's. It has to
  // add 业主甲 behind 施工甲 and leave the deadline alone.
  const [, { body }] = await phone.log('/quality/1001/qualityInspection/9003', 'PUT');
  assert.deepEqual(
    [body.description, body.notificationUsers.map(({ userName }: { userName: string }) => userName)],
    ['梁底裂缝宽0.3毫米', ['施工甲', '业主甲']],
  );
  assert.equal(body.lastRectificationDate, lastRectificationDate);

  // What only the second step has changed is not lost either.
  await phone.button('删除业主甲').click();
  // The first tap leads back to the first step and the second one leaves the bill, which is where
  // the question has to come.
  await phone.button('返回').click();
  await phone.button('返回').click();
  await phone.see('是否放弃已编辑的数据？');
  await phone.answer('再想想');
  await phone.waitForDisk('梁底裂缝宽0.3毫米');
  await phone.killApp();
  await phone.tap('质量检查');
  await phone.tap('梁底裂缝宽0.3毫米');
  await phone.see('已恢复您上次填写的内容');
  await next();
  // The restored draft has to include the removal made in the second step, not just the text of
  // the first.
  assert.equal(await phone.button('删除业主甲').count(), 0);
  await phone.tap('删除');
  await phone.see('是否确认删除？');
  await phone.answer('删除');
  await phone.see('删除成功');
  await phone.see('质检清单');
  await phone.isGone(/^梁底裂缝/);
});
