/*
 * Lists the departments of one segment with their completion rates, or a notice when there are
 * none. The segment and the filter come with the route, so nothing is loaded here; pressing a name
 * opens that department's nodes under the same filter.
 */
import { ScrollView, StyleSheet } from 'react-native';
import type { PlanFilter } from '@/api/plan';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { NoDataView } from '@/ui/states/NoDataView';
import type { PlacedSegment } from './assessState';
import { CompletionRateCard } from './CompletionRateCard';

interface Props {
  navigation: Navigation;
  route: { params: { item: PlacedSegment; filter: PlanFilter } };
}

const AssessListView = ({ navigation, route }: Props) => {
  const { item, filter } = route.params;
  // Takes the list of departments out of what is passed on. The next page gets the segment's
  // fields with the pressed department's spread over them.
  const { depts, ...segment } = item;
  return (
    <ScrollView style={styles.page} contentContainerStyle={styles.content}>
      {!depts?.length && <NoDataView type={NoDataView.TYPE_NO_DATA} text="暂无数据" />}
      {depts?.map(dept => (
        <CompletionRateCard
          key={dept.responsibleDeptId}
          name={dept.responsibleDeptName}
          rate={dept.deptFinishRate}
          counts={dept}
          onPressName={() =>
            storage.pushNext(navigation, 'DepartmentNodeListPage', {
              ...segment,
              ...dept,
              filterInfo: filter,
            })
          }
        />
      ))}
    </ScrollView>
  );
};

/** How the departments kept the plan of a segment. */
export const AssessListPage = Object.assign(AssessListView, {
  navigationOptions: { title: '标段统计数据' },
});

/**
 * `flexGrow` lets short content fill the height of the scroll view.
 */
const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: { flexGrow: 1, paddingTop: 10, paddingBottom: 20 },
});
