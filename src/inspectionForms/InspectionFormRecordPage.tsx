import { Component, createRef } from 'react';
import { Keyboard } from 'react-native';
import { OLD_CONTENT } from '@/bills/create/writes';
import type { Id } from '@/core/billTypes';
import type { CurrentProcedure } from '@/core/inspectionFormTypes';
import { storage } from '@/core/storage';
import { describeLoadFailure } from '@/forms/describeLoadFailure';
import { isWriting } from '@/forms/oneWrite';
import { takeBack } from '@/forms/takeBack';
import { type WritingPageProps, writingPage } from '@/forms/writingPage';
import { Toast } from '@/framework/Toast';
import { getInspectionFormCurrentProcedure } from '@/services/inspectionFormService';
import { BarItems } from '@/ui/bars/BarItems';
import { Loaded } from '@/ui/states/Loaded';
import { confirmLeave } from './confirmLeave';
import { InspectionFormRecordForm } from './InspectionFormRecordForm';
import { type Check, findFault, type OpenCheck, type Outcome, sendCheck, toTitle } from './procedureRecord';
import { RecordOutcome } from './RecordOutcome';

const DETAIL = 'InspectionFormDetailPage';

interface State {
  /** Of the check that was just sent. */
  outcome: Outcome | null;
}

/** Checks the procedure of a form that is due. */
class InspectionFormRecordView extends Component<WritingPageProps<{ item: { id: Id } }>, State> {
  state: State = { outcome: null };
  private form = createRef<InspectionFormRecordForm>();
  private open: OpenCheck = {};
  private stopBack: (() => void) | null = null;

  componentDidMount() {
    const { navigation, route } = this.props;
    this.stopBack = takeBack(navigation, route.name, this.goBack);
  }

  componentWillUnmount() {
    this.stopBack?.();
  }

  private get item() {
    return { id: this.props.route.params.item.id };
  }

  private fetchData = async () =>
    (await getInspectionFormCurrentProcedure(storage.loadProject(), this.item.id))?.data;

  private showProcedure = (current: CurrentProcedure) => {
    const { navigation } = this.props;
    const hasRecords = !!(current.lastRecordId || current.lastCompletionDate);
    const openHistory = () =>
      storage.pushNext(navigation, 'InspectionFormRecordHistoryPage', { item: this.item });
    navigation.setOptions({
      title: toTitle(current),
      headerRight: () =>
        hasRecords && (
          <BarItems>
            <BarItems.RightBarItem text="检查历史" onPress={openHistory} />
          </BarItems>
        ),
    });
  };

  private leave = () => storage.goBack(this.props.navigation);

  private goBack = () => {
    if (isWriting()) return;
    Keyboard.dismiss();
    if (this.form.current?.isChanged) confirmLeave(this.leave);
    else this.leave();
  };

  private submit = (check: Check, current: CurrentProcedure) => {
    const fault = findFault(check, current);
    if (fault) return Toast.info(fault);
    this.props.write({
      send: () => sendCheck(this.item.id, check, current, this.open),
      failure: '提交失败，请稍后重试',
      onDone: this.showOutcome,
    });
  };

  private showOutcome = (outcome: Outcome) => {
    if (outcome.hasOldContent) Toast.info(OLD_CONTENT);
    this.open = {};
    this.props.navigation.setOptions({ title: '操作成功', headerRight: () => null });
    this.setState({ outcome });
  };

  private showDetail = () => {
    const { navigation } = this.props;
    const below = navigation.getState?.().routes.at(-2)?.name;
    if (below === DETAIL) this.leave();
    else storage.replaceNext(navigation, DETAIL, { item: this.item });
  };

  render() {
    const { outcome } = this.state;
    if (outcome)
      return (
        <RecordOutcome
          outcome={outcome}
          onDetail={this.showDetail}
          onContinue={() => this.setState({ outcome: null })}
          onDone={this.leave}
        />
      );
    return (
      <Loaded
        followsWrites={false}
        fetchData={this.fetchData}
        describeFailure={describeLoadFailure}
        onLoaded={this.showProcedure}
        render={current => (
          <InspectionFormRecordForm
            ref={this.form}
            navigation={this.props.navigation}
            current={current}
            onSubmit={check => this.submit(check, current)}
          />
        )}
      />
    );
  }
}

export const InspectionFormRecordPage = writingPage(InspectionFormRecordView, {
  title: '',
  gestureEnabled: false,
});
