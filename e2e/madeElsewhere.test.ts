/*
 * Guards what the app does not know about: before each edit the server's records are filled with
 * additional fields and photos, and afterwards they are compared with what they were. One table
 * pairs each kind of record with the edit made on the phone and the single path that may differ.
 * Any other path in the result is something the app has dropped or altered on its way through the
 * form.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import type { Fields } from '../server/records';
import { openModule } from './openModule';
import { openPhone } from './phone';
import { signIn } from './signIn';

const phone = openPhone();

const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null;

const PHOTOS = ['a', 'b', 'c'].map(objectId => ({ objectId, name: `${objectId}.png`, length: 5 }));

/** The office notes more in each part of a record, and attaches more photos, than the app does. */
const enrich = (value: unknown, name = ''): unknown => {
  if (Array.isArray(value)) {
    // Lists of files grow to three at most: one photo of its own is followed by a and b, an empty
    // list gets a, b and c. Other lists keep their length.
    const all = /files$/i.test(name) ? [...value, ...PHOTOS].slice(0, 3) : value;
    return all.map(item => enrich(item));
  }
  // The server has its own list of standards.
  if (!isFields(value) || name === 'standard') return value;
  const fields = Object.entries(value).map(([field, content]) => [field, enrich(content, field)]);
  return { ...Object.fromEntries(fields), office: { notes: ['3.2', { id: 7 }] } };
};

/**
 * Makes 31 and "31" equal, as well as null and a field that is not there, so a mere change of
 * notation is not reported.
 */
const toText = (value: unknown) => String(value ?? '');

/** Where something else, or nothing, stands now. */
const listLost = (before: unknown, after: unknown, place = ''): string[] => {
  // Arrays count as fields too, with their indexes as names. The path is built with a leading dot
  // that slice removes: .9003.quantity becomes 9003.quantity.
  if (!isFields(before)) return toText(before) === toText(after) ? [] : [place.slice(1)];
  const now = isFields(after) ? after : {};
  // Goes by the names that were there before, so an added field is not reported. updateTime is
  // left out because saving renews it.
  return Object.keys(before)
    .filter(name => name !== 'updateTime')
    .flatMap(name => listLost(before[name], now[name], `${place}.${name}`));
};

const readRecords = (kind: string) =>
  phone.withRecords(records =>
    Object.fromEntries(
      records
        .of(kind)
        .list()
        .map(item => [item.id, item]),
    ),
  );

/**
 * Returns the edit without starting it, since the records have to be enriched and read before the
 * phone opens them.
 */
const editDraft = (module: string, description: string) => async () => {
  await openModule(phone, 'supervisor', module);
  await phone.tap(description);
  await phone.see('下一步');
  await phone.input('现场情况描述').fill('已扩大');
  await phone.tap('下一步');
  await phone.tap('保存');
  await phone.see('保存成功');
};

/** The first data have one of each kind; the other tab's records go when it comes. */
const openOnlyDraft = async (module: string, text: string | RegExp) => {
  await openModule(phone, 'supervisor', module);
  await phone.page.getByRole('tab', { name: /^待提交/ }).click();
  const drafts = phone.page.getByText(text).filter({ visible: true });
  // nth counts from zero, so this waits until there is no second match. A click on two matches
  // would fail.
  await drafts.nth(1).waitFor({ state: 'detached' });
  await drafts.click();
};

const measure = async () => {
  await openOnlyDraft('实测实量', '检查单详情');
  await phone.tap('垂直度');
  // 记录项2 is the second record and therefore index 1 in the expected path. The keys take off its
  // last digit and put a 5 in its place.
  await phone.input('记录项2').click();
  for (const key of ['删除一位', '5', '保存']) await phone.button(key).click();
  await phone.isGone('标准说明');
};

const editEquipment = async () => {
  await openOnlyDraft('材设记录', /^名称：/);
  await phone.button('其他信息').click();
  await phone.input('进场数量：').fill('31');
  await phone.tap('确定');
  await phone.tap('保存');
  await phone.see('保存成功');
};

const describeStep = async () => {
  await signIn(phone, 'owner');
  await phone.tap('示范集团');
  await phone.button(/^内控节点/).click();
  await phone.button('样板间验收的现场照片').click();
  await phone.input('描述信息').fill('已铺砖');
  await phone.tap('完成');
  await phone.see('待办内控节点');
};

for (const [form, kind, edit, changed] of [
  [
    'a quality bill',
    'qualityBills',
    editDraft('质量检查', '楼梯间梁底有细微裂缝，待测量宽度。'),
    '9003.description',
  ],
  ['a safety bill', 'safetyBills', editDraft('安全隐患', '电梯井口盖板松动。'), '9003.description'],
  ['a measurement', 'measurementBills', measure, '9003.items.2.measurementRecords.1.measureValues.0.value'],
  ['a delivery', 'equipmentRecords', editEquipment, '9003.quantity'],
  ['a step of a plan', 'planTasks', describeStep, '9021.attachmentDescription'],
] as const)
  test(`of ${form} that the office has written only what the user touches changes`, {
    skip: process.env.PLAIN ? 'other servers tell only what the app knows' : false,
  }, async () => {
    phone.withRecords(records => {
      const set = records.of(kind);
      for (const record of set.list())
        set.replace(enrich({ files: [], attachmentDescription: '待补充', ...record }) as typeof record);
    });
    const before = readRecords(kind);
    await edit();
    assert.deepEqual(listLost(before, readRecords(kind)), [changed]);
  });
