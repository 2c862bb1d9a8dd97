/*
 * Builds a page that lists the records of one model element, each loaded anew. The known records
 * come from the route at first and later from device events; a load starts on mounting, on such an
 * event, on a new updateIndex and on a retry. Loads can overlap, and only the latest may write its
 * result to the state.
 */
import { Component, type ReactElement } from 'react';
import { connect } from 'react-redux';
import { askTwice } from '@/core/askTwice';
import type { Id } from '@/core/billTypes';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { isRefusal } from '@/core/http';
import { Latest } from '@/core/Latest';
import type { Page } from '@/core/storage';
import type { UpdateDataState } from '@/core/updateData';
import { deviceEvents } from '@/platform/deviceEvents';
import { RetryBar } from '@/ui/lists/listParts';
import { PagedFlatListView } from '@/ui/lists/PagedFlatListView';
import { NoDataView } from '@/ui/states/NoDataView';

interface Row {
  id?: Id;
}

interface Records<Known, Found extends Row> {
  /** A record as it is now; nothing when it is gone, or not on this device. */
  load(record: Known): Promise<Found | null | undefined>;
  renderRow(record: Found): ReactElement | null;
}

interface Props<Known, Found extends Row> {
  route: { params: { historyList?: Known[]; elementId: Id } };
  updateIndex: number;
  records: Records<Known, Found>;
}

interface State<Found> {
  found: Found[];
  isLoading: boolean;
  hasFailed: boolean;
}

class ElementRecordsView<Known, Found extends Row> extends Component<Props<Known, Found>, State<Found>> {
  state: State<Found> = { found: [], isLoading: true, hasFailed: false };
  /**
   * Starts from the route's history but is replaced by onChange, so load must read it from here
   * and not from the route.
   */
  private known = this.props.route.params.historyList ?? [];
  private latest = new Latest();
  private stopListening: (() => void) | null = null;

  componentDidMount() {
    this.stopListening = deviceEvents.on('model_checklist_change', this.onChange);
    this.load();
  }

  /**
   * Comparing the index keeps the component's own setState calls from starting another load.
   */
  componentDidUpdate({ updateIndex }: Props<Known, Found>) {
    if (updateIndex !== this.props.updateIndex) this.load();
  }

  componentWillUnmount() {
    this.latest.end();
    this.stopListening?.();
  }

  /**
   * An element missing from the map has no records left, so its list becomes empty.
   */
  private onChange = ({ historyMap }: { historyMap: Map<Id, Known[]> }) => {
    this.known = historyMap.get(this.props.route.params.elementId) ?? [];
    this.load();
  };

  /**
   * Asks for one record after the other, which keeps the order of the known ones. It leaves
   * isLoading alone until the end, so a reload in the background keeps the old rows in view.
   */
  private load = async () => {
    const isWanted = this.latest.begin();
    const found: Found[] = [];
    let hasFailed = false;
    for (const record of this.known) {
      // A failed record is skipped and the rest still load. A refusal is reported but doesn't
      // count as a failure, so it brings up no retry bar.
      const row = await askTwice(() => this.props.records.load(record)).catch(error => {
        ConsoleUtil.reportFault(error);
        hasFailed ||= !isRefusal(error);
      });
      // Checked after each record, so an overtaken load also stops asking for the remaining ones.
      if (!isWanted()) return;
      if (row) found.push(row);
    }
    this.setState({ found, isLoading: false, hasFailed });
  };

  private retry = () => {
    this.setState({ isLoading: true });
    this.load();
  };

  /**
   * The error view needs an empty result: if two of three records load, those two stay under a
   * retry bar.
   */
  render() {
    const { found, isLoading, hasFailed } = this.state;
    return (
      <PagedFlatListView<Found>
        dataArray={found}
        isLoading={isLoading}
        error={hasFailed && found.length === 0}
        onRefreshing={this.retry}
        renderKeyExtractor={({ id }) => String(id)}
        renderItemView={({ item }) => this.props.records.renderRow(item)}
        renderSeparatorView={() => null}
        renderListHeader={() => hasFailed && <RetryBar onPress={this.retry} />}
        renderEmptyView={() => <NoDataView type={NoDataView.TYPE_NO_HISTORY_CHECKLIST} />}
      />
    );
  }
}

/** The page on which a model lists the records of an element that has several. */
export const elementRecordsPage = <Known, Found extends Row>(records: Records<Known, Found>): Page => {
  // The records object is the same on each call, so from the store only a new updateIndex causes
  // an update.
  const mapState = ({ updateData }: { updateData: UpdateDataState }) => ({
    records,
    updateIndex: updateData.updateIndex,
  });
  return Object.assign(connect(mapState)(ElementRecordsView), { navigationOptions: { title: '单据列表' } });
};
