import { BILL_FIELDS } from '@/core/billTypes';
import { CHECK_FIELDS } from '@/core/inspectionFormTypes';
import { PHOTO_FIELDS } from '@/core/ownFields';
import { findOwnRecord, hasContent } from './findOwnRecord';

const NOW = 1_800_000_000_000;
const MINUTE = 60_000;
const ME = { userId: 501, since: NOW };
const MIDNIGHT = new Date(2026, 2, 5).getTime();
const SENT = {
  id: '_1',
  code: '',
  description: '墙面空鼓',
  buildingId: '5',
  inspectionCompanyName: '监理公司甲',
  lastRectificationDate: new Date(2026, 2, 5, 15, 30).getTime(),
  files: [{ name: 'a.jpg', objectId: 'p1', uploadTime: 3 }],
};
const STORED = {
  id: 9100,
  code: 'ZJ-9100',
  creatorId: 501,
  createTime: NOW + 5,
  description: '墙面空鼓',
  buildingId: 5,
  inspectionCompanyName: '监理公司甲',
  lastRectificationDate: SENT.lastRectificationDate,
  files: [{ objectId: 'p1', name: 'other.jpg', url: '/p1' }],
};

it.each<[string, object, object, boolean]>([
  ['what was sent, as the server keeps it', {}, {}, true],
  ['a list that tells only a part of it', { files: undefined, lastRectificationDate: undefined }, {}, true],
  ['a deadline that is kept as a day', { lastRectificationDate: new Date(2026, 2, 5).getTime() }, {}, true],
  ['a deadline that is told as a day', { lastRectificationDate: '2026-03-05' }, {}, true],
  ['a company that the server names itself', { inspectionCompanyName: '甲监理有限公司' }, {}, true],
  ['the words without their outer blanks', { description: '墙面空鼓 ' }, {}, true],
  ['what a clock that is behind has dated', { createTime: NOW - MINUTE }, {}, true],
  ['a draft that tells only its last change', { createTime: undefined, updateTime: NOW + 5 }, {}, true],
  ['a draft that tells no time at all', { createTime: null }, {}, true],
  ['what somebody else has written', { creatorId: 502 }, {}, false],
  ['what may be anybody’s', { creatorId: undefined }, {}, false],
  ['the same text with another photo', { files: [{ objectId: 'p2', name: 'a.jpg' }] }, {}, false],
  ['the same text without a photo', { files: null }, {}, false],
  ['the same text for another building', { buildingId: 6 }, {}, false],
  ['another deadline', { lastRectificationDate: '2026-03-06' }, {}, false],
  ['another text', { description: '墙面开裂' }, {}, false],
  ['an older one with the same content', { createTime: NOW - 3 * MINUTE }, {}, false],
  ['the answer to another create', {}, { known: ['9100'] }, false],
])('takes or leaves %s', (_name, changes, more, isOwn) => {
  // What a server leaves out of its lists is missing there.
  const record = JSON.parse(JSON.stringify({ ...STORED, ...changes }));
  const found = findOwnRecord([{ id: 1 }, record], SENT, BILL_FIELDS, { ...ME, ...more });
  expect(found?.id).toBe(isOwn ? 9100 : undefined);
});

it.each<[string, object, object, boolean]>([
  ['a day and its time', { visitDate: '2026-03-05' }, { visitDate: new Date(2026, 2, 5).getTime() }, true],
  ['a day that is kept as in UTC', { visitDate: MIDNIGHT }, { visitDate: '2026-03-04' }, true],
  ['the same as a time', { visitDate: '2026-03-05' }, { visitDate: Date.UTC(2026, 2, 4) }, true],
  ['a time of the day before', { visitDate: MIDNIGHT }, { visitDate: MIDNIGHT - MINUTE }, false],
  ['what pages write in another way', { name: 'A & "B"\nC ' }, { name: 'A &amp; &#34;B&#34; C' }, true],
  ['blanks alone and nothing', { name: 'A', remark: ' ' }, { name: 'A', remark: null }, true],
  ['people by their ids', { users: [{ userId: 7 }] }, { users: [{ userId: '7', name: '甲' }] }, true],
  ['two lists of the same length', { users: [{ userId: 7 }] }, { users: [{ userId: 8 }] }, false],
  ['how often a value was measured', { values: ['5', '5', '6'] }, { values: [5, 6, 6] }, false],
  ['what was left empty', { name: 'A', remark: '' }, { name: 'A', remark: null }, true],
  ['a typed number', { temperature: '37.0' }, { temperature: 37 }, true],
  ['a masked number', { phone: '13812345678' }, { phone: '138****5678' }, true],
  ['another masked number', { phone: '13812345678' }, { phone: '139****5678' }, false],
  ['a star that somebody has typed', { name: '3*4' }, { name: '3×4' }, false],
  ['a no and nothing', { name: 'A', isOk: false }, { name: 'A', isOk: null }, false],
  ['nothing that both have', { name: 'A' }, { phone: '1' }, false],
])('compares %s', (_name, sent, stored, isSame) => {
  const own = [
    'name',
    'phone',
    'remark',
    'temperature',
    'visitDate',
    'values',
    'isOk',
    { users: ['userId'] },
  ];
  expect(hasContent(stored, sent, own)).toBe(isSame);
});

it('knows a check whose procedure has another name on the server', () => {
  const check = {
    procedureId: 10,
    procedureName: '工序10 基层处理',
    description: '合格',
    checkDate: '2026-03-05T07:30:00.000Z',
    checkedProcedureItems: [{ itemId: 1, itemName: '基层', isChecked: true }],
    checkUsers: [{ userId: 501, userName: '监理甲', phone: '1' }],
  };
  const stored = {
    ...check,
    procedureName: '基层处理',
    checkDate: new Date(2026, 2, 5).getTime(),
    checkedProcedureItems: [{ itemId: '1', itemName: '基层处理' }],
    checkUsers: [{ userId: '501', userName: '甲' }],
  };
  expect(hasContent(stored, check, CHECK_FIELDS)).toBe(true);
  expect(hasContent({ ...stored, checkedProcedureItems: [{ itemId: 2 }] }, check, CHECK_FIELDS)).toBe(false);
});

it('misses the words only in a record that was read by itself', () => {
  const record = { buildingId: 5 };
  const sent = { buildingId: 5, description: '墙面空鼓', isCc: true };
  const isIn = (isWhole: boolean, more = {}) =>
    hasContent({ ...record, ...more }, sent, BILL_FIELDS, isWhole);
  expect([isIn(false), isIn(true), isIn(true, { description: '墙面空鼓' })]).toEqual([true, false, true]);
});

it('tells two measurements apart by the design value that only one of them has', () => {
  const toBill = (value?: string) => ({ items: [{ itemId: 1, designValues: [{ value }] }] });
  const isIn = (sent: object) => hasContent(toBill(), sent, BILL_FIELDS, true);
  expect([toBill('30'), toBill('')].map(isIn)).toEqual([false, true]);
});

it('tells photos apart by their names until each has its upload', () => {
  const isSame = (one: object, other: object) =>
    hasContent({ files: [one] }, { files: [other] }, [{ files: PHOTO_FIELDS }]);
  const [name, objectId] = ['a.jpg', 'p1'];
  expect(isSame({ name, objectId }, { name, path: '/a.jpg' })).toBe(true);
  expect(isSame({ name, objectId }, { name, objectId: 'p2' })).toBe(false);
});
