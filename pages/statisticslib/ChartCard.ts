import type { StatisticsChartData, Supporter } from '@/statistics/chartLoaders';
import { make, makeButton } from '../shared/dom';
import type { EChartsType } from '../shared/echarts';
import { icons } from '../shared/icons';
import { Notice } from '../shared/Notice';
import { Plot } from '../shared/Plot';
import { chartTypes } from './chartTypes';
import { type Drawing, draw, type Part, type Pick } from './drawings';
import { makePicture } from './makePicture';
import { tellApp } from './tellApp';

/** How the newest load of a chart stands. */
export interface LoadNotice {
  isLoading: boolean;
  failure?: string;
}

const ROW_HEIGHT = 56;
const ALL = '0';

const toDay = (time: number) => new Date(time).toLocaleDateString('zh-CN');

const makeDot = (color: string) => {
  const dot = make('i', 'dot');
  dot.style.background = color;
  return dot;
};

/** One chart with its tools. */
export class ChartCard {
  readonly box = make('section', 'card');
  private title: string;
  private companies = make('select', 'companies');
  private tools = make('div', 'tools');
  private body = make('div', 'body');
  private list = make('div', 'parts');
  private plot: Plot;
  private notice: Notice;
  private record: StatisticsChartData | undefined;
  private drawing: Drawing | null = null;

  constructor(
    private chartType: string,
    isFull: boolean,
  ) {
    const { title, kind } = chartTypes[chartType];
    this.title = title;
    this.plot = new Plot(this.tapPlot);
    this.companies.ariaLabel = `${title}的责任单位`;
    this.companies.hidden = kind === 'companies' || kind === 'rates';
    this.companies.onchange = () =>
      tellApp('filterByCompany', { chartType, constructionCompanyId: this.companies.value });
    this.setCompanies([]);
    const head = make('header');
    head.append(make('h2', '', title), this.companies, this.tools);
    this.tools.append(
      makeButton({ label: `分享${title}`, icon: icons.share }, this.share),
      isFull
        ? makeButton({ label: '退出全屏', icon: icons.close }, this.close)
        : makeButton({ label: `全屏查看${title}`, icon: icons.expand }, this.expand),
    );
    this.body.append(this.plot.area, this.list);
    this.box.append(head, this.body);
    this.notice = new Notice(this.body);
    this.notice.showLoading();
  }

  setCompanies(companies: Supporter[]): void {
    const options = [{ id: ALL, name: '全部单位' }, ...companies];
    this.companies.replaceChildren(...options.map(({ id, name }) => new Option(name, String(id))));
    this.markCompany();
  }

  private markCompany(): void {
    this.companies.value = String(this.record?.constructionCompanyId || ALL);
  }

  show(record: StatisticsChartData): void {
    this.record = record;
    this.drawing = draw(chartTypes[this.chartType].kind, record.data);
    this.markCompany();
    this.body.classList.toggle('empty', !this.drawing);
    if (!this.drawing) return this.notice.showText('暂无数据');
    const { option, rows, parts = [], legend = [] } = this.drawing;
    this.notice.hide();
    this.plot.area.style.height = rows ? `${rows * ROW_HEIGHT + 20}px` : '';
    this.body.classList.toggle('rows', !!rows);
    this.body.classList.toggle('ring', parts.length > 0);
    this.list.replaceChildren(...parts.map(this.makePart), ...legend.map(this.makeLegend));
    this.plot.show(option);
  }

  setLoad({ isLoading, failure }: LoadNotice): void {
    if (isLoading) return this.notice.showLoading();
    if (failure) {
      this.markCompany();
      return this.notice.showFailure(failure, () => tellApp('loadData', { chartType: this.chartType }));
    }
    if (this.drawing) this.notice.hide();
    else this.notice.showText('暂无数据');
  }

  hideTip(): void {
    this.plot.hideTip();
  }

  private makePart = ({ name, count, color }: Part) => {
    const button = makeButton({ className: 'part', label: `${name} ${count}` }, () =>
      this.jump({ data: name }),
    );
    button.append(makeDot(color), make('span', '', name), make('b', '', String(count)));
    button.disabled = count === 0;
    return button;
  };

  private makeLegend = ({ name, color }: Omit<Part, 'count'>) => {
    const entry = make('span', 'legend');
    entry.append(makeDot(color), name);
    return entry;
  };

  private tapPlot = (chart: EChartsType, x: number, y: number) => {
    if (!this.drawing?.pick) return;
    const [column, row] = chart.convertFromPixel({ gridIndex: 0 }, [x, y]);
    const pick = this.drawing.pick(column, row);
    if (pick) this.jump(pick);
  };

  private jump({ data, constructionCompanyId = this.companies.value }: Pick) {
    tellApp('jumpToList', { chartType: this.chartType, constructionCompanyId, data });
  }

  private expand = () => {
    if (!this.record) return;
    const landscape = chartTypes[this.chartType].kind === 'trend';
    tellApp('fullScreen', {
      landscape,
      chartType: this.chartType,
      statisticsType: this.record.statisticsType,
    });
  };

  private close = () =>
    tellApp('closeFullScreen', { landscape: chartTypes[this.chartType].kind === 'trend' });

  private share = () => {
    if (!this.record || !this.drawing) return;
    const { startDate, endDate } = this.record;
    const company = this.companies.selectedOptions[0]?.text;
    const note = `${toDay(startDate)} 至 ${toDay(endDate)}${this.companies.hidden ? '' : ` · ${company}`}`;
    tellApp('shareChart', makePicture(this.title, note, this.drawing));
  };
}
