/*
 * Drives the epidemic-prevention screens on one shared `phone` and checks them twice, by the texts
 * on screen and by the bodies the server logged, which `sent` reads. Two tests also have the
 * server keep an entry and still answer 502, then submit from the same open form to see what is
 * stored anew. The last moves the clock of this process and of the page between filling a form in
 * and sending it. Each test walks its screens in order, so a step relies on the page that the one
 * before left open.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { dayAfter, shiftClock } from './clock';
import { choosePhoto } from './offlineBill';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();

const leave = async () => {
  await phone.button('返回').click();
};
/**
 * The bodies of the logged POSTs to one kind of record. The tests take the first element, so for a
 * form that was sent again this is the content of a first attempt.
 */
const sent = async (path: string) =>
  (await phone.log(`/health/1001/antiepidemic/${path}`, 'POST')).map(({ body }) => body);

/** The queue at the gate moves on, and the next driver is typed into the form that is still open. */
const registerAfterLostAnswer = async () => {
  const path = '/health/1001/antiepidemic/vehicle';
  // The entry is stored although the answer is 502, and the fault is spent after one request. The
  // app can't tell from that status whether the vehicle was registered.
  await phone.control('faults', { path, method: 'POST', status: 502, afterStore: true, times: 1 });
  await phone.tap('添加');
  await phone.input('车牌号').fill('沪C00001');
  await phone.input('司机姓名').fill('司机丙');
  await phone.input('联系方式').fill('13900000004');
  await phone.tap('确定');
  await phone.see('服务器错误');
  // Just the plate is replaced; the driver's name and number are still in the form from the first
  // attempt. The next tap brings a warning, and it takes the second one to add 沪C00002.
  await phone.input('车牌号').fill('沪C00002');
  await phone.tap('确定');
  await phone.see('服务器已收到上次填写的内容；再次提交将新增一条');
  await phone.shoot('ae-vehicle-next');
  await phone.tap('确定');
  await phone.see('沪C00002');
  // One visible match means that the first vehicle was neither lost with its answer nor added
  // again by the later taps.
  assert.equal(await phone.page.getByText('沪C00001').filter({ visible: true }).count(), 1);
};

test('who comes in is checked, by name or by code', async () => {
  await openModule(phone, 'owner', '体温检测');
  await phone.see(/施工乙/);
  await phone.shoot('ae-temperature');
  await phone.tap('添加');
  // Half a name and a temperature with its unit: 施工甲 is picked from what the name brings up, and
  // 37.6度 is later shown as 37.6℃.
  await phone.input('姓名').fill('施工');
  await phone.input('体温').fill('37.6度');
  await phone.answer(/施工甲/);
  // Submitted without a place, to see that the form refuses and keeps what was filled in.
  await phone.tap('确定');
  await phone.see('请选择地点');
  await phone.button(/^地点/).click();
  await phone.answer('西门');
  await phone.tap('是');
  await phone.input('症状描述：').fill('剧烈咳嗽、乏力');
  await phone.shoot('ae-temperature-add');
  await phone.tap('确定');
  await phone.see('保存成功');
  await phone.see('地点：西门');
  await phone.see('37.6℃');
  const [check] = await sent('body/temperature');
  // The person picked from the list is sent by number, not merely by the name typed.
  assert.equal(check.userId, '502');
  assert.equal(check.placeName, '西门');
  assert.equal(check.symptom, true);

  await phone.button('扫一扫').click();
  await phone.input('人员编号').fill('999');
  await phone.tap('确定');
  await phone.see('不存在此人');
  await leave();
  await phone.button('扫一扫').click();
  await phone.input('人员编号').fill('503');
  await phone.shoot('ae-scan');
  await phone.tap('确定');
  // The name lands in the value of an input, which is no text of the page, so the inputs
  // themselves are polled.
  await phone.page.waitForFunction(() =>
    [...document.querySelectorAll('input')].some(({ value }) => value === '施工乙'),
  );
  await leave();
  await phone.see('人员体温检测列表');
  await phone.tap('查看台账');
  await phone.see('测量地点');
  // 发热 was not among the words typed into the description; the ledger names it before them.
  await phone.see('发热、剧烈咳嗽、乏力');
  await phone.shoot('ae-ledger');
  await leave();
  await leave();

  await phone.tap('外来登记');
  await phone.see('访客甲');
  await phone.tap('车辆');
  await phone.see('沪A12345');
  await phone.tap('添加');
  await phone.input('车牌号').fill('沪B54321');
  await phone.tap('确定');
  await phone.see('请填写司机姓名');
  await phone.input('司机姓名').fill('司机乙');
  await phone.input('联系方式').fill('13900000003');
  await phone.tap('确定');
  await phone.see('沪B54321');
  await phone.see('沪A12345');
  await phone.shoot('ae-vehicle');
  await registerAfterLostAnswer();
});

test('supplies are counted, and disinfections kept with their photos', async () => {
  await openModule(phone, 'owner', '防疫物资');
  await phone.see('+500');
  await phone.tap('领用');
  await phone.see('-120');
  await phone.tap('添加');
  await phone.see('领用记录');
  await phone.button(/^第1行物品/).click();
  await phone.answer('口罩');
  // 500 came in and 120 went out, which leaves 380, so 400 must be refused.
  await phone.input('第1行数量').fill('400');
  await phone.tap('保存');
  await phone.see('请先填写必填字段，再提交！');
  await phone.button(/^领用单位/).click();
  await phone.answer('施工公司乙');
  await phone.shoot('ae-issue');
  const save = async () => {
    await phone.tap('保存');
    await phone.see('保存后将无法删除');
    await phone.tap('确定');
  };
  await save();
  await phone.see('口罩库存不足');
  // A save that the server keeps but answers with 502. The form stays open, so the caller can go
  // on with the same content or a changed one.
  const saveInVain = async (kind: string) => {
    const path = `/health/1001/antiepidemic/${kind}`;
    await phone.control('faults', { path, method: 'POST', status: 502, afterStore: true, times: 1 });
    await save();
    await phone.see('服务器错误');
  };
  await phone.input('第1行数量').fill('50');
  await saveInVain('supply');
  // The next unit is served with the form that is still open.
  await phone.button(/^领用单位/).click();
  await phone.answer('施工公司甲');
  await phone.input('第1行数量').fill('30');
  await save();
  await phone.see('服务器已收到上次填写的内容；再次提交将新增一条');
  // The 30 for 施工公司甲 are stored here behind a second 502. The same form is then saved unchanged,
  // and that succeeds without a second issue.
  await saveInVain('supply');
  await save();
  await phone.see('提交成功');
  await phone.see('领用单位：施工公司乙');
  await phone.tap('盘点');
  // 380 less 50 and 30 is 300. Another figure would mean that an issue was lost or counted twice
  // in the repeated saves.
  await phone.see('300');
  await phone.shoot('ae-stock');
  await leave();

  await phone.tap('防疫消杀');
  await phone.see('食堂');
  await phone.tap('添加');
  await phone.button(/^消杀区域/).click();
  await phone.answer('施工区');
  await phone.input('具体位置').fill('大门');
  await phone.input('消杀方式').fill('喷雾');
  await choosePhoto(phone);
  // The photo has to be in the form before it is saved, or the record could go out without it.
  await phone.button('图片1').waitFor();
  await saveInVain('disinfection');
  await phone.input('具体位置').fill('围墙');
  await save();
  await phone.see('服务器已收到上次填写的内容；再次提交将新增一条');
  await save();
  await phone.see('提交成功');
  await phone.see('公共区域消杀');
  await phone.tap('施工区');
  await phone.see('消杀记录详情');
  await phone.button('查看图片1').waitFor();
  await phone.shoot('ae-ds-detail');
  const [record] = await sent('disinfection');
  // The first body logged is the one whose answer was lost; it already carried the photo, and an
  // operator whom nobody typed in.
  assert.equal(record.files.length, 1);
  assert.equal(record.operatorName, '业主甲');
});

const DAY_MS = 86_400_000;

test('who is half registered in the evening comes in on another day', async () => {
  await openModule(phone, 'owner', '外来登记');
  await phone.tap('添加');
  await phone.see(dayAfter());
  // As hosts send them by chat.
  const message = '张三，身份证：110101 19900101 1234，电话：+86 138-1234-5678';
  // The whole message goes into both fields, and each has to find its own part: 110101199001011234
  // for the identity card, 13812345678 for the telephone, without spaces, dashes and +86.
  for (const field of ['身份证', '联系方式']) await phone.input(field).fill(message);
  // The draft must be on the disk before the app is hidden and later killed, as it is restored
  // from there.
  await phone.waitForDisk('110101199001011234');
  await phone.hideApp();
  // Moves this process, so `dayAfter()` names the next day from here on. Shifts add up: after the
  // second one it is two days ahead.
  shiftClock(DAY_MS);
  await phone.showApp(24 * 60);
  await phone.see(dayAfter());
  shiftClock(DAY_MS);
  // A page loaded anew knows nothing of shifts made in an earlier one, so it is given both days at
  // once.
  await phone.page.context().addInitScript(shiftClock, 2 * DAY_MS);
  await phone.killApp();
  await phone.tap('外来登记');
  await phone.tap('添加');
  await phone.see('已恢复您上次填写的内容');
  // The restored draft shows the present day, not the one on which it was begun.
  await phone.see(dayAfter());
  await phone.shoot('ae-visitor-next-day');
  await phone.input('姓名').fill('访客丙');
  await phone.input('出发地点').fill('上海');
  await phone.input('体温').fill('36.5');
  await phone.tap('确定');
  await phone.see('保存成功');
  const [{ idCardNum, phone: number, visitDate }] = await sent('visitor/registration');
  assert.deepEqual([idCardNum, number, visitDate], ['110101199001011234', '13812345678', dayAfter()]);
  // A saved registration leaves no draft behind: the next form starts with an empty name.
  await phone.tap('添加');
  assert.equal(await phone.input('姓名').inputValue(), '');
});
