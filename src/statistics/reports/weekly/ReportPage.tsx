/*
 * Lets the user write and file the report of one department for one week. The text lives in the
 * state of the view, and a `KeptForm` gives back what was kept of it earlier. `commit` refuses an
 * empty text and passes the rest to `write`, which sends it through the attempt that belongs to
 * the kept form. When that is done the form is left.
 */
import { Component } from 'react';
import { StyleSheet } from 'react-native';
import { getDeptsList, reportCommit } from '@/api/plan';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { DescriptionField } from '@/forms/DescriptionField';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { KeptForm } from '@/forms/KeptForm';
import { leaveForm } from '@/forms/LeaveGuard';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { Toast } from '@/framework/Toast';
import { ButtonRow } from '@/ui/buttons/ButtonRow';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LabelValueRow } from '@/ui/rows/LabelValueRow';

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
  /**
   * Class fields are set in the order they are written, so `kept` has to stand above `state`,
   * which reads from it. `openForm` is a method of the prototype and `props` is set by the base
   * constructor, so both are ready here.
   */
  private kept = this.openForm();
  state = this.kept.state ?? { description: '' };

  /**
   * Project, department and first day of the week together tell one kept text from another, so a
   * text begun for one week doesn't turn up in the next.
   */
  private openForm() {
    const { projectId, responsibleDeptId, weekStartMili } = this.props.route.params;
    return new KeptForm<{ description: string }>('ReportPage', projectId, responsibleDeptId, weekStartMili);
  }

  private giveUp = () => storage.goBack(this.props.navigation);

  private commit = () => {
    const { description } = this.state;
    if (!description) return Toast.info('填报内容不能为空');
    const { weekStartMili, weekEndMili, projectId, responsibleDeptId } = this.props.route.params;
    // Used twice: as the report to create and as the query by which `listNewest` asks for the
    // entries of the same project and days.
    const report = {
      projectId,
      responsibleDeptId,
      startTime: weekStartMili,
      endTime: weekEndMili,
      description,
    };
    // `listNewest` passes on entries with an id, and a failed lookup rejects instead of looking
    // like an empty list. Missing data counts as no reports.
    this.props.write({
      send: () =>
        this.kept.attempt.send(report, {
          create: reportCommit,
          // Departments without a report are listed too.
          listNewest: async () => ({
            data: ((await getDeptsList(report)).data ?? []).filter(({ id }: { id?: Id }) => !!id),
          }),
          own: ['responsibleDeptId', 'description'],
          isAnonymous: true,
        }),
      notice: '填报中',
      failure: '填报失败',
      onDone: () => leaveForm(this.props.navigation),
    });
  };

  /**
   * `keep` reads the state when it is called, not when the page was drawn, so it stores the text
   * as it is by then. An untouched form has the text '' and counts as having no input.
   */
  render() {
    const { route } = this.props;
    const { responsibleDeptName, weekStartMili, weekEndMili } = route.params;
    return (
      <FormPage
        hasInput={this.state.description !== ''}
        keep={() => this.kept.keepState(this.state)}
        footer={
          <FormFooter>
            <ButtonRow>
              <ButtonView type="outline" text="取消" onClick={this.giveUp} />
              <ButtonView text="填报" onClick={this.commit} />
            </ButtonRow>
          </FormFooter>
        }
      >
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
      </FormPage>
    );
  }
}

export const ReportPage = writingPage(ReportView, { title: '填报' });

const styles = StyleSheet.create({
  text: { paddingBottom: 10 },
});
