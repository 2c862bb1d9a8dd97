/*
 * Puts the three sections of the weekly report under one scroll view. `PeriodReport` calls
 * `renderSections` with the project and the period, from which two queries are made, one for the
 * week and one for the whole chosen period. Pulling down calls `updateData` from the store's
 * actions; the sections fetch their own lists.
 */
import { Component } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { connect } from 'react-redux';
import type { Navigation } from '@/core/Navigation';
import type { Id } from '@/core/types';
import { updateData } from '@/core/updateData';
import { AppTheme } from '@/framework/AppTheme';
import { makeRefreshControl } from '@/ui/lists/listParts';
import { nameOtherWeek, type PeriodChoice } from '../../portal/period/weeks';
import { PeriodReport } from '../PeriodReport';
import { ConstructionProgressSection } from './ConstructionProgressSection';
import { DeptAchievementSection } from './DeptAchievementSection';
import { InternalPlanProgressSection } from './InternalPlanProgressSection';

interface Props {
  navigation: Navigation;
  updateData(): void;
}

/** What happened on a stage in a week: in its plan, on the site and in the departments. */
class WeeklyReport extends Component<Props> {
  /**
   * An arrow function keeps `this` when `PeriodReport` calls it, and stays the same function from
   * one render to the next.
   */
  private renderSections = (projectId: Id, period: PeriodChoice) => {
    const { startMili, endMili, weekStartMili, weekEndMili } = period;
    const ofWeek = { projectId, startTime: weekStartMili, endTime: weekEndMili };
    // The departments are asked about the whole period; they still get the week from `period`, to
    // decide who can file.
    const ofPeriod = { projectId, startTime: startMili, endTime: endMili };
    // The key joins project and period, so another choice mounts the scroll view and its sections
    // anew, and no list of the former choice stays on show.
    return (
      <ScrollView
        key={[projectId, startMili, endMili].join()}
        style={styles.page}
        contentContainerStyle={styles.content}
        // Each section shows by itself that it loads.
        refreshControl={makeRefreshControl(false, this.props.updateData)}
      >
        <InternalPlanProgressSection query={ofWeek} days={nameOtherWeek(period)} />
        <ConstructionProgressSection query={ofWeek} days={nameOtherWeek(period)} />
        <DeptAchievementSection query={ofPeriod} period={period} />
      </ScrollView>
    );
  };

  render() {
    return <PeriodReport navigation={this.props.navigation} render={this.renderSections} />;
  }
}

export const WeeklyReportView = connect(null, { updateData })(WeeklyReport);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { paddingBottom: 32 },
});
