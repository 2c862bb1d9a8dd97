/*
 * Runs three ways of merging measured items through one table of inputs, then checks how whole
 * bodies are joined before sending. Records are written as short texts: one helper parses them,
 * the other prints the merged list back, so each row also pins the order of items. The three
 * merges differ in one row only, which is why their expected results stand beside their names.
 */
import type { MeasurementBody, MeasurementItemRecord } from '@/core/measurementTypes';
import { mergeBodies, mergeItems, mergeUnsent, replaceItems, toParts } from './measurementMerges';

type Records = MeasurementItemRecord[];

/**
 * "2oc" gives itemId 2, old "o" and value "c". What is left out gets no key at all, since an
 * undefined one would overwrite the stored value when records are spread over each other. An empty
 * text matches nothing and gives an empty list.
 */
const items = (text: string): Records =>
  text.split(' ').flatMap(part => {
    const [, itemId, old, value] = /^(\d)(o?)(\w?)$/.exec(part) ?? [];
    return itemId ? { itemId: Number(itemId), ...(old && { old }), ...(value && { value }) } : [];
  });
const show = (records: Records) =>
  records.map(({ itemId, old = '', value = '' }) => `${itemId}${old}${value}`).join(' ');

/** An item by its number; "o" marks what only its stored form has, the last letter what was measured. */
describe.each([
  ['the detail takes in only known items', mergeItems, '1oa 2oc'],
  ['what is unsent keeps its order and gains the new ones', mergeUnsent, '1oa 2oc 5d'],
  ['a staged review replaces whole items', replaceItems, '1oa 2c'],
])('%s', (_name, merge, result) => {
  // In the first row item 1 is only stored, item 5 only new and item 2 in both: spreading "2c"
  // over "2ob" gives "2oc", replacing it gives "2c".
  it.each([
    ['1oa 2ob', '2c 5d', result],
    ['1oa 2ob', '', '1oa 2ob'],
    ['', '2c 5d', '2c 5d'],
    ['', '', ''],
  ])('%j with %j', (stored, records, merged) => {
    expect(show(merge(items(stored), items(records)))).toBe(merged);
  });

  it('whether ids come as numbers or as texts', () => {
    // A strict comparison would leave "a" in place or list the item twice; the match also fails on
    // a second record.
    expect(merge([{ itemId: 1, value: 'a' }], [{ itemId: '1', value: 'b' }])).toMatchObject([{ value: 'b' }]);
  });
});

describe('one body for several changes', () => {
  const first: MeasurementBody = { baseInfo: { floorName: 'F05' }, records: items('1a') };
  const result = { stateInfo: { isOk: true } };
  // An empty baseInfo still replaces the old one, as only a missing one falls back. In the last
  // row the waiting 9 wins over the 0 of the review, and records missing on both sides become an
  // empty list.
  it.each<[string, MeasurementBody | undefined, MeasurementBody, MeasurementBody]>([
    ['is the change itself when nothing waits', undefined, first, first],
    [
      'gathers its parts',
      first,
      { records: items('2b'), ...result },
      { ...first, ...result, records: items('1a 2b') },
    ],
    [
      'takes a new place and a new result',
      { ...first, ...result },
      { baseInfo: {}, stateInfo: { isOk: false } },
      { baseInfo: {}, stateInfo: { isOk: false }, records: items('1a') },
    ],
    [
      'keeps the rectification that a review answers',
      { baseInfo: { rectificationId: 9 } },
      { stateInfo: { isOk: true, rectificationId: 0 } },
      { baseInfo: { rectificationId: 9 }, stateInfo: { isOk: true, rectificationId: 9 }, records: [] },
    ],
  ])('%s', (_name, unsent, body, merged) => {
    expect(mergeBodies(unsent, body)).toEqual(merged);
  });

  it('finds records inside the result too', () => {
    expect(toParts({ stateInfo: { isOk: true, records: items('1a') } })).toEqual({
      stateInfo: { isOk: true },
      records: items('1a'),
    });
  });
});
