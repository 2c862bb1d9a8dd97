import type { Bound, MeasurementStandard } from '@/api/measurement';
import type { Judgement, MeasurementPoint } from '@/core/measurementTypes';

/** As it was typed, or as the server has it. */
export type Value = string | number | null | undefined;

interface JudgeType {
  code: string;
  /** The values are compared with one of the drawings. */
  hasDesignValue: boolean;
  /** Each point is judged by itself as soon as it is measured, else the item as a whole. */
  autoCalculate: boolean;
  /** Takes the values of the point, or the first value of each point of the item. */
  algorithm(values: Value[], standard?: MeasurementStandard | null, design?: Value): Judgement;
}

export const isSet = (value: Value): boolean => value !== null && value !== undefined && value !== '';

const counts = (bound?: Bound | null): bound is Bound => !!bound && isSet(bound.value);

const isAbove = (quantity: number, { value, containBoundary }: Bound) =>
  quantity > Number(value) || (!!containBoundary && quantity === Number(value));
const isBelow = (quantity: number, { value, containBoundary }: Bound) =>
  quantity < Number(value) || (!!containBoundary && quantity === Number(value));

/** A lone upper bound limits the deviation in both directions. */
const isWithin = (quantity: number, { min, max }: MeasurementStandard): Judgement => {
  if (counts(min) && counts(max)) return isAbove(quantity, min) && isBelow(quantity, max);
  if (counts(max)) return isBelow(Math.abs(quantity), max);
  return counts(min) ? isAbove(quantity, min) : null;
};

const countDecimals = (value: number): number => String(value).split('.')[1]?.length ?? 0;

/** What is compared with the bounds, or so many times as much. */
type Quantity = (values: number[], design: number) => number;

/** Calculates in whole numbers, as on paper: 203.968 is 0.005 less than 203.973, and not a trace more. */
const compare = (
  quantity: Quantity,
  [values, design]: Parameters<Quantity>,
  { min, max }: MeasurementStandard,
  times = 1,
): Judgement => {
  const limits = [min, max].filter(counts).map(({ value }) => Number(value));
  const scale = 10 ** Math.max(...[...values, design, ...limits].map(countDecimals));
  const toWhole = (value: number) => Math.round(value * scale);
  const toLimit = (bound?: Bound | null) =>
    counts(bound) ? { ...bound, value: toWhole(Number(bound.value)) * times } : null;
  const result = quantity(values.map(toWhole), toWhole(design));
  return isWithin(result, { min: toLimit(min), max: toLimit(max) });
};

const perPoint =
  (quantity: Quantity, valueCount = 1, hasDesignValue = true): JudgeType['algorithm'] =>
  (values, standard, design) => {
    const isMeasured = values.length >= valueCount && values.slice(0, valueCount).every(isSet);
    if (!isMeasured || !standard || (hasDesignValue && !isSet(design))) return null;
    return compare(quantity, [values.map(Number), Number(design ?? 0)], standard, valueCount);
  };

const perItem =
  (quantity: Quantity, hasDesignValue = false): JudgeType['algorithm'] =>
  (values, standard, design) => {
    const measured = values.filter(value => isSet(value) && !Number.isNaN(Number(value))).map(Number);
    if (measured.length === 0 || !standard || (hasDesignValue && !isSet(design))) return null;
    return compare(quantity, [measured, Number(design ?? 0)], standard);
  };

const largestDeviation: Quantity = (values, design) =>
  Math.max(...values.map(value => Math.abs(value - design)));
const smallest = perItem(values => Math.min(...values));
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);

const judgeBoolean: JudgeType['algorithm'] = ([value]) => {
  if (!isSet(value)) return null;
  if (Number(value) === 0) return true;
  return Number(value) === 1 ? false : null;
};

const codeOf = (name: string) => `Domvale_Measurement_Judge_Type_${name}`;
const BOOLEAN = codeOf('Boolean');
const AVERAGE = codeOf('Allowable_Deviation_Design_Avg');

const ALL: [
  code: string,
  hasDesignValue: boolean,
  autoCalculate: boolean,
  algorithm: JudgeType['algorithm'],
][] = [
  [codeOf('Extremum'), true, false, perItem(largestDeviation, true)],
  [codeOf('Extremum_Max'), false, false, perItem(values => Math.max(...values))],
  [codeOf('Extremum_Min'), false, false, (values, by) => (by?.min ? smallest(values, by) : null)],
  [codeOf('Allowable_Deviation'), false, true, perPoint(([value]) => value, 1, false)],
  [codeOf('Allowable_Deviation_Design'), true, true, perPoint(([value], design) => value - design)],
  [AVERAGE, true, true, perPoint((values, design) => sum(values) - 3 * design, 3)],
  [codeOf('Range'), false, false, perItem(values => Math.max(...values) - Math.min(...values))],
  [BOOLEAN, false, true, judgeBoolean],
];

/** The ways to judge an item, by the code that its standard names. */
export const TYPES: Record<string, JudgeType | undefined> = Object.fromEntries(
  ALL.map(([code, hasDesignValue, autoCalculate, algorithm]) => [
    code,
    { code, hasDesignValue, autoCalculate, algorithm },
  ]),
);

export const isBoolean = (code: string): boolean => code === BOOLEAN;

/** How many values are measured at one point. */
export const valuesPerPoint = (code: string): number => (code === AVERAGE ? 3 : 1);

/** What the judge has to know of an item. */
export interface JudgedItem {
  judgeType: { code: string };
  standard?: MeasurementStandard | null;
  checkPointCount: number;
}

const valuesOf = ({ measureValues }: MeasurementPoint): Value[] =>
  (measureValues ?? []).map(({ value }) => value).filter(value => value !== null && value !== undefined);

const isComplete = (points: Value[][], { checkPointCount, judgeType }: JudgedItem): boolean => {
  const count = valuesPerPoint(judgeType.code);
  const isMeasured = (values: Value[]) => values.length >= count && values.slice(0, count).every(isSet);
  return points.filter(isMeasured).length >= checkPointCount;
};

/** The result of an item, once enough of its points are measured. */
export const isRecordOk = (points: MeasurementPoint[], item: JudgedItem, design?: Value): Judgement => {
  const judge = TYPES[item.judgeType.code];
  const measured = points.map(valuesOf).filter(values => values.length > 0);
  if (!judge || !isComplete(measured, item)) return null;
  if (!judge.autoCalculate) {
    return judge.algorithm(
      measured.map(([value]) => value),
      item.standard,
      design,
    );
  }
  const decisive = points.find(({ isOk }) => isOk !== true);
  return decisive ? decisive.isOk : true;
};
