/*
 * Shows one statistics chart as a card with a company filter and buttons for sharing and full
 * screen. Figures come in through `show` and the state of a load through `setLoad`; what the user
 * does goes out through `tellApp`, and the card fetches nothing itself. Both ways in also set the
 * chosen company, so the filter follows the app's answer.
 */
import type { Id } from '@/core/types';
import { type InspectionType, TYPE_INSPECTION, TYPE_INSPECTION_NAME } from '@/framework/constants';
import type { StatisticsChartData, Supporter } from '@/statistics/boards/chartLoaders';
import type { Pick } from '../shared/Drawing';
import { DrawingView } from '../shared/DrawingView';
import { make, makeButton } from '../shared/dom';
import { icons } from '../shared/icons';
import { chartTypes } from './chartTypes';
import { draw, readEntries } from './drawings';
import { makePicture } from './makePicture';
import { tellApp } from './tellApp';

/** How the newest load of a chart stands. */
export interface LoadNotice {
  isLoading: boolean;
  failure?: string;
  constructionCompanyId?: Id | null;
}

const ALL = '0';

const toDay = (time: number) => new Date(time).toLocaleDateString('zh-CN');

/** One chart with its tools. */
export class ChartCard {
  readonly box = make('section', 'card');
  private title: string;
  private isWide: boolean;
  private companies = make('select', 'companies');
  private sharing: HTMLButtonElement;
  private view = new DrawingView(pick => this.jump(pick));
  private record: StatisticsChartData | undefined;
  /**
   * Kept apart from the select, whose options may arrive later than the choice.
   */
  private companyId: Id = ALL;

  /**
   * `chartType` must be a key of `chartTypes`; another one throws at the destructuring.
   */
  constructor(
    private chartType: string,
    isFull: boolean,
  ) {
    const { title, kind } = chartTypes[chartType];
    this.title = title;
    this.isWide = kind === 'trend';
    this.companies.setAttribute('aria-label', `${title}的责任单位`);
    // These two kinds already have a row for each company. The hidden select still holds a value.
    this.companies.hidden = kind === 'companies' || kind === 'rates';
    this.companies.onchange = () =>
      tellApp('filterByCompany', { chartType, constructionCompanyId: this.companies.value });
    this.setCompanies([]);
    this.sharing = makeButton({ label: `分享${title}`, icon: icons.share }, this.share);
    this.sharing.disabled = true;
    const head = make('header');
    head.append(
      make('h2', '', title),
      this.companies,
      this.sharing,
      isFull
        ? makeButton({ label: '退出全屏', icon: icons.close }, this.close)
        : makeButton({ label: `全屏查看${title}`, icon: icons.expand }, this.expand),
    );
    this.box.append(head, this.view.box);
  }

  setCompanies(companies: Supporter[]): void {
    const options = [{ id: ALL, name: '全部单位' }, ...companies];
    // New options drop the selection, so the remembered company is marked again afterwards.
    this.companies.replaceChildren(...options.map(({ id, name }) => new Option(name, String(id))));
    this.markCompany(this.companyId);
  }

  private markCompany(id?: Id | null): void {
    // Null, undefined and an empty id all mean every company.
    this.companyId = id || ALL;
    this.companies.value = String(this.companyId);
  }

  show(record: StatisticsChartData): void {
    this.record = record;
    this.markCompany(record.constructionCompanyId);
    const { kind } = chartTypes[this.chartType];
    const entries = readEntries(kind, record.data);
    // Null entries are data of the wrong form. Readable entries can still give no drawing, and
    // then the view shows its own text for no data.
    if (entries) this.view.show(draw(kind, entries));
    else this.view.show(null, '图表数据无法识别');
    // Has to follow `view.show`, which sets `drawing`.
    this.sharing.disabled = !this.view.drawing;
  }

  setLoad({ isLoading, failure, constructionCompanyId }: LoadNotice): void {
    this.markCompany(constructionCompanyId);
    // The figures that are still there belong to what was chosen before.
    this.sharing.disabled = isLoading || !!failure || !this.view.drawing;
    const { notice } = this.view;
    // Loading wins over a failure. With neither, the view returns to its chart, or to the reason
    // why there is none.
    if (isLoading) notice.showLoading();
    else if (failure) notice.showFailure(failure, () => tellApp('loadData', { chartType: this.chartType }));
    else this.view.showState();
  }

  hideTip(): void {
    this.view.hideTip();
  }

  /**
   * A pick from a company's row brings its own id; a pick without one, such as a day of the trend,
   * takes the filter's value.
   */
  private jump({ data, constructionCompanyId = this.companies.value }: Pick) {
    tellApp('jumpToList', { chartType: this.chartType, constructionCompanyId, data });
  }

  /**
   * Does nothing before the first `show`, as the message needs the record's `statisticsType`.
   */
  private expand = () => {
    const { record, chartType, isWide: landscape } = this;
    if (record) tellApp('fullScreen', { landscape, chartType, statisticsType: record.statisticsType });
  };

  private close = () => tellApp('closeFullScreen', { landscape: this.isWide });

  private share = () => {
    const { record, companies, title } = this;
    const { drawing } = this.view;
    if (!record || !drawing) return;
    // Both boards have charts of the same title.
    const board = record.statisticsType === 'quality' ? '质量' : '安全';
    const period = `${toDay(record.startDate)} 至 ${toDay(record.endDate)}`;
    const type = TYPE_INSPECTION_NAME[TYPE_INSPECTION.indexOf(record.inspectionType as InspectionType)];
    const company = companies.hidden ? '' : companies.selectedOptions[0]?.text;
    // An inspection type that isn't in the list gives index -1 and so undefined, which the filter
    // drops: only board and period remain, joined by one dot.
    const about = [board, period, type].filter(Boolean).join(' · ');
    const notes = [record.projectName, about, company].filter(Boolean) as string[];
    tellApp('shareChart', makePicture(title, notes, drawing));
  };
}
