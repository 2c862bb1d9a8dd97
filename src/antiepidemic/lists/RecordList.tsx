import { Component, type ReactElement } from 'react';
import { useSelector } from 'react-redux';
import type { Answer } from '@/core/http';
import type { DictItem, PageResult } from '@/core/types';
import type { UpdateDataState } from '@/core/updateData';
import { type BarFilter, FilterBar } from '@/ui/filters/FilterBar';
import type { DayRange } from '@/ui/filters/filterPanels';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import { NoDataView } from '@/ui/states/NoDataView';

/** What the filters of all lists choose; each list uses some of it. */
export interface RecordFilter {
  range: DayRange;
  /** The midnight of one day, 0 for any or for today. */
  day: number;
  /** Of the list's dictionary: a place or an article. */
  entry: Pick<DictItem, 'name' | 'code'>;
  temperature: { name: string; alert?: boolean };
}

export type ToBarFilter = (
  filter: RecordFilter,
  change: (change: Partial<RecordFilter>) => void,
  entries: DictItem[],
) => BarFilter;

/** What differs between the lists of records. */
export interface RecordKind<Row> {
  startFilter(): RecordFilter;
  filters: ToBarFilter[];
  loadEntries?(): Promise<Answer<DictItem[]>>;
  load(filter: RecordFilter, page: number): Promise<Answer<PageResult<Row>>>;
  keyOf(row: Row): string | number | undefined;
  renderRow(row: Row): ReactElement;
  renderHead?(): ReactElement;
  emptyText?: string;
}

const Rows = <Row,>({ kind, filter }: { kind: RecordKind<Row>; filter: RecordFilter }) => {
  const updateIndex = useSelector(
    ({ updateData }: { updateData: UpdateDataState }) => updateData.updateIndex,
  );
  return (
    <PagedDataListBase<Row>
      fetchData={async page => (await kind.load(filter, page)).data}
      keyOf={kind.keyOf}
      query={JSON.stringify(filter)}
      updateIndex={updateIndex}
      renderItemView={({ item }) => kind.renderRow(item)}
      renderSeparatorView={() => null}
      renderEmptyView={() => <NoDataView text={kind.emptyText ?? '暂无数据'} />}
    />
  );
};

interface State {
  filter: RecordFilter;
  entries: DictItem[];
}

/** Records of one kind under their filters, the newest first. */
export class RecordList<Row> extends Component<{ kind: RecordKind<Row> }, State> {
  state: State = { filter: this.props.kind.startFilter(), entries: [] };

  componentDidMount() {
    this.loadEntries();
  }

  /** Without the entries the list can't be narrowed to one of them, and is still of use. */
  private loadEntries = async () => {
    if (this.state.entries.length > 0) return;
    const answer = await this.props.kind.loadEntries?.().catch(() => null);
    if (answer?.data) this.setState({ entries: answer.data });
  };

  private change = (change: Partial<RecordFilter>) =>
    this.setState(({ filter }) => ({ filter: { ...filter, ...change } }));

  render() {
    const { kind } = this.props;
    const { filter, entries } = this.state;
    return (
      <FilterBar
        filters={kind.filters.map(toBarFilter => toBarFilter(filter, this.change, entries))}
        onOpen={this.loadEntries}
      >
        {kind.renderHead?.()}
        <Rows kind={kind} filter={filter} />
      </FilterBar>
    );
  }
}
