import { Component } from 'react';
import { Keyboard } from 'react-native';
import { connect } from 'react-redux';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { askToGiveUp } from '@/forms/askToGiveUp';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { LeaveGuard } from '@/forms/LeaveGuard';
import { newRepeatKey } from '@/forms/newRepeatKey';
import { type Write, write } from '@/forms/write';
import { Toast } from '@/framework/Toast';
import type { RelevantModel } from '@/services/bimPages';
import { resetTransformInfo } from '@/services/transformInfo';
import { ActionButton } from '@/ui/buttons/ActionButton';
import { RetryBar } from '@/ui/lists/listParts';
import {
  type Application,
  checkIsChange,
  emptyApplication,
  findFault,
  type OpenApplication,
  sendApplication,
} from './application';
import { FacilityApplyForm } from './FacilityApplyForm';
import { applyChoices, type Choices, loadChoices } from './loadChoices';

interface Props {
  navigation: Navigation;
  /** With an element when the page was opened on a model. */
  route: { name: string; params?: { relevantModel?: RelevantModel } };
  resetTransformInfo(): void;
  write: Write;
}

interface State {
  application: Application;
  choices?: Choices;
  hasFailed: boolean;
}

/** The construction unit tells of a delivery and asks for its acceptance. */
class FacilityApplyView extends Component<Props, State> {
  state: State = {
    application: {
      ...emptyApplication(),
      segment: storage.getLastSegment(),
      relevantModel: this.props.route.params?.relevantModel ?? {},
    },
    hasFailed: false,
  };
  private open: OpenApplication = { repeatKey: newRepeatKey() };

  componentDidMount() {
    this.load();
  }

  private load = async () => {
    this.setState({ hasFailed: false });
    const choices = await loadChoices().catch(() => undefined);
    if (!choices) return this.setState({ hasFailed: true });
    this.setState(({ application }) => ({
      choices,
      application: { ...application, ...applyChoices(application, choices) },
    }));
  };

  private change = (changes: Partial<Application>) =>
    this.setState(({ application }) => ({ application: { ...application, ...changes } }));

  private submit = () => {
    const { application } = this.state;
    const fault = findFault(application);
    Keyboard.dismiss();
    if (fault) return Toast.info(fault);
    this.props.write({
      notice: '提交中...',
      failure: '新建材设失败',
      send: () => sendApplication(application, this.open),
      onDone: this.onSent,
    });
  };

  private onSent = (notice?: string) => {
    const { navigation, route } = this.props;
    // Else the next equipment record would take the element too.
    if (route.params?.relevantModel) this.props.resetTransformInfo();
    if (navigation.isFocused()) storage.pop(navigation, 1);
    if (notice) Toast.info(notice, 3);
  };

  render() {
    const { navigation, route } = this.props;
    const { application, choices, hasFailed } = this.state;
    return (
      <FormPage
        footer={
          <FormFooter>
            <ActionButton text="申请进场验收" onPress={this.submit} />
          </FormFooter>
        }
      >
        <LeaveGuard
          navigation={navigation}
          routeName={route.name}
          hasInput={checkIsChange(application)}
          ask={askToGiveUp}
        />
        {hasFailed && <RetryBar onPress={this.load} />}
        <FacilityApplyForm
          navigation={navigation}
          application={application}
          choices={choices}
          onChange={this.change}
        />
      </FormPage>
    );
  }
}

export const FacilityApplyPage = Object.assign(
  connect(null, { resetTransformInfo, write })(FacilityApplyView),
  { navigationOptions: { title: '新增材设进场申请', gestureEnabled: false } },
);
