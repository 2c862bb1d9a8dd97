/*
 * Checks by which signs findOwnRecord takes a stored record for the answer to a lost create. Each
 * row changes STORED in one respect, may add to what is known of the first try, and says whether
 * the record still counts as the user's own.
 */
import { BILL_FIELDS } from '@/core/billTypes';
import { findOwnRecord } from './findOwnRecord';

const NOW = 1_800_000_000_000;
/**
 * One minute before the first try is still put down to a slow clock; three minutes make an older
 * record.
 */
const MINUTE = 60_000;
const ME = { userId: 501, since: NOW };
/**
 * Months count from 0 in Date, so this deadline is 5 March 2026, 15:30, and matches "2026-03-05"
 * below.
 */
const SENT = {
  id: '_1',
  code: '',
  description: '墙面空鼓',
  buildingId: '5',
  inspectionCompanyName: '监理公司甲',
  lastRectificationDate: new Date(2026, 2, 5, 15, 30).getTime(),
  files: [{ name: 'a.jpg', objectId: 'p1', uploadTime: 3 }],
};
/**
 * Differs from SENT where a server may: the building is a number, not a text, and the photo has
 * another name under the same objectId.
 */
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
  // The record before it has only an id and must be passed over.
  const found = findOwnRecord([{ id: 1 }, record], SENT, BILL_FIELDS, { ...ME, ...more });
  expect(found?.id).toBe(isOwn ? 9100 : undefined);
});
