import { Component, createRef } from 'react';
import { DateUtil } from '@/core/DateUtil';
import { storage } from '@/core/storage';
import { orientation } from '@/platform/orientation';
import type { BoardFilter } from './boardActions';
import { type BoardPageProps, connectBoard, makeHandlers } from './boardPage';
import { type ChartHandlers, ChartWebView } from './ChartWebView';
import { StatisticsFilterHeader } from './StatisticsFilterHeader';
import { StatisticsHelper } from './StatisticsHelper';

/** A board: its filters, and its charts below them. */
class StatisticsChartPageView extends Component<BoardPageProps, BoardFilter> {
  state: BoardFilter = { startDate: DateUtil.getDay(-6), endDate: DateUtil.getDay(0), inspectionType: '' };
  private charts = createRef<ChartWebView>();

  private openFullScreen: ChartHandlers['fullScreen'] = ({ landscape, chartType, statisticsType }) => {
    if (landscape) orientation.unlockAllOrientations?.();
    const params = { landscape, fullscreenChartType: chartType, statisticsType };
    storage.pushNext(this.props.navigation, 'StatisticsFullscreenPage', params);
  };

  private common = makeHandlers(() => this.props);
  private handlers: ChartHandlers = {
    ...this.common,
    jumpToList: pick => {
      this.common.jumpToList(pick);
      this.charts.current?.hideTip();
    },
    fullScreen: this.openFullScreen,
  };

  private stopListening: (() => void) | null = null;
  private loadedIndex: number | null = null;

  componentDidMount() {
    this.stopListening = this.props.navigation.addListener('focus', this.renew);
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  private load(filter: BoardFilter) {
    const { board, updateIndex, loadAllStatisticsData } = this.props;
    this.loadedIndex = updateIndex;
    loadAllStatisticsData(board, filter);
  }

  /** Bills may have been changed in a list that a chart has opened. */
  private renew = () => {
    if (this.loadedIndex !== null && this.loadedIndex !== this.props.updateIndex) this.load(this.state);
  };

  private initChartView = () => {
    const { board, loadSupporters } = this.props;
    this.load(this.state);
    loadSupporters(board);
  };

  private onFilterChange = (filter: BoardFilter) => {
    this.setState(filter);
    this.load(filter);
  };

  render() {
    const { board, statisticsData } = this.props;
    return (
      <StatisticsFilterHeader onFilterChange={this.onFilterChange}>
        <ChartWebView
          ref={this.charts}
          statisticsData={statisticsData}
          chartTypes={Object.keys(board.charts)}
          loaderScript={StatisticsHelper.getLoaderInjectedJS()}
          handlers={this.handlers}
          onLoaded={this.initChartView}
        />
      </StatisticsFilterHeader>
    );
  }
}

export const StatisticsChartPage = connectBoard(StatisticsChartPageView);
