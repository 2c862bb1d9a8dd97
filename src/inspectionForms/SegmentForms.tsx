/*
 * Shows one segment as a foldable bar with its forms, a line of text about what may be lacking,
 * and a button to add a form for users who have that right. Loaded runs fetchForms and hands the
 * result to renderForms, which passes the choice of page from each list item on to the navigation.
 */
import { StyleSheet, Text } from 'react-native';
import type { InspectionForm } from '@/core/inspectionFormTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import type { Segment } from '@/core/types';
import { CACHED_ONLY, NONE_CACHED } from '@/forms/describeLoadFailure';
import { AppTheme } from '@/framework/AppTheme';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { ConditionTable } from '@/services/billDownloads/ConditionTable';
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

/** What stands below the forms, or in their place. A download brings those of every segment. */
const describeRest = async (hasForms: boolean): Promise<string> => {
  // Online, or with at least one entry in the table of downloads, the list counts as full, so only
  // an empty one needs a word. The table is not asked while online, since the first condition
  // already decides.
  if (OfflineStateUtil.isOnLine() || (await new ConditionTable('inspectionForms').getCount()) > 0)
    return hasForms ? '' : '暂无检查部位';
  // Offline with no entry, the forms at hand may be only some of them, so the text says so even
  // below a filled list.
  return hasForms ? CACHED_ONLY : NONE_CACHED;
};

/** The check positions of one segment; they are loaded when it is unfolded. */
export const SegmentForms = ({ navigation, segment, expand }: Props) => {
  const fetchForms = async () => {
    const answer = await listInspectionForms(storage.loadProject(), segment.id);
    const forms = answer?.data ?? [];
    // A missing answer is handed on as it is and not turned into an empty list, which would read
    // as a segment without forms. The text is not worked out in that case.
    return answer && { forms, rest: await describeRest(forms.length > 0) };
  };
  const open = (page: RouteName, params: object) => storage.pushNext(navigation, page, { ...params });
  // The button stands outside the list, so a segment without forms can still be given its first
  // one.
  const renderForms = ({ forms, rest }: { forms: InspectionForm[]; rest: string }) => (
    <>
      {forms.map(form => (
        <InspectionFormListItem key={form.id} form={form} onOpen={page => open(page, { item: form })} />
      ))}
      {rest !== '' && <Text style={styles.rest}>{rest}</Text>}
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
  // The full name also steps in when the short one is an empty string.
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
  rest: { padding: 20, fontSize: 14, textAlign: 'center', color: AppTheme.thirdTextColor },
  add: { marginTop: 10, marginHorizontal: AppTheme.pageMargin },
});
