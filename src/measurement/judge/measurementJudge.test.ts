/*
 * Pins down how points and items are judged, by running the algorithms in `TYPES` and `isRecordOk`
 * over small tables. The first tables feed `judge` with values, bounds and a design value; the
 * last one builds points that already carry a result and asks for the result of their item.
 */
import type { Bound } from '@/api/measurement';
import type { Judgement } from '@/core/measurementTypes';
import { isRecordOk, TYPES, type Value } from './measurementJudge';

const type = (name: string) => `Domvale_Measurement_Judge_Type_${name}`;
/**
 * Serves for a minimum and a maximum alike, and includes the bound itself unless told otherwise.
 */
const upTo = (value: Value, containBoundary = true): Bound => ({ value, containBoundary });
const judge = (name: string, values: Value[], min?: Bound, max?: Bound, design?: Value) =>
  TYPES[type(name)]?.algorithm(values, { min, max }, design);

// A lone upper bound of 8 works on the absolute value, so -8 passes and -8.01 fails; a lone lower
// bound of 10 keeps the sign, so -11 fails. A '-' was typed but is no number, so it fails, where
// an empty value would give null.
it.each<[bounds: [min?: Bound, max?: Bound], passes: Value[], fails: Value[]]>([
  [
    [undefined, upTo(8)],
    [-8, '8', 0, '0'],
    ['8.01', -8.01, '-'],
  ],
  [[undefined, upTo(8, false)], [7.9], [8, -8]],
  [
    [upTo(-5, false), upTo(5)],
    [5, 0, '-4.99'],
    [-5, 5.1],
  ],
  [[upTo(10)], [10, 1000], [9.99, -11]],
  [[upTo(0), upTo(0)], [0], [0.1, -0.1]],
])('with the bounds %j a point passes at %j and fails at %j', (bounds, passes, fails) => {
  expect(passes.map(value => judge('Allowable_Deviation', [value], ...bounds))).toEqual(
    passes.map(() => true),
  );
  expect(fails.map(value => judge('Allowable_Deviation', [value], ...bounds))).toEqual(
    fails.map(() => false),
  );
});

// The rows that lie on a bound guard the whole-number arithmetic: 203.968 less 203.973 is compared
// as -5 with -5, scaled by 1000. An average is compared as a sum: 49 + 51 + 53 less 3 times 50 is
// 3, which is within 3 times 1 but above 3 times 0.9.
it.each<[name: string, values: Value[], design: Value, min: Value, max: Value, result: Judgement]>([
  ['Allowable_Deviation_Design', ['103'], '100', -3, 3, true],
  ['Allowable_Deviation_Design', ['96'], '100', -3, 3, false],
  ['Allowable_Deviation_Design', ['96'], '', -3, 3, null],
  ['Allowable_Deviation_Design', ['0.3'], '0.1', 0.2, 1, true],
  ['Allowable_Deviation_Design', ['203.968'], '203.973', -0.005, 0.005, true],
  ['Allowable_Deviation_Design', ['203.967'], '203.973', -0.005, 0.005, false],
  ['Allowable_Deviation_Design_Avg', ['7847.1', '7847.2', '7847.3'], 7847.1, 0.1, 0.1, true],
  ['Allowable_Deviation_Design_Avg', ['49', '51', '53'], 50, 1, 1, true],
  ['Allowable_Deviation_Design_Avg', ['49', '51', '53'], 50, -1, 0.9, false],
  ['Allowable_Deviation_Design_Avg', ['49', '', '53'], 50, 1, 1, null],
  ['Allowable_Deviation_Design_Avg', ['49', '51'], 50, 1, 1, null],
  ['Boolean', [0], null, null, null, true],
  ['Boolean', ['1'], null, null, null, false],
  ['Boolean', [2], null, null, null, null],
  ['Extremum', [18, 23, 21], 20, 3, 3, true],
  ['Extremum', [18, 23, 21], 20, null, 2.9, false],
  ['Extremum', [18], '-', null, 3, false],
  ['Extremum_Max', ['3', '7', '5'], null, 7, 7, true],
  ['Extremum_Min', ['3', '7', '5'], null, 3, null, true],
  ['Extremum_Min', ['3', '7', '5'], null, 4, null, false],
  ['Range', [3, 7, 5], null, 4, 4, true],
  ['Range', ['', '-', 5], null, 0, 0, true],
  ['Range', ['', '-'], null, 0, 0, null],
  ['Extremum_Max', [3], null, null, null, null],
])('%s of %j with the design value %j, from %j to %j: %j', (name, values, design, min, max, result) => {
  // For a null value the bound object is still there, but `counts` takes it for no bound.
  const bound = (value: Value) => ({ value, containBoundary: true });
  expect(judge(name, values, bound(min), bound(max), design)).toBe(result);
});

it('has no smallest value without a lower bound', () => {
  // If the algorithm did not ask for a minimum first, it would fall back on the upper bound, and 3
  // would pass as within 8.
  expect(judge('Extremum_Min', [3], undefined, upTo(8))).toBeNull();
});

/**
 * Undefined becomes null, which `valuesOf` drops, so a gap shortens the list; an empty text stays
 * in it.
 */
const point = (isOk: Judgement, ...values: Value[]) => ({
  isOk,
  measureValues: values.map((value, index) => ({ index, value: value ?? null })),
});

// Where points are judged by themselves, the first one that is not good decides, so their order
// matters: cleared before bad gives null, bad before cleared gives false.
it.each<[string, name: string, count: number, points: ReturnType<typeof point>[], result: Judgement]>([
  ['two of three points', 'Extremum_Max', 3, [point(null, 3), point(null, 4)], null],
  [
    'enough points, the first cleared',
    'Extremum_Max',
    2,
    [point(null, ''), point(null, 3), point(null, 9)],
    false,
  ],
  ['no points asked for, all good', 'Allowable_Deviation', 0, [point(true, 3)], true],
  ['good, cleared, bad', 'Allowable_Deviation', 2, [point(true, 1), point(null, ''), point(false, 9)], null],
  ['good, bad, cleared', 'Allowable_Deviation', 2, [point(true, 1), point(false, 9), point(null, '')], false],
  ['an average with two values', 'Allowable_Deviation_Design_Avg', 1, [point(null, 1, undefined, 3)], null],
  ['an average with three', 'Allowable_Deviation_Design_Avg', 1, [point(true, 1, 2, 3)], true],
  ['an unknown way to judge', 'Other', 0, [point(true, 1)], null],
])('an item with %s', (_name, name, checkPointCount, points, result) => {
  const item = { judgeType: { code: type(name) }, checkPointCount, standard: { max: upTo(8) } };
  expect(isRecordOk(points, item, 0)).toBe(result);
});
