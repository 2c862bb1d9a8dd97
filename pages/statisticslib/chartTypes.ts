/*
 * Gives the title and kind for each chart's name. The kind selects how entries are checked and
 * drawn, whether the card offers a company filter, and whether full screen is landscape. Titles
 * repeat between the quality and safety charts, so only the key identifies one.
 */
import type { ChartKind } from '@/statistics/boards/boards';

interface ChartType {
  title: string;
  kind: ChartKind;
}

/** In their order on the page. */
export const chartTypes: Record<string, ChartType> = {
  qualityFlawTrend: { title: '问题趋势', kind: 'trend' },
  qualityFlawStatusDistribution: { title: '问题状态', kind: 'states' },
  qualityFlawLevelDistribution: { title: '问题等级', kind: 'defects' },
  qualityConstructionCompanyDistribution: { title: '责任单位分布', kind: 'companies' },
  qualityTimelyCompletionRateDistribution: { title: '按时整改完成率', kind: 'rates' },
  safetyLurkingPerilTrend: { title: '隐患趋势', kind: 'trend' },
  safetyLurkingPerilStatusDistribution: { title: '隐患状态', kind: 'states' },
  safetyLurkingPerilDistribution: { title: '隐患类型', kind: 'defects' },
  safetyConstructionCompanyDistribution: { title: '责任单位分布', kind: 'companies' },
  safetyTimelyCompletionRateDistribution: { title: '按时整改完成率', kind: 'rates' },
};
