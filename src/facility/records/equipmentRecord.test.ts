/*
 * Checks the rules of an equipment record that need no server: the way through the form's steps,
 * completeness, comparison with the old data and ownership of a draft. The tables hold input and
 * expected result side by side; only the ownership cases depend on stored state, the current user.
 */
import { storage } from '@/core/storage';
import {
  check,
  type FormPlace,
  findNextPlace,
  findPlaceBefore,
  isEditInfoChange,
  isOwnDraft,
} from './equipmentRecord';

const RECORD = {
  acceptanceCompanyName: '监理公司甲',
  batchCode: 'P-1',
  facilityCode: 'GC-001',
  facilityName: '螺纹钢',
  approachDate: 1,
};

// A step opened from the overview goes back there in both directions, so `base` with `isSingle`
// has `confirm` on both sides, while plain `base` has nothing before it.
it.each<[FormPlace, next: FormPlace, before: FormPlace | undefined]>([
  [{ editType: 'base' }, { editType: 'other' }, undefined],
  [{ editType: 'other' }, { editType: 'image' }, { editType: 'base' }],
  [{ editType: 'image', skip: true }, { editType: 'confirm' }, { editType: 'other' }],
  [{ editType: 'base', isSingle: true }, { editType: 'confirm' }, { editType: 'confirm' }],
  [{ editType: 'image', isSingle: true }, { editType: 'confirm' }, { editType: 'confirm' }],
])('leads from %j on and back', (place, next, before) => {
  // `toEqual` ignores undefined properties, so the `skip: undefined` that comes along from `base`
  // to `other` does no harm.
  expect(findNextPlace(place)).toEqual(next);
  expect(findPlaceBefore(place)).toEqual(before);
});

it.each(Object.keys(RECORD))('is not complete without %s', name => {
  // Some servers keep a day as its text.
  for (const approachDate of [1, '2024-03-05'])
    expect(check({ ...RECORD, approachDate } as never)).toBe(true);
  // One field is emptied at a time. An empty text is falsy, and an empty date gives no time above
  // zero.
  expect(check({ ...RECORD, [name]: '' })).toBe(false);
});

// Values are compared as text and a missing one counts as empty, so 1 equals '1' and '' equals
// undefined. Photos are compared as JSON, with a missing list read as [].
it.each([
  [{ quantity: 1 }, { quantity: '1' }, false],
  [{ supplier: '' }, {}, false],
  [{ supplier: '城南' }, {}, true],
  [{ qualified: false }, { qualified: true }, true],
  [{ files: [] }, {}, false],
  [{ files: [{ objectId: 'a' }] }, { files: [{ objectId: 'b' }] }, true],
])('compares %j with %j', (record, oldData, isChanged) => {
  expect(isEditInfoChange(record, oldData)).toBe(isChanged);
});

it.each([
  ['a new record', {}, true],
  ['his own draft', { id: 1, creatorId: 501, committed: false }, true],
  ["a colleague's draft", { id: 1, creatorId: 504, committed: false }, false],
  ['a draft whose author the server does not name', { id: 1, committed: false }, true],
  ['his submitted record', { id: 1, creatorId: 501, committed: true }, false],
])('lets the user change %s: %j', (_name, record, isOwn) => {
  // With 501 as the current user, author 501 passes and 504 does not; without an author only
  // `committed` decides.
  storage.saveTenant(501);
  expect(isOwnDraft(record)).toBe(isOwn);
});
