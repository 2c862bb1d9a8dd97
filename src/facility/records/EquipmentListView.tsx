/*
 * Shows the project's equipment records under four tabs and keeps a count on each. Loading the
 * first page of a list also refreshes the counts, and choosing a tab raises a number that makes
 * the lists load anew. Counts come from one request for all tabs, with a request per tab where a
 * name is absent from the answer. A running number makes sure that late answers do not overwrite
 * newer ones.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { askTwice } from '@/core/askTwice';
import { besideOthers } from '@/core/http';
import { storage } from '@/core/storage';
import { QC_STATE_EDIT, QC_STATE_NOT_STANDARD, QC_STATE_STANDARD } from '@/framework/constants';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { equipmentList, equipmentListNum } from '@/services/equipmentService';
import { isEquipmentBrowser } from '@/services/rights';
import { SegmentedTabView } from '@/ui/bars/SegmentedTabView';
import { ModelUpdateNotice } from '@/ui/offlineMode/ModelUpdateNotice';
import { EquipmentList } from './EquipmentList';

/** The tabs, each with the name that our server has for it in its counts. */
const EQUIPMENT_RECORD_STATUS_LIST = [
  { name: '全部', state: '', count: 'all' },
  { name: '待提交', state: QC_STATE_EDIT, count: 'edit' },
  { name: '合格', state: QC_STATE_STANDARD, count: 'standard' },
  { name: '不合格', state: QC_STATE_NOT_STANDARD, count: 'notStandard' },
];

interface State {
  activeIndex: number;
  /** How often a tab was chosen. */
  visit: number;
  /** By tab. */
  counts: number[];
}

/** For servers whose counts have other names; nothing without an answer. */
const countList = async (state: string): Promise<number | undefined> => {
  // Only the total is of interest, so a page of one record is enough.
  const ask = () => equipmentList(storage.loadProject(), state, 0, 1);
  return (await askTwice(() => besideOthers(ask)).catch(() => null))?.data?.totalElements;
};

/** The records of the project under tabs for their states. */
export class EquipmentListView extends Component<object, State> {
  state: State = { activeIndex: 0, visit: 0, counts: [] };
  /**
   * Number of the latest round of counting. A round whose own number differs is out of date.
   */
  private lastCount = 0;

  componentWillUnmount() {
    // Rounds under way have numbers from 1 up, so none of them matches and none sets state after
    // the unmount.
    this.lastCount = -1;
  }

  private updateNumber = async () => {
    if (!OfflineStateUtil.isOnLine() || !isEquipmentBrowser()) return;
    this.lastCount += 1;
    const count = this.lastCount;
    // The counts are an extra; the list itself tells of a lost connection.
    const answer = await askTwice(() => equipmentListNum(storage.loadProject())).catch(() => null);
    // Checked after each wait, here and below, because a newer round may have begun in between.
    // Without any data the old counts stay.
    if (!answer?.data || count !== this.lastCount) return;
    const known: Record<string, number | undefined> = answer.data;
    // A known 0 is kept as it is; only a missing name leads to a request of its own. The results
    // keep the order of the tabs, on which the badges rely.
    const counts = await Promise.all(
      EQUIPMENT_RECORD_STATUS_LIST.map(({ state, count: name }) => known[name] ?? countList(state)),
    );
    if (count !== this.lastCount) return;
    // A tab whose count failed keeps its last one: [9, undefined, 5, 1] after [8, 3, 4, 1] gives
    // [9, 3, 5, 1].
    this.setState(({ counts: last }) => ({ counts: counts.map((number, index) => number ?? last[index]) }));
  };

  private fetchPage = (state: string) => (page: number, size: number) => {
    // Further pages leave the counts alone. The refresh is not awaited, so it does not hold up the
    // list.
    if (page === 0) this.updateNumber();
    return equipmentList(storage.loadProject(), state, page, size);
  };

  /**
   * Choosing the current tab again also raises visit and so reloads the list.
   */
  private choose = (activeIndex: number) => this.setState(({ visit }) => ({ activeIndex, visit: visit + 1 }));

  render() {
    const { activeIndex, visit, counts } = this.state;
    const sheets = EQUIPMENT_RECORD_STATUS_LIST.map(({ name, state }, index) => ({
      title: name,
      badge: counts[index] ?? 0,
      render: () => (
        <EquipmentList fetchPage={this.fetchPage(state)} isActive={index === activeIndex} visit={visit} />
      ),
    }));
    return (
      <View style={styles.page}>
        <ModelUpdateNotice />
        <SegmentedTabView sheets={sheets} activeIndex={activeIndex} onChange={this.choose} />
      </View>
    );
  }
}

const styles = StyleSheet.create({ page: { flex: 1 } });
