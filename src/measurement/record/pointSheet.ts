import type { Judgement, MeasurementItemRecord, MeasurementPoint } from '@/core/measurementTypes';
import {
  isBoolean,
  isRecordOk,
  isSet,
  type JudgedItem,
  TYPES,
  valuesPerPoint,
} from '../judge/measurementJudge';

/** The fields of an item as the user fills them: a design value, and for each point its values. */
export interface PointSheet {
  design: string;
  rows: string[][];
}

export interface Field {
  row: number;
  position: number;
}

const DESIGN_ROW = -1;
export const DESIGN_FIELD: Field = { row: DESIGN_ROW, position: 0 };

export const isSameField = (one: Field, other: Field): boolean =>
  one.row === other.row && one.position === other.position;

export const hasDesignValue = ({ judgeType }: JudgedItem): boolean => !!TYPES[judgeType.code]?.hasDesignValue;

const toText = (value: unknown) => (value === null || value === undefined ? '' : String(value));

type MeasuredValue = NonNullable<MeasurementPoint['measureValues']>[number];

/** Some servers don't number the values of a point. */
const positionOf = ({ index }: MeasuredValue, place: number) => Number(index ?? place);

const findValue = (point: MeasurementPoint | undefined, position: number) =>
  point?.measureValues?.find((value, place) => positionOf(value, place) === position);

export const emptyRow = (item: JudgedItem): string[] => Array(valuesPerPoint(item.judgeType.code)).fill('');

/** What was measured of an item, and what follows from it. */
export type Measured = Pick<MeasurementItemRecord, 'isOk' | 'designValues' | 'measurementRecords'>;

/** A row for each point that has to be measured, filled with what was measured before. */
export const openSheet = (item: JudgedItem, { designValues, measurementRecords }: Measured): PointSheet => {
  const points = measurementRecords ?? [];
  const count = Math.max(points.length, item.checkPointCount);
  return {
    design: toText(designValues?.[0]?.value),
    rows: Array.from({ length: count }, (_, row) =>
      emptyRow(item).map((_empty, position) => toText(findValue(points[row], position)?.value)),
    ),
  };
};

export const readField = ({ design, rows }: PointSheet, { row, position }: Field): string =>
  row === DESIGN_ROW ? design : rows[row][position];

const replaceAt = <Item>(items: Item[], place: number, item: Item): Item[] =>
  items.map((known, index) => (index === place ? item : known));

export const writeField = (sheet: PointSheet, { row, position }: Field, text: string): PointSheet =>
  row === DESIGN_ROW
    ? { ...sheet, design: text }
    : { ...sheet, rows: replaceAt(sheet.rows, row, replaceAt(sheet.rows[row], position, text)) };

const isMeasured = (values: string[]): boolean => values.some(isSet);

/** Whether two sheets hold the same: one more empty point is nothing that could be lost. */
export const isSameSheet = (one: PointSheet, other: PointSheet): boolean => {
  const toContent = ({ design, rows }: PointSheet) => JSON.stringify([design, rows.filter(isMeasured)]);
  return toContent(one) === toContent(other);
};

/** In the order in which they are filled. */
export const listFields = (item: JudgedItem, { rows }: PointSheet): Field[] => [
  ...(hasDesignValue(item) ? [DESIGN_FIELD] : []),
  ...rows.flatMap((values, row) => values.map((_, position) => ({ row, position }))),
];

/** The result of one point, where points are judged by themselves. */
export const judgeRow = (item: JudgedItem, { design }: PointSheet, values: string[]): Judgement => {
  const judge = TYPES[item.judgeType.code];
  return judge?.autoCalculate ? judge.algorithm(values, item.standard, design) : null;
};

/** The values of a point as its row has them now. Other programs keep more of a point than the row shows. */
const fillPoint = (point: MeasurementPoint | undefined, values: (string | number)[]): MeasuredValue[] => {
  const shown = values.map((value, index) => {
    const known = findValue(point, index);
    return known && toText(known.value) === toText(value) ? known : { ...known, index, value };
  });
  const isHidden = (value: MeasuredValue, place: number) => !(positionOf(value, place) < values.length);
  return [...shown, ...(point?.measureValues ?? []).filter(isHidden)];
};

/**
 * What is to be saved of an item. With the same values it also keeps its result, which may come from a photo alone. A
 * row without a value is no point: one too many, or one that was emptied, must not keep the item from its result.
 */
export const judgeSheet = (
  item: JudgedItem,
  sheet: PointSheet,
  { isOk: result = null, designValues, measurementRecords }: Measured = {},
): Measured & { isOk: Judgement } => {
  const before = { designValues, measurementRecords };
  if (result !== null && isSameSheet(sheet, openSheet(item, before))) return { ...before, isOk: result };
  const toValue = (text: string) => (isBoolean(item.judgeType.code) && isSet(text) ? Number(text) : text);
  const all = sheet.rows.map((values, row) => {
    const point = measurementRecords?.[row];
    const measureValues = fillPoint(point, values.map(toValue));
    return { ...point, isOk: judgeRow(item, sheet, values), measureValues };
  });
  const measured = all.filter((_point, row) => isMeasured(sheet.rows[row]));
  const isOk = isRecordOk(measured, item, sheet.design);
  // Until then a point also stays for what other programs have prepared of it.
  const points =
    isOk === null
      ? all.filter(({ measureValues }) => measureValues.some(({ value }) => isSet(value)))
      : measured;
  const isJudgedAsWhole = !TYPES[item.judgeType.code]?.autoCalculate;
  const [design, ...others] = designValues ?? [];
  return {
    isOk,
    designValues:
      toText(design?.value) === sheet.design
        ? (designValues ?? [])
        : [{ ...design, value: sheet.design }, ...others],
    measurementRecords: isJudgedAsWhole ? points.map(point => ({ ...point, isOk })) : points,
  };
};
