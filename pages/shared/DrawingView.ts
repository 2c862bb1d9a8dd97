import type { Drawing, Part, Pick } from './Drawing';
import { make, makeButton } from './dom';
import type { EChartsType } from './echarts';
import { Notice } from './Notice';
import { Plot } from './Plot';

const ROW_HEIGHT = 56;

const makeDot = (color: string) => {
  const dot = make('i', 'dot');
  dot.style.background = color;
  return dot;
};

const makeLegend = ({ name, color }: Omit<Part, 'count'>) => {
  const entry = make('span', 'legend');
  entry.append(makeDot(color), name);
  return entry;
};

/** What of a ring lies in a direction from its middle. The first part begins at the top. */
const findPart = (parts: Part[], x: number, y: number) => {
  const total = parts.reduce((sum, { count }) => sum + count, 0);
  let rest = total * ((Math.atan2(x, -y) / (2 * Math.PI) + 1) % 1);
  return parts.find(({ count }) => {
    rest -= count;
    return rest < 0;
  });
};

/** A chart with the list that belongs to it, or a word about why there is none. */
export class DrawingView {
  readonly box = make('div', 'body');
  private list = make('div', 'parts');
  private plot = new Plot((chart, x, y) => this.tap(chart, x, y));
  readonly notice: Notice;
  drawing: Drawing | null = null;
  private whyNone = '';

  /** Without `onPick` the chart is only to be looked at. */
  constructor(private onPick?: (pick: Pick) => void) {
    this.box.append(this.plot.area, this.list);
    this.notice = new Notice(this.box);
    this.notice.showLoading();
  }

  show(drawing: Drawing | null, whyNone = '暂无数据'): void {
    this.drawing = drawing;
    this.whyNone = whyNone;
    this.box.classList.toggle('empty', !drawing);
    this.showState();
    if (!drawing) return;
    const { option, rows, parts = [], legend = [] } = drawing;
    this.plot.area.style.height = rows ? `${rows * ROW_HEIGHT + 20}px` : '';
    this.box.classList.toggle('rows', !!rows);
    this.box.classList.toggle('ring', parts.length > 0);
    this.list.replaceChildren(...parts.map(this.makePart), ...legend.map(makeLegend));
    this.plot.show(option);
  }

  /** After a load that has brought nothing new. */
  showState(): void {
    if (this.drawing) this.notice.hide();
    else this.notice.showText(this.whyNone);
  }

  hideTip(): void {
    this.plot.hideTip();
  }

  private makePart = ({ name, count, color, detail = String(count) }: Part) => {
    const row = this.onPick
      ? makeButton({ label: `${name} ${count}` }, () => this.onPick?.({ data: name }))
      : make('div');
    row.classList.add('part');
    row.append(makeDot(color), make('span', '', name), make('b', '', detail));
    if (row instanceof HTMLButtonElement) row.disabled = count === 0;
    return row;
  };

  private tap(chart: EChartsType, x: number, y: number) {
    const { parts, pick, rows } = this.drawing ?? {};
    if (parts) {
      const { clientWidth, clientHeight } = this.plot.area;
      if (!chart.containPixel('series', [x, y])) return;
      const part = findPart(parts, x - clientWidth / 2, y - clientHeight / 2);
      if (part) this.onPick?.({ data: part.name });
    } else if (pick) {
      // A row's name stands above its bar.
      const [column, row] = chart.convertFromPixel({ gridIndex: 0 }, [x, rows ? y + ROW_HEIGHT / 4 : y]);
      const found = pick(column, row);
      if (found) this.onPick?.(found);
    }
  }
}
