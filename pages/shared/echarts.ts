import { BarChart, LineChart, PieChart } from 'echarts/charts';
import { AriaComponent, GridComponent, TitleComponent, TooltipComponent } from 'echarts/components';
import { init, use } from 'echarts/core';
import { CanvasRenderer } from 'echarts/renderers';

// The whole library would triple the page.
use([
  BarChart,
  LineChart,
  PieChart,
  AriaComponent,
  GridComponent,
  TitleComponent,
  TooltipComponent,
  CanvasRenderer,
]);

export type { EChartsType } from 'echarts/core';
export { init };

export const colors = {
  primary: '#1F6FEB',
  todo: '#E5484D',
  review: '#F08C00',
  closed: '#2E9E5B',
  text: '#222B36',
  second: '#5B6675',
  third: '#8A94A3',
  line: '#E9EBEF',
};
