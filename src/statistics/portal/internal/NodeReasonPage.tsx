/*
 * Lets the user tell why a step is not finished, or shows what has been told already. The state
 * holds the draft and, in given, feedback that exists; given decides between form and block and
 * whether the bar has a button to save. Saving reads the step again and sends the draft only if no
 * feedback has turned up since. An unfinished draft is kept under the id of the step and taken up
 * when the page opens again.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { type InternalNode, type NodeFeedback, nodeFeedback } from '@/api/plan';
import { DateUtil } from '@/core/DateUtil';
import { DescriptionField } from '@/forms/DescriptionField';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { leaveForm } from '@/forms/LeaveGuard';
import { refuse } from '@/forms/refuse';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { Toast } from '@/framework/Toast';
import { BarItems } from '@/ui/bars/BarItems';
import { ChoiceRow } from '@/ui/overlays/ChoiceList';
import { GroupTitle } from '@/ui/rows/GroupTitle';
import { KLVDatePicker } from '@/ui/rows/KLVDatePicker';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { readInternalNode } from '../nodes/readNode';
import { sendChange } from '../nodes/sendChange';
import { FeedbackBlock, REASONS } from './FeedbackBlock';

/**
 * Feedback whose fields are all empty counts as none: { reason: '', reasonDescription: '' } gives
 * null, while one filled field is enough to count as given.
 */
const findGiven = ({ uncompletedFeedback }: InternalNode) =>
  Object.values(uncompletedFeedback ?? {}).some(Boolean) ? uncompletedFeedback : null;

/**
 * Both dates are formatted before they are compared, so a difference in notation alone does not
 * make them differ.
 */
const isSame = (one: Partial<NodeFeedback>, other: NodeFeedback) =>
  one.reason === other.reason &&
  one.reasonDescription === other.reasonDescription &&
  formatUnixtimestampSimple(one.predictFinishDate) === formatUnixtimestampSimple(other.predictFinishDate);

/** Until today, unless another day is chosen. */
type Draft = Omit<NodeFeedback, 'predictFinishDate'> & Partial<NodeFeedback>;

interface State {
  feedback: Draft;
  given?: Partial<NodeFeedback> | null;
}

/** Why a step is not finished. It can be told once; from then on the page only shows it. */
class NodeReasonView extends Component<WritingPageProps<{ item: InternalNode }>, State> {
  /**
   * Has to stand before state, whose first value reads this.kept; class fields are set in the
   * order they are written.
   */
  private kept = new KeptForm<Draft>('NodeReasonPage', this.props.route.params.item.id);
  state: State = {
    feedback: this.kept.state ?? {
      reason: 'OWNER_DEPT_UNFINISHED',
      reasonDescription: '',
    },
    given: findGiven(this.props.route.params.item),
  };

  componentDidMount() {
    this.showButton();
  }

  /**
   * The draft is spread last, so a chosen date replaces the default one. The form and the request
   * both read the feedback here and therefore agree on the date.
   */
  private get feedback(): NodeFeedback {
    return { predictFinishDate: formatUnixtimestampSimple(this.kept.moment), ...this.state.feedback };
  }

  private showButton() {
    const button = () => (
      <BarItems>
        <BarItems.RightBarItem text="完成" onPress={this.save} />
      </BarItems>
    );
    // Runs on mount and again once given has changed. Setting undefined takes away a button that
    // was set earlier.
    this.props.navigation.setOptions({ headerRight: this.state.given ? undefined : button });
  }

  private change = (change: Partial<NodeFeedback>) =>
    this.setState(({ feedback }) => ({ feedback: { ...feedback, ...change } }));

  /** Answers what has been told meanwhile in other words: by somebody else, or by a try whose answer got lost. */
  private send = async () => {
    const { item } = this.props.route.params;
    // Read before the first await, so what is compared and sent is the draft as it was when the
    // user pressed the button.
    const { feedback } = this;
    const given = findGiven(await readInternalNode(item));
    // Equal feedback on the server counts as sent and is not sent twice. Different feedback goes
    // back to save, which shows it in place of the form.
    if (given) return isSame(given, feedback) ? null : given;
    await nodeFeedback(item.projectId, item.id, feedback);
    return null;
  };

  private save = () => {
    const { navigation, write } = this.props;
    Keyboard.dismiss();
    // Reason and date have defaults, so the description is the one field that can still be
    // missing.
    if (!this.state.feedback.reasonDescription) return refuse('请填写未完成原因');
    // Null means that the user's feedback now stands on the server, so the page closes; anything
    // else is feedback that differs from the draft.
    sendChange(write, this.send, given => {
      if (!given) return leaveForm(navigation);
      Toast.info('该节点此前已反馈未完成原因');
      // The button is set in the callback because showButton reads given from the state, which is
      // sure to be updated only then.
      this.setState({ given }, () => this.showButton());
    });
  };

  private renderForm() {
    // Taken from the getter and not from the state, where the date is missing until one is chosen.
    const { reason, reasonDescription, predictFinishDate } = this.feedback;
    return (
      <>
        <GroupTitle text="未完成原因" />
        <KLVListRow>
          {REASONS.map(({ code, name }) => (
            <ChoiceRow
              key={code}
              text={name}
              isSelected={code === reason}
              onPress={() => this.change({ reason: code })}
            />
          ))}
        </KLVListRow>
        <KLVListRow style={styles.description}>
          <DescriptionField
            text={reasonDescription}
            label="具体原因"
            placeholder="请阐述具体原因(必填项)..."
            onChange={text => this.change({ reasonDescription: text })}
          />
        </KLVListRow>
        <KLVListRow>
          <KLVDatePicker
            title="预计完成时间"
            date={DateUtil.getTime(predictFinishDate)}
            textStyle={styles.date}
            onDateChange={date =>
              this.change({ predictFinishDate: formatUnixtimestampSimple(date.getTime()) })
            }
          />
        </KLVListRow>
      </>
    );
  }

  render() {
    // This is the bare draft, kept without the default date, so a page opened again fills that in
    // anew. Only a description counts as input; another reason or date alone does not.
    const { feedback, given } = this.state;
    return (
      <FormPage
        hasInput={!given && feedback.reasonDescription !== ''}
        keep={() => this.kept.keepState(feedback)}
      >
        {given ? <FeedbackBlock feedback={given} /> : this.renderForm()}
      </FormPage>
    );
  }
}

export const NodeReasonPage = writingPage(NodeReasonView, {
  title: '未完成任务反馈',
});

const styles = StyleSheet.create({
  description: { paddingBottom: 10 },
  date: { alignItems: 'flex-end' },
});
