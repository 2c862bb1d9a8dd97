/*
 * Checks how a record of the server is recognised as what a user has sent, although servers
 * reshape dates, blanks, ids and names. The cases hand `hasContent` a stored record, the sent one
 * and the list of fields that may be compared. The first ones use a small list of their own, the
 * later ones those of checks, bills and photos.
 */
import { BILL_FIELDS } from './billTypes';
import { hasContent } from './hasContent';
import { CHECK_FIELDS } from './inspectionFormTypes';
import { PHOTO_FIELDS } from './ownFields';

const MINUTE = 60_000;
/**
 * Midnight of 5 March in local time, as months count from 0.
 */
const MIDNIGHT = new Date(2026, 2, 5).getTime();

// Each row holds what was sent, then what was stored. The two rows about UTC need a local zone
// east of it: in China this midnight is 16:00 UTC on 4 March, and cutting it down to the whole UTC
// day gives the stored 4 March. Of the values 5, 5, 6 the first 5 uses up the only stored one, so
// the second finds no partner. The drawing places differ by about 0.001 and 0.32, where less than
// 0.01 passes. A star hides a character only on the stored side.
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
  ['no building and the id 0', { name: 'A', buildingId: '' }, { name: 'A', buildingId: 0 }, true],
  ['a building and the id 0', { name: 'A', buildingId: 5 }, { name: 'A', buildingId: 0 }, false],
  ['a rounded place on a drawing', { drawingPositionX: 2345.678912 }, { drawingPositionX: 2345.68 }, true],
  ['another place on a drawing', { drawingPositionX: 2345.678912 }, { drawingPositionX: 2346 }, false],
  ['a no and nothing', { name: 'A', isOk: false }, { name: 'A', isOk: null }, false],
  ['nothing that both have', { name: 'A' }, { phone: '1' }, false],
])('compares %s', (_name, sent, stored, isSame) => {
  const own = [
    'name',
    'phone',
    'remark',
    'temperature',
    'visitDate',
    'buildingId',
    'drawingPositionX',
    'values',
    'isOk',
    { users: ['userId'] },
  ];
  // The stored record goes first here, the other way round than in the rows.
  expect(hasContent(stored, sent, own)).toBe(isSame);
});

// The names of the procedure, the item and the user all differ, and still the records match, so
// ids have to decide. The second expectation changes nothing but an item's id.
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

// `description` is a main field: where a whole record lacks it, it is compared as nothing and
// fails against the sent text, while a row of a list just skips it. `isCc` is no field of
// `BILL_FIELDS` and so never counts.
it('misses the words only in a record that was read by itself', () => {
  const record = { buildingId: 5 };
  const sent = { buildingId: 5, description: '墙面空鼓', isCc: true };
  const isIn = (isWhole: boolean, more = {}) =>
    hasContent({ ...record, ...more }, sent, BILL_FIELDS, isWhole);
  expect([isIn(false), isIn(true), isIn(true, { description: '墙面空鼓' })]).toEqual([true, false, true]);
});

// The stored bill has the key `value` with undefined, which counts as nothing: it differs from
// '30' and equals an empty text.
it('tells two measurements apart by the design value that only one of them has', () => {
  const toBill = (value?: string) => ({ items: [{ itemId: 1, designValues: [{ value }] }] });
  const isIn = (sent: object) => hasContent(toBill(), sent, BILL_FIELDS, true);
  expect([toBill('30'), toBill('')].map(isIn)).toEqual([false, true]);
});

// Once both photos have an `objectId`, it alone decides, so the equal names in the last line don't
// help. With one id missing, the other fields are compared.
it('tells photos apart by their names until each has its upload', () => {
  const isSame = (one: object, other: object) =>
    hasContent({ files: [one] }, { files: [other] }, [{ files: PHOTO_FIELDS }]);
  const [name, objectId] = ['a.jpg', 'p1'];
  expect(isSame({ name, objectId }, { name, path: '/a.jpg' })).toBe(true);
  expect(isSame({ name, objectId }, { name, objectId: 'p2' })).toBe(false);
});
