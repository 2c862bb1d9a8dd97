import { Component } from 'react';
import { KeyboardAvoidingView, ScrollView, StyleSheet, TextInput } from 'react-native';
import { type Feedback, feedbacks } from '@/api/account';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { platform } from '@/platform/platform';
import { BarItems } from '@/ui/bars/BarItems';
import { FormFieldKit } from '@/ui/rows/FormFieldKit';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { SeparatorView } from '@/ui/rows/SeparatorView';
import { checkFeedback } from './checkFeedback';

const TITLE_WIDTH = 55;

interface Props {
  navigation: Navigation;
}

/** Takes what the user wants to tell the makers of the app. */
export class FeedbackPage extends Component<Props> {
  static navigationOptions = { title: '意见反馈' };

  private feedback: Feedback = { name: '', email: '', title: '', content: '' };

  componentDidMount() {
    this.props.navigation.setOptions({
      headerRight: () => <BarItems.RightBarItem text="提交" onPress={this.submit} />,
    });
  }

  private change = (field: keyof Feedback) => (text: string) => {
    this.feedback[field] = text;
  };

  private submit = async () => {
    const fault = checkFeedback(this.feedback);
    if (fault) return Toast.info(fault, 1);
    Toast.loading();
    try {
      await feedbacks(this.feedback);
    } catch {
      return Toast.info('服务正在维护中，请使用其他联系方式', 1);
    }
    Toast.success('提交成功', 1);
    if (this.props.navigation.isFocused()) storage.goBack(this.props.navigation);
  };

  private renderLine(leftTitle: string, field: keyof Feedback) {
    return (
      <>
        <FormFieldKit.EquipmentInfoItemTextInput
          leftTitle={leftTitle}
          titleWidth={TITLE_WIDTH}
          keyboardType={field === 'email' ? 'email-address' : undefined}
          onChangeText={this.change(field)}
        />
        <SeparatorView type="indent" />
      </>
    );
  }

  render() {
    return (
      <KeyboardAvoidingView style={styles.page} behavior={platform.os === 'ios' ? 'padding' : undefined}>
        <ScrollView
          keyboardShouldPersistTaps="handled"
          keyboardDismissMode={platform.os === 'ios' ? 'on-drag' : 'none'}
        >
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
              onChangeText={this.change('content')}
            />
          </KLVListRow>
        </ScrollView>
      </KeyboardAvoidingView>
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
