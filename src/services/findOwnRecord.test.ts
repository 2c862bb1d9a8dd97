import { findOwnRecord, hasContent } from './findOwnRecord';

const NOW = 1_800_000_000_000;
const ME = { userId: 501, since: NOW };
const SENT = {
  id: '_1',
  code: '',
  description: '墙面空鼓',
  buildingId: '5',
  lastRectificationDate: NOW + 999,
  files: [{ name: 'a.jpg', objectId: 'p1', uploadTime: 3 }],
};
const STORED = {
  id: 9100,
  code: 'ZJ-9100',
  creatorId: 501,
  createTime: NOW + 5,
  description: '墙面空鼓',
  buildingId: 5,
  lastRectificationDate: NOW,
  files: [{ objectId: 'p1', name: 'other.jpg', url: '/p1' }],
};

it.each<[string, object, object, boolean]>([
  ['what was sent, as the server keeps it', {}, {}, true],
  ['a list that tells only a part of it', { files: undefined, lastRectificationDate: undefined }, {}, true],
  ['what somebody else has written', { creatorId: 502 }, {}, false],
  ['what may be anybody’s', { creatorId: undefined }, {}, false],
  ['what may have been there before', { createTime: undefined, updateTime: NOW + 5 }, {}, false],
  ['the same text with another photo', { files: [{ objectId: 'p2', name: 'a.jpg' }] }, {}, false],
  ['the same text without a photo', { files: null }, {}, false],
  ['another text', { description: '墙面开裂' }, {}, false],
  ['an older one with the same content', { createTime: NOW - 3_600_000 }, {}, false],
  ['the answer to another create', {}, { known: ['9100'] }, false],
])('takes or leaves %s', (_name, changes, more, isOwn) => {
  // What a server leaves out of its lists is missing there.
  const record = JSON.parse(JSON.stringify({ ...STORED, ...changes }));
  expect(findOwnRecord([{ id: 1 }, record], SENT, { ...ME, ...more })?.id).toBe(isOwn ? 9100 : undefined);
});

it.each<[string, object, object, boolean]>([
  ['a day and its time', { checkDate: '2026-03-05' }, { checkDate: new Date(2026, 2, 5).getTime() }, true],
  ['people by their ids', { users: [{ userId: 7 }] }, { users: [{ userId: '7', userName: '监理甲' }] }, true],
  ['two lists of the same length', { users: [{ userId: 7 }] }, { users: [{ userId: 8 }] }, false],
  ['what was left empty', { name: 'A', remark: '' }, { name: 'A', remark: null }, true],
  ['a typed number', { temperature: '37.0' }, { temperature: 37 }, true],
  ['a no and nothing', { name: 'A', isOk: false }, { name: 'A', isOk: null }, false],
])('compares %s', (_name, sent, stored, isSame) => {
  expect(!!findOwnRecord([{ id: 1, creatorId: 501, createTime: NOW, ...stored }], sent, ME)).toBe(isSame);
});

it('misses the words only in a record that was read by itself', () => {
  const record = { buildingId: 5 };
  const sent = { buildingId: 5, description: '墙面空鼓', isCc: true };
  expect([hasContent(record, sent), hasContent(record, sent, true)]).toEqual([true, false]);
  expect(hasContent({ ...record, description: '墙面空鼓' }, sent, true)).toBe(true);
});

it('tells two measurements apart by the design value that only one of them has', () => {
  const toBill = (value?: string) => ({ items: [{ itemId: 1, designValues: [{ value }] }] });
  const isIn = (sent: object) => hasContent(toBill(), sent, true);
  expect([toBill('30'), toBill('')].map(isIn)).toEqual([false, true]);
});
