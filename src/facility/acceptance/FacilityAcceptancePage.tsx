/*
 * Lets one of two parties judge a delivery: the acceptanceType in the route decides the title,
 * which rows the form shows and which facts stand above it. All input lives in the component
 * state, and that object is handed on whole to the fault check, to the sending and to the kept
 * draft. A press on a result button runs commitResult, which checks the input, asks for
 * confirmation and only then gives the sending to sendForm. The KeptForm supplies the state to
 * start from, takes the state back when the frame calls keep, and holds the attempt that the
 * sending uses.
 */
import { Component } from 'react';
import { Keyboard } from 'react-native';
import type { FacilityAcceptanceInfo } from '@/api/facility';
import type { Id } from '@/core/billTypes';
import { DescriptionField } from '@/forms/DescriptionField';
import { KeptForm } from '@/forms/KeptForm';
import { refuse } from '@/forms/refuse';
import { sendForm } from '@/forms/sendForm';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { readable } from '@/framework/AppTheme';
import { ActionModal } from '@/ui/overlays/ActionModal';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { FacilityPhotoRow } from '../FacilityPhotoRow';
import { type AcceptanceDraft, findFault, hasInput, sendAcceptance } from './acceptanceForms';
import { deliveryRows, type SectionRow, supervisorRows } from './billSections';
import { FAILED_COLOR, PASSED_COLOR } from './facilityStates';
import { ACCEPTANCE_TYPES_JLDW } from './nextStep';
import { ResultButtons } from './ResultButtons';
import { SendForTestRows } from './SendForTestRows';
import { StepFormFrame } from './StepFormFrame';

interface Params {
  id: Id;
  /** "JLDW" for the supervisor's acceptance, "JSDW" for the owner's. */
  acceptanceType: string;
}

/**
 * The action hangs on the second button alone, so cancelling runs nothing from here. The state
 * colours go through readable first, because here they colour text.
 */
const askForResult = (qualified: boolean, onConfirm: () => void) =>
  ActionModal.alertConfirm(
    qualified ? '验收合格确认' : '验收不合格确认',
    qualified ? '确认后结果不可更改。' : '确认后将导致材设退场，且结果不可更改。',
    { text: '取消', style: { color: '#5b5b5b' } },
    {
      text: qualified ? '确认合格' : '确认不合格',
      style: { color: readable(qualified ? PASSED_COLOR : FAILED_COLOR) },
      onPress: onConfirm,
    },
  );

/** The supervisor accepts a delivery at the gate, or the owner confirms it. */
class FacilityAcceptanceView extends Component<WritingPageProps<Params>, AcceptanceDraft> {
  /**
   * Has to stand above state: class fields are initialised from top to bottom, and the next one
   * reads this.kept.state. With no kept draft the form starts from the empty values.
   */
  private kept = new KeptForm<AcceptanceDraft>('FacilityAcceptancePage', this.props.route.params);
  state: AcceptanceDraft = this.kept.state ?? {
    description: '',
    certificationFiles: [],
    sceneFiles: [],
    needTest: false,
  };

  /**
   * Any acceptanceType other than the supervisor's is treated as the owner's.
   */
  private get isSupervisor(): boolean {
    return this.props.route.params.acceptanceType === ACCEPTANCE_TYPES_JLDW;
  }

  /**
   * The owner also sees what the supervisor recorded, if there is such a record; the supervisor
   * gets the delivery rows alone. For "JSDW" with a supervisorConfirmInfo the result has two
   * groups, in every other case one. It is an arrow field because the frame calls it as a prop,
   * where a plain method would lose its this.
   */
  private toFacts = ({
    acceptanceInfo,
    supervisorConfirmInfo,
  }: FacilityAcceptanceInfo): [string, SectionRow[]][] => {
    const facts: [string, SectionRow[]][] = [['基本信息', deliveryRows(acceptanceInfo)]];
    if (this.isSupervisor || !supervisorConfirmInfo) return facts;
    return [...facts, ['进场验收', supervisorRows(supervisorConfirmInfo)]];
  };

  /**
   * The fault check comes before the dialog, so that nobody is asked to confirm a form that would
   * be refused anyway. The verdict is passed down as an argument and is not part of the state, so
   * it is not kept with the draft either.
   */
  private commitResult = (qualified: boolean) => {
    const { navigation, route, write } = this.props;
    const fault = findFault(route.params.acceptanceType, this.state);
    Keyboard.dismiss();
    if (fault) return refuse(fault);
    // Only a closure so far: nothing is sent before the user confirms, and the state is read when
    // the closure runs.
    const send = () => sendAcceptance(route.params, this.state, qualified, this.kept.attempt);
    askForResult(qualified, () => sendForm(write, { navigation, send, failure: '验收失败' }));
  };

  render() {
    const { route } = this.props;
    // Without a kept draft sender begins as undefined; it gets a value once SendForTestRows
    // reports one through onSender.
    const { description, certificationFiles, sceneFiles, needTest, sender } = this.state;
    return (
      <StepFormFrame
        billId={route.params.id}
        hasInput={hasInput(this.state)}
        keep={() => this.kept.keepState(this.state)}
        toFacts={this.toFacts}
        buttons={<ResultButtons passed="验收合格" failed="验收不合格" onPress={this.commitResult} />}
      >
        {this.isSupervisor && (
          <FacilityPhotoRow
            title="材料出厂证明（必填项）"
            files={certificationFiles}
            onChange={files => this.setState({ certificationFiles: files })}
          />
        )}
        <FacilityPhotoRow
          title="现场验收情况（必填项）"
          files={sceneFiles}
          onChange={files => this.setState({ sceneFiles: files })}
        />
        <KLVListRow style={{ paddingBottom: 10 }}>
          <DescriptionField
            label="验收描述"
            placeholder="验收描述..."
            maxLength={250}
            text={description}
            onChange={text => this.setState({ description: text })}
          />
        </KLVListRow>
        {this.isSupervisor && (
          <SendForTestRows
            needTest={needTest}
            sender={sender}
            onSwitch={value => this.setState({ needTest: value })}
            onSender={person => this.setState({ sender: person })}
          />
        )}
      </StepFormFrame>
    );
  }
}

/**
 * The title is worked out from the route because this function stands outside the view and cannot
 * ask isSupervisor. Both comparisons have to stay alike, or the title would name another step than
 * the form shows.
 */
export const FacilityAcceptancePage = writingPage(
  FacilityAcceptanceView,
  ({ route }: WritingPageProps<Params>) => ({
    title: route.params.acceptanceType === ACCEPTANCE_TYPES_JLDW ? '进场验收' : '验收确认',
  }),
);
