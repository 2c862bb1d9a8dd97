/*
 * Lists the departments with what they have reported, and offers to file a report where the group
 * allows it. The query and the week are passed to `getDeptsList` apart, since the query may span
 * more than the week, while the right to file depends on the week alone. The action on the bar
 * opens 'ReportPage' for that department and week.
 */
import dayjs from 'dayjs';
import { StyleSheet, Text, View } from 'react-native';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { nameOtherWeek, type PeriodChoice } from '../../portal/period/weeks';
import { ReportFillSection } from './ReportFillSection';
import { WeeklySectionFrame } from './WeeklySectionFrame';
import { type DeptGroup, getDeptsList, type ReportQuery } from './weeklyReportService';

interface Props {
  query: ReportQuery;
  period: PeriodChoice;
}

/** What the departments have reported; who belongs to one can report for it. */
export const DeptAchievementSection = ({ query, period }: Props) => {
  // Despite their names these are texts of days, and the end is the day after the last one.
  const { weekStartMili, weekEndMili } = period;
  // The page shows and sends the last day itself, hence the day taken off: an end of '2024-05-18'
  // goes over as '2024-05-17'.
  const openReport = ({ responsibleDeptId, responsibleDeptName }: DeptGroup) =>
    storage.pushNext(null, 'ReportPage', {
      weekStartMili,
      weekEndMili: dayjs(weekEndMili).subtract(1, 'day').format('YYYY-MM-DD'),
      projectId: query.projectId,
      responsibleDeptId,
      responsibleDeptName,
    });
  // Without `clickReport` the bar gets neither a text nor a handler for its action, so `hasReport`
  // alone decides whether filing is offered.
  return (
    <WeeklySectionFrame
      icon="icon_choose_tenant_item"
      title="职能部门成果完成情况"
      fetchData={() => getDeptsList(weekStartMili, query)}
      renderItem={group => (
        <ReportFillSection
          key={group.responsibleDeptId}
          title={group.responsibleDeptName}
          days={nameOtherWeek(period)}
          clickReport={group.hasReport ? () => openReport(group) : undefined}
        >
          {group.children.length === 0 && <Text style={styles.day}>暂无数据</Text>}
          {group.children.map(({ id, description, fillInTime }) => (
            <View key={id} style={styles.card}>
              <Text style={styles.text}>{description}</Text>
              <Text style={styles.day}>{formatUnixtimestampSimple(fillInTime)}</Text>
            </View>
          ))}
        </ReportFillSection>
      )}
    />
  );
};

const styles = StyleSheet.create({
  card: { padding: 12, gap: 4, borderRadius: AppTheme.buttonRadius, backgroundColor: AppTheme.pageColor },
  text: { fontSize: 15, lineHeight: 22, color: AppTheme.textColor },
  day: { fontSize: 13, lineHeight: 19, color: AppTheme.thirdTextColor },
});
