import { askTwice } from '@/core/askTwice';
import { DateUtil } from '@/core/DateUtil';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import * as qualityService from '@/services/qualityService';
import type { Board, Chart } from './boards';

/** What a chart is asked for; days are texts as "2024-05-16". */
export interface ChartQuery {
  chartType: string;
  startDate: string;
  endDate: string;
  /** Nothing or an empty text for all types. */
  inspectionType?: string;
  /** Nothing or "0" for all units. */
  constructionCompanyId?: Id | null;
}

/** One chart as the page gets it, with its query; the days are local midnights in milliseconds. */
export interface StatisticsChartData extends Omit<ChartQuery, 'startDate' | 'endDate'> {
  statisticsType: Board['type'];
  /** The enterprise portal has none. */
  projectName?: string;
  /** As the server answers it: the page's affair. */
  data: unknown;
  startDate: number;
  endDate: number;
}

type Loaded<Data> = { success: true; data: Data } | { success: false; data: string };

const findChart = (board: Board, chartType: string): Chart | undefined =>
  Object.hasOwn(board.charts, chartType) ? board.charts[chartType] : undefined;

/** The other charts compare all units. */
const isOfOneCompany = ({ kind }: Chart) => kind !== 'companies' && kind !== 'rates';

/** Answers a chart as the text of its `StatisticsChartData`, or why there is none. */
export const loadSingleChartData = async (board: Board, query: ChartQuery): Promise<Loaded<string>> => {
  const { chartType, startDate, endDate, inspectionType } = query;
  const chart = findChart(board, chartType);
  if (!chart) return { success: false, data: '图表类型设置错误' };
  const constructionCompanyId = isOfOneCompany(chart) ? query.constructionCompanyId : undefined;
  const answer = await chart
    .load(startDate, endDate, inspectionType, constructionCompanyId)
    .catch(() => undefined);
  if (!answer?.data) return { success: false, data: chart.failure };
  const record: StatisticsChartData = {
    chartType,
    constructionCompanyId,
    inspectionType: inspectionType || undefined,
    statisticsType: board.type,
    projectName: storage.isEnterprisePortal() ? undefined : storage.loadCurrentProjectName(),
    data: answer.data,
    startDate: DateUtil.getTime(startDate),
    endDate: DateUtil.getTime(endDate),
  };
  return { success: true, data: JSON.stringify(record) };
};

/** The project's construction units. */
export const getSupporters = async (): Promise<Loaded<Supporter[]>> => {
  const data = await askTwice(() => qualityService.getSupporters(storage.loadProject())).catch(
    () => undefined,
  );
  return data ? { success: true, data } : { success: false, data: '获取责任单位失败' };
};

export type Supporter = Awaited<ReturnType<typeof qualityService.getSupporters>>[number];
