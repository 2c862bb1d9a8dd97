import { Component } from 'react';
import { Keyboard, StyleSheet } from 'react-native';
import { type InternalNode, type NodeFeedback, nodeFeedback } from '@/api/plan';
import { DateUtil } from '@/core/DateUtil';
import { DescriptionField } from '@/forms/DescriptionField';
import { FormPage } from '@/forms/FormPage';
import { leaveForm } from '@/forms/LeaveGuard';
import { refuse } from '@/forms/refuse';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import { BarItems } from '@/ui/bars/BarItems';
import { ChoiceRow } from '@/ui/overlays/ChoiceList';
import { GroupTitle } from '@/ui/rows/GroupTitle';
import { KLVDatePicker } from '@/ui/rows/KLVDatePicker';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { sendChange } from '../nodes/sendChange';
import { FeedbackBlock, REASONS } from './FeedbackBlock';

/** Why a step is not finished. It can be told once; from then on the page only shows it. */
class NodeReasonView extends Component<WritingPageProps<{ item: InternalNode }>, NodeFeedback> {
  state: NodeFeedback = {
    reason: 'OWNER_DEPT_UNFINISHED',
    reasonDescription: '',
    predictFinishDate: DateUtil.getDay(),
  };
  private given = this.props.route.params.item.uncompletedFeedback ?? {};
  private isGiven = Object.values(this.given).some(value => !!value);

  componentDidMount() {
    if (this.isGiven) return;
    this.props.navigation.setOptions({
      headerRight: () => (
        <BarItems>
          <BarItems.RightBarItem text="完成" onPress={this.save} />
        </BarItems>
      ),
    });
  }

  private save = () => {
    const { navigation, route, write } = this.props;
    const { projectId, id } = route.params.item;
    Keyboard.dismiss();
    if (!this.state.reasonDescription) return refuse('请填写未完成原因');
    sendChange(
      write,
      () => nodeFeedback(projectId, id, this.state),
      () => leaveForm(navigation),
    );
  };

  private renderForm() {
    const { reason, reasonDescription, predictFinishDate } = this.state;
    return (
      <>
        <GroupTitle text="未完成原因" />
        <KLVListRow>
          {REASONS.map(({ code, name }) => (
            <ChoiceRow
              key={code}
              text={name}
              isSelected={code === reason}
              onPress={() => this.setState({ reason: code })}
            />
          ))}
        </KLVListRow>
        <KLVListRow style={styles.description}>
          <DescriptionField
            text={reasonDescription}
            label="具体原因"
            placeholder="请阐述具体原因(必填项)..."
            onChange={text => this.setState({ reasonDescription: text })}
          />
        </KLVListRow>
        <KLVListRow>
          <KLVDatePicker
            title="预计完成时间"
            date={DateUtil.getTime(predictFinishDate)}
            textStyle={styles.date}
            onDateChange={date =>
              this.setState({ predictFinishDate: formatUnixtimestampSimple(date.getTime()) })
            }
          />
        </KLVListRow>
      </>
    );
  }

  render() {
    return (
      <FormPage hasInput={this.state.reasonDescription !== ''}>
        {this.isGiven ? <FeedbackBlock feedback={this.given} /> : this.renderForm()}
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
