/*
 * Describes the two boards as data, so that loading, storing and filtering need no code of their
 * own for quality or safety. `toCharts` joins three lists by position: the chart types, the shared
 * kinds with their failure texts, and the loaders. The result is keyed by chart type, which is how
 * the loaders and reducers find a chart.
 */
import type { InventoryFilter } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import type { RouteParams } from '@/core/Navigation';
import type { Id } from '@/core/types';
import * as quality from '@/services/qualityService';
import * as safety from '@/services/safetyService';

/**
 * The order of the entries counts, as it decides which kind and loader each type gets. The values
 * are also the keys under which charts are stored.
 */
export const CHART_QUALITY_TPYE = {
  QUALITY_FLAW_TREND: 'qualityFlawTrend',
  QUALITY_FLAW_STATUS_DISTRIBUTION: 'qualityFlawStatusDistribution',
  QUALITY_FLAW_LEVEL_DISTRIBUTION: 'qualityFlawLevelDistribution',
  QUALITY_CONSTRUCTION_COMPANY_DISTRIBUTION: 'qualityConstructionCompanyDistribution',
  QUALITY_TIMELY_COMPLETION_RATE_DISTRIBUTION: 'qualityTimelyCompletionRateDistribution',
} as const;

const CHART_SAFETY_TPYE = {
  SAFETY_LURKING_PERIL_TREND: 'safetyLurkingPerilTrend',
  SAFETY_LURKING_PERIL_STATUS_DISTRIBUTION: 'safetyLurkingPerilStatusDistribution',
  SAFETY_LURKING_PERIL_DISTRIBUTION: 'safetyLurkingPerilDistribution',
  SAFETY_CONSTRUCTION_COMPANY_DISTRIBUTION: 'safetyConstructionCompanyDistribution',
  SAFETY_TIMELY_COMPLETION_RATE_DISTRIBUTION: 'safetyTimelyCompletionRateDistribution',
} as const;

/** What a chart counts: bills by day, state, defect or unit, or how many of them a unit repaired in time. */
export type ChartKind = 'trend' | 'states' | 'defects' | 'companies' | 'rates';

export interface Chart {
  kind: ChartKind;
  /**
   * For the kinds "companies" and "rates" the caller passes undefined as the unit, because these
   * charts compare all units. An answer without data counts as a failure.
   */
  load(
    startDate: string,
    endDate: string,
    inspectionType?: string,
    constructionCompanyId?: Id | null,
  ): Promise<Answer>;
  /**
   * Ends up as the failure of the chart's load when no data came.
   */
  failure: string;
}

export interface Board {
  type: 'quality' | 'safety';
  /**
   * The key of the board's state in `StatisticsRoot`; reducers, actions and pages all reach it
   * through this field.
   */
  slice: 'qualityStatistics' | 'safetyStatistics';
  /** In the order in which they are loaded. */
  charts: Record<string, Chart>;
  /** The filter field that lists kinds of defects, and their codes by the names in the chart. */
  defects: { field: 'flawLevels' | 'lurkingPerilTypes'; codes: Record<string, string> };
  /** The page with the bills behind a chart. */
  listPage: RouteName;
  /**
   * The two list pages expect the same query under different parameter names.
   */
  toListParams(query: { filter: InventoryFilter; qcState: string }): RouteParams;
}

/** Both boards have them in this order. */
const KINDS: Omit<Chart, 'load'>[] = [
  { kind: 'trend', failure: '获取问题趋势失败' },
  { kind: 'states', failure: '获取问题状态分布图失败' },
  { kind: 'defects', failure: '获取问题等级分布图失败' },
  { kind: 'companies', failure: '获取责任单位分布图失败' },
  { kind: 'rates', failure: '获取问题按时整改完成率失败' },
];

/**
 * Index 3 of the quality types, for example, is "qualityConstructionCompanyDistribution": it gets
 * the kind "companies" and the fourth loader. A new chart must therefore go to the same place in
 * all three lists. Types that are not integer-like keep the order in which they were written.
 */
const toCharts = (types: Record<string, string>, loaders: Chart['load'][]): Board['charts'] =>
  Object.fromEntries(
    Object.values(types).map((type, index) => [type, { ...KINDS[index], load: loaders[index] }]),
  );

export const qualityBoard: Board = {
  type: 'quality',
  slice: 'qualityStatistics',
  charts: toCharts(CHART_QUALITY_TPYE, [
    quality.getQualityFlawTrend,
    quality.getQualityFlawStatusDistribution,
    quality.getQualityFlawLevelDistribution,
    quality.getQualityConstructionCompanyDistribution,
    quality.getQualityTimelyCompletionRateDistribution,
  ]),
  defects: { field: 'flawLevels', codes: { 一般: 'GENERAL', 较大: 'LARGER', 重大: 'MAJOR' } },
  listPage: 'QualitySinglePage',
  toListParams: item => ({ item }),
};

/**
 * The loaders are matched by place and not by name, so they must follow the order of the safety
 * types. The codes turn a name shown in the chart into the value that the list filters by.
 */
export const safetyBoard: Board = {
  type: 'safety',
  slice: 'safetyStatistics',
  charts: toCharts(CHART_SAFETY_TPYE, [
    safety.getSafetyLurkingPerilTrend,
    safety.getSafetyLurkingPerilStatusDistribution,
    safety.getSafetyLurkingPerilTypeDistribution,
    safety.getSafetyConstructionCompanyDistribution,
    safety.getSafetyTimelyCompletionRateDistribution,
  ]),
  defects: {
    field: 'lurkingPerilTypes',
    codes: {
      安全操作: 'Domvale_Safety_Type_Safe_Operation',
      特种作业: 'Domvale_Safety_Type_Special_Working',
      支撑体系: 'Domvale_Safety_Type_Support_System',
      临时用电: 'Domvale_Safety_Type_Temporary_Electricity',
      现场防护: 'Domvale_Safety_Type_Site_Protection',
    },
  },
  listPage: 'SafetyMainPage',
  toListParams: lurkingPerilItem => ({ lurkingPerilItem }),
};
