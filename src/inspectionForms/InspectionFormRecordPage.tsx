/*
 * Loads the due procedure of a form, takes a check of it and shows the outcome. While `outcome` is
 * null, Loaded shows the form for the check or, if the procedure has no items, the notice that all
 * is done. A submitted check passes findFault and goes out through `write` and sendCheck. Its
 * outcome then takes the place of Loaded until the user continues, which mounts Loaded again for
 * the next procedure.
 */
import { Component } from 'react';
import type { Id } from '@/core/billTypes';
import { isRefusal } from '@/core/http';
import type { CurrentProcedure } from '@/core/inspectionFormTypes';
import { storage } from '@/core/storage';
import { describeLoadFailure } from '@/forms/describeLoadFailure';
import { refuse } from '@/forms/refuse';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { getInspectionFormCurrentProcedure, isKeptForOffline } from '@/services/inspectionFormService';
import { BarItems } from '@/ui/bars/BarItems';
import { roomForButtons } from '@/ui/bars/roomForButtons';
import { Loaded } from '@/ui/states/Loaded';
import { InspectionFormRecordForm } from './InspectionFormRecordForm';
import { findFault, type Outcome, sendCheck, toTitle } from './procedureRecord';
import { RecordOutcome } from './RecordOutcome';

const DETAIL = 'InspectionFormDetailPage';
/**
 * Stands in for an outcome when the page opens on a form with nothing left to check.
 */
const ALL_CLOSED: Outcome = { isFormClosed: true, isProcedureClosed: true };

interface State {
  /** Of the check that was just sent. */
  outcome: Outcome | null;
}

/** Checks the procedure of a form that is due. */
class InspectionFormRecordView extends Component<WritingPageProps<{ item: { id: Id } }>, State> {
  state: State = { outcome: null };

  /**
   * Reduced to the id, since the history and detail pages opened with it load the form themselves.
   */
  private get item() {
    return { id: this.props.route.params.item.id };
  }

  private fetchData = async () => {
    try {
      return (await getInspectionFormCurrentProcedure(storage.loadProject(), this.item.id))?.data;
    } catch (error) {
      // The list below still shows a form that is gone.
      if (isRefusal(error)) this.props.updateData();
      // Thrown on so that Loaded still learns of the failure and can describe it.
      throw error;
    }
  };

  private showProcedure = (current: CurrentProcedure) => {
    const { navigation } = this.props;
    // The list below still offers another check.
    if (current.procedureItems.length === 0) this.props.updateData();
    // Either sign of an earlier check is enough to offer the history.
    const hasRecords = !!(current.lastRecordId || current.lastCompletionDate);
    const openHistory = () =>
      storage.pushNext(navigation, 'InspectionFormRecordHistoryPage', { item: this.item });
    navigation.setOptions({
      title: toTitle(current),
      ...roomForButtons(1, hasRecords ? 2.5 : 1),
      headerRight: () =>
        hasRecords && (
          <BarItems>
            <BarItems.RightBarItem text="检查历史" onPress={openHistory} />
          </BarItems>
        ),
    });
  };

  private leave = () => storage.goBack(this.props.navigation);

  private submit =
    (current: CurrentProcedure): InspectionFormRecordForm['props']['onSubmit'] =>
    (check, attempt, clear) => {
      // A fault ends the submit before anything is written, and the input stays for correction.
      const fault = findFault(check, current);
      if (fault) return refuse(fault);
      this.props.write({
        send: () => sendCheck(this.item.id, check, current, attempt),
        failure: '提交失败，请稍后重试',
        worksOffline: () => isKeptForOffline(storage.loadProject(), this.item.id),
        // The order matters: showOutcome takes the form off the screen, while clear is a setState
        // of that form and must be through before.
        onDone: outcome => clear(() => this.showOutcome(outcome)),
      });
    };

  /**
   * Removes the history button along with the title; showProcedure sets both again for the next
   * procedure.
   */
  private showOutcome = (outcome: Outcome) => {
    this.props.navigation.setOptions({ title: '操作成功', headerRight: () => null });
    this.setState({ outcome });
  };

  private showDetail = () => {
    const { navigation } = this.props;
    // Looks at the page directly below. With list, detail, record it is enough to go back; with
    // list, record the detail page takes the place of this one, so going back from there leads to
    // the list and not to a finished check. If nothing lies below, it is replaced as well.
    const below = navigation.getState?.().routes.at(-2)?.name;
    if (below === DETAIL) this.leave();
    else storage.replaceNext(navigation, DETAIL, { item: this.item });
  };

  private renderOutcome = (outcome: Outcome, text?: string) => (
    <RecordOutcome
      outcome={outcome}
      text={text}
      onDetail={this.showDetail}
      onContinue={() => this.setState({ outcome: null })}
      onDone={this.leave}
    />
  );

  render() {
    // Asked first, so that Loaded and the form are unmounted while an outcome is shown.
    const { outcome } = this.state;
    if (outcome) return this.renderOutcome(outcome);
    return (
      <Loaded
        followsWrites={false}
        fetchData={this.fetchData}
        describeFailure={describeLoadFailure}
        onLoaded={this.showProcedure}
        render={current =>
          current.procedureItems.length > 0 ? (
            <InspectionFormRecordForm
              navigation={this.props.navigation}
              current={current}
              formId={this.item.id}
              onSubmit={this.submit(current)}
            />
          ) : (
            this.renderOutcome(ALL_CLOSED, '该单据的所有工序均已检查完成')
          )
        }
      />
    );
  }
}

/**
 * The title stays empty until showProcedure knows the procedure.
 */
export const InspectionFormRecordPage = writingPage(InspectionFormRecordView, { title: '' });
