import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { storage } from '@/core/storage';
import { QC_STATE_EDIT, QC_STATE_NOT_STANDARD, QC_STATE_STANDARD } from '@/framework/constants';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { equipmentList, equipmentListNum } from '@/services/equipmentService';
import { isEquipmentBrowser } from '@/services/rights';
import { SegmentedTabView } from '@/ui/bars/SegmentedTabView';
import { ModelUpdateNotice } from '@/ui/offlineMode/ModelUpdateNotice';
import { EquipmentList } from './EquipmentList';

export const PAGE_SIZE = 20;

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
  counts: Record<string, number>;
  /** By tab: how many records its list has, for servers whose counts have other names. */
  totals: Record<string, number>;
}

/** The records of the project under tabs for their states. */
export class EquipmentListView extends Component<object, State> {
  state: State = { activeIndex: 0, visit: 0, counts: {}, totals: {} };
  private lastCount = 0;

  componentWillUnmount() {
    this.lastCount = -1;
  }

  private updateNumber = async () => {
    if (!OfflineStateUtil.isOnLine() || !isEquipmentBrowser()) return;
    this.lastCount += 1;
    const count = this.lastCount;
    // The counts are an extra; the list itself tells of a lost connection.
    const answer = await equipmentListNum(storage.loadProject()).catch(() => null);
    if (answer?.data && count === this.lastCount) this.setState({ counts: answer.data });
  };

  private fetchPage = (state: string) => async (page: number) => {
    if (page === 0) this.updateNumber();
    const answer = await equipmentList(storage.loadProject(), state, page, PAGE_SIZE);
    const total = answer?.data?.totalElements;
    if (total !== undefined) this.setState(({ totals }) => ({ totals: { ...totals, [state]: total } }));
    return answer;
  };

  private choose = (activeIndex: number) => this.setState(({ visit }) => ({ activeIndex, visit: visit + 1 }));

  render() {
    const { activeIndex, visit, counts, totals } = this.state;
    const sheets = EQUIPMENT_RECORD_STATUS_LIST.map(({ name, state, count }, index) => ({
      title: name,
      badge: counts[count] ?? totals[state] ?? 0,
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
