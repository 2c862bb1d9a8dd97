/*
 * Shows the overall result of a review and collects the remark and, unless it has passed, the
 * rectification. The page has no state of its own: each change is patched into the work in the
 * store, from where it comes back through mapState. Submitting therefore needs nothing but the
 * key, as the action reads the work from the store again.
 */
import { StyleSheet } from 'react-native';
import { connect } from 'react-redux';
import type { Navigation } from '@/core/Navigation';
import { DescriptionField } from '@/forms/DescriptionField';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { ResultRow } from '../detail/ResultRow';
import { DeadlineRows } from '../edit/DeadlineRows';
import { resultOf } from '../edit/measurementRecords';
import {
  findWork,
  type MeasurementState,
  patchWork,
  type ReviewState,
  type Work,
} from '../measurementSlices';
import { submitInspection } from './measurementReviewActions';

interface Route {
  /**
   * The key of the work in the store, not the work itself.
   */
  params: { work: string };
}

interface Props {
  navigation: Navigation;
  route: Route;
  work?: Work;
  patchWork(key: string, fields: Partial<Work>): void;
  submitInspection(navigation: Navigation, key: string): void;
}

/** What follows from a review: a bill that has passed is closed, any other may have to be rectified again. */
const MeasurementReviewResultView = ({ navigation, route, work, ...actions }: Props) => {
  // The work can be absent from the store, and then there is nothing to edit or submit.
  if (!work?.review) return null;
  const { review, records } = work;
  const { description, rectification } = review;
  // Derived anew from the records at each rendering. Null counts as not passed here and shows the
  // deadline rows too. A rectification entered earlier may stay in the store after a pass, because
  // the submitted body takes it into account only without one.
  const isOk = resultOf(records);
  // patchWork receives the whole review, so the other fields are spread in first; a bare change
  // would drop the detail and the repeat key.
  const change = (changes: Partial<ReviewState>) =>
    actions.patchWork(route.params.work, { review: { ...review, ...changes } });
  return (
    <FormPage
      footer={
        <FormFooter>
          <ActionButton text="提交" onPress={() => actions.submitInspection(navigation, route.params.work)} />
        </FormFooter>
      }
    >
      <ResultRow isOk={isOk} />
      {!isOk && (
        <DeadlineRows data={rectification} onChange={changed => change({ rectification: changed })} />
      )}
      <KLVListRow style={styles.remark}>
        <KLVListRow.Item hideArrow title="备注信息" />
        <DescriptionField
          text={description}
          placeholder="文字描述..."
          onChange={text => change({ description: text })}
        />
      </KLVListRow>
    </FormPage>
  );
};

const mapState = (state: MeasurementState, { route }: { route: Route }) => ({
  work: findWork(state, route.params.work),
});

export const MeasurementReviewResultPage = Object.assign(
  connect(mapState, { patchWork, submitInspection })(MeasurementReviewResultView),
  { navigationOptions: { title: '复查结果' } },
);

const styles = StyleSheet.create({
  remark: { paddingBottom: 10 },
});
