/*
 * Lets the user fill in an application for the acceptance of a delivery and sends it. The state
 * begins with the kept application or an empty one; load then fetches the choices and fits the
 * application to them, and change merges what FacilityApplyForm reports. On submit the application
 * is checked first, and write sends it only if there is no fault. After a refusal by the server
 * the choices are loaded again.
 */
import { Component } from 'react';
import { Keyboard } from 'react-native';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { isRefusal } from '@/core/http';
import { storage } from '@/core/storage';
import { askToGiveUp } from '@/forms/askToGiveUp';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { leaveForm } from '@/forms/LeaveGuard';
import { refuse } from '@/forms/refuse';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { RetryBar } from '@/ui/lists/listParts';
import {
  type Application,
  checkIsChange,
  type DatedApplication,
  emptyApplication,
  findFault,
  sendApplication,
} from './application';
import { FacilityApplyForm } from './FacilityApplyForm';
import { applyChoices, type Choices, loadChoices } from './loadChoices';

interface State {
  application: Application;
  /**
   * Absent until a load succeeds. A later load that fails leaves the earlier choices in place.
   */
  choices?: Choices;
  hasFailed: boolean;
}

/** The construction unit tells of a delivery and asks for its acceptance. */
class FacilityApplyView extends Component<WritingPageProps, State> {
  /**
   * Declared before state, which reads the kept application when it is set up.
   */
  private kept = new KeptForm<Application>('FacilityApplyPage');
  state: State = {
    application: this.kept.state ?? { ...emptyApplication(), segment: storage.getLastSegment() },
    hasFailed: false,
  };

  /**
   * Fills in the moment of the kept form while no arrival time has been chosen. The application is
   * spread last, so a chosen time wins over it.
   */
  private get application(): DatedApplication {
    return { approachDate: this.kept.moment, ...this.state.application };
  }

  componentDidMount() {
    this.load();
  }

  private load = async () => {
    // Takes the retry bar away while a new try is running.
    this.setState({ hasFailed: false });
    const choices = await loadChoices().catch(ConsoleUtil.reportFault);
    // A failed load has been reported by now and arrives here without choices, so their absence is
    // what marks the failure.
    if (!choices) return this.setState({ hasFailed: true });
    // Works on the application as it is when the choices arrive, not as it was when loading began,
    // so input made meanwhile is kept. What applyChoices returns goes over it.
    this.setState(({ application }) => ({
      choices,
      application: { ...application, ...applyChoices(application, choices) },
    }));
  };

  /**
   * Builds on the latest state, so that two changes in quick succession don't overwrite each
   * other.
   */
  private change = (changes: Partial<Application>) =>
    this.setState(({ application }) => ({ application: { ...application, ...changes } }));

  private submit = () => {
    // Read once, so that what is checked is also what is sent, even if the state changes during
    // the sending.
    const { application } = this;
    const fault = findFault(application);
    Keyboard.dismiss();
    if (fault) return refuse(fault);
    this.props.write({
      notice: '提交中...',
      failure: '新建材设失败',
      send: () =>
        sendApplication(application, this.kept.attempt).catch(error => {
          // What was chosen may be gone from the project.
          if (isRefusal(error)) this.load();
          // Thrown again so that write learns of the failure; without this the promise would
          // resolve as if the application had been sent. The reload runs alongside and isn't
          // waited for.
          throw error;
        }),
      onDone: () => leaveForm(this.props.navigation),
    });
  };

  render() {
    const { navigation } = this.props;
    // This is the state without the filled-in arrival time. It serves hasInput and keep, so a time
    // that the user never chose is neither compared nor kept, while the form below shows it
    // through the getter.
    const { application, choices, hasFailed } = this.state;
    return (
      <FormPage
        hasInput={checkIsChange(application)}
        ask={askToGiveUp}
        keep={() => this.kept.keepState(application)}
        footer={
          <FormFooter>
            <ActionButton text="申请进场验收" onPress={this.submit} />
          </FormFooter>
        }
      >
        {hasFailed && <RetryBar onPress={this.load} />}
        <FacilityApplyForm
          navigation={navigation}
          application={this.application}
          choices={choices}
          hasFailed={hasFailed}
          onChange={this.change}
        />
      </FormPage>
    );
  }
}

export const FacilityApplyPage = writingPage(FacilityApplyView, { title: '新增材设进场申请' });
