/*
 * Searches the models or the drawings of one version and opens the file that is tapped. The base
 * page hands the keywords to search, which runs the store's action; the files come back through
 * the bimFiles prop, while the component's own state only knows whether the search has ended and
 * with what error. Since the files live in the store, they are reset when the page mounts.
 */
import { Component } from 'react';
import { FlatList, Pressable, StyleSheet, Text } from 'react-native';
import { connect } from 'react-redux';
import type { Id } from '@/core/billTypes';
import type { RequestError } from '@/core/http';
import { SearchHistory, type SearchType } from '@/core/SearchHistory';
import { BimFileEntry } from '@/services/BimFileEntry';
import type { PageType } from '@/services/bimPages';
import { LoadErrorView, listTuning } from '@/ui/lists/listParts';
import { SeparatorView } from '@/ui/rows/SeparatorView';
import { BaseSearchPage, type Search, type SearchPageProps } from '@/ui/search/BaseSearchPage';
import { type SearchState, searchBimFile, searchBimFileReset } from '@/ui/search/searchState';
import { NoDataView } from '@/ui/states/NoDataView';
import { BimFileThumbnail } from '../choose/BimFileThumbnail';
import type { BimFile } from '../choose/bimFiles';

/**
 * dataType is compared with exactly this text; any other value, or none, means models.
 */
const DRAWINGS = '图纸文件';

interface Params {
  /** "模型文件" or "图纸文件". */
  dataType?: string;
  pageType?: PageType;
  /** The version that is searched. */
  modelVersionId: Id;
}

interface Props extends SearchPageProps {
  route: { params: SearchPageProps['route']['params'] & Params };
  bimFiles: BimFile[];
  /**
   * The promise resolves to the error or null, and search relies on that because it catches
   * nothing. The files found aren't part of the answer.
   */
  searchBimFile(
    versionId: Id,
    keywords: string,
    suffix: string,
    isModel: boolean,
  ): Promise<RequestError | null>;
  searchBimFileReset(): void;
}

interface State {
  /**
   * Also false before the first search, so that an empty list isn't mistaken for a search without
   * results.
   */
  searchEnd: boolean;
  /** What was found before isn't what these keywords find. */
  error: RequestError | null;
}

/**
 * Decides which history the keywords belong to. The equipment page has one history for both kinds
 * of file, and only the quality page keeps models and drawings apart; any other page type, or
 * none, shares the general one.
 */
const getSearchType = ({ pageType }: Params, isDrawings: boolean): SearchType => {
  if (pageType === 'PAGE_TYPE_EQUIPMENT_MODEL') return SearchHistory.SEARCH_TYPE_BIM_EQUIPMENT_MODEL;
  if (pageType !== 'PAGE_TYPE_QUALITY_MODEL') return SearchHistory.SEARCH_TYPE_BIM;
  return isDrawings
    ? SearchHistory.SEARCH_TYPE_BIM_QUALITY_BLUEPRINT
    : SearchHistory.SEARCH_TYPE_BIM_QUALITY_MODEL;
};

/** Finds the models or drawings of a version by name. */
class BimSearchView extends Component<Props, State> {
  state: State = { searchEnd: false, error: null };
  /**
   * Read once when the component is created, so later changes of the route's dataType have no
   * effect.
   */
  private isDrawings = this.props.route.params.dataType === DRAWINGS;

  componentDidMount() {
    // Without this, the files found on an earlier visit would be listed before anything was
    // searched.
    this.props.searchBimFileReset();
  }

  private search = async (keywords: string) => {
    // Takes away the previous error or the "nothing found" text while the new request runs.
    this.setState({ searchEnd: false, error: null });
    const { modelVersionId } = this.props.route.params;
    // The suffix and the last flag must agree: 'dwg' goes with false and 'rvt' with true.
    const error = await this.props.searchBimFile(
      modelVersionId,
      keywords,
      this.isDrawings ? 'dwg' : 'rvt',
      !this.isDrawings,
    );
    this.setState({ searchEnd: true, error });
  };

  private open(file: BimFile) {
    // The chosen function is called without BimFileEntry in front, so neither of the two may
    // depend on its this.
    const open = this.isDrawings ? BimFileEntry.showBlueprintOfflinePage : BimFileEntry.toModelOfflinePreview;
    open(this.props.navigation, file, this.props.route.params.modelVersionId);
  }

  private renderRow = ({ item }: { item: BimFile }) => (
    <Pressable role="button" style={styles.row} onPress={() => this.open(item)}>
      <BimFileThumbnail item={item} />
      <Text style={styles.name}>{item.name}</Text>
    </Pressable>
  );

  /**
   * The order of the checks matters. An error comes first, because bimFiles may still hold the
   * files of other keywords; the empty text needs a search that has ended. In all other cases the
   * list is drawn, even if it is still empty.
   */
  private renderResults = ({ keywords }: Search) => {
    const { bimFiles } = this.props;
    const { searchEnd, error } = this.state;
    // Tries again with the keywords that the base page passed for this rendering.
    if (error) return <LoadErrorView error={error} onPress={() => this.search(keywords)} />;
    if (searchEnd && bimFiles.length === 0) {
      return <NoDataView text="很抱歉，没有找到相关的内容" />;
    }
    return (
      <FlatList
        {...listTuning}
        data={bimFiles}
        keyExtractor={({ fileId }) => String(fileId)}
        renderItem={this.renderRow}
        ItemSeparatorComponent={() => <SeparatorView type="indent" />}
      />
    );
  };

  render() {
    const { navigation, route } = this.props;
    return (
      <BaseSearchPage
        navigation={navigation}
        route={route}
        historyType={getSearchType(route.params, this.isDrawings)}
        onSearch={this.search}
        renderResults={this.renderResults}
      />
    );
  }
}

const mapState = ({ search }: { search: SearchState }) => ({ bimFiles: search.bimFiles as BimFile[] });

export const BimSearchPage = Object.assign(
  connect(mapState, { searchBimFile, searchBimFileReset })(BimSearchView),
  { navigationOptions: BaseSearchPage.navigationOptions },
);

const styles = StyleSheet.create({
  row: {
    minHeight: 72,
    paddingHorizontal: 20,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    backgroundColor: '#FFFFFF',
  },
  name: { flex: 1, fontSize: 15, lineHeight: 21, color: '#000000' },
});
