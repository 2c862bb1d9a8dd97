/*
 * Sets up the shared search page for the global search, with its own type of history, and hands
 * every search it gets to `SearchResults` along with the navigation.
 */
import { SearchHistory } from '@/core/SearchHistory';
import { BaseSearchPage, type SearchPageProps } from '@/ui/search/BaseSearchPage';
import { SearchResults } from './SearchResults';

/** Finds whatever the project keeps under some keywords. */
export const SearchPage = ({ navigation, route }: SearchPageProps) => (
  <BaseSearchPage
    navigation={navigation}
    route={route}
    placeholder="请输入构件名称/质检项/材设名称"
    historyType={SearchHistory.SEARCH_TYPE_GLOBAL}
    renderResults={search => <SearchResults {...search} navigation={navigation} />}
  />
);

SearchPage.navigationOptions = BaseSearchPage.navigationOptions;
