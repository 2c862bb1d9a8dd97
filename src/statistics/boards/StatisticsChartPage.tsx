/*
 * Joins a board's filters to the web page that draws its charts. Figures are loaded once that page
 * reports itself loaded, on each change of a filter, and on focus if they are out of date. The
 * results come back as `statisticsData` and are passed down to the chart page, whose messages
 * return through `handlers`.
 */
import { Component, createRef } from 'react';
import { storage } from '@/core/storage';
import { orientation } from '@/platform/orientation';
import { type BoardPageProps, connectBoard, makeHandlers } from './boardPage';
import { type ChartHandlers, ChartWebView } from './ChartWebView';
import { type BoardChoice, START, StatisticsFilterHeader, toBoardFilter } from './StatisticsFilterHeader';
import { StatisticsHelper } from './StatisticsHelper';

/** A board: its filters, and its charts below them. */
class StatisticsChartPageView extends Component<BoardPageProps> {
  /**
   * Kept out of React state: the header draws the choice itself, and here it only shapes the next
   * load.
   */
  private choice = START;
  private charts = createRef<ChartWebView>();

  private openFullScreen: ChartHandlers['fullScreen'] = ({ landscape, chartType, statisticsType }) => {
    if (landscape) orientation.unlockAllOrientations?.();
    const params = { landscape, fullscreenChartType: chartType, statisticsType };
    storage.pushNext(this.props.navigation, 'StatisticsFullscreenPage', params);
  };

  /**
   * Takes a getter, since the handlers are made once but must see the props of the moment they are
   * called. `handlers` spreads this field, so it has to stay above it.
   */
  private common = makeHandlers(() => this.props);
  private handlers: ChartHandlers = {
    ...this.common,
    // Replaces the common handler of that name: it opens the list first, then clears the notice so
    // that it is gone on return.
    jumpToList: pick => {
      this.common.jumpToList(pick);
      this.charts.current?.hideTip();
    },
    fullScreen: this.openFullScreen,
  };

  private stopListening: (() => void) | null = null;
  /** Tells which figures the board has; nothing before its page can draw. */
  private loaded = '';

  componentDidMount() {
    this.stopListening = this.props.navigation.addListener('focus', this.renew);
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  /**
   * A text, because two freshly built objects would never be equal. A changed filter, a changed
   * day or a new `updateIndex` each give another text.
   */
  private get newest(): string {
    return JSON.stringify([toBoardFilter(this.choice), this.props.updateIndex]);
  }

  private load() {
    const { board, loadAllStatisticsData } = this.props;
    // Noted when the load starts, not when it ends, so a focus in the meantime does not ask for
    // the same figures again.
    this.loaded = this.newest;
    loadAllStatisticsData(board, toBoardFilter(this.choice));
  }

  /** Bills may have been changed in a list that a chart has opened, or a new day has begun. */
  private renew = () => {
    if (this.loaded && this.loaded !== this.newest) this.load();
  };

  /**
   * Runs each time the web page has loaded, so a page that loads anew also gets a fresh load.
   */
  private initChartView = () => {
    const { board, loadSupporters } = this.props;
    this.load();
    loadSupporters(board);
  };

  private onFilterChange = (choice: BoardChoice) => {
    const { board, statisticsData, loadSupporters } = this.props;
    this.choice = choice;
    this.load();
    // Supporters do not depend on the filter, so they are asked for again only while they are
    // missing.
    if (!statisticsData.supporters) loadSupporters(board);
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
