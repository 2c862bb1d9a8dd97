/*
 * Sends the laboratory's verdict with photos of its report, for the first test and the retest
 * alike. The qcState in the route tells the two apart, and the choice has to agree in three
 * places: the sample rows shown, the sendOrder and the step named to lookForStep. Either result
 * button leads to submit, which refuses an empty photo list and otherwise gives sendForm a closure
 * that uploads the photos first and then sends the report.
 */
import { Component } from 'react';
import type { PickedFile } from '@/api/attachment';
import { type FacilityAcceptanceInfo, facilityReport } from '@/api/facility';
import { PHOTO_FIELDS } from '@/core/ownFields';
import { storage } from '@/core/storage';
import { KeptForm } from '@/forms/KeptForm';
import { refuse } from '@/forms/refuse';
import { sendForm } from '@/forms/sendForm';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { FacilityPhotoRow } from '../FacilityPhotoRow';
import { uploadPhotos } from '../uploadPhotos';
import { materialRows, type SectionRow, sampleRows } from './billSections';
import type { TestParams } from './FacilityTestPage';
import { lookForStep } from './lookForStep';
import { ResultButtons } from './ResultButtons';
import { StepFormFrame } from './StepFormFrame';

/** What the laboratory has found. */
class FacilityReportView extends Component<WritingPageProps<TestParams>, { files: PickedFile[] }> {
  private kept = new KeptForm<{ files: PickedFile[] }>('FacilityReportPage', this.props.route.params);
  state: { files: PickedFile[] } = this.kept.state ?? { files: [] };

  /**
   * Compares with 'retesting', while FacilityTestPage compares with 'unretest', so the two checks
   * cannot be exchanged.
   */
  private get isRetest(): boolean {
    return this.props.route.params.qcState === 'retesting';
  }

  /**
   * The sample rows join the material rows in one group. If the test in question has no record,
   * the group holds the material rows alone.
   */
  private toFacts = (info: FacilityAcceptanceInfo): [string, SectionRow[]][] => {
    const test = this.isRetest ? info.retestInfo : info.testInfo;
    return [['基本信息', [...materialRows(info.acceptanceInfo), ...(test ? sampleRows(test) : [])]]];
  };

  private submit = (qualified: boolean) => {
    const { navigation, route, write } = this.props;
    const { acceptanceId } = route.params;
    const { files } = this.state;
    if (files.length === 0) return refuse('请添加送检报告照片');
    const send = async () => {
      // For 'retesting' the order is 2 and the step 'retestReportInfo'; for any other state they
      // are 1 and 'testReportInfo'. The const assertions keep the literal types 1 and 2, which
      // would otherwise widen to number.
      const body = {
        acceptanceId,
        qualified,
        sendOrder: this.isRetest ? (2 as const) : (1 as const),
        files: await uploadPhotos(files),
      };
      // The body can only be handed over after the upload, since its files are what uploadPhotos
      // returns. The attempt supplies the key that create passes on with the report.
      return this.kept.attempt.send(body, {
        create: (report, key) => facilityReport(storage.loadProject(), acceptanceId, report, key),
        ...lookForStep(acceptanceId, this.isRetest ? 'retestReportInfo' : 'testReportInfo'),
        own: ['qualified', { files: PHOTO_FIELDS }],
      });
    };
    sendForm(write, { navigation, send, failure: '送检报告提交失败' });
  };

  render() {
    const { route } = this.props;
    return (
      <StepFormFrame
        billId={route.params.acceptanceId}
        hasInput={this.state.files.length > 0}
        keep={() => this.kept.keepState(this.state)}
        toFacts={this.toFacts}
        buttons={<ResultButtons passed="送检合格" failed="送检不合格" onPress={this.submit} />}
      >
        <FacilityPhotoRow
          title="送检报告（必填项）"
          files={this.state.files}
          onChange={files => this.setState({ files })}
        />
      </StepFormFrame>
    );
  }
}

export const FacilityReportPage = writingPage(FacilityReportView, {
  title: '送检报告',
});
