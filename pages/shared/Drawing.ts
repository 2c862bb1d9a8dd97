import type { EChartsCoreOption } from 'echarts/core';
import { STATES } from '@/framework/states';
import { colors } from './echarts';

export interface Part {
  name: string;
  count: number;
  color: string;
  /** Stands in place of the count. */
  detail?: string;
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

export type Share = Omit<Part, 'color'>;

const stateColorOf = (name: string) => Object.values(STATES).find(state => state?.text === name)?.color;

/** For all that is no state: red, orange and green would tell of one. */
const PALETTE = [colors.primary, '#0E9F8E', '#7A5AF8', '#B7791F', '#D6409F'];
/** How strong the colours are when they come again. */
const SHADES = ['', '99', '55'];

const toColors = (shares: Share[]): string[] => {
  const known = shares.map(({ name }, index) => stateColorOf(name) ?? PALETTE[index % PALETTE.length]);
  return known.map((color, index) => {
    const uses = known.slice(0, index).filter(earlier => earlier === color).length;
    return color + SHADES[uses % SHADES.length];
  });
};

/** A touched part would stay larger, and a bar would cover the one that stands before it. */
const TOUCHED = { disabled: true };

/** A ring with its parts listed beside it; nothing when there is nothing to share out. */
export const drawParts = (shares: Share[]): Drawing | null => {
  const total = shares.reduce((sum, { count }) => sum + count, 0);
  if (total === 0) return null;
  const partColors = toColors(shares);
  const parts = shares.map((share, index) => ({ ...share, color: partColors[index] }));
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
          emphasis: TOUCHED,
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

/** Bars under the names of their rows, the first one on top. */
export const drawRows = (names: string[], max: number | undefined, series: object[]): EChartsCoreOption => ({
  grid: { top: 22, right: 52, bottom: 8, left: 4 },
  xAxis: { type: 'value', show: false, max },
  yAxis: {
    type: 'category',
    inverse: true,
    data: names,
    axisLine: { show: false },
    axisTick: { show: false },
    axisLabel: {
      inside: true,
      margin: 0,
      verticalAlign: 'bottom',
      padding: [0, 0, 12, 0],
      color: colors.text,
      fontSize: 13,
      lineHeight: 15,
      width: 300,
      height: 30,
      overflow: 'break',
      lineOverflow: 'truncate',
    },
    z: 3,
  },
  series: series.map(one => ({ type: 'bar', barWidth: 12, emphasis: TOUCHED, ...one })),
});

/** One bar a row, before a ground as long as `max`, with its text at the end of the row. */
export const drawBars = (
  names: string[],
  bars: { value: number; text: string }[],
  max: number,
): Drawing | null => {
  if (names.length === 0) return null;
  const rounded = { borderRadius: 6 };
  return {
    rows: names.length,
    option: drawRows(names, max, [
      {
        data: bars.map(({ value }) => value),
        itemStyle: { color: colors.primary, ...rounded },
        showBackground: true,
        backgroundStyle: { color: colors.line, ...rounded },
      },
      {
        // Carries the texts, which would else stand wherever a bar ends.
        barGap: '-100%',
        silent: true,
        data: bars.map(() => max),
        itemStyle: { color: 'transparent' },
        label: {
          show: true,
          position: 'right',
          color: colors.second,
          formatter: ({ dataIndex }: { dataIndex: number }) => bars[dataIndex].text,
        },
      },
    ]),
  };
};
