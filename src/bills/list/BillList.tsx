/*
 * Shows the bills of one query page by page, grouped by day, and wraps the paged list that does
 * the loading. `fetchData` gets the rows and reports the first page to the store, from where
 * `mapState` hands it back as `seen`; a list that opens again with the same query can show those
 * rows at once. The query text ties the two together, so whatever changes the result has to be
 * part of it. Outcomes of steps sent in the background change the marks of the loaded rows without
 * a new load.
 */
import { Component, createRef, type ReactElement } from 'react';
import { StyleSheet, Text } from 'react-native';
import { connect } from 'react-redux';
import type { BillListRow } from '@/core/billTypes';
import { storage } from '@/core/storage';
import type { UpdateDataState } from '@/core/updateData';
import { CACHED_ONLY, NONE_CACHED } from '@/forms/describeLoadFailure';
import { AppTheme } from '@/framework/AppTheme';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { DateGroupHeaderView } from '@/ui/lists/DateGroupHeaderView';
import type { RowInfo } from '@/ui/lists/listParts';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import { MAX_PAGES, type PageContent, type Section } from '@/ui/lists/paging';
import { NoDataView } from '@/ui/states/NoDataView';
import { BillCard } from './BillCard';
import { type BillEntry, dayOf, toBillEntry } from './billEntry';
import type { ListKind } from './ListKind';
import { deleteData, submitData } from './listActions';
import { type BillListState, chooseBucket, listSeen, type SeenList } from './listState';
import { type BillQuery, loadBills, PAGE_SIZE } from './loadBills';

interface OwnProps extends BillQuery {
  isActive?: boolean;
  /** Another value loads the same list anew. */
  visit?: number;
  /** Called with every load of the first page, to count anew too. */
  updateNumber?(): void;
}

interface Props extends OwnProps {
  updateIndex: number;
  seen: SeenList;
  listSeen: typeof listSeen;
  submitData(kind: ListKind, bill: BillListRow): void;
  deleteData(kind: ListKind, bill: BillListRow): void;
}

/**
 * `fetchData` writes to this bucket and `mapState` reads from it, so both must use the same
 * choice. An empty keyword still counts as a search here, since only undefined means none.
 */
const bucketOf = ({ keywords, checkpoint }: OwnProps) => chooseBucket(keywords !== undefined, checkpoint?.id);

interface State {
  /**
   * More was found than a search shows; the footer then asks for a narrower keyword.
   */
  isCut: boolean;
  /** Offline: whether there is a bill in this list, and on this device at all. */
  isEmpty: boolean;
  hasBills: boolean;
}

class BillListView extends Component<Props, State> {
  /**
   * `hasBills` starts as true so that the list does not claim an empty device before the bills
   * were counted.
   */
  state: State = { isCut: false, isEmpty: false, hasBills: true };
  private list = createRef<PagedDataListBase<BillEntry>>();
  private stopListening: (() => void) | null = null;

  /**
   * Identifies what the list shows. Tenant, project and connection are read at each call, so a
   * switch of any of them gives another text and rows seen before it no longer match.
   */
  private get query(): string {
    const { qcState = '', filter, keywords, checkpoint } = this.props;
    const place = [storage.loadTenant(), storage.loadProject(), OfflineStateUtil.isOnLine()];
    return JSON.stringify([...place, qcState, filter, keywords, checkpoint]);
  }

  /**
   * `showOutcomes` is an arrow field because it is passed on without its object. The returned
   * function has to be kept, as it is what ends the listening on unmount.
   */
  componentDidMount() {
    this.stopListening = deviceEvents.on('follow_num', this.showOutcomes);
  }

  componentWillUnmount() {
    this.stopListening?.();
  }

  /**
   * A long run takes minutes, and only at its end the list is loaded anew. Until then nothing but the marks changes:
   * buttons would move what lies under the finger.
   */
  private showOutcomes = async () => {
    // The rows are read before the wait and serve as the reference afterwards: `marked` has the
    // same order as `entries`, index for index.
    const { paging } = this.list.current ?? {};
    const entries = paging?.state.rows ?? [];
    const bills = entries.map(({ value }) => value);
    const store = this.props.kind.source.openStore();
    const known = await store.withOutcomes(bills).catch(() => bills);
    // The very same array means that nothing is to be marked; a failed lookup ends here too,
    // because the catch returns `bills` itself.
    if (known === bills) return;
    const marked = entries.map((entry, index) => {
      const { qcStateShow, stateColor } = toBillEntry(known[index]).value;
      return { ...entry, value: { ...entry.value, qcStateShow, stateColor } };
    });
    // What was loaded meanwhile is newer.
    paging?.updateRows(rows => rows.map(row => marked[entries.indexOf(row)] ?? row));
  };

  /**
   * Loads rows for the paged list. Props and query are taken before the first wait, so the answer
   * is filed under the query it was asked for, even if the list has moved on meanwhile.
   */
  private fetchData = async (page: number, pages: number): Promise<PageContent<BillEntry>> => {
    const { props, query } = this;
    if (page === 0) props.updateNumber?.();
    const answer = await loadBills(props, page, pages);
    const rows = answer.content;
    // A load may span several pages, but no more than `PAGE_SIZE` rows are remembered for the next
    // opening.
    if (page === 0) props.listSeen(props.kind, bucketOf(props), { query, rows: rows.slice(0, PAGE_SIZE) });
    if (page === 0 && !OfflineStateUtil.isOnLine()) {
      const isEmpty = rows.length === 0;
      // The device is counted only when this list is empty, as a row in it already proves that
      // there are bills.
      this.setState({
        isEmpty,
        hasBills: !isEmpty || (await props.kind.source.openStore().getCount()) > 0,
      });
    }
    // Lists without a search page on normally. A search ends after its first answer, by claiming
    // to be the last page, unless its kind shows all that is found.
    if (props.keywords === undefined || props.kind.showsAllFound) return answer;
    // A late answer to an earlier keyword must not change the footer of the current one.
    if (query === this.query) this.setState({ isCut: !answer.last });
    return { ...answer, last: true };
  };

  /**
   * A kind may bring its own `Card`; it gets the same props as `BillCard`. The callbacks add the
   * kind, which the list actions need beside the bill.
   */
  private renderItem = ({ item }: RowInfo<BillEntry>) => {
    const { kind } = this.props;
    const { Card = BillCard } = kind;
    return (
      <Card
        // A changed bill may have another picture.
        key={`${item.key}-${item.value.updateTime}`}
        kind={kind}
        entry={item}
        onSubmit={bill => this.props.submitData(kind, bill)}
        onDelete={bill => this.props.deleteData(kind, bill)}
      />
    );
  };

  private renderDay = ({ section }: { section: Section<BillEntry> }) => (
    <DateGroupHeaderView text={section.key} />
  );

  /**
   * Chooses the text in order: a search with words first, then the kind's own text online. Offline
   * it tells an empty list from a device that holds no bills.
   */
  private describeEmpty(): string {
    const { keywords, kind } = this.props;
    if (keywords) return '很抱歉，没有找到相关的内容';
    if (OfflineStateUtil.isOnLine()) return kind.describeEmpty?.() ?? '暂无数据';
    return this.state.hasBills ? `暂无数据\n${CACHED_ONLY}` : NONE_CACHED;
  }

  private renderEmpty = (): ReactElement => <NoDataView text={this.describeEmpty()} />;

  /**
   * Offline, an empty list gets no footer, since the text of `describeEmpty` already mentions the
   * device.
   */
  private describeEnd(): string {
    if (!OfflineStateUtil.isOnLine()) return this.state.isEmpty ? '' : CACHED_ONLY;
    return this.state.isCut ? `仅显示前${PAGE_SIZE}条，请输入更具体的关键字` : '';
  }

  private renderFooter = (): ReactElement => <Text style={styles.end}>{this.describeEnd()}</Text>;

  /**
   * Remembered rows are passed on only if they belong to the current query. `updateIndex` and
   * `visit` are added so that a step in either one reloads: 3 + 0 becomes 3 + 1.
   */
  render() {
    const { updateIndex, visit = 0, isActive, seen } = this.props;
    const { query } = this;
    return (
      <PagedDataListBase<BillEntry>
        ref={this.list}
        fetchData={this.fetchData}
        maxPages={MAX_PAGES}
        knownRows={seen.query === query ? seen.rows : undefined}
        keyOf={({ key }) => key}
        sectionOf={dayOf}
        query={query}
        updateIndex={updateIndex + visit}
        isActive={isActive}
        renderItemView={this.renderItem}
        renderSectionHeaderView={this.renderDay}
        renderEmptyView={this.renderEmpty}
        renderFooterView={this.renderFooter}
      />
    );
  }
}

/**
 * The slice is named by the kind at run time, so its type is unknown here and `mapState` has to
 * cast it.
 */
interface RootState {
  updateData: UpdateDataState;
  [slice: string]: unknown;
}

const mapState = (state: RootState, props: OwnProps) => ({
  updateIndex: state.updateData.updateIndex,
  seen: (state[props.kind.slice] as BillListState)[bucketOf(props)],
});

/** Bills under the days of their last change. */
export const BillList = connect(mapState, { listSeen, submitData, deleteData })(BillListView);

const styles = StyleSheet.create({
  // Keeps the last card clear of the button that rises above the tabs.
  end: { minHeight: 20, padding: 4, fontSize: 13, textAlign: 'center', color: AppTheme.thirdTextColor },
});
