/*
 * Writes a standard as the interval of values it allows, with a fixed text for items of the
 * Boolean type.
 */
import type { Bound, MeasurementStandard } from '@/api/measurement';
import { isBoolean, isSet } from './measurementJudge';

interface Item {
  judgeType?: { code: string };
  standard?: MeasurementStandard | null;
}

/**
 * `isSet` keeps a bound of 0, which a plain truth test would replace by `none`.
 */
const textOf = (bound: Bound | null | undefined, none: string) => (isSet(bound?.value) ? bound?.value : none);

/** Which values pass; a bound that belongs to them stands at a full bracket. */
export const toStandardText = ({ judgeType, standard }: Item): string => {
  if (isBoolean(judgeType?.code ?? '')) return ' 合格：0，不合格:1';
  if (!standard) return '';
  const { min, max, unit = '' } = standard;
  // From -3 to 3 in mm, both included, reads 【-3，3】 mm.
  const opening = min?.containBoundary ? '【' : '「';
  const closing = max?.containBoundary ? '】' : '」';
  return `${opening}${textOf(min, '0')}，${textOf(max, '∞')}${closing} ${unit}`;
};
