import { Component, type ReactElement } from 'react';
import { StyleSheet, Text } from 'react-native';
import { connect } from 'react-redux';
import type { BillListRow } from '@/core/billTypes';
import { storage } from '@/core/storage';
import type { UpdateDataState } from '@/core/updateData';
import { AppTheme } from '@/framework/AppTheme';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { DateGroupHeaderView } from '@/ui/lists/DateGroupHeaderView';
import type { RowInfo } from '@/ui/lists/listParts';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import type { PageContent, Section } from '@/ui/lists/paging';
import { NoDataView } from '@/ui/states/NoDataView';
import { BillCard } from './BillCard';
import { type BillEntry, dayOf } from './billEntry';
import type { ListKind } from './ListKind';
import { deleteData, submitData } from './listActions';
import { type BillListState, chooseBucket, listSeen, type SeenList } from './listState';
import { type BillQuery, loadBills, PAGE_SIZE } from './loadBills';

/** Ten pages are as long as a list stays when it is loaded anew. */
const MAX_PAGES = 10;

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

const bucketOf = ({ keywords, checkpoint }: OwnProps) => chooseBucket(keywords !== undefined, checkpoint?.id);

class BillListView extends Component<Props, { isCut: boolean }> {
  state = { isCut: false };

  private get query(): string {
    const { qcState = '', filter, keywords, checkpoint } = this.props;
    const place = [storage.loadTenant(), storage.loadProject(), OfflineStateUtil.isOnLine()];
    return JSON.stringify([...place, qcState, filter, keywords, checkpoint]);
  }

  private fetchData = async (page: number, pages: number): Promise<PageContent<BillEntry>> => {
    const { props, query } = this;
    if (page === 0) props.updateNumber?.();
    const answer = await loadBills(props, page, pages);
    const rows = answer.content;
    if (page === 0) props.listSeen(props.kind, bucketOf(props), { query, rows: rows.slice(0, PAGE_SIZE) });
    if (props.keywords === undefined || props.kind.showsAllFound) return answer;
    if (query === this.query) this.setState({ isCut: !answer.last });
    return { ...answer, last: true };
  };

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

  private renderEmpty = (): ReactElement => {
    const { keywords, kind } = this.props;
    const text = kind.describeEmpty?.() ?? '暂无数据';
    return <NoDataView text={keywords ? '很抱歉，没有找到相关的内容' : text} />;
  };

  private renderFooter = (): ReactElement => (
    <Text style={styles.end}>{this.state.isCut ? `仅显示前${PAGE_SIZE}条，请输入更具体的关键字` : ''}</Text>
  );

  render() {
    const { updateIndex, visit = 0, isActive, seen } = this.props;
    const { query } = this;
    return (
      <PagedDataListBase<BillEntry>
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
