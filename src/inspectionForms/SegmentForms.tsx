import { StyleSheet, Text } from 'react-native';
import type { InspectionForm } from '@/core/inspectionFormTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Segment } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { listInspectionForms } from '@/services/inspectionFormService';
import { isInspectionFormCheckCreate } from '@/services/rights';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { ExpandableBar } from '@/ui/rows/ExpandableBar';
import { Loaded } from '@/ui/states/Loaded';
import { InspectionFormListItem } from './InspectionFormListItem';

interface Props {
  navigation: Navigation;
  segment: Segment;
  expand: boolean;
}

/** The check positions of one segment; they are loaded when it is unfolded. */
export const SegmentForms = ({ navigation, segment, expand }: Props) => {
  const fetchForms = async () => {
    const answer = await listInspectionForms(storage.loadProject(), segment.id);
    return answer && (answer.data ?? []);
  };
  const open = (page: string, params: object) => storage.pushNext(navigation, page, { ...params });
  const renderForms = (forms: InspectionForm[]) => (
    <>
      {forms.length === 0 && <Text style={styles.empty}>暂无检查部位</Text>}
      {forms.map(form => (
        <InspectionFormListItem key={form.id} form={form} onOpen={page => open(page, { item: form })} />
      ))}
      {isInspectionFormCheckCreate() && (
        <ButtonView
          type="outline"
          text="+添加检查部位"
          style={styles.add}
          onClick={() => open('InspectionFormNewPage', { segment })}
        />
      )}
    </>
  );
  return (
    <ExpandableBar
      title={String(segment.simpleName || segment.name)}
      expand={expand}
      headerStyle={styles.header}
    >
      <Loaded isPart fetchData={fetchForms} render={renderForms} />
    </ExpandableBar>
  );
};

const styles = StyleSheet.create({
  header: {
    marginTop: 10,
    marginHorizontal: AppTheme.pageMargin,
    borderRadius: AppTheme.cardRadius,
    overflow: 'hidden',
  },
  empty: { padding: 20, fontSize: 14, textAlign: 'center', color: AppTheme.thirdTextColor },
  add: { marginTop: 10, marginHorizontal: AppTheme.pageMargin },
});
