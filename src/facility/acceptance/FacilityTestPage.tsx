/*
 * Records that samples of a delivery were sent for testing: how many, on which day and with which
 * photos. The same form serves the first test and the retest, told apart by the qcState in the
 * route. On submit the input is checked, then sendForm receives a closure that uploads the photos,
 * builds the body and sends it through the attempt of the KeptForm. The day is left out of the
 * state until the user picks one, so each reader of it has to supply the default.
 */
import { Component } from 'react';
import { Keyboard } from 'react-native';
import type { PickedFile } from '@/api/attachment';
import { type FacilityAcceptanceInfo, facilityTest } from '@/api/facility';
import type { Id } from '@/core/billTypes';
import { PHOTO_FIELDS } from '@/core/ownFields';
import { storage } from '@/core/storage';
import { KeptForm } from '@/forms/KeptForm';
import { refuse } from '@/forms/refuse';
import { sendForm } from '@/forms/sendForm';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { InputListRow } from '@/ui/rows/InputListRow';
import { KLVDatePicker } from '@/ui/rows/KLVDatePicker';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { FacilityPhotoRow } from '../FacilityPhotoRow';
import { uploadPhotos } from '../uploadPhotos';
import { materialRows, type SectionRow } from './billSections';
import { lookForStep } from './lookForStep';
import { StepFormFrame } from './StepFormFrame';

/**
 * FacilityReportPage takes the same params, so a change here affects both pages.
 */
export interface TestParams {
  acceptanceId: Id;
  /** Tells the first test from the one that follows when it failed. */
  qcState: string;
}

interface State {
  /**
   * Stays the typed text right into the request body; no number is made of it here.
   */
  quantity: string;
  /** Today, unless another day is chosen. */
  sendDate?: number;
  files: PickedFile[];
}

/**
 * Unlike the report page this one lists no sample rows, as the sample is what the form is about to
 * record. It needs nothing of the instance and so stands outside the class.
 */
const toFacts = (info: FacilityAcceptanceInfo): [string, SectionRow[]][] => [
  ['基本信息', materialRows(info.acceptanceInfo)],
];

/**
 * Names one fault at a time, the quantity first: with both missing, the user hears of the photos
 * only after filling in the quantity. An undefined result means that the form may go out.
 */
const findFault = ({ quantity, files }: State): string | undefined => {
  if (!quantity) return '请填写送检数量';
  return files.length === 0 ? '请添加送检照片' : undefined;
};

/** Samples of a delivery go to the laboratory. */
class FacilityTestView extends Component<WritingPageProps<TestParams>, State> {
  /**
   * Must come before state, which reads the kept draft from it.
   */
  private kept = new KeptForm<State>('FacilityTestPage', this.props.route.params);
  state: State = this.kept.state ?? { quantity: '', files: [] };

  private submit = () => {
    const { navigation, route, write } = this.props;
    const { acceptanceId, qcState } = route.params;
    // The same default as in render. The two have to stay alike, or the form would send another
    // day than it shows.
    const { quantity, sendDate = this.kept.moment, files } = this.state;
    const fault = findFault(this.state);
    Keyboard.dismiss();
    if (fault) return refuse(fault);
    // 'unretest' gives sendOrder 2 and the step 'retestInfo'; any other state gives 1 and
    // 'testInfo'. Both are derived from this one flag, so that they cannot disagree.
    const isRetest = qcState === 'unretest';
    const send = async () => {
      // The state holds the day in milliseconds, while the body carries ISO text in UTC: midnight
      // in a zone eight hours ahead is written as 16:00 of the day before.
      const body = {
        acceptanceId,
        quantity,
        sendDate: new Date(sendDate).toISOString(),
        sendOrder: isRetest ? (2 as const) : (1 as const),
        files: await uploadPhotos(files),
      };
      return this.kept.attempt.send(body, {
        create: (test, key) => facilityTest(storage.loadProject(), acceptanceId, test, key),
        ...lookForStep(acceptanceId, isRetest ? 'retestInfo' : 'testInfo'),
        own: ['quantity', 'sendDate', { files: PHOTO_FIELDS }],
      });
    };
    sendForm(write, { navigation, send, failure: '送检信息提交失败' });
  };

  render() {
    const { route } = this.props;
    // The day plays no part in hasInput below: a form in which only the day was changed still
    // counts as untouched.
    const { quantity, sendDate = this.kept.moment, files } = this.state;
    return (
      <StepFormFrame
        billId={route.params.acceptanceId}
        hasInput={quantity !== '' || files.length > 0}
        keep={() => this.kept.keepState(this.state)}
        toFacts={toFacts}
        buttons={<ActionButton text="提交送检记录" onPress={this.submit} />}
      >
        <KLVListRow>
          <InputListRow
            title="送检数量"
            placeholder="必填项"
            content={quantity}
            extraText="组"
            bottomSeparator="none"
            onChangeText={text => this.setState({ quantity: text })}
          />
        </KLVListRow>
        <FacilityPhotoRow
          title="送检照片（必填项）"
          files={files}
          onChange={photos => this.setState({ files: photos })}
        />
        <KLVListRow>
          <KLVDatePicker
            title="送检时间"
            date={sendDate}
            textStyle={{ alignItems: 'flex-end' }}
            onDateChange={date => this.setState({ sendDate: date.getTime() })}
          />
        </KLVListRow>
      </StepFormFrame>
    );
  }
}

export const FacilityTestPage = writingPage(FacilityTestView, { title: '取样送检' });
