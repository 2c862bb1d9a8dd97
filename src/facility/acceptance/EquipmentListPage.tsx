/*
 * Shows the facilities of a project in tabs, three with a fixed filter and a last one with the
 * filter that the user puts together. A tap goes through choose, which either shows a tab or opens
 * the filter pane; both ways end in show. The lists call getCount, which fills the badges, and the
 * segments for the filter are loaded apart from that. Both requests may fail quietly, and
 * lastCount keeps answers from reaching a page that was left.
 */
import { Component } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { type FacilityFilter, getFacilityCount } from '@/api/facility';
import { askTwice } from '@/core/askTwice';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { isEquipmentCreate } from '@/services/rights';
import { getMaximumSegments } from '@/services/segments';
import { SegmentedTabView, type Sheet } from '@/ui/bars/SegmentedTabView';
import { TabCreateButton } from '@/ui/bars/TabCreateButton';
import { FilterPaneView } from '@/ui/filters/FilterPaneView';
import type { FilterInfo } from '@/ui/filters/filterGroups';
import { FacilityList } from './FacilityList';
import { chooseFilterItem, convertFilterData, makeFilterInfo } from './facilityFilter';

interface Tab {
  name: string;
  filter: FacilityFilter;
  /** Which of the server's counts the tab shows. */
  count?: string;
}

const COPIED: Tab = { name: '抄送我的', filter: { sources: ['CC'] } };
/**
 * One shared object, because the page finds the tab to start with by identity, through indexOf.
 */
const ALL: Tab = { name: '全部', filter: {} };

/** A construction unit follows what it has applied for, everybody else what waits for him. */
const listTabs = (): Tab[] => [
  storage.isSGDW()
    ? { name: '我创建的', filter: { sources: ['MINE'] }, count: 'mineCount' }
    : { name: '待我处理', filter: { sources: ['TODO'] }, count: 'todoCount' },
  COPIED,
  ALL,
];

interface State {
  activeIndex: number;
  /** How often a tab was chosen. */
  visit: number;
  counts: Record<string, number>;
  filterInfo: FilterInfo;
}

/** The materials and equipment that have come to the site, and how far their acceptance is. */
export class EquipmentListPage extends Component<{ navigation: Navigation }, State> {
  static navigationOptions = { title: '材设清单' };

  /**
   * Has to stand before state, whose activeIndex is looked up in these tabs; class fields are set
   * in the order they are written.
   */
  private tabs = listTabs();
  state: State = {
    activeIndex: this.tabs.indexOf(ALL),
    visit: 0,
    counts: {},
    filterInfo: makeFilterInfo(),
  };
  /**
   * The number of the latest request for counts, and -1 once the page is gone.
   */
  private lastCount = 0;
  private hasSegments = false;

  componentDidMount() {
    this.loadSegments();
  }

  componentWillUnmount() {
    // Requests for counts that are under way carry numbers from 1 up and no longer match;
    // loadSegments checks for a value below 0.
    this.lastCount = -1;
  }

  private getCount = async () => {
    this.lastCount += 1;
    const count = this.lastCount;
    // The counts are an extra; the list itself tells of a lost connection.
    const answer = await askTwice(() => getFacilityCount(storage.loadProject())).catch(() => null);
    // Lists may ask in quick succession. If request 1 answers after request 2 was sent, 1 no
    // longer equals 2 and its older counts are dropped.
    if (answer?.data && count === this.lastCount) this.setState({ counts: answer.data });
  };

  private loadSegments = async () => {
    const answer = await askTwice(() => getMaximumSegments(storage.loadProject())).catch(() => null);
    // Drops a failed or empty answer, one that comes after the page was left, and the second of
    // two, as openFilter may ask again while the first request is still running.
    if (!answer?.data?.length || this.hasSegments || this.lastCount < 0) return;
    this.hasSegments = true;
    // The segments are the first group. Just that one is replaced, so what the user has chosen in
    // the other groups meanwhile is kept.
    const [segments] = makeFilterInfo(answer.data).groups;
    this.setState(({ filterInfo }) => ({
      filterInfo: { ...filterInfo, groups: [segments, ...(filterInfo.groups ?? []).slice(1)] },
    }));
  };

  private choose = (activeIndex: number) => {
    // The filter tab comes right after the fixed ones: with three of them, 0 to 2 show a tab and 3
    // opens the pane. This is checked first, so tapping the filter tab again opens the pane to
    // change the filter.
    if (activeIndex === this.tabs.length) this.openFilter();
    else if (activeIndex !== this.state.activeIndex) this.show(activeIndex);
  };

  private show(activeIndex: number, filterInfo = this.state.filterInfo) {
    // The visit grows even if the index stays the same, as with a second filter, so the lists get
    // a changed prop each time.
    this.setState(({ visit }) => ({ activeIndex, filterInfo, visit: visit + 1 }));
  }

  private openFilter() {
    // Tries again if the segments didn't come when the page was mounted. The pane doesn't wait for
    // them and opens with the groups at hand.
    if (!this.hasSegments) this.loadSegments();
    const onEnd = (chosen?: FilterInfo) => {
      // Without a choice nothing changes, and the tab that was active stays so. The filter tab
      // becomes active only here, once there is a filter to show.
      if (chosen) this.show(this.tabs.length, { ...chosen, hasChange: true });
    };
    FilterPaneView.showFilterRight(this.state.filterInfo, onEnd, chooseFilterItem);
  }

  /**
   * Gives back a function that draws the list. The index tells the list whether it is the active
   * one, and must match the position of its sheet.
   */
  private renderList = (index: number, filter: FacilityFilter) => () => (
    <FacilityList
      filter={filter}
      isActive={index === this.state.activeIndex}
      visit={this.state.visit}
      updateNumber={this.getCount}
    />
  );

  private listSheets(): Sheet[] {
    const { counts, filterInfo } = this.state;
    // A tab without a count has no badge value at all; one with a count shows 0 until the server's
    // answer is there.
    const sheets = this.tabs.map(({ name, filter, count }, index) => ({
      title: name,
      badge: count ? (counts[count] ?? 0) : undefined,
      render: this.renderList(index, filter),
    }));
    // Placed at tabs.length, the same index that choose and openFilter use, so this sheet has to
    // stay the last.
    const render = this.renderList(this.tabs.length, convertFilterData(filterInfo));
    return [...sheets, { title: '筛选', source: 'icon_navigation_filter', render }];
  }

  render() {
    return (
      <View style={styles.page}>
        <SegmentedTabView
          sheets={this.listSheets()}
          activeIndex={this.state.activeIndex}
          onChange={this.choose}
        />
        {storage.isSGDW() && isEquipmentCreate() && (
          <Pressable
            role="button"
            accessibilityLabel="新建"
            style={styles.create}
            onPress={() => storage.pushNext(this.props.navigation, 'FacilityApplyPage')}
          >
            <TabCreateButton />
          </Pressable>
        )}
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  create: { position: 'absolute', bottom: 24, alignSelf: 'center' },
});
