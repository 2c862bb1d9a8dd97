import { StyleSheet, View } from 'react-native';
import { connect } from 'react-redux';
import { RectificationRows } from '@/bills/create/RectificationRows';
import type { Judgement } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { DescriptionField } from '@/forms/DescriptionField';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { ResultMark } from '../detail/ResultMark';
import { resultOf } from '../edit/measurementRecords';
import { type MeasurementState, patchReview, type ReviewState } from '../measurementSlices';
import { submitInspection } from './measurementReviewActions';

interface Props {
  navigation: Navigation;
  review: ReviewState;
  isOk: Judgement;
  patchReview(fields: Partial<ReviewState>): void;
  submitInspection(navigation: Navigation): void;
}

/** What follows from a review: a bill that has passed is closed, any other may have to be rectified again. */
const MeasurementReviewResultView = ({ navigation, review, isOk, ...actions }: Props) => {
  const { description, rectification } = review;
  return (
    <FormPage
      footer={
        <FormFooter>
          <ActionButton text="提交" onPress={() => actions.submitInspection(navigation)} />
        </FormFooter>
      }
    >
      <KLVListRow>
        <KLVListRow.Item
          hideArrow
          title="实测结果"
          detail={
            <View style={styles.mark}>
              <ResultMark isOk={isOk} />
            </View>
          }
        />
      </KLVListRow>
      {!isOk && (
        <RectificationRows
          data={rectification}
          isAlwaysNeeded={false}
          DegreeRow={undefined}
          onChange={changes => actions.patchReview({ rectification: { ...rectification, ...changes } })}
        />
      )}
      <KLVListRow style={styles.remark}>
        <KLVListRow.Item hideArrow title="备注信息" />
        <DescriptionField
          text={description}
          placeholder="文字描述..."
          onChange={text => actions.patchReview({ description: text })}
        />
      </KLVListRow>
    </FormPage>
  );
};

const mapState = ({ measurementReview, measurementRecord }: MeasurementState) => ({
  review: measurementReview,
  isOk: resultOf(measurementRecord.records),
});

export const MeasurementReviewResultPage = Object.assign(
  connect(mapState, { patchReview, submitInspection })(MeasurementReviewResultView),
  { navigationOptions: { title: '复查结果' } },
);

const styles = StyleSheet.create({
  remark: { paddingBottom: 10 },
  mark: { flex: 1, alignItems: 'flex-end' },
});
