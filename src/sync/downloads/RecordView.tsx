/*
 * Lists the stored downloads of one feature and lets the user clear them. Each load fills the list
 * and also decides whether the header has a delete button. Deleting runs from the network check
 * through a question to the clearing, and ends with another load.
 */
import { Component } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import type { Navigation } from '@/core/Navigation';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { ConditionTable } from '@/services/billDownloads/ConditionTable';
import type { OfflineDownloadBatch } from '@/services/billDownloads/OfflineDownloadBatch';
import { clearDownloads, countUnsent } from '@/services/billDownloads/offlineStores';
import { BarItems } from '@/ui/bars/BarItems';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { LoadingView } from '@/ui/states/LoadingView';
import { NoDataView } from '@/ui/states/NoDataView';
import { refuseOffline } from './askToReset';
import type { DownloadFeature } from './DownloadFeature';
import { RecordCard } from './RecordCard';

interface Props {
  navigation: Navigation;
  feature: DownloadFeature;
}

interface State {
  /** Null until they are read. */
  datalist: OfflineDownloadBatch[] | null;
}

/** The downloads of one type that are on this device. */
export class RecordView extends Component<Props, State> {
  state: State = { datalist: null };

  componentDidMount() {
    this.load();
  }

  private load = async () => {
    // A failed read counts as an empty list, so the page shows its no-data view instead of loading
    // for ever.
    const datalist = await new ConditionTable(this.props.feature.type).getAllRecords().catch(() => []);
    this.setState({ datalist });
    // The header is drawn by the navigator, not by render, so it has to be set again with each
    // list. After a clearing that leaves nothing, this takes the button away.
    this.props.navigation.setOptions({ headerRight: () => datalist.length > 0 && this.renderDelete() });
  };

  private renderDelete() {
    return (
      <BarItems>
        <BarItems.RightBarItem imageSource="icon_bottom_delete" label="清空" onPress={this.ask} />
      </BarItems>
    );
  }

  private ask = async () => {
    // The toast has been shown by then, so there is nothing more to tell.
    if (refuseOffline()) return;
    const { type, clearQuestion } = this.props.feature;
    // Counts the unsent bills of this type alone. The number changes the text of the question, not
    // what clear does.
    const unsent = await countUnsent([type]).catch(() => 0);
    ActionModal.alertConfirm(
      clearQuestion,
      unsent > 0 ? `其中${unsent}条尚未同步，将保留在本机，不会丢失。` : '',
      {},
      { text: '删除', onPress: this.clear },
    );
  };

  private clear = async () => {
    try {
      await clearDownloads(this.props.feature.type);
    } catch {
      Toast.info('删除失败，请稍后重试', 2);
    }
    // Also after a failure, because some records may be gone by then and the list has to show what
    // is left.
    await this.load();
  };

  render() {
    const { datalist } = this.state;
    // An empty array is truthy and goes on to the list with its empty view; null alone means
    // loading.
    if (!datalist) return <LoadingView />;
    return (
      <FlatList
        style={styles.page}
        contentContainerStyle={styles.content}
        data={datalist}
        keyExtractor={({ key }) => String(key)}
        renderItem={({ item }) => <RecordCard feature={this.props.feature} batch={item} />}
        ListEmptyComponent={<NoDataView type={NoDataView.TYPE_NO_DATA_CACHE} />}
      />
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { flexGrow: 1, paddingBottom: 24 },
});
