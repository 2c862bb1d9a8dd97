import type { EChartsCoreOption } from 'echarts/core';
import type { ChartKind } from '@/statistics/boards';
import { colors } from '../shared/echarts';

export interface Part {
  name: string;
  count: number;
  color: string;
}

/** What was tapped, as the app wants to hear of it. */
export interface Pick {
  data: string;
  /** Where the chart compares units. */
  constructionCompanyId?: string;
}

export interface Drawing {
  option: EChartsCoreOption;
  /** Rows need room each; any other drawing fits where it stands. */
  rows?: number;
  /** Named parts, listed beside the drawing with their counts. */
  parts?: Part[];
  /** What the colours of bars mean. */
  legend?: Omit<Part, 'count'>[];
  /** What lies at a point, given in the values of the axes. */
  pick?(x: number, y: number): Pick | undefined;
}

interface Day {
  date: string;
  count: number;
}

interface Share {
  name: string;
  count: number;
}

interface Company {
  constructionCompanyId: string;
  constructionCompanyName: string;
  total: number;
}

const STATES: Record<string, string> = {
  待整改: colors.todo,
  待复查: colors.review,
  已关闭: colors.closed,
  已验收: colors.primary,
};
const PALETTE = [colors.primary, colors.review, colors.todo, '#0E9F8E', '#7A5AF8', '#B7791F', '#D6409F'];

const axisText = { color: colors.third, fontSize: 12 };

const drawTrend = (days: Day[]): Drawing | null => {
  if (days.every(({ count }) => !count)) return null;
  return {
    option: {
      grid: { top: 20, right: 18, bottom: 28, left: 34 },
      tooltip: { trigger: 'axis', confine: true, formatter: '{b}<br/><b>{c}</b> 条' },
      xAxis: {
        type: 'category',
        boundaryGap: false,
        data: days.map(({ date }) => date.slice(5)),
        axisLine: { lineStyle: { color: colors.line } },
        axisTick: { show: false },
        axisLabel: { ...axisText, hideOverlap: true },
      },
      yAxis: {
        type: 'value',
        minInterval: 1,
        axisLabel: axisText,
        splitLine: { lineStyle: { color: colors.line } },
      },
      series: [
        {
          type: 'line',
          data: days.map(({ count }) => count),
          symbol: 'circle',
          symbolSize: 8,
          showAllSymbol: true,
          lineStyle: { width: 2.5 },
          itemStyle: { color: colors.primary },
          areaStyle: { color: `${colors.primary}1A` },
          label: {
            show: days.length <= 10,
            color: colors.second,
            fontSize: 12,
            formatter: ({ value }: { value: number }) => (value ? String(value) : ''),
          },
        },
      ],
    },
    pick: x => (days[x]?.count ? { data: days[x].date } : undefined),
  };
};

const drawParts = (shares: Share[]): Drawing | null => {
  const total = shares.reduce((sum, { count }) => sum + count, 0);
  if (total === 0) return null;
  const parts = shares.map(({ name, count }, index) => ({
    name,
    count,
    color: STATES[name] ?? PALETTE[index % PALETTE.length],
  }));
  return {
    parts,
    option: {
      title: {
        text: String(total),
        subtext: '共计',
        left: 'center',
        top: 'center',
        itemGap: 2,
        textStyle: { fontSize: 24, color: colors.text },
        subtextStyle: { fontSize: 12, color: colors.third },
      },
      series: [
        {
          type: 'pie',
          radius: ['62%', '92%'],
          label: { show: false },
          itemStyle: { borderColor: '#fff', borderWidth: 2 },
          data: parts
            .filter(({ count }) => count > 0)
            .map(({ name, count, color }) => ({ name, value: count, itemStyle: { color } })),
        },
      ],
    },
  };
};

/** Bars under the names of their units, the first one on top. */
const rowsOf = (companies: Company[], max: number | undefined, series: object[]): EChartsCoreOption => ({
  grid: { top: 22, right: 52, bottom: 8, left: 4 },
  xAxis: { type: 'value', show: false, max },
  yAxis: {
    type: 'category',
    inverse: true,
    data: companies.map(({ constructionCompanyName }) => constructionCompanyName),
    axisLine: { show: false },
    axisTick: { show: false },
    axisLabel: {
      inside: true,
      margin: 0,
      verticalAlign: 'bottom',
      padding: [0, 0, 12, 0],
      color: colors.text,
      fontSize: 13,
      width: 300,
      overflow: 'truncate',
    },
    z: 3,
  },
  series: series.map(one => ({ type: 'bar', barWidth: 12, ...one })),
});

const drawCompanies = (companies: (Company & { unrectified: number })[]): Drawing | null => {
  if (companies.length === 0) return null;
  return {
    rows: companies.length,
    legend: [
      { name: '待整改', color: colors.todo },
      { name: '其他', color: colors.primary },
    ],
    option: rowsOf(companies, undefined, [
      {
        name: '待整改',
        stack: 'all',
        itemStyle: { color: colors.todo },
        data: companies.map(({ unrectified }) => unrectified),
      },
      {
        name: '其他',
        stack: 'all',
        itemStyle: { color: colors.primary },
        data: companies.map(({ total, unrectified }) => total - unrectified),
        label: {
          show: true,
          position: 'right',
          color: colors.second,
          formatter: ({ dataIndex }: { dataIndex: number }) => String(companies[dataIndex].total),
        },
      },
    ]),
    pick: (x, y) => {
      const company = companies[y];
      if (!company) return undefined;
      const { constructionCompanyId, unrectified } = company;
      return { constructionCompanyId, data: x <= unrectified && unrectified > 0 ? '待整改' : '全部' };
    },
  };
};

/** A unit whose repairs all still have time has no rate. */
const describeRate = (rate: number | null) => (rate === null ? '未到期' : `${rate}%`);

const drawRates = (companies: (Company & { rate: number | null })[]): Drawing | null => {
  if (companies.length === 0) return null;
  return {
    rows: companies.length,
    option: rowsOf(companies, 100, [
      {
        name: '按时整改',
        data: companies.map(({ rate }) => rate ?? 0),
        itemStyle: { color: colors.closed, borderRadius: 6 },
        showBackground: true,
        backgroundStyle: { color: colors.line, borderRadius: 6 },
      },
      {
        // Names the rate at the end of the row, wherever its bar ends.
        barGap: '-100%',
        silent: true,
        data: companies.map(() => 100),
        itemStyle: { color: 'transparent' },
        label: {
          show: true,
          position: 'right',
          color: colors.second,
          formatter: ({ dataIndex }: { dataIndex: number }) => describeRate(companies[dataIndex].rate),
        },
      },
    ]),
    pick: (_x, y) =>
      companies[y] && { constructionCompanyId: companies[y].constructionCompanyId, data: '按时整改' },
  };
};

const drawers = {
  trend: drawTrend,
  states: drawParts,
  defects: drawParts,
  companies: drawCompanies,
  rates: drawRates,
} as unknown as Record<ChartKind, (data: unknown) => Drawing | null>;

/** How a chart's numbers look; nothing when there is none. */
export const draw = (kind: ChartKind, data: unknown): Drawing | null => drawers[kind](data);
