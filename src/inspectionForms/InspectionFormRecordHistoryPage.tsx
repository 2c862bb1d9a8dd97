/*
 * Loads a form by the id in the route and lists the checks recorded in it, for reading only.
 * toHistory turns the loaded form into rows, and renderRow draws each as a card with its name and
 * its record expanded.
 */
import { Component } from 'react';
import { StyleSheet, Text } from 'react-native';
import type { Id } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { describeLoadFailure } from '@/forms/describeLoadFailure';
import { AppTheme } from '@/framework/AppTheme';
import { getInspectionFormDetail } from '@/services/inspectionFormService';
import { Card } from '@/ui/Card';
import type { RowInfo } from '@/ui/lists/listParts';
import { PagedFlatListView } from '@/ui/lists/PagedFlatListView';
import { Loaded } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { FORM_NAME } from './formName';
import { type HistoryRow, toHistory } from './procedures';
import { RecordInfo } from './RecordInfo';

interface Props {
  route: { params: { item: { id: Id } } };
}

/**
 * Uses nothing of the page, so it stands outside the class and remains the same function from one
 * render to the next.
 */
const renderRow = ({ item }: RowInfo<HistoryRow>) => (
  <Card style={styles.card}>
    <Text style={styles.name}>{item.name}</Text>
    <RecordInfo record={item.record} expand />
  </Card>
);

/** Every check of a form, the newest first. */
export class InspectionFormRecordHistoryPage extends Component<Props> {
  static navigationOptions = { title: FORM_NAME };

  /**
   * Fetches the whole form, as toHistory makes the rows from it. An answer without data gives
   * undefined.
   */
  private fetchData = async () => {
    const { id } = this.props.route.params.item;
    return (await getInspectionFormDetail(storage.loadProject(), id))?.data;
  };

  /**
   * A form without checks is no failure: it loads, and the list shows its own empty view. A fetch
   * that fails is put into words by describeLoadFailure instead.
   */
  render() {
    return (
      <Loaded
        fetchData={this.fetchData}
        describeFailure={describeLoadFailure}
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

const styles = StyleSheet.create({
  card: {
    padding: 14,
    gap: 8,
  },
  name: { fontSize: 16, lineHeight: 23, fontWeight: 'bold', color: AppTheme.textColor },
});
