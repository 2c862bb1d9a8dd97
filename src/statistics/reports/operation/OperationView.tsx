/*
 * Lists the area figures of one stage and period, a card for each state, and opens the buildings
 * of a card when it is pressed. PeriodReport supplies stage and period, Loaded fetches the rows
 * for them and renderRows draws the answer. The whole row goes along to the next page, which
 * therefore needs no request of its own.
 */
import { Component } from 'react';
import { Pressable, ScrollView, StyleSheet, Text, View } from 'react-native';
import { getOperationList } from '@/api/plan';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { Loaded, type PullControl } from '@/ui/states/Loaded';
import { NoDataView } from '@/ui/states/NoDataView';
import { PeriodReport } from '../PeriodReport';
import { AreaFigures, figureStyles } from './AreaFigures';
import type { OperationRow } from './OperationRow';

/** How much area of a stage is planned and how much is finished in a period. */
export class OperationView extends Component<{ navigation: Navigation }> {
  /**
   * The state is the key, so it has to be unique among the rows.
   */
  private renderRow = (item: OperationRow) => (
    <Pressable
      key={item.projectState}
      role="button"
      style={({ pressed }) => [figureStyles.card, pressed && { backgroundColor: AppTheme.lineColor }]}
      onPress={() => storage.pushNext(this.props.navigation, 'OperationViewChildPage', { item })}
    >
      <Text style={figureStyles.name}>{item.projectState}</Text>
      <View style={styles.divider} />
      <AreaFigures {...item} />
      <View>
        <Text style={figureStyles.label}>完成率</Text>
        <Text style={styles.ratio}>{item.completedRatio}%</Text>
      </View>
    </Pressable>
  );

  /**
   * The empty note also stands inside the ScrollView, which carries the pull control, so an empty
   * list can be refreshed too.
   */
  private renderRows = (rows: OperationRow[], refreshControl?: PullControl) => (
    <ScrollView style={figureStyles.page} refreshControl={refreshControl}>
      {rows.length === 0 ? <NoDataView text="暂无数据" /> : rows.map(this.renderRow)}
    </ScrollView>
  );

  /**
   * The end is the day after the last: the week of 4 to 10 May 2024 is requested from 2024-05-04
   * to 2024-05-11. All three values are in the key, so a change of stage or period starts a new
   * Loaded.
   */
  render() {
    return (
      <PeriodReport
        navigation={this.props.navigation}
        render={(projectId: Id, { startMili: startTime, endMili: endTime }) => (
          <Loaded
            key={`${projectId} ${startTime} ${endTime}`}
            followsWrites={false}
            fetchData={async () => (await getOperationList({ projectId, startTime, endTime })).data ?? []}
            render={this.renderRows}
          />
        )}
      />
    );
  }
}

const styles = StyleSheet.create({
  divider: { width: 1, height: 36, backgroundColor: AppTheme.lineColor },
  ratio: { fontSize: 18, lineHeight: 26, fontWeight: 'bold', color: AppTheme.primaryColor },
});
