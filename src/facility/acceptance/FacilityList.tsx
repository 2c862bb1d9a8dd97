import { StyleSheet, View } from 'react-native';
import { connect } from 'react-redux';
import { type FacilityBill, type FacilityFilter, getFacilityAcceptances } from '@/api/facility';
import { readWhole } from '@/api/requestList';
import { storage } from '@/core/storage';
import type { UpdateDataState } from '@/core/updateData';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { PagedDataListBase } from '@/ui/lists/PagedDataListBase';
import { MAX_PAGES } from '@/ui/lists/paging';
import { FacilityListItem } from './FacilityListItem';

const PAGE_SIZE = 20;

interface Props {
  filter: FacilityFilter;
  isActive: boolean;
  /** Another value loads the same list anew. */
  visit: number;
  /** Called with every load of the first page, to count anew too. */
  updateNumber(): void;
  updateIndex: number;
}

const FacilityListView = ({ filter, isActive, visit, updateNumber, updateIndex }: Props) => (
  <PagedDataListBase<FacilityBill>
    fetchData={async (page, pages) => {
      if (page === 0) updateNumber();
      const projectId = storage.loadProject();
      const ask = (from: number, size: number) => getFacilityAcceptances(projectId, from, size, filter);
      return (await readWhole(ask, page, PAGE_SIZE * pages)).data;
    }}
    maxPages={MAX_PAGES}
    keyOf={({ id }) => id}
    // What changed on one day stands together, though no header names the day.
    sectionOf={bill => formatUnixtimestampSimple(bill.updateTime)}
    query={JSON.stringify(filter)}
    updateIndex={updateIndex + visit}
    isActive={isActive}
    renderItemView={({ item }) => <FacilityListItem bill={item} />}
    renderHeaderView={() => <View style={styles.header} />}
    renderFooterView={() => <View style={styles.footer} />}
  />
);

/** The entries of the project that a filter lets through. */
export const FacilityList = connect(({ updateData }: { updateData: UpdateDataState }) => updateData)(
  FacilityListView,
);

const styles = StyleSheet.create({
  header: { height: 10 },
  // Keeps the last card clear of the button that floats over the list.
  footer: { height: 90 },
});
