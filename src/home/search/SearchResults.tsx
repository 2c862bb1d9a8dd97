/*
 * Runs the global search and draws its two groups, bills and equipment. The page above passes the
 * keywords and a `count`; the view dispatches `search`, and the outcome comes back from the Redux
 * store as `found`. A change of `updateIndex` in the store repeats the search for the same
 * keywords.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { connect } from 'react-redux';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { UpdateDataState } from '@/core/updateData';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { screenChanged } from '@/platform/tapEcho';
import { LoadErrorView, LoadingMore, RetryBar } from '@/ui/lists/listParts';
import type { Search } from '@/ui/search/BaseSearchPage';
import { type SearchState, search } from '@/ui/search/searchState';
import { LoadingView } from '@/ui/states/LoadingView';
import { NoDataView } from '@/ui/states/NoDataView';
import { SearchGroup } from './SearchGroup';

interface Props extends Search {
  navigation: Navigation;
  found: SearchState;
  updateIndex: number;
  search(keywords: string, isRepeated?: boolean): void;
}

/** The first bills and equipment records with the keywords. */
class SearchResultsView extends Component<Props> {
  componentDidMount() {
    this.search();
  }

  componentDidUpdate({ count, updateIndex, found }: Props) {
    // A row may have slid under the finger.
    if (found !== this.props.found && this.props.navigation.isFocused()) screenChanged();
    // New keywords alone start nothing; a changed `count` does. If `updateIndex` changed in the
    // same update, the new search covers it and only one is sent.
    if (count !== this.props.count) this.search();
    else if (updateIndex !== this.props.updateIndex) this.props.search(this.props.keywords, true);
  }

  /**
   * Also the handler of the retry buttons; taking no parameters, it keeps the press event from
   * being passed on as keywords.
   */
  private search = () => this.props.search(this.props.keywords);

  private openMore = (page: RouteName) =>
    storage.pushNext(this.props.navigation, page, { keywords: this.props.keywords });

  render() {
    const { keywords, found } = this.props;
    const { qualityList, totalQuality, equipmentList, totalEquipment, isSearching, error } = found;
    // Full-page states are for when both lists are empty. Once there are rows they stay, and
    // progress or an error shows below them.
    if (qualityList.length + equipmentList.length === 0) {
      if (isSearching) return <LoadingView />;
      // Offline, the error's own message is shown without a retry button. This check has to come
      // before the general one, which would otherwise catch it.
      if (error && !OfflineStateUtil.isOnLine()) return <NoDataView text={error.message} />;
      if (error) return <LoadErrorView error={error} onPress={this.search} />;
      return <NoDataView text="很抱歉，没有找到相关的内容" />;
    }
    const shared = { keywords, onMore: this.openMore };
    return (
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        <SearchGroup
          {...shared}
          title="质检清单"
          row="QualityListRow"
          page="QualitySearchPage"
          records={qualityList}
          total={totalQuality}
        />
        <SearchGroup
          {...shared}
          title="材设清单"
          row="EquipmentListItem"
          page="EquipmentSearchPage"
          records={equipmentList}
          total={totalEquipment}
        />
        {isSearching && <LoadingMore />}
        {error && <RetryBar onPress={this.search} />}
      </ScrollView>
    );
  }
}

interface RootState {
  search: SearchState;
  updateData: UpdateDataState;
}

const mapState = ({ search: found, updateData }: RootState) => ({
  found,
  updateIndex: updateData.updateIndex,
});

/**
 * `connect` wraps `search` in dispatch, so the view calls it like a plain function.
 */
export const SearchResults = connect(mapState, { search })(SearchResultsView);

const styles = StyleSheet.create({
  page: { flex: 1 },
  content: { paddingBottom: 20 },
});
