/*
 * A form with four text fields, whose state is the very object that is checked and sent. Typing
 * goes through change into the state, and submit runs checkFeedback, then sends the state through
 * the attempt of the kept form and leaves the page. When sending fails, the page stays open with
 * what was typed. LeaveGuard is told whether there is input and how to keep it, and a kept state
 * fills the fields when the page is built again.
 */
import { Component } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import { type Feedback, feedbacks } from '@/api/account';
import type { RequestError } from '@/core/http';
import type { Navigation } from '@/core/Navigation';
import { KeptForm } from '@/forms/KeptForm';
import { LeaveGuard, leaveForm } from '@/forms/LeaveGuard';
import { oneWrite } from '@/forms/oneWrite';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { KeyboardScrollView } from '@/platform/keyboard';
import { OLD_CONTENT } from '@/services/replay/describeRefusal';
import { requireNetwork } from '@/services/requireNetwork';
import { BarItems } from '@/ui/bars/BarItems';
import { reasonOf } from '@/ui/lists/listParts';
import { FormFieldKit } from '@/ui/rows/FormFieldKit';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SeparatorView } from '@/ui/rows/SeparatorView';
import { checkFeedback } from './checkFeedback';

const TITLE_WIDTH = 55;

interface Props {
  navigation: Navigation;
}

/** Takes what the user wants to tell the makers of the app. */
export class FeedbackPage extends Component<Props, Feedback> {
  static navigationOptions = { title: '意见反馈' };

  /**
   * Must stay above state, since fields are initialised in order and state reads from it.
   */
  private kept = new KeptForm<Feedback>('FeedbackPage');
  /**
   * Without a kept state the fields start as empty strings, which checkFeedback and hasInput both
   * take as not filled in.
   */
  state: Feedback = this.kept.state ?? { name: '', email: '', title: '', content: '' };

  componentDidMount() {
    this.props.navigation.setOptions({
      headerRight: () => <BarItems.RightBarItem text="提交" onPress={this.submit} />,
    });
  }

  /**
   * Takes the field first and answers the handler for its text, so change('email') given "a"
   * merges just { email: "a" } into the state. The cast is there because TypeScript doesn't tie a
   * computed key to one field.
   */
  private change = (field: keyof Feedback) => (text: string) =>
    this.setState({ [field]: text } as Pick<Feedback, 'name'>);

  /**
   * An arrow function, so that this still is the page when the button calls it. A form with a
   * fault is turned away before oneWrite, and nothing is sent.
   */
  private submit = async () => {
    const fault = checkFeedback(this.state);
    if (fault) return Toast.info(fault, 1);
    await oneWrite(async () => {
      try {
        // Inside the try, so that a rejection here ends in the same failure message as a rejected
        // send.
        await requireNetwork();
        const { hasOldContent } = await this.kept.attempt.send(this.state, {
          create: feedbacks,
          // Nobody can read them in the app.
          listNewest: async () => null,
          own: [],
        });
        if (hasOldContent) Toast.info(OLD_CONTENT, 3);
        else Toast.success('提交成功', 1);
      } catch (error) {
        const { OffNetWork } = error as RequestError;
        const failure = OffNetWork ? '网络不畅，请稍后重试' : '服务正在维护中，请使用其他联系方式';
        // A reason found in the error itself goes before the two general texts. The return also
        // skips leaveForm below, which keeps the form on the screen for another try.
        return Toast.fail(reasonOf(error) ?? failure, 1);
      }
      leaveForm(this.props.navigation);
    });
  };

  private renderLine(leftTitle: string, field: keyof Feedback) {
    return (
      <>
        <FormFieldKit.EquipmentInfoItemTextInput
          leftTitle={leftTitle}
          titleWidth={TITLE_WIDTH}
          content={this.state[field]}
          keyboardType={field === 'email' ? 'email-address' : undefined}
          onChangeText={this.change(field)}
        />
        <SeparatorView type="indent" />
      </>
    );
  }

  /**
   * One non-empty field, even a single space, counts as input for LeaveGuard. The content box gets
   * its text as defaultValue, so it shows kept text when it mounts and then holds its own text,
   * while the state follows through change.
   */
  render() {
    return (
      <View style={styles.page}>
        <LeaveGuard
          hasInput={Object.values(this.state).some(Boolean)}
          keep={() => this.kept.keepState(this.state)}
        />
        <KeyboardScrollView>
          <KLVListRow>
            {this.renderLine('姓名：', 'name')}
            {this.renderLine('邮箱：', 'email')}
            {this.renderLine('标题：', 'title')}
            <TextInput
              multiline
              style={styles.content}
              placeholder="留言内容..."
              placeholderTextColor={AppTheme.placeholderColor}
              accessibilityLabel="留言内容"
              defaultValue={this.state.content}
              onChangeText={this.change('content')}
            />
          </KLVListRow>
        </KeyboardScrollView>
      </View>
    );
  }
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  content: {
    minHeight: 120,
    padding: AppTheme.pageMargin,
    fontSize: 16,
    lineHeight: 24,
    textAlignVertical: 'top',
    color: AppTheme.secondTextColor,
    outlineWidth: 0,
  },
});
