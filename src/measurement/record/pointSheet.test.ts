/*
 * Checks the sheet functions by feeding them plain rows of text and comparing the judged results.
 * A sheet comes from openSheet or a literal, is changed by writeField, which returns a new one,
 * and goes through judgeSheet. The cases cover judging from nothing, judging against an earlier
 * record, filling order and the comparison of two sheets.
 */
import { isSameSheet, judgeSheet, listFields, type Measured, openSheet, writeField } from './pointSheet';

/**
 * The limits are -5 to 8, both included, and two points are due unless a case says otherwise. With
 * a design value of 600, 603 deviates by 3 and passes, while 590 deviates by -10 and fails.
 */
const itemOf = (name: string, checkPointCount = 2) => ({
  judgeType: { code: `Domvale_Measurement_Judge_Type_${name}` },
  standard: { min: { value: -5, containBoundary: true }, max: { value: 8, containBoundary: true } },
  checkPointCount,
});

// The last column lists the results of the points that remain, so it can be shorter than the rows:
// a row without a value is dropped. With '3', '' and '4', two points remain, which is enough for a
// result.
it.each<[name: string, design: string, rows: string[][], isOk: boolean | null, points: (boolean | null)[]]>([
  ['Allowable_Deviation', '', [['3'], ['9']], false, [true, false]],
  ['Allowable_Deviation', '', [['3'], ['']], null, [true]],
  ['Allowable_Deviation', '', [['3'], [''], ['4']], true, [true, true]],
  ['Allowable_Deviation_Design', '600', [['603'], ['590']], false, [true, false]],
  ['Allowable_Deviation_Design', '', [['603'], ['590']], null, [null, null]],
  [
    'Allowable_Deviation_Design_Avg',
    '50',
    [
      ['49', '51', '53'],
      ['49', '', ''],
    ],
    null,
    [true, null],
  ],
  // A point that was begun keeps the item from its result.
  [
    'Allowable_Deviation_Design_Avg',
    '50',
    [
      ['49', '51', '53'],
      ['49', '51', '53'],
      ['49', '', ''],
    ],
    null,
    [true, true, null],
  ],
  ['Boolean', '', [['0'], ['1']], false, [true, false]],
  // As a whole: one result for all points.
  ['Range', '', [['3'], ['12']], false, [false, false]],
  ['Range', '', [['3'], ['']], null, [null]],
  ['Other', '', [['3'], ['4']], null, [null, null]],
])('%s with the design value "%s" and the points %j: %j', (name, design, rows, isOk, points) => {
  // No earlier record is passed, so the shortcut that returns a stored result for unchanged values
  // can't apply.
  const result = judgeSheet(itemOf(name), { design, rows });
  expect([result.isOk, result.measurementRecords?.map(point => point.isOk)]).toEqual([isOk, points]);
});

it('opens with a row for each point, and sends back what it was opened with', () => {
  // One point is due but two were measured, and the larger number decides how many rows open.
  // Without any records the due point still gets its row of three empty fields.
  const item = itemOf('Allowable_Deviation_Design_Avg', 1);
  const measureValues = ['49', '51', '53'].map((value, index) => ({ index, value }));
  const measurementRecords = [
    { isOk: true, measureValues },
    { isOk: true, measureValues },
  ];
  const sheet = openSheet(item, { designValues: [{ value: 50 }], measurementRecords });
  expect(sheet).toEqual({
    design: '50',
    rows: [measureValues, measureValues].map(row => row.map(({ value }) => value)),
  });
  expect(judgeSheet(item, sheet).measurementRecords).toEqual(measurementRecords);
  expect(openSheet(item, {}).rows).toEqual([['', '', '']]);
});

describe('what the office has measured', () => {
  const item = itemOf('Allowable_Deviation');
  // A row of this judge type shows the value at index 0 alone, so the width stands for what the
  // sheet must carry along unseen.
  const point = (index: number, length: number | string) => ({
    index,
    isOk: false,
    measureValues: [
      { index: 0, key: 'length', value: length },
      { index: 1, key: 'width', value: 600 },
    ],
  });
  // The stored results are false although 1 and 2 lie within the limits. A second judging would
  // turn them true, which makes it visible whether the stored result was kept.
  const before = {
    isOk: false,
    designValues: [{ value: 1, unit: 'mm' }],
    measurementRecords: [point(0, 1), point(1, 2)],
  };
  // Passes the same record to openSheet and judgeSheet, because judgeSheet finds out what has
  // changed by opening that record again.
  const typed = (record: Measured, row: number, text: string) =>
    judgeSheet(item, writeField(openSheet(item, record), { row, position: 0 }, text), record);

  it('goes back as it came while its values are the same', () => {
    // The typed '1' equals the stored number 1 once both are text.
    expect(typed(before, 0, '1')).toEqual(before);
    expect(typed({ isOk: false }, 0, '')).toEqual({ isOk: false });
  });

  it('keeps what a row does not show when its value changes', () => {
    // The changed length is saved as the text '3', while the untouched 2 stays the number it was.
    const [changed, left] = [point(0, '3'), point(1, 2)].map(known => ({ ...known, isOk: true }));
    expect(typed(before, 0, '3')).toEqual({ ...before, isOk: true, measurementRecords: [changed, left] });
    // The rows keep their points when one is emptied, and it keeps its width as long as it may be measured again.
    const emptied = { ...point(0, ''), isOk: null };
    expect(typed(before, 0, '')).toMatchObject({ isOk: null, measurementRecords: [emptied, left] });
    // The third point has a width but no length. Once the two measured points give a result, it is
    // left out.
    const more = { ...before, measurementRecords: [...before.measurementRecords, point(2, '')] };
    expect(typed(more, 0, '3')).toMatchObject({ isOk: true, measurementRecords: [changed, left] });
  });
});

it('is filled from the design value through all points', () => {
  const item = itemOf('Extremum');
  let sheet = openSheet(item, {});
  // The fields can be listed once beforehand, since writing changes neither the number of rows nor
  // their length. The design value comes first and gets '0'.
  for (const [index, field] of listFields(item, sheet).entries())
    sheet = writeField(sheet, field, String(index));
  expect(sheet).toEqual({ design: '0', rows: [['1'], ['2']] });
});

it.each([
  ['one more empty point', '', [['3'], [''], ['']], true],
  ['another value', '', [['4'], ['']], false],
  ['a design value', '600', [['3'], ['']], false],
])('a sheet with %s (%j, %j) holds the same: %s', (_name, design, rows, isSame) => {
  // Rows without a value are ignored on both sides, so ['3'], [''], [''] equals ['3'], [''].
  expect(isSameSheet({ design, rows }, { design: '', rows: [['3'], ['']] })).toBe(isSame);
});
