/*
 * Shows the log of offline work under three tabs, for waiting, done and failed records, with a
 * header button for clearing it. The route may name the state to begin with; from then on `active`
 * alone decides. The chosen entry of `TABS` goes to `SyncList`, which loads the records and draws
 * them with the entry's `renderRecord`.
 */
import { Component } from 'react';
import { StyleSheet, View } from 'react-native';
import { AppTheme } from '@/framework/AppTheme';
import {
  SYNC_DONE,
  SYNC_FAILED,
  SYNC_WAITING,
  type SyncState,
  type SyncTaskRecord,
} from '@/offline/SyncRecordTable';
import { BadgeTabTitle } from '@/ui/bars/BadgeTabTitle';
import { BarItems } from '@/ui/bars/BarItems';
import { askToClear } from './askToClear';
import { FailureCard } from './FailureCard';
import { SyncList } from './SyncList';
import { SyncRow } from './SyncRow';

const renderRow = (record: SyncTaskRecord) => <SyncRow record={record} />;
const renderFailure = (record: SyncTaskRecord) => <FailureCard record={record} />;

const TABS = [
  { title: '待处理', state: SYNC_WAITING, emptyText: '暂无待处理任务', renderRecord: renderRow },
  { title: '已成功', state: SYNC_DONE, emptyText: '暂无已成功任务', renderRecord: renderRow },
  { title: '已失败', state: SYNC_FAILED, emptyText: '暂无已失败任务', renderRecord: renderFailure },
] as const;

interface Props {
  /** Of the records that show first. */
  route: { params?: { state?: SyncState } };
}

/** What has become of the work that was done without a network. */
export class OfflineAsyncPage extends Component<Props, { active: number }> {
  static navigationOptions = {
    title: '离线进程跟踪',
    headerRight: () => (
      <BarItems>
        <BarItems.RightBarItem text="清除日志" onPress={askToClear} />
      </BarItems>
    ),
  };

  /**
   * `findIndex` gives -1 for a missing or unknown state, which becomes 0, the waiting tab;
   * `SYNC_FAILED` gives 2.
   */
  state = {
    active: Math.max(
      0,
      TABS.findIndex(({ state }) => state === this.props.route.params?.state),
    ),
  };

  render() {
    // All but the title are props of the list. The title serves as its `key`, so a change of tab
    // mounts a new list: it loads its own records, and those of the former tab don't linger under
    // the new one.
    const { title: name, ...list } = TABS[this.state.active];
    return (
      <View style={styles.page}>
        <View role="tablist" style={styles.tabs}>
          {TABS.map(({ title }, index) => (
            <View key={title} style={styles.tab}>
              <BadgeTabTitle
                text={title}
                select={title === name}
                onClick={() => this.setState({ active: index })}
              />
            </View>
          ))}
        </View>
        <SyncList key={name} {...list} />
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  tabs: { flexDirection: 'row', backgroundColor: AppTheme.cardColor },
  tab: { flex: 1, alignItems: 'center' },
});
