import { StyleSheet, View } from 'react-native';
import { connect } from 'react-redux';
import type { EquipmentRecord } from '@/api/equipment';
import { readWhole } from '@/api/requestList';
import type { Answer } from '@/core/http';
import type { PageResult } from '@/core/types';
import type { UpdateDataState } from '@/core/updateData';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { DateGroupHeaderView } from '@/ui/lists/DateGroupHeaderView';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import { MAX_PAGES } from '@/ui/lists/paging';
import { NoDataView } from '@/ui/states/NoDataView';
import { EquipmentListItem } from './EquipmentListItem';

const PAGE_SIZE = 20;

interface Props {
  /** A newer request can take the answer away. */
  fetchPage(page: number, size: number): Promise<Answer<PageResult<EquipmentRecord>>>;
  /** Of a search; marked in the names. */
  keywords?: string;
  isActive?: boolean;
  /** Another value loads the same list anew. */
  visit: number;
  updateIndex: number;
}

const EquipmentListView = ({ fetchPage, keywords, isActive, visit, updateIndex }: Props) => (
  <PagedDataListBase<EquipmentRecord>
    fetchData={async (page, pages) => (await readWhole(fetchPage, page, PAGE_SIZE * pages))?.data}
    maxPages={MAX_PAGES}
    keyOf={({ id = '' }) => id}
    sectionOf={({ updateTime }) => formatUnixtimestampSimple(updateTime)}
    query={keywords}
    updateIndex={updateIndex + visit}
    isActive={isActive}
    renderItemView={({ item }) => <EquipmentListItem record={item} keywords={keywords} />}
    renderSectionHeaderView={({ section }) => <DateGroupHeaderView text={section.key} />}
    renderEmptyView={() => <NoDataView text={keywords ? '很抱歉，没有找到相关的内容' : '暂无数据'} />}
    renderFooterView={() => <View style={styles.footer} />}
  />
);

/** Arrivals of materials and equipment under the days of their last change. */
export const EquipmentList = connect(({ updateData }: { updateData: UpdateDataState }) => updateData)(
  EquipmentListView,
);

const styles = StyleSheet.create({
  // Keeps the last card clear of the button that rises above the tabs.
  footer: { height: 20 },
});
