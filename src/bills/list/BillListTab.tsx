/*
 * Shows a list of bills for each state tab and puts counts on the tabs. An ordinary tab becomes
 * active at once, while the filter tab first opens a pane and becomes active only when that hands
 * back a filter. Each render turns the tabs into sheets from the current state. The lists receive
 * the loader of the counts as a callback, as nothing here starts it by itself.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { askTwice } from '@/core/askTwice';
import type { StateCount } from '@/core/billTypes';
import { type FilterData, features } from '@/core/features';
import { storage } from '@/core/storage';
import { QC_STATE_FILTER, QC_STATE_WAIT_FOR_TRACK } from '@/framework/constants';
import { SegmentedTabView, type Sheet } from '@/ui/bars/SegmentedTabView';
import { FilterPaneView } from '@/ui/filters/FilterPaneView';
import { flipItem } from '@/ui/filters/filterGroups';
import { ModelUpdateNotice } from '@/ui/offlineMode/ModelUpdateNotice';
import { BillList } from './BillList';
import type { Checkpoint, ListKind } from './ListKind';
import { countState, listStateTabs, readFilter, toInventoryFilter } from './listFilter';

interface Props {
  kind: ListKind;
  checkpoint?: Checkpoint;
}

interface State {
  activeIndex: number;
  /** How often a tab was chosen. */
  visit: number;
  summary: StateCount[];
  /** The summary counts the open bills of everybody, but the tab shows only the user's own. */
  toFollow?: number;
  filterInfo: FilterData;
}

/** The bills of a project or of one check point, under tabs for their states. */
export class BillListTab extends Component<Props, State> {
  state: State = {
    activeIndex: 0,
    visit: 0,
    summary: [],
    filterInfo: features.listFilterData(() => !!storage.isSGDW()),
  };
  /**
   * Worked out once per instance, so a kind that changes later leaves the tabs as they are.
   */
  private tabs = listStateTabs(this.props.kind.tabs);
  /**
   * The number of the newest loadSummary call, by which an older call notices that it was
   * overtaken.
   */
  private lastCount = 0;

  componentWillUnmount() {
    // Calls under way hold 1 or more, so none matches -1 and sets state after the unmount.
    this.lastCount = -1;
  }

  private loadSummary = async () => {
    const { kind, checkpoint = {} } = this.props;
    if (!kind.mayBrowse()) return;
    this.lastCount += 1;
    const count = this.lastCount;
    const project = storage.loadProject();
    const hasFollowed = this.tabs.some(({ state }) => state === QC_STATE_WAIT_FOR_TRACK);
    const filter = { ...toInventoryFilter(QC_STATE_WAIT_FOR_TRACK), ...kind.atCheckpoint(checkpoint) };
    // The counts are an extra; the list itself tells of a lost connection.
    const askSummary = () =>
      kind.bills.getInspectionAndPracticeSummary(project, checkpoint.id, checkpoint.name);
    const [summary, toFollow] = await Promise.all([
      askTwice(askSummary).catch(() => null),
      hasFollowed ? askTwice(() => kind.bills.count(project, filter)).catch(() => null) : undefined,
    ]);
    // If call 1 gets its answers after call 2 has begun, 1 differs from 2 and its counts are
    // dropped.
    if (count !== this.lastCount) return;
    if (summary) this.setState({ summary: summary.data ?? [] });
    // Null stands for a failed request and leaves the old count; undefined means that no tab
    // needed one.
    if (toFollow !== null) this.setState({ toFollow });
  };

  private choose = (activeIndex: number) => {
    // Tested before the index, so that choosing the active filter tab again reopens the pane.
    if (this.tabs[activeIndex].state === QC_STATE_FILTER) return this.openFilter(activeIndex);
    if (activeIndex !== this.state.activeIndex) this.show(activeIndex);
  };

  private show(activeIndex: number, filterInfo = this.state.filterInfo) {
    // The visit grows even if the index stays, as after a second filter, so the list can tell the
    // two choices apart.
    this.setState(({ visit }) => ({ activeIndex, filterInfo, visit: visit + 1 }));
  }

  /**
   * Ending the pane without a filter keeps the former tab and filter. A chosen one gets hasChange,
   * which toSheet turns into the badge 1.
   */
  private openFilter(activeIndex: number) {
    const onEnd = (chosen?: FilterData) => {
      if (chosen) this.show(activeIndex, { ...chosen, hasChange: true });
    };
    FilterPaneView.showFilterRight(this.state.filterInfo, onEnd, flipItem);
  }

  private toSheet = ({ name, state }: (typeof this.tabs)[number], index: number): Sheet => {
    const { activeIndex, visit, summary, toFollow, filterInfo } = this.state;
    const isFilter = state === QC_STATE_FILTER;
    const known = state === QC_STATE_WAIT_FOR_TRACK ? toFollow : countState(state, summary);
    const count = isFilter ? Number(filterInfo.hasChange) : known;
    return {
      title: name,
      // The tab with all bills has no count.
      badge: state ? count : undefined,
      source: isFilter ? 'icon_navigation_filter' : undefined,
      render: () => (
        <BillList
          kind={this.props.kind}
          checkpoint={this.props.checkpoint}
          qcState={state}
          filter={isFilter ? readFilter(filterInfo) : undefined}
          isActive={index === activeIndex}
          visit={visit}
          updateNumber={this.loadSummary}
        />
      ),
    };
  };

  render() {
    return (
      <View style={styles.page}>
        <ModelUpdateNotice />
        <SegmentedTabView
          sheets={this.tabs.map(this.toSheet)}
          activeIndex={this.state.activeIndex}
          onChange={this.choose}
        />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1 },
});
