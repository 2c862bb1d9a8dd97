/*
 * Shows the form for the next step of a bill, a rectification or a review, and hands what was
 * entered to `submit`. Kept input fills the state at construction, and the bill loads after
 * mounting without blocking the form. `bill` holds the promise of that load, which `submit` passes
 * on and `assign` awaits, while `state.detail` holds its result for drawing. When news of the bill
 * arrives, `renew` replaces both and keeps the input, unless `dropAnswered` finds that the
 * restored step has already been answered.
 */
import { Component } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import type { Id, InspectionDetail } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { DescriptionField } from '@/forms/DescriptionField';
import { FormFooter } from '@/forms/FormFooter';
import { FormPage } from '@/forms/FormPage';
import { KeptInput } from '@/forms/KeptInput';
import { leaveForm } from '@/forms/LeaveGuard';
import { newRepeatKey } from '@/forms/newRepeatKey';
import { AppTheme, readable } from '@/framework/AppTheme';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { BarItems } from '@/ui/bars/BarItems';
import { ButtonRow } from '@/ui/buttons/ButtonRow';
import { ButtonView } from '@/ui/buttons/ButtonView';
import { Icon } from '@/ui/icons/icons';
import { RetryBar } from '@/ui/lists/listParts';
import { ImageChooserView } from '@/ui/pictures/ImageChooserView';
import { KLVListRow } from '@/ui/rows/KLVListRow';
import { LoadingView } from '@/ui/states/LoadingView';
import type { PickedUser } from '@/ui/userPicker/memberLists';
import { RectificationRows } from '../create/RectificationRows';
import type { CreateType } from '../nextStep';
import { BillBody } from './BillBody';
import type { FollowedKind } from './DetailKind';
import { pickAssignee } from './pickAssignee';
import {
  isAnswered,
  isReview,
  type KeptStep,
  lastStepId,
  readUnsent,
  type StepBill,
  type StepDraft,
  type StepInput,
} from './steps';
import { assigneesOf } from './timeline';
import { ANSWERED, type AssignForm, loadBill, type StepForm } from './writeStep';

export interface StepParams {
  qualityCheckListId: Id;
  createType: CreateType;
  /** The bill waits in the sync list, and what this device has of it must stay as it is. */
  fromFail?: boolean;
}

interface Props {
  kind: FollowedKind;
  navigation: Navigation;
  route: { name: string; params: StepParams };
  submit(step: StepDraft, form: StepForm): void;
  rectificationAssignment(step: StepBill, user: Partial<PickedUser>, form: AssignForm): void;
}

interface State extends StepInput {
  /** Undefined while it is being loaded, which the form does not wait for. */
  detail?: InspectionDetail | null;
  isExpanded: boolean;
}

/**
 * The name is made of list, bill and step type, so a rectification and a review of the same bill
 * keep separate input.
 */
const openInput = ({ kind, route }: Props) => {
  const { qualityCheckListId, createType } = route.params;
  return new KeptInput<KeptStep>(kind.list.name, qualityCheckListId, createType);
};

/** The next step of a bill: the contractor tells what he mended, or the inspector closes it or sends it back. */
export class StepFormView extends Component<Props, State> {
  /**
   * Field initialisers run from top to bottom: `state` and `repeatKey` read `kept`, and `state`
   * also reads `emptyStep`, so these two have to stay above them.
   */
  private kept = openInput(this.props);
  private emptyStep: StepInput = {
    description: '',
    files: [],
    needRectification: false,
    date: this.props.kind.headerForm?.startDate() ?? null,
  };
  /**
   * Later spreads win: kept values replace the empty ones, and a form without kept input starts
   * from `emptyStep` alone.
   */
  state: State = {
    ...this.emptyStep,
    ...this.kept.input?.step,
    // Whoever comes back to a refused step has to see what others have done since.
    isExpanded: !!this.props.route.params.fromFail,
  };
  /**
   * Restored input goes on with the key it was kept with, so sending it again is recognisable as
   * the same step. A new key is made only where there is none.
   */
  private repeatKey = this.kept.input?.repeatKey ?? newRepeatKey();
  private projectId = storage.loadProject();
  /**
   * Kept as a promise so that a step can be submitted while the bill is still loading. Until
   * `load` runs it resolves to null, which stands for no bill.
   */
  private bill: StepDraft['bill'] = Promise.resolve(null);
  private isGone = false;
  /**
   * Turns false once the restored step is dropped. From then on `restored` yields nothing, even if
   * the fields happen to match the kept input again.
   */
  private isRestored = true;

  componentDidMount() {
    const { kind, navigation } = this.props;
    navigation.setOptions({
      headerLeft: () => (
        <BarItems>
          <BarItems.LeftBarItem text="取消" onPress={() => storage.goBack(navigation)} />
        </BarItems>
      ),
      // Kinds with a `headerForm` send from here, and the others from the footer, so there is one
      // place to submit in either case.
      headerRight: () =>
        kind.headerForm && (
          <BarItems>
            <BarItems.RightBarItem text="提交" textStyle={styles.submit} onPress={this.submit} />
          </BarItems>
        ),
    });
    this.load();
  }

  componentWillUnmount() {
    this.isGone = true;
  }

  private keep = () => {
    // The bill and the expanded flag are not part of the input and are taken out before it is
    // kept.
    const { detail, isExpanded: _isExpanded, ...step } = this.state;
    // `answers` records which step the user was looking at when he wrote this. A loaded bill
    // without steps gives null, and while no bill is loaded the earlier value is carried over, so
    // leaving the form early does not lose it.
    const answers = detail ? (lastStepId(detail) ?? null) : this.kept.input?.answers;
    return this.kept.keep({ step, repeatKey: this.repeatKey, answers });
  };

  private load = async () => {
    const { kind, route } = this.props;
    const { qualityCheckListId, fromFail } = route.params;
    // Undefined brings back the loading view when this runs again from the retry bar.
    this.setState({ detail: undefined });
    const { getDetail } = kind.list.bills;
    // A failed read becomes null, so the wait for `unsent` below cannot throw and end the load
    // before the bill has been awaited.
    const unsent = fromFail ? getDetail(this.projectId, qualityCheckListId).catch(() => null) : undefined;
    // `this.bill` is set before the first await, so a submit made in the meantime already gets
    // this load and not the initial null.
    this.bill = loadBill(kind, this.projectId, qualityCheckListId, unsent);
    // What has come back with the form is newer.
    if (unsent && !this.kept.input) this.setState(readUnsent(await unsent) as State);
    const detail = await this.bill;
    // The user may have left while the bill was loading, and the state of an unmounted form must
    // not be touched.
    if (this.isGone) return;
    this.setState({ detail });
    // For a step from the sync list the input is left alone here, whatever the bill says. Only
    // `renew` may drop it.
    if (!fromFail) this.dropAnswered(detail);
  };

  /** What came back with the form, unless the user has gone on from there. */
  private get restored(): KeptStep | undefined {
    const { description, files } = this.state;
    const step = this.isRestored ? this.kept.input?.step : undefined;
    // Files are compared by reference: the state holds the kept array itself until the chooser
    // delivers another one. A changed description or photo selection therefore ends the restored
    // status, while a changed deadline or `needRectification` does not.
    return step?.description === description && step.files === files ? this.kept.input : undefined;
  }

  /** It may have arrived all the same, and the bill was sent back since: this is the next step. */
  private dropAnswered(detail: InspectionDetail | null) {
    const { restored } = this;
    if (!restored || !isAnswered(detail?.progressInfos ?? [], restored)) return;
    this.isRestored = false;
    // The old key belongs to the step that has already arrived, so the next step needs one of its
    // own.
    this.repeatKey = newRepeatKey();
    this.setState(this.emptyStep);
    Toast.info(ANSWERED, 2);
  }

  /** Somebody has gone on with the bill. What was written stays, beside the bill as it is now. */
  private renew = async () => {
    const { kind, route } = this.props;
    const { qualityCheckListId, fromFail } = route.params;
    const known = this.bill;
    // For a step from the sync list the promise already held is passed on, instead of reading this
    // device's copy again as `load` does.
    const unsent = fromFail ? known : undefined;
    // If the new load yields no bill, the known one stays, so a failed refresh does not take away
    // what the user can already see.
    this.bill = loadBill(kind, this.projectId, qualityCheckListId, unsent).then(bill => bill ?? known);
    const detail = await this.bill;
    if (this.isGone) return;
    this.setState({ detail, isExpanded: true });
    this.dropAnswered(detail);
  };

  /**
   * The deadline is not counted, because `headerForm.startDate` may fill it in before the user has
   * done anything.
   */
  private get hasInput(): boolean {
    const { description, files, needRectification } = this.state;
    return description !== '' || files.length > 0 || needRectification;
  }

  private submit = () => {
    const { navigation, route, submit } = this.props;
    const { qualityCheckListId: billId, createType } = route.params;
    // `restored` is read at the moment of sending, so it is undefined if the user has changed the
    // text or photos since they came back.
    const { projectId, bill, repeatKey, restored } = this;
    Keyboard.dismiss();
    submit(
      { ...this.state, projectId, billId, bill, createType, repeatKey, restored },
      { navigation, onNews: this.renew },
    );
  };

  /** It is somebody else's work now, unless the user has begun it. */
  private onAssigned = () => {
    if (this.hasInput) this.renew();
    else leaveForm(this.props.navigation);
  };

  private assign = async () => {
    const { navigation, route, rectificationAssignment } = this.props;
    const step = { projectId: this.projectId, billId: route.params.qualityCheckListId };
    // Waits for a load that is still running, so a tap made too early is answered late and not
    // refused.
    const info = (await this.bill)?.inspectionInfo;
    // Without the bill nobody can be picked. The load is started again, so a second tap has a
    // chance to succeed.
    if (!info) {
      this.load();
      return Toast.info('单据加载失败，请稍后重试', 1.5);
    }
    const form = { onAssigned: this.onAssigned, onNews: this.renew };
    pickAssignee(navigation, info, user => rectificationAssignment(step, user, form));
  };

  private flip = () => {
    Keyboard.dismiss();
    // Uses the previous state, so that two quick taps cancel each other out even when React
    // batches them.
    this.setState(({ isExpanded }) => ({ isExpanded: !isExpanded }));
  };

  private renderDetail() {
    const { kind, route } = this.props;
    const { detail } = this.state;
    // The three values of `detail` mean different things: a bill is drawn, undefined is still
    // loading, and null has failed and offers a retry. Testing only for a missing bill would merge
    // the last two.
    if (detail) return <BillBody kind={kind} detail={detail} />;
    if (detail === undefined) return <LoadingView type="simple" />;
    const isKept = () => kind.list.bills.isKeptForOffline(this.projectId, route.params.qualityCheckListId);
    return <RetryBar onPress={this.load} isKept={isKept} />;
  }

  private renderBill() {
    const { isExpanded, detail } = this.state;
    const { route } = this.props;
    // A review shows no assignees, and a rectification shows them only once the bill has loaded.
    const assignees = !isReview(route.params) && detail?.inspectionInfo && assigneesOf(detail.inspectionInfo);
    return (
      <>
        <KLVListRow>
          {!!assignees && (
            <KLVListRow.Item
              title="当前被分派人："
              detail={assignees}
              detailLines={4}
              hideArrow
              bottomSeparator="indent"
            />
          )}
          <KLVListRow.Item
            title="单据详情"
            detail={
              <View style={styles.arrow}>
                <Icon name={isExpanded ? 'icon_draw_arrow_up' : 'icon_drawer_arrow_down'} size={16} />
              </View>
            }
            hideArrow
            onPress={this.flip}
          />
        </KLVListRow>
        {isExpanded && this.renderDetail()}
      </>
    );
  }

  private renderAssign() {
    // Handing over is offered for rectifications only, and only online. The connection is read
    // while rendering, so the button follows a change at the next render.
    const isOffered = !isReview(this.props.route.params) && OfflineStateUtil.isOnLine();
    return isOffered && <ButtonView type="quiet" text="分派任务" onClick={this.assign} />;
  }

  private renderButtons() {
    // Both buttons of a review call the same `submit`. The outcome lies in `needRectification`,
    // and the label merely shows which one would be sent.
    if (isReview(this.props.route.params)) {
      return (
        <ButtonRow>
          {this.state.needRectification ? (
            <ButtonView text="问题退回" style={[styles.button, styles.sendBack]} onClick={this.submit} />
          ) : (
            <ButtonView text="问题关闭" style={styles.button} onClick={this.submit} />
          )}
        </ButtonRow>
      );
    }
    return (
      <ButtonRow>
        {this.renderAssign()}
        <ButtonView text="提交" style={styles.button} onClick={this.submit} />
      </ButtonRow>
    );
  }

  render() {
    // `FormPage` gets `hasInput` and `keep` from here. With a `headerForm` the footer is gone, so
    // the assign button moves below the bill.
    const { kind } = this.props;
    const { description, files, needRectification, date } = this.state;
    return (
      <FormPage
        hasInput={this.hasInput}
        keep={this.keep}
        footer={!kind.headerForm && <FormFooter>{this.renderButtons()}</FormFooter>}
      >
        <KLVListRow>
          <DescriptionField
            text={description}
            placeholder="现场情况描述..."
            onChange={text => this.setState({ description: text })}
          />
          <ImageChooserView
            style={styles.photos}
            files={files}
            onChange={photos => this.setState({ files: photos })}
          />
        </KLVListRow>
        {isReview(this.props.route.params) && (
          <RectificationRows
            data={{ needRectification, date }}
            isAlwaysNeeded={false}
            DegreeRow={undefined}
            onChange={changes => this.setState(changes as Pick<State, 'needRectification' | 'date'>)}
          />
        )}
        {this.renderBill()}
        {kind.headerForm && <View style={styles.below}>{this.renderAssign()}</View>}
      </FormPage>
    );
  }
}

const styles = StyleSheet.create({
  photos: { padding: AppTheme.pageMargin },
  arrow: { flex: 1, alignItems: 'flex-end' },
  below: { margin: AppTheme.pageMargin },
  submit: { fontWeight: '600', color: AppTheme.primaryColor },
  button: { boxShadow: 'none' },
  sendBack: { backgroundColor: readable(AppTheme.todoColor) },
});
