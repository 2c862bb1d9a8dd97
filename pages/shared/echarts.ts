/*
 * Registers the line, bar and pie charts, the components and the canvas renderer with ECharts, and
 * hands on `init` and a palette. Registration runs on import, so `init` taken from here finds them
 * in place.
 */
import { BarChart, LineChart, PieChart } from 'echarts/charts';
import { AriaComponent, GridComponent, TitleComponent, TooltipComponent } from 'echarts/components';
import { init, use } from 'echarts/core';
import { LabelLayout } from 'echarts/features';
import { CanvasRenderer } from 'echarts/renderers';
import { stateColors } from '@/framework/states';

// The whole library would triple the page.
use([
  BarChart,
  LineChart,
  PieChart,
  AriaComponent,
  GridComponent,
  TitleComponent,
  TooltipComponent,
  LabelLayout,
  CanvasRenderer,
]);

export type { EChartsType } from 'echarts/core';
export { init };

/**
 * `primary` has to stay a six-digit hex colour: the trend chart appends `1A` to it for a
 * translucent fill.
 */
export const colors = {
  ...stateColors,
  primary: '#1F6FEB',
  text: '#222B36',
  second: '#5B6675',
  third: '#6A717D',
  line: '#E9EBEF',
};
