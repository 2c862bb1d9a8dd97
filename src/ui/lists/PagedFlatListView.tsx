/*
 * Draws rows handed in as properties and keeps no state of its own. `render` first asks
 * `renderInstead` whether an error or the first loading takes the whole page; otherwise the list
 * stands between its fixed header and footer. Both the pull to refresh and the button for another
 * try end in `onRefreshing`, and the owner answers with new properties.
 */
import { Component, type ReactElement, type ReactNode } from 'react';
import { FlatList, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { RequestError } from '@/core/http';
import { AppTheme } from '@/framework/AppTheme';
import { NoDataView } from '../states/NoDataView';
import { listTuning, MemoRow, makeRefreshControl, type RowInfo, renderInstead } from './listParts';

interface PagedFlatListProps<Row> {
  dataArray?: Row[];
  renderItemView(info: RowInfo<Row>): ReactNode;
  /**
   * Without it the index is the key, so a row inserted at the top takes over the key of the one
   * that was there.
   */
  renderKeyExtractor?(item: Row, index: number): string;
  /** A hairline, unless this draws something else. */
  renderSeparatorView?(): ReactElement | null;
  renderEmptyView?(): ReactElement;
  /** Scroll with the rows. */
  renderHeaderView?(): ReactElement | null;
  renderFooterView?(): ReactElement | null;
  /** Stand still above and below the list. */
  renderListHeader?(): ReactNode;
  renderListFooter?(): ReactNode;
  dataListStyle?: StyleProp<ViewStyle>;
  /**
   * Another number builds a new list, and the scroll position is lost.
   */
  numColumns?: number;
  /** Another value draws every row again. */
  extraData?: unknown;
  isLoading?: boolean;
  refreshing?: boolean;
  /**
   * `true` stands for a failure without details and gets the general text.
   */
  error?: RequestError | boolean | null;
  onEndReached?(): void;
  /**
   * Without it the list has no pull to refresh.
   */
  onRefreshing?(): void;
}

const Hairline = () => <View style={styles.line} />;

/** A flat list whose rows belong to somebody else. */
export class PagedFlatListView<Row> extends Component<PagedFlatListProps<Row>> {
  /**
   * `MemoRow` compares its properties by identity. A record changed in place is not drawn again,
   * and a `renderItemView` created anew with each drawing makes every row draw again.
   */
  private renderItem = ({ item, index }: RowInfo<Row>) => (
    <MemoRow item={item} index={index} extraData={this.props.extraData} render={this.props.renderItemView} />
  );

  private renderList(): ReactElement {
    const { dataArray = [], numColumns = 1, renderEmptyView, refreshing = false, onRefreshing } = this.props;
    return (
      <FlatList
        {...listTuning}
        // The number of columns cannot change in a list that is there.
        key={numColumns}
        numColumns={numColumns}
        style={[styles.list, this.props.dataListStyle]}
        contentContainerStyle={dataArray.length === 0 && styles.empty}
        data={dataArray}
        keyExtractor={this.props.renderKeyExtractor ?? ((_, index) => String(index))}
        renderItem={this.renderItem}
        ItemSeparatorComponent={this.props.renderSeparatorView ?? Hairline}
        ListHeaderComponent={this.props.renderHeaderView?.()}
        ListFooterComponent={this.props.renderFooterView?.()}
        ListEmptyComponent={renderEmptyView?.() ?? <NoDataView text="暂无数据" />}
        extraData={this.props.extraData}
        onEndReached={this.props.onEndReached}
        refreshControl={makeRefreshControl(refreshing, onRefreshing)}
      />
    );
  }

  render() {
    const { isLoading, error, renderListHeader, renderListFooter, onRefreshing } = this.props;
    // An error goes before loading, and both hide rows that are already there as well as the fixed
    // header and footer.
    const instead = renderInstead({ isLoading, error, onRetry: onRefreshing });
    return (
      instead ?? (
        <View style={styles.page}>
          {renderListHeader?.()}
          {this.renderList()}
          {renderListFooter?.()}
        </View>
      )
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  list: { flex: 1 },
  empty: { flexGrow: 1 },
  line: { height: StyleSheet.hairlineWidth, backgroundColor: AppTheme.lineColor },
});
