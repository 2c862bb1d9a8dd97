/*
 * Draws sections handed in as properties and passes the wishes of the user on to their owner. An
 * owner can give `fetchData`, which is asked for page 0 on mounting and on refreshing and for
 * `page` at the end of the list, or `onEndReached` and `onRefresh`, which take over those last
 * two. Loaded rows come back as new properties, not as a result of the call. A first loading or an
 * error replaces the whole page.
 */
import { Component, type ReactElement, type ReactNode } from 'react';
import {
  SectionList,
  type SectionListProps,
  type SectionListScrollParams,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import type { RequestError } from '@/core/http';
import { AppTheme } from '@/framework/AppTheme';
import { NoDataView } from '../states/NoDataView';
import { listTuning, MemoRow, makeRefreshControl, type RowInfo, renderInstead } from './listParts';
import type { Section } from './paging';

export interface SectionListViewProps<Row> {
  dataArray?: Section<Row>[];
  renderItemView(info: RowInfo<Row>): ReactNode;
  renderKeyExtractor?(item: Row, index: number): string;
  renderSectionHeaderView?(info: { section: Section<Row> }): ReactElement | null;
  renderSectionFooterView?(info: { section: Section<Row> }): ReactElement | null;
  renderSeparatorView?(): ReactElement | null;
  renderEmptyView?(): ReactElement;
  /** Scroll with the rows. */
  renderHeaderView?(): ReactElement | null;
  renderFooterView?(): ReactElement | null;
  /** Stand still above and below the list, or float over it. */
  renderListHeader?(): ReactNode;
  renderListFooter?(): ReactNode;
  renderOther?(): ReactNode;
  dataListStyle?: StyleProp<ViewStyle>;
  /** Another value draws every row again. */
  extraData?: unknown;
  onViewableItemsChanged?: SectionListProps<Row>['onViewableItemsChanged'];

  /** The first page is being loaded. */
  isLoading?: boolean;
  refreshing?: boolean;
  error?: RequestError | null;
  /** The page to ask for next. */
  page?: number;
  /**
   * Left out, it counts as true, and the end of the list goes on asking.
   */
  hasMore?: boolean;
  /** Loads a page; the owner of the rows hands them back as properties. */
  fetchData?(page: number): void;
  /** Take the place of `fetchData` with the next and with the first page. */
  onEndReached?(): void;
  onRefresh?(): void;
}

/** A list in sections whose rows belong to somebody else, such as a slice of the store. */
export class SectionListViewBase<Row> extends Component<SectionListViewProps<Row>> {
  /**
   * Null while the loading or error view is shown, as there is no list then.
   */
  private list: SectionList<Row, Section<Row>> | null = null;

  componentDidMount() {
    // Happens once. An owner without `fetchData` has to start the first loading itself.
    this.props.fetchData?.(0);
  }

  /**
   * Does nothing while no list is drawn, and the wish is not kept for later.
   */
  scrollToLocation(params: SectionListScrollParams): void {
    this.list?.scrollToLocation(params);
  }

  private onEndReached = () => {
    const { isLoading, hasMore = true, page = 0, onEndReached, fetchData } = this.props;
    // The end can be reached during the first loading or behind the last page; neither asks for
    // more.
    if (isLoading || !hasMore) return;
    // `onEndReached` gets no page, so its owner counts for itself. For `fetchData` the owner must
    // raise `page`: once pages 0 and 1 are there, it has to be 2.
    if (onEndReached) onEndReached();
    else fetchData?.(page);
  };

  private onRefresh = () => {
    const { isLoading, onRefresh, fetchData } = this.props;
    // The owner's `onRefresh` is called even during the first loading and has to cope with that;
    // `fetchData` is held back until it is over.
    if (onRefresh) onRefresh();
    else if (!isLoading) fetchData?.(0);
  };

  /**
   * Reads the properties when a row is drawn, so the function itself can stay the same. A new
   * `extraData` reaches each `MemoRow` and draws it again although its record is the same.
   */
  private renderItem = ({ item, index }: RowInfo<Row>) => (
    <MemoRow item={item} index={index} extraData={this.props.extraData} render={this.props.renderItemView} />
  );

  private renderList(): ReactElement {
    const { dataArray = [], renderEmptyView, fetchData, onRefresh, refreshing = false } = this.props;
    // With neither of the two a pull would have nothing to call, so the control is left out.
    const canRefresh = !!(fetchData || onRefresh);
    return (
      <SectionList<Row, Section<Row>>
        {...listTuning}
        ref={list => {
          // React also calls this with null when the list is taken away.
          this.list = list;
        }}
        style={[styles.list, this.props.dataListStyle]}
        contentContainerStyle={dataArray.length === 0 && styles.empty}
        sections={dataArray}
        keyExtractor={this.props.renderKeyExtractor ?? ((_, index) => String(index))}
        renderItem={this.renderItem}
        renderSectionHeader={this.props.renderSectionHeaderView}
        renderSectionFooter={this.props.renderSectionFooterView}
        ItemSeparatorComponent={this.props.renderSeparatorView}
        ListHeaderComponent={this.props.renderHeaderView?.()}
        ListFooterComponent={this.props.renderFooterView?.()}
        ListEmptyComponent={renderEmptyView?.() ?? <NoDataView text="暂无数据" />}
        stickySectionHeadersEnabled={false}
        extraData={this.props.extraData}
        onViewableItemsChanged={this.props.onViewableItemsChanged}
        onEndReached={this.onEndReached}
        refreshControl={canRefresh ? makeRefreshControl(refreshing, this.onRefresh) : undefined}
      />
    );
  }

  render() {
    const { isLoading = false, error, renderListHeader, renderListFooter, renderOther } = this.props;
    // The button for another try takes the same way as a pull to refresh. Whatever `renderOther`
    // floats over the list disappears along with it.
    const instead = renderInstead({ isLoading, error, onRetry: this.onRefresh });
    return (
      instead ?? (
        <View style={styles.page}>
          {renderListHeader?.()}
          {this.renderList()}
          {renderListFooter?.()}
          {renderOther?.()}
        </View>
      )
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  list: { flex: 1 },
  empty: { flexGrow: 1 },
});
