/*
 * Hosts the statistics page in a web view and feeds it the numbers for the chosen filter. Once the
 * page has loaded, and again after each change of filter or a retry, `load` starts two requests
 * and injects each answer as it arrives. The choices of the filter header come from the store and
 * are loaded separately. `page` and `filter` are plain fields that the asynchronous steps check
 * before they touch the page.
 */
import { Component } from 'react';
import { connect } from 'react-redux';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { KLVRedux } from '@/framework/KLVRedux';
import { RetryBar } from '@/ui/lists/listParts';
import { LoadingView } from '@/ui/states/LoadingView';
import { BimWebView } from '@/ui/webPage/BimWebView';
import type { HostedPage } from '@/ui/webPage/pageBridge';
import { callPage, StatisticsHelper } from '../boards/StatisticsHelper';
import { type DesignFilter, DesignFilterHeader, START } from './DesignFilterHeader';
import { loadBoardsData, loadChartData } from './designData';
import {
  type DesignRoot,
  type DesignStatisticsState,
  loadDesignPhaseDict,
  loadVersions,
  STATISTICS_MODELS,
} from './designStatistics';
import { toBoardQuery } from './toBoardQuery';

interface Props extends DesignStatisticsState {
  loadDesignPhaseDict(): void;
  loadVersions(designPhaseCode: string): void;
  moduleResetAction(moduleKey: string): void;
}

interface State {
  source?: { uri: string };
  hasFailed: boolean;
}

/** The design work of a project in numbers. */
class DesignStatisticsBoardView extends Component<Props, State> {
  state: State = { hasFailed: false };
  /**
   * Null until the web view has loaded, and again after unmounting; `send` drops its answer while
   * it is null.
   */
  private page: HostedPage | null = null;
  /**
   * Compared by identity in `send`, so a new choice has to be a new object, never a changed one.
   */
  private filter = START;

  async componentDidMount() {
    this.loadChoices();
    this.setState({ source: await StatisticsHelper.loadStatistics2Source() });
  }

  componentWillUnmount() {
    this.page = null;
    // Phases and versions belong to the project.
    this.props.moduleResetAction(STATISTICS_MODELS.DESIGN);
  }

  private onLoadEnd = (page: HostedPage) => {
    this.page = page;
    this.load();
  };

  /** What has not come is asked for again whenever the user looks for it. */
  private loadChoices = () => {
    // Undefined while all phases are chosen, in which case there are no versions to ask for.
    const { designPhaseCodes } = toBoardQuery(this.filter);
    if (this.props.designPhaseCodes.length === 0) this.props.loadDesignPhaseDict();
    if (designPhaseCodes) this.props.loadVersions(designPhaseCodes[0]);
  };

  private onFilterChange = (filter: DesignFilter) => {
    // Has to be set first, since `loadChoices` and `load` both read it.
    this.filter = filter;
    this.loadChoices();
    this.load();
  };

  private load = () => {
    const query = toBoardQuery(this.filter);
    // Cleared once for both requests. `send` sets it only to true, so the one that succeeds can't
    // hide the failure of the other.
    this.setState({ hasFailed: false });
    this.page?.inject(callPage('setLoading'));
    this.send('setBoardsData', loadBoardsData(query));
    this.send('setStatisticsData', loadChartData(query));
  };

  /** Only what belongs to the filter that is chosen now. */
  private async send(command: string, load: Promise<{ data: object; hasFailed: boolean }>) {
    // Remembers the filter of this request. If A is chosen and then B, a late answer for A finds
    // another filter in place and is dropped.
    const { filter } = this;
    const missing = { data: {}, hasFailed: true };
    // Stands in when the load was rejected and the handler returned nothing, so that there is an
    // object to take apart.
    const { data, hasFailed } = (await load.catch(ConsoleUtil.reportFault)) ?? missing;
    if (!this.page || filter !== this.filter) return;
    this.page.inject(callPage(command, data));
    if (hasFailed) this.setState({ hasFailed });
  }

  render() {
    const { source, hasFailed } = this.state;
    return (
      <DesignFilterHeader
        designPhaseCodes={this.props.designPhaseCodes}
        versions={this.props.statisticsVersions}
        onFilterChange={this.onFilterChange}
        onOpen={this.loadChoices}
      >
        {hasFailed && <RetryBar onPress={this.load} />}
        {source ? (
          <BimWebView
            title="设计看板"
            source={source}
            injectedJS={StatisticsHelper.getLoaderInjectedJS()}
            onLoadEnd={this.onLoadEnd}
          />
        ) : (
          <LoadingView />
        )}
      </DesignFilterHeader>
    );
  }
}

const { moduleResetAction } = KLVRedux;

export const DesignStatisticsBoard = Object.assign(
  connect(({ statisticsDesign }: DesignRoot) => statisticsDesign, {
    loadDesignPhaseDict,
    loadVersions,
    moduleResetAction,
  })(DesignStatisticsBoardView),
  { navigationOptions: { title: '设计看板' } },
);
