import { NavigationContext } from '@react-navigation/native';
import { Component, type ContextType, type ReactElement, type ReactNode } from 'react';
import { screenChanged } from '@/platform/tapEcho';
import { LoadingMore, RetryBar } from './listParts';
import { PagedFlatListView } from './PagedFlatListView';
import { groupRows, type PageContent, Paging, type PagingState, type Section } from './paging';
import { SectionListViewBase, type SectionListViewProps } from './SectionListViewBase';

type OwnedProps =
  | 'dataArray'
  | 'isLoading'
  | 'refreshing'
  | 'error'
  | 'page'
  | 'hasMore'
  | 'fetchData'
  | 'onEndReached'
  | 'onRefresh'
  | 'renderKeyExtractor';

export interface PagedDataListProps<Row> extends Omit<SectionListViewProps<Row>, OwnedProps> {
  /** Loads one page, counted from 0, or with `maxPages` as many in one as `pages` says. */
  fetchData(page: number, pages: number): Promise<PageContent<Row> | null | undefined>;
  /** Nothing for records without an id. */
  keyOf(row: Row): string | number | undefined;
  maxPages?: number;
  /** Rows that are known from earlier; they show until the first answer comes. */
  knownRows?: Row[];
  /** Groups the rows under headers, such as by day; without it the list is flat. */
  sectionOf?(row: Row): string;
  /** Filters or sorts what has been loaded. */
  arrange?(rows: Row[]): Row[];
  /** Another text asks for another list: the filter or keyword. */
  query?: string;
  /** Another value loads the same list anew: the shared counter of writes. */
  updateIndex?: number;
  /** A list that is not visible waits with its requests. */
  isActive?: boolean;
  numColumns?: number;
  onChange?(state: PagingState<Row>): void;
}

/** A paged list that owns its rows. Reached by `ref`, it can be told to `refresh` or to change a row. */
export class PagedDataListBase<Row> extends Component<PagedDataListProps<Row>, PagingState<Row>> {
  static contextType = NavigationContext;

  readonly paging = new Paging<Row>(
    {
      fetchData: (page, pages) => this.props.fetchData(page, pages),
      keyOf: row => this.props.keyOf(row),
      maxPages: this.props.maxPages,
      onChange: state => {
        // Another row may lie under the finger now, unless there is a form above the list.
        if (this.state.loading === 'refresh' && state.rows !== this.state.rows && this.isInFront)
          screenChanged();
        this.setState(state);
        this.props.onChange?.(state);
      },
    },
    this.props.knownRows,
  );
  state = this.paging.state;
  private asked: { query: string; updateIndex: number } | null = null;
  private arranged: { from: Row[]; rows: Row[]; sections: Section<Row>[] } | null = null;

  componentDidMount() {
    this.follow();
  }

  componentDidUpdate() {
    this.follow();
  }

  componentWillUnmount() {
    this.paging.stop();
  }

  private get isInFront(): boolean {
    return (this.context as ContextType<typeof NavigationContext>)?.isFocused() ?? true;
  }

  refresh = (): void => void this.paging.refresh();

  private follow() {
    const { isActive = true, query = '', updateIndex = 0 } = this.props;
    const { asked } = this;
    if (!isActive || (asked?.query === query && asked.updateIndex === updateIndex)) return;
    this.asked = { query, updateIndex };
    if (!asked || asked.query === query) this.paging.refresh();
    else this.paging.start();
  }

  /** Sorting and grouping thousands of rows is done once for each answer, not with every drawing. */
  private arrange() {
    const { arrange, sectionOf } = this.props;
    const { rows: from } = this.state;
    if (this.arranged?.from !== from) {
      const rows = arrange ? arrange(from) : from;
      this.arranged = { from, rows, sections: sectionOf ? groupRows(rows, sectionOf) : [] };
    }
    return this.arranged;
  }

  private onEndReached = () => void this.paging.loadNext();
  private onRetry = () => void this.paging.retry();
  private extractKey = (row: Row, index: number) => String(this.props.keyOf(row) ?? `row ${index}`);

  private renderHeader = (): ReactElement => (
    <>
      {this.state.failed === 'refresh' && <RetryBar onPress={this.onRetry} />}
      {this.props.renderHeaderView?.()}
    </>
  );

  private renderFooter = (): ReactElement => (
    <>
      {this.state.loading === 'next' && <LoadingMore />}
      {this.state.failed === 'next' && <RetryBar onPress={this.onRetry} />}
      {this.props.renderFooterView?.()}
    </>
  );

  render(): ReactNode {
    const { loading, failed, error } = this.state;
    const { rows, sections } = this.arrange();
    const shared = {
      ...this.props,
      isLoading: loading === 'start',
      refreshing: loading === 'refresh',
      error: failed === 'start' ? error : null,
      renderKeyExtractor: this.extractKey,
      renderHeaderView: this.renderHeader,
      renderFooterView: this.renderFooter,
      onEndReached: this.onEndReached,
    };
    return this.props.sectionOf ? (
      <SectionListViewBase<Row>
        {...shared}
        dataArray={sections}
        fetchData={undefined}
        onRefresh={this.refresh}
      />
    ) : (
      <PagedFlatListView<Row> {...shared} dataArray={rows} onRefreshing={this.refresh} />
    );
  }
}
