/*
 * Reads the records of one state on mounting and again at `async_refresh`, and draws them with the
 * caller's function. One read runs at a time: events that come meanwhile only set a flag, so five
 * of them lead to one further read.
 */
import { Component, type ReactElement } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import { SyncRecordTable, type SyncState, type SyncTaskRecord } from '@/offline/SyncRecordTable';
import { deviceEvents } from '@/platform/deviceEvents';
import { NoDataView } from '@/ui/states/NoDataView';

interface Props {
  state: SyncState;
  emptyText: string;
  renderRecord(record: SyncTaskRecord): ReactElement;
}

/** The records of one state. It follows the replay, which can report many times a second. */
export class SyncList extends Component<Props, { records: SyncTaskRecord[] | null }> {
  /**
   * Null means not read yet and draws nothing; an empty array draws `emptyText`.
   */
  state = { records: null as SyncTaskRecord[] | null };
  private stopListening: (() => void) | null = null;
  private isLoading = false;
  private isOutdated = false;

  componentDidMount() {
    // Listening begins before the first read, so a change reported during it isn't missed.
    this.stopListening = deviceEvents.on('async_refresh', this.update);
    this.update();
  }

  componentWillUnmount() {
    this.stopListening?.();
    this.stopListening = null;
  }

  private update = async (): Promise<void> => {
    if (this.isLoading) {
      this.isOutdated = true;
      return;
    }
    this.isLoading = true;
    this.isOutdated = false;
    // What is shown stays when the tables cannot be read.
    const records = await new SyncRecordTable().getRecordsByState(this.props.state).catch(() => null);
    this.isLoading = false;
    // `stopListening` also tells whether the list is still mounted: once it is null, no state is
    // set and no further read begins.
    if (!this.stopListening) return;
    if (records) this.setState({ records });
    if (this.isOutdated) this.update();
  };

  render() {
    const { records } = this.state;
    if (!records) return null;
    return (
      <FlatList
        data={records}
        keyExtractor={({ type, id }) => `${type}:${id}`}
        renderItem={({ item }) => this.props.renderRecord(item)}
        ListEmptyComponent={
          <NoDataView type={NoDataView.TYPE_NO_DATA_ASYNC_ALL} text={this.props.emptyText} />
        }
        contentContainerStyle={styles.content}
      />
    );
  }
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, paddingBottom: 24 },
});
