/*
 * Loads one form by the id in the route and shows its checks as a list of expanded cards. `Loaded`
 * calls `fetchData` and passes the form to `render`, where `toHistory` turns it into rows that
 * bring their own keys. A form without checks ends in the list's empty view.
 */
import { Component } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import type { Id } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { getInspectionFormDetail } from '@/services/inspectionFormService';
import { Loaded } from '@/ui/Loaded';
import type { RowInfo } from '@/ui/listParts';
import { NoDataView } from '@/ui/NoDataView';
import { PagedFlatListView } from '@/ui/PagedFlatListView';
import { FORM_NAME } from './formName';
import { type HistoryRow, toHistory } from './procedures';
import { RecordInfo } from './RecordInfo';

interface Props {
  route: { params: { item: { id: Id } } };
}

/**
 * Stands outside the class, so the list gets the same function at each render.
 */
const renderRow = ({ item }: RowInfo<HistoryRow>) => (
  <View style={styles.card}>
    <Text style={styles.name}>{item.name}</Text>
    <RecordInfo record={item.record} expand />
  </View>
);

/** Every check of a form, the newest first. */
export class InspectionFormRecordHistoryPage extends Component<Props> {
  static navigationOptions = { title: FORM_NAME };

  /**
   * The project is read at the moment of fetching. An empty answer becomes undefined, while a
   * rejected request is passed on to `Loaded`.
   */
  private fetchData = async () => {
    const { id } = this.props.route.params.item;
    return (await getInspectionFormDetail(storage.loadProject(), id))?.data;
  };

  render() {
    return (
      <Loaded
        fetchData={this.fetchData}
        render={form => (
          <PagedFlatListView<HistoryRow>
            dataArray={toHistory(form)}
            renderItemView={renderRow}
            renderKeyExtractor={({ key }) => key}
            renderSeparatorView={() => null}
            renderEmptyView={() => <NoDataView text="还没有记录历史信息" />}
          />
        )}
      />
    );
  }
}

/**
 * The top margin of a card is the gap between two checks, as the list draws no separator.
 */
const styles = StyleSheet.create({
  card: {
    marginTop: 10,
    marginHorizontal: AppTheme.pageMargin,
    padding: 14,
    gap: 8,
    borderRadius: AppTheme.cardRadius,
    backgroundColor: AppTheme.cardColor,
  },
  name: { fontSize: 16, lineHeight: 23, fontWeight: 'bold', color: AppTheme.textColor },
});
