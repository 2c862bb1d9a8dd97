import { Component } from 'react';
import { LoadingView } from '@/ui/states/LoadingView';
import { BimWebView } from '@/ui/webPage/BimWebView';
import { type HostedPage, readPageMessage } from '@/ui/webPage/pageBridge';
import type { BoardState } from './boardState';
import { callPage, StatisticsHelper } from './StatisticsHelper';

interface ChartPlace {
  chartType: string;
  /** "0" for all units. */
  constructionCompanyId: string;
}

/** What is done about each of the page's messages. */
export interface ChartHandlers {
  filterByCompany(place: ChartPlace): void;
  /** `data` names the element that was tapped. */
  jumpToList(place: ChartPlace & { data: string }): void;
  /** Gets a picture as a data URL. */
  shareChart(picture: string): void;
  /** A chart that has not come shall be asked for again. */
  loadData(place: Pick<ChartPlace, 'chartType'>): void;
  fullScreen?(place: { chartType: string; statisticsType: string; landscape: boolean }): void;
  closeFullScreen?(place: { landscape: boolean }): void;
}

interface Props {
  statisticsData: BoardState;
  /** The charts that the page shows. */
  chartTypes: string[];
  loaderScript: string;
  handlers: ChartHandlers;
  /** Called each time the page has loaded. */
  onLoaded?(): void;
}

/** Whether a chart is under way, or why it hasn't come, and for which unit it was asked. */
const describeLoads = ({ loads }: BoardState, chartTypes: string[]) =>
  Object.fromEntries(
    chartTypes
      .filter(type => loads[type])
      .map(type => {
        const { state, failure, query } = loads[type];
        const { constructionCompanyId } = query;
        return [type, { isLoading: state === 'running', failure, constructionCompanyId }];
      }),
  );

/** The page that draws charts. What is new in the board's state goes to it by itself. */
export class ChartWebView extends Component<Props, { source?: { uri: string } }> {
  state: { source?: { uri: string } } = {};
  private page: HostedPage | null = null;

  async componentDidMount() {
    this.setState({ source: await StatisticsHelper.loadStatisticsSource() });
  }

  componentDidUpdate({ statisticsData }: Props) {
    this.send(statisticsData);
  }

  /** Several charts can arrive between two drawings, so each is compared with what the page has. */
  private send(known?: BoardState) {
    const { statisticsData, chartTypes } = this.props;
    if (!this.page || statisticsData === known) return;
    const { supporters, loads } = statisticsData;
    const commands: string[] = [];
    if (supporters && supporters !== known?.supporters) commands.push(callPage('setSupporters', supporters));
    for (const type of chartTypes) {
      const text = statisticsData[type];
      if (text && text !== known?.[type])
        commands.push(callPage('setStatisticsData', JSON.parse(text as string)));
    }
    if (loads !== known?.loads) {
      commands.push(callPage('setLoads', describeLoads(statisticsData, chartTypes)));
    }
    for (const command of commands) this.page.inject(command);
  }

  private onLoadEnd = (page: HostedPage) => {
    this.page = page;
    this.send();
    this.props.onLoaded?.();
  };

  private onMessage = (text: string) => {
    const { action = '', data } = readPageMessage(text) ?? {};
    const handlers = this.props.handlers as unknown as Record<string, (data: unknown) => void>;
    if (Object.hasOwn(handlers, action)) handlers[action](data);
  };

  /** Takes the notice beside a tapped element away. */
  hideTip(): void {
    this.page?.inject(callPage('setHideTip', ''));
  }

  render() {
    const { source } = this.state;
    if (!source) return <LoadingView />;
    return (
      <BimWebView
        title="统计图表"
        source={source}
        injectedJS={this.props.loaderScript}
        onLoadEnd={this.onLoadEnd}
        onMessage={this.onMessage}
      />
    );
  }
}
