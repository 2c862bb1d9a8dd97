import { DateUtil } from '@/core/DateUtil';
import type { ChartKind } from '@/statistics/boards/boards';
import { type Drawing, drawBars, drawParts, drawRows } from '../shared/Drawing';
import { colors } from '../shared/echarts';

type Entry = Record<string, unknown>;

interface Day {
  date: string;
  count: number;
}

interface Company {
  constructionCompanyId: string;
  constructionCompanyName: string;
  total: number;
}

const axisText = { color: colors.third, fontSize: 12 };

const MOST_NAMED_DAYS = 7;

/** The first and the last day are named, and some between them. */
const findNamedDays = (count: number): Set<number> => {
  // Two names beside each other have room only where all have it.
  const named = count > MOST_NAMED_DAYS ? Math.ceil(count / 2) : count;
  const steps = Math.min(named, MOST_NAMED_DAYS) - 1;
  return new Set(
    Array.from({ length: steps + 1 }, (_, step) => Math.round((step * (count - 1)) / Math.max(steps, 1))),
  );
};

const FEW_DAYS = 10;

/** Of many days only the peaks have room for their numbers, and in a long period only the highest for some days around. */
const hasNumber = (days: Day[], index: number) => {
  const { count } = days[index];
  const reach = Math.ceil((days.length - FEW_DAYS) / 80);
  const before = days.slice(Math.max(index - reach, 0), index);
  const after = days.slice(index + 1, index + 1 + reach);
  return count > 0 && before.every(day => day.count <= count) && after.every(day => day.count < count);
};

const drawTrend = (days: Day[]): Drawing | null => {
  if (days.every(({ count }) => !count)) return null;
  // As large as the days have room on a phone.
  const dot = Math.min(Math.max(270 / days.length, 3), 8);
  const namedDays = findNamedDays(days.length);
  return {
    option: {
      grid: { top: 32, right: 18, bottom: 28, left: 34 },
      tooltip: { trigger: 'axis', confine: true, formatter: '{b}<br/><b>{c}</b> 条' },
      xAxis: {
        type: 'category',
        boundaryGap: false,
        data: days.map(({ date }) => date.slice(5)),
        axisLine: { lineStyle: { color: colors.line } },
        axisTick: { show: false },
        axisLabel: { ...axisText, interval: (index: number) => namedDays.has(index) },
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
          symbolSize: (count: number) => (count ? dot : 0),
          showAllSymbol: true,
          lineStyle: { width: dot / 3 },
          itemStyle: { color: colors.primary },
          areaStyle: { color: `${colors.primary}1A` },
          labelLayout: { hideOverlap: true },
          label: {
            show: true,
            color: colors.second,
            fontSize: 12,
            // Also where the line passes behind.
            textBorderColor: '#fff',
            textBorderWidth: 3,
            formatter: ({ dataIndex }: { dataIndex: number }) =>
              hasNumber(days, dataIndex) ? String(days[dataIndex].count) : '',
          },
        },
      ],
    },
    pick: x => {
      // A finger on the first or the last dot also lands beside the chart.
      const { date, count } = days[Math.min(Math.max(x, 0), days.length - 1)];
      return count ? { data: date } : undefined;
    },
  };
};

const namesOf = (companies: Company[]) =>
  companies.map(({ constructionCompanyName }) => constructionCompanyName);

const drawCompanies = (companies: (Company & { unrectified: number })[]): Drawing | null => {
  if (companies.length === 0) return null;
  return {
    rows: companies.length,
    legend: [
      { name: '待整改', color: colors.todo },
      { name: '全部', color: colors.primary },
    ],
    option: drawRows(namesOf(companies), undefined, [
      {
        name: '全部',
        itemStyle: { color: colors.primary },
        data: companies.map(({ total }) => total),
        label: { show: true, position: 'right', color: colors.second },
      },
      {
        // A part of all, and so before them.
        name: '待整改',
        barGap: '-100%',
        itemStyle: { color: colors.todo },
        data: companies.map(({ unrectified }) => unrectified),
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
  const names = namesOf(companies);
  const bars = companies.map(({ rate }) => ({ value: rate ?? 0, text: describeRate(rate) }));
  const drawing = drawBars(names, bars, 100);
  const pick = (_x: number, row: number) =>
    companies[row] && { constructionCompanyId: companies[row].constructionCompanyId, data: '按时整改' };
  return drawing && { ...drawing, pick };
};

const drawers = {
  trend: drawTrend,
  states: drawParts,
  defects: drawParts,
  companies: drawCompanies,
  rates: drawRates,
} as unknown as Record<ChartKind, (entries: Entry[]) => Drawing | null>;

/** How a chart's numbers look; nothing when there is none. */
export const draw = (kind: ChartKind, entries: Entry[]): Drawing | null => drawers[kind](entries);

const isText = (value: unknown) => typeof value === 'string';
const isNumber = (value: unknown) => typeof value === 'number';
const isShare = ({ name, count }: Entry) => isText(name) && isNumber(count);
const isCompany = ({ constructionCompanyId, constructionCompanyName }: Entry) =>
  (isText(constructionCompanyId) || isNumber(constructionCompanyId)) && isText(constructionCompanyName);

/** A rate can also be a share, where 1 stands for all: the counts beside it tell. */
const isPercentage = ({ rate, timely, total }: Entry) =>
  Number(rate) + 1 > (100 * Number(timely)) / Number(total);

const forms: Record<ChartKind, (entry: Entry) => boolean> = {
  trend: ({ date, count }) => DateUtil.isDay(date) && isNumber(count),
  states: isShare,
  defects: isShare,
  companies: entry => isCompany(entry) && isNumber(entry.total) && isNumber(entry.unrectified),
  rates: entry => isCompany(entry) && (entry.rate === null || isPercentage(entry)),
};

/** What a chart can be drawn from. A server may write its numbers in another form, which would give wrong figures. */
export const readEntries = (kind: ChartKind, data: unknown): Entry[] | null => {
  const entries: Entry[] = Object.values(data ?? {});
  return entries.every(entry => entry && forms[kind](entry)) ? entries : null;
};
