/*
 * Searches the project's equipment records and shows the results in the same list that the tabs
 * use. The search count is passed on as visit, so a new count loads the list anew even when the
 * words are the same.
 */
import { SearchHistory } from '@/core/SearchHistory';
import { storage } from '@/core/storage';
import { searchEquipmentData } from '@/services/equipmentService';
import { BaseSearchPage, type SearchPageProps } from '@/ui/search/BaseSearchPage';
import { EquipmentList } from './EquipmentList';

/** Finds arrivals of materials and equipment. */
export const EquipmentSearchPage = ({ navigation, route }: SearchPageProps) => (
  <BaseSearchPage
    navigation={navigation}
    route={route}
    placeholder="请输入构件名称/材设名称"
    historyType={SearchHistory.SEARCH_TYPE_EQUIPMENT}
    renderResults={({ keywords, count }) => (
      <EquipmentList
        fetchPage={(page, size) => searchEquipmentData(storage.loadProject(), keywords, page, size)}
        keywords={keywords}
        visit={count}
      />
    )}
  />
);

EquipmentSearchPage.navigationOptions = BaseSearchPage.navigationOptions;
