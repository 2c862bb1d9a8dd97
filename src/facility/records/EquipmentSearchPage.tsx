import { connect } from 'react-redux';
import type { EquipmentRecord } from '@/api/equipment';
import { SearchHistory } from '@/core/SearchHistory';
import { storage } from '@/core/storage';
import type { UpdateDataState } from '@/core/updateData';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { searchEquipmentData } from '@/services/equipmentService';
import { DateGroupHeaderView } from '@/ui/DateGroupHeaderView';
import { NoDataView } from '@/ui/NoDataView';
import { PagedDataListBase } from '@/ui/PagedDataListBase';
import { BaseSearchPage, type Search, type SearchPageProps } from '@/ui/search/BaseSearchPage';
import { EquipmentListItem } from './EquipmentListItem';

const PAGE_SIZE = 20;

const ResultsView = ({ keywords, count, updateIndex }: Search & { updateIndex: number }) => (
  <PagedDataListBase<EquipmentRecord>
    fetchData={async page =>
      (await searchEquipmentData(storage.loadProject(), keywords, page, PAGE_SIZE)).data
    }
    keyOf={({ id = '' }) => id}
    sectionOf={({ updateTime }) => formatUnixtimestampSimple(updateTime)}
    query={keywords}
    updateIndex={updateIndex + count}
    renderItemView={({ item }) => <EquipmentListItem record={item} keywords={keywords} />}
    renderSectionHeaderView={({ section }) => <DateGroupHeaderView text={section.key} />}
    renderEmptyView={() => <NoDataView text="很抱歉，没有找到相关的内容" />}
  />
);

const Results = connect(({ updateData }: { updateData: UpdateDataState }) => updateData)(ResultsView);

/** Finds arrivals of materials and equipment. */
export const EquipmentSearchPage = ({ navigation, route }: SearchPageProps) => (
  <BaseSearchPage
    navigation={navigation}
    route={route}
    placeholder="请输入构件名称/材设名称"
    historyType={SearchHistory.SEARCH_TYPE_EQUIPMENT}
    renderResults={search => <Results {...search} />}
  />
);

EquipmentSearchPage.navigationOptions = BaseSearchPage.navigationOptions;
