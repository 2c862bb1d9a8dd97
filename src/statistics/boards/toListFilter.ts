/*
 * Turns a picked element of a chart into the filter for the list of bills behind it. The board
 * supplies the chart's kind and its defect codes, and the pick supplies the period, the company
 * and the element's name. The kind decides how that name is read: as a day, a state or a defect. A
 * chart the board doesn't know still gives a filter, with empty states and no `statsType`.
 */
import type { InventoryFilter } from '@/core/billTypes';
import { withLate } from '@/framework/billStates';
import {
  QC_STATE_ACCEPTED,
  QC_STATE_DELAYED,
  QC_STATE_REVIEWED,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
  TYPE_CODE_QUALITY_ACCEPTANCE,
  TYPE_CODE_QUALITY_INSPECTION,
} from '@/framework/constants';
import { addDay } from '@/framework/formatTime';
import type { Board, ChartKind } from './boards';
import type { ChartQuery } from './chartLoaders';

/** An element of a chart, and what the chart shows. */
export interface ChartPick extends ChartQuery {
  /** The element's name; of a trend its day. */
  data: string;
  /** The chart counts the bills past their deadline apart. */
  hasLate?: boolean;
}

const TYPES = [TYPE_CODE_QUALITY_INSPECTION, TYPE_CODE_QUALITY_ACCEPTANCE];
const DEFECTS = withLate([QC_STATE_UNRECTIFIED, QC_STATE_UNREVIEWED, QC_STATE_REVIEWED]);

const STATES: Record<string, string | undefined> = {
  待整改: QC_STATE_UNRECTIFIED,
  待复查: QC_STATE_UNREVIEWED,
  已延迟: QC_STATE_DELAYED,
  已关闭: QC_STATE_REVIEWED,
  已验收: QC_STATE_ACCEPTED,
};

/**
 * Trends, rates and companies count defects, so they fall back to `DEFECTS`; only the 待整改 part of
 * a companies chart narrows that.
 */
const statesOf = (kind: ChartKind | undefined, { data, hasLate }: ChartPick): string[] => {
  const state = STATES[data];
  if (kind === 'trend' || kind === 'rates') return DEFECTS;
  if (kind === 'companies') return state === QC_STATE_UNRECTIFIED ? withLate([state]) : DEFECTS;
  if (kind !== 'states' || !state) return [];
  // With `hasLate` the late bills have an element of their own, so 待整改 gives its one state;
  // without it the state goes through `withLate`.
  return hasLate ? [state] : withLate([state]);
};

/** "flawTrend" for "qualityFlawTrend". */
const toStatsType = ({ type }: Board, chartType: string) => {
  // Cuts by length alone, so the chart type has to begin with the board's type.
  const name = chartType.slice(type.length);
  return name.charAt(0).toLowerCase() + name.slice(1);
};

/** Which bills an element of a chart has counted. Their list leaves its last day out. */
export const toListFilter = (board: Board, pick: ChartPick): InventoryFilter => {
  const { chartType, inspectionType, constructionCompanyId, data } = pick;
  // `Object.hasOwn` keeps an inherited name such as "toString" from passing for a chart.
  const kind = Object.hasOwn(board.charts, chartType) ? board.charts[chartType].kind : undefined;
  const { field, codes } = board.defects;
  const [firstDay, lastDay] = kind === 'trend' ? [data, data] : [pick.startDate, pick.endDate];
  const type = TYPES.find(known => known === inspectionType);
  return {
    inspectionTypes: type ? [type] : TYPES,
    constructionCompanyId: constructionCompanyId ?? undefined,
    startDate: firstDay,
    endDate: addDay(lastDay),
    qcState: statesOf(kind, pick),
    [field]: kind === 'defects' && Object.hasOwn(codes, data) ? [codes[data]] : [],
    statsType: kind && toStatsType(board, chartType),
  };
};
