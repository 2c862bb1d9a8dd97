/*
 * Checks the rules for records on models and drawings: how a pick is merged with what was known
 * before, where dots are placed, when they count as done and when a drawing's records are sent
 * again. It also covers the reading of measured results and of page types. The functions run for
 * real; only the box lookup, the loader of the quality records and the send callback are replaced.
 */
import { readPageType } from '@/services/bimPages';
import { readResults } from './MeasuredElements';
import { getMarkerInfo, toRelevantBlueprint } from './pickedPlace';
import { RecordLayer } from './RecordLayer';
import { drawingDots, placeOnModel, type RecordDot } from './recordDots';
import { recordKinds } from './recordKinds';

const point = { x: 1, y: 2, z: 3 };

// Each row holds the new mark, the earlier one and what must be kept. What the new mark has wins,
// and gaps are filled from the earlier one: eye 1 replaces eye 0, while the section 'cut' survives
// only if the mark brings no section of its own.
it.each([
  [
    'a first mark',
    { position: { eye: 1 }, positionCoordinate: point },
    undefined,
    { position: { eye: 1 }, positionCoordinate: point },
  ],
  [
    'a first mark without a point',
    { position: { eye: 1 } },
    undefined,
    { position: { eye: 1 }, positionCoordinate: {} },
  ],
  [
    'the earlier point and section',
    { position: { eye: 1 } },
    { position: { eye: 0, sectionBoxState: 'cut' }, positionCoordinate: point },
    { position: { eye: 1, sectionBoxState: 'cut' }, positionCoordinate: point },
  ],
  [
    'a section of its own',
    { position: { sectionBoxState: 'new' }, positionCoordinate: point },
    { position: { sectionBoxState: 'cut' }, positionCoordinate: { x: 9, y: 9, z: 9 } },
    { position: { sectionBoxState: 'new' }, positionCoordinate: point },
  ],
])('a pick keeps %s', (_case, marker, earlier, kept) => {
  expect(getMarkerInfo(marker, earlier)).toEqual(kept);
});

it.each([
  ['with its point', {}, { drawingPositionX: 5, drawingPositionY: 6 }, 'plan.dwg'],
  ['without a point', {}, undefined, 'plan.dwg'],
  [
    'no more, once its point was taken away',
    { drawingPositionX: 0, drawingPositionY: 0 },
    undefined,
    undefined,
  ],
])('a drawing belongs to a record %s', (_case, earlier, position, drawingName) => {
  // The earlier fields are spread over the file, so in the last row it already has a point at 0,
  // 0. Without a new pick that counts as a point taken away, and the result is empty.
  const file = { drawingStrovaFileId: 7, name: 'plan.dwg', ...earlier };
  const pick = position && { env: 'online' as const, ...position };
  expect(toRelevantBlueprint(file, pick)).toEqual(
    drawingName ? { drawingStrovaFileId: 7, drawingName, ...position } : {},
  );
});

// This pick has no drawingPositionX or Y, only a mark with a 3D point. Its x and y become the
// place on the drawing, and z is dropped.
it('takes the point of a drawing also from the mark of another platform', () => {
  const file = { drawingStrovaFileId: 7, name: 'plan.dwg', drawingPositionX: 0, drawingPositionY: 0 };
  expect(toRelevantBlueprint(file, { env: 'online', markerInfo: { positionCoordinate: point } })).toEqual({
    drawingStrovaFileId: 7,
    drawingName: 'plan.dwg',
    drawingPositionX: 1,
    drawingPositionY: 2,
  });
});

it('draws records with a point at once, the others on top of their elements', async () => {
  // Only the first record has a usable point. The text 'null', a missing coordinate and '{}' all
  // lead to the element's box instead.
  const records: RecordDot[] = [
    { inspectionId: 1, qcState: 'unrectified', elementId: 'a', positionCoordinate: JSON.stringify(point) },
    { inspectionId: 2, qcState: 'reviewed', elementId: 'b', positionCoordinate: 'null' },
    { inspectionId: 3, qcState: 'reviewed', elementId: 'b' },
    { inspectionId: 4, qcState: 'reviewed', elementId: 'gone' },
    { inspectionId: 5, qcState: 'reviewed', elementId: 'b', positionCoordinate: '{}' },
  ];
  // The middle of this box is x = (0 + 4) / 2 = 2 and y = (0 + 2) / 2 = 1, with the larger z, 6,
  // as its top. The error for 'gone' must cost only the dot of that record.
  const findBox = jest.fn(async (elementId: string | number) => {
    if (elementId === 'gone') throw new Error('404');
    return { min: { x: 0, y: 0, z: 3 }, max: { x: 4, y: 2, z: 6 } };
  });
  const shown: unknown[][] = [];
  await placeOnModel(records, findBox, dots =>
    shown.push(
      dots.map(dot => [dot.inspectionId, dot.drawingPositionX, dot.drawingPositionY, dot.drawingPositionZ]),
    ),
  );
  // The second call repeats record 1, because each call passes the full list so far and not just
  // the additions. Record 4 is left out.
  expect(shown).toEqual([
    [[1, 1, 2, 3]],
    [
      [1, 1, 2, 3],
      [2, 2, 1, 6],
      [3, 2, 1, 6],
      [5, 2, 1, 6],
    ],
  ]);
  // Four records need a box but they name only two elements, 'b' and 'gone', and each element is
  // asked for once.
  expect(findBox).toHaveBeenCalledTimes(2);
});

it('draws only what has a place on a drawing, and gives the page values', () => {
  // The 0 is deliberate: it is a valid coordinate, and a plain truth test would lose this dot.
  const place = { drawingPositionX: 0, drawingPositionY: 6, position: '{"eye":1}' };
  const dots = drawingDots([{ inspectionId: 1 }, { inspectionId: 2, ...place }]);
  expect(dots).toMatchObject([{ inspectionId: 2, position: { eye: 1 } }]);
});

// The last three rows have no qcState, so their state comes from committed and qualified.
// Committed but not qualified, for example, gives the not-standard state, whose colour isn't the
// closed one, so the dot isn't done.
it.each<[RecordDot, isDone: boolean]>([
  [{ qcState: 'unrectified' }, false],
  [{ qcState: 'unreviewed' }, false],
  [{ qcState: 'staged' }, false],
  [{ qcState: 'reviewed' }, true],
  [{ qcState: 'qualified' }, true],
  [{ qcState: 'unqualified' }, false],
  [{ committed: true, qualified: true }, true],
  [{ committed: true, qualified: false }, false],
  [{ committed: false }, false],
])('shows of %j by more than its colour whether it is done: %s', (record, isDone) => {
  // The coordinates are only there to pass the filter of drawingDots.
  const [dot] = drawingDots([{ ...record, drawingPositionX: 1, drawingPositionY: 1 }]);
  expect(dot.isDone).toBe(isDone);
});

// An answer of null leaves the dots on the page alone, while an answer whose data is null counts
// as an empty list and is sent.
it.each([
  ['stay when nobody can tell of others', null, 0],
  ['go when there are none any more', { data: null }, 1],
])('the records on a drawing %s', async (_case, answer, count) => {
  jest.spyOn(recordKinds.QUALITY, 'getOnDrawing').mockResolvedValue(answer);
  const send = jest.fn();
  await new RecordLayer({ feature: 'QUALITY', fileId: 1 }, send).load();
  expect(send).toHaveBeenCalledTimes(count);
});

// A later entry of the list counts as newer. Item 1 takes its result from the second entry but
// keeps its place before item 2, which was measured only once.
it('takes the newest result of each measured item', () => {
  const items = [
    { itemId: 1, itemName: '平整度', isOk: false },
    { itemId: 2, itemName: '垂直度', isOk: true },
  ];
  const again = [{ itemId: 1, itemName: '平整度', isOk: true }];
  const results = readResults({
    elementId: 1,
    measurementInspectionElementInfos: [{ items }, { items: again }],
  });
  expect(results).toEqual([again[0], items[1]]);
});

it.each([
  ['PAGE_TYPE_DETAIL', { purpose: 'show' }],
  ['PAGE_TYPE_NEW_SECURITY', { purpose: 'new', feature: 'SECURITY' }],
  ['PAGE_TYPE_EDIT_EQUIPMENT', { purpose: 'edit', feature: 'EQUIPMENT' }],
  ['PAGE_TYPE_QUALITY_MODEL', { purpose: 'records', feature: 'QUALITY' }],
] as const)('reads %s', (type, parts) => {
  expect(readPageType(type)).toEqual(parts);
});
