import type { InventoryFilter } from '@/core/billTypes';
import {
  QC_STATE_ACCEPTED,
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
}

const TYPES = [TYPE_CODE_QUALITY_INSPECTION, TYPE_CODE_QUALITY_ACCEPTANCE];
const DEFECTS = [QC_STATE_UNRECTIFIED, QC_STATE_UNREVIEWED, QC_STATE_REVIEWED];

const STATES: Record<string, string | undefined> = {
  待整改: QC_STATE_UNRECTIFIED,
  待复查: QC_STATE_UNREVIEWED,
  已关闭: QC_STATE_REVIEWED,
  已验收: QC_STATE_ACCEPTED,
};

const statesOf = (kind: ChartKind | undefined, data: string): string[] => {
  const state = STATES[data];
  if (kind === 'trend' || kind === 'rates') return DEFECTS;
  if (kind === 'companies') return state === QC_STATE_UNRECTIFIED ? [state] : DEFECTS;
  return kind === 'states' && state ? [state] : [];
};

/** "flawTrend" for "qualityFlawTrend". */
const toStatsType = ({ type }: Board, chartType: string) => {
  const name = chartType.slice(type.length);
  return name.charAt(0).toLowerCase() + name.slice(1);
};

/** Which bills an element of a chart has counted. Their list leaves its last day out. */
export const toListFilter = (board: Board, pick: ChartPick): InventoryFilter => {
  const { chartType, inspectionType, constructionCompanyId, data } = pick;
  const kind = Object.hasOwn(board.charts, chartType) ? board.charts[chartType].kind : undefined;
  const { field, codes } = board.defects;
  const [firstDay, lastDay] = kind === 'trend' ? [data, data] : [pick.startDate, pick.endDate];
  const type = TYPES.find(known => known === inspectionType);
  return {
    inspectionTypes: type ? [type] : TYPES,
    constructionCompanyId: constructionCompanyId ?? undefined,
    startDate: firstDay,
    endDate: addDay(lastDay),
    qcState: statesOf(kind, data),
    [field]: kind === 'defects' && Object.hasOwn(codes, data) ? [codes[data]] : [],
    statsType: kind && toStatsType(board, chartType),
  };
};
