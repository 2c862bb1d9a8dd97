import { Component } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { reportCommit } from '@/api/plan';
import { Attempt } from '@/bills/Attempt';
import { DescriptionField } from '@/bills/create/DescriptionField';
import { FormFooter } from '@/bills/FormFooter';
import { type WritingPageProps, writingPage } from '@/bills/writingPage';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { AppTheme } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { ButtonView } from '@/ui/ButtonView';
import { KLVListRow } from '@/ui/KLVListRow';
import { LabelValueRow } from '@/ui/LabelValueRow';

interface Params {
  /** The first and the last day of the week. */
  weekStartMili: string;
  weekEndMili: string;
  projectId: Id;
  responsibleDeptId: Id;
  responsibleDeptName: string;
}

/** What a department has done in a week. */
class ReportView extends Component<WritingPageProps<Params>, { description: string }> {
  state = { description: '' };
  private attempt = new Attempt();

  private leave = () => storage.goBack(this.props.navigation);

  private commit = () => {
    const { description } = this.state;
    if (!description) return Toast.info('填报内容不能为空');
    const { weekStartMili, weekEndMili, projectId, responsibleDeptId } = this.props.route.params;
    const report = {
      projectId,
      responsibleDeptId,
      startTime: weekStartMili,
      endTime: weekEndMili,
      description,
    };
    this.props.write({
      send: () => reportCommit(report, this.attempt.keyFor(report)),
      notice: '填报中',
      failure: '填报失败',
      onDone: this.leave,
    });
  };

  render() {
    const { responsibleDeptName, weekStartMili, weekEndMili } = this.props.route.params;
    return (
      <View style={styles.page}>
        <ScrollView automaticallyAdjustKeyboardInsets keyboardShouldPersistTaps="handled">
          <KLVListRow>
            <LabelValueRow title="部门：" detail={responsibleDeptName} />
            <LabelValueRow title="填报日期：" detail={`${weekStartMili} - ${weekEndMili}`} />
          </KLVListRow>
          <KLVListRow style={styles.text}>
            <DescriptionField
              label="填报内容"
              placeholder="输入您本周完成内容"
              text={this.state.description}
              onChange={description => this.setState({ description })}
            />
          </KLVListRow>
        </ScrollView>
        <FormFooter>
          <View style={styles.buttons}>
            <ButtonView type="outline" text="取消" style={styles.button} onClick={this.leave} />
            <ButtonView text="填报" style={styles.button} onClick={this.commit} />
          </View>
        </FormFooter>
      </View>
    );
  }
}

export const ReportPage = writingPage(ReportView, { title: '填报' });

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: AppTheme.pageColor },
  text: { paddingBottom: 10 },
  buttons: { paddingVertical: 8, flexDirection: 'row', gap: 12 },
  button: { flex: 1 },
});
