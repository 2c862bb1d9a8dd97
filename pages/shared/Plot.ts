import type { EChartsCoreOption } from 'echarts/core';
import { make } from './dom';
import { type EChartsType, init } from './echarts';

/** The area of a chart. Its first drawing waits until it has a size: a page can load while it is hidden. */
export class Plot {
  readonly area = make('div', 'plot');
  private chart: EChartsType | undefined;
  private option: EChartsCoreOption | undefined;

  constructor(private onTap: (chart: EChartsType, x: number, y: number) => void) {
    new ResizeObserver(() => {
      if (this.chart) this.chart.resize();
      else this.draw();
    }).observe(this.area);
  }

  show(option: EChartsCoreOption): void {
    this.option = option;
    this.draw();
  }

  private draw(): void {
    const hasSize = this.area.clientWidth > 0 && this.area.clientHeight > 0;
    if (!this.option || !(this.chart || hasSize)) return;
    this.chart ??= this.open();
    if (hasSize) this.chart.resize();
    // Names that wander to other rows can't be read meanwhile.
    this.chart.setOption({ aria: { enabled: true }, animationDurationUpdate: 0, ...this.option }, true);
  }

  private open(): EChartsType {
    const chart = init(this.area);
    // The library's own click misses slow touches, and takes one for a tap that only stops the moving page.
    this.area.onclick = ({ offsetX, offsetY }) => this.onTap(chart, offsetX, offsetY);
    return chart;
  }

  /** With the line through its day. */
  hideTip(): void {
    this.chart?.dispatchAction({ type: 'updateAxisPointer', currTrigger: 'leave' });
  }
}
