import type { Dispatch } from 'redux';
import type { BillFile, Id, InspectionDetail, WrittenBill } from '@/core/billTypes';
import { ConsoleUtil } from '@/core/ConsoleUtil';
import { type Answer, isRefusal } from '@/core/http';
import type { Navigation } from '@/core/Navigation';
import { updateData } from '@/core/updateData';
import { describeFailure } from '@/forms/describeFailure';
import { leaveForm } from '@/forms/LeaveGuard';
import { oneWrite } from '@/forms/oneWrite';
import { refuse } from '@/forms/refuse';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { NotCached } from '@/services/basicData/NotCached';
import { uploadPhotos } from '@/services/photos';
import { isKeptHere } from '@/services/replay/describeRefusal';
import { tellSubmitted } from '../tellSubmitted';
import type { FollowedKind } from './DetailKind';
import {
  checkStep,
  isAnswered,
  isReview,
  type StepBill,
  type StepDraft,
  toRectificationBody,
  toReviewBody,
  toRoundKey,
} from './steps';

export const ANSWERED = '上次填写的内容已送达，请填写本次内容';

type Thunk = (dispatch: Dispatch) => Promise<void>;

/** The page on which a step is written. */
export interface StepForm {
  navigation: Navigation;
  /** The bill may have moved on since the page read it. */
  onNews(): void;
}

/** The same page, while its rectification is handed on. */
export interface AssignForm extends Pick<StepForm, 'onNews'> {
  onAssigned(): void;
}

/**
 * The bill that a step is about. It is kept for the case that the signal goes before the step is sent. With `unsent`,
 * what this device has of a refused step, others may have gone on with the bill since.
 */
export const loadBill = async (
  { list: { bills } }: Pick<FollowedKind, 'list'>,
  projectId: Id,
  id: Id,
  unsent?: Promise<InspectionDetail | null>,
): Promise<InspectionDetail | null> => {
  const load = unsent ? bills.getNewest : bills.getDetail;
  const bill = await load(projectId, id).catch(ConsoleUtil.reportFault);
  if (!bill?.inspectionInfo) return unsent ?? null;
  bills.keepCopy(bill);
  return bill;
};

const send = (
  kind: FollowedKind,
  step: StepDraft,
  files: BillFile[],
  bill: InspectionDetail,
): Promise<Answer<WrittenBill>> => {
  const { bills } = kind.list;
  const { projectId } = step;
  const repeatKey = toRoundKey(step, bill);
  return isReview(step)
    ? bills.createSubmitReview(projectId, toReviewBody(kind, step, files, bill), repeatKey)
    : bills.createSubmitRepair(projectId, toRectificationBody(step, files, bill), repeatKey);
};

const sendStep =
  (kind: FollowedKind, step: StepDraft, { navigation, onNews }: StepForm): Thunk =>
  async dispatch => {
    const bill = (await step.bill) ?? (await loadBill(kind, step.projectId, step.billId));
    if (!bill) return Toast.info(OfflineStateUtil.isOnLine() ? '提交失败' : new NotCached('单据').message, 2);
    if (step.restored && isAnswered(bill.progressInfos ?? [], step.restored)) {
      Toast.info(ANSWERED, 2);
      return onNews();
    }
    const files = await uploadPhotos(step.files).catch((error: Error) => void Toast.info(error.message, 2));
    if (!files) return;
    try {
      const { data } = await send(kind, step, files, bill);
      dispatch(updateData());
      leaveForm(navigation);
      tellSubmitted(data?.hasOldContent);
      deviceEvents.emit(kind.list.refreshEvent);
    } catch (error) {
      // The server may have taken the step, or somebody else was faster: the pages below must not go on
      // showing the bill as it was.
      dispatch(updateData());
      if (isKeptHere(error)) leaveForm(navigation);
      if (isRefusal(error)) onNews();
      Toast.info(await describeFailure('提交失败', error), 2);
    }
  };

/** Sends a rectification or a review, and leaves its form. */
export const submit =
  (kind: FollowedKind, step: StepDraft, form: StepForm): Thunk =>
  async dispatch => {
    const fault = checkStep(kind, step);
    if (fault) return refuse(fault);
    // The phone can have the bill though the form got none from the server.
    const worksOffline = () => kind.list.bills.isKeptForOffline(step.projectId, step.billId);
    await oneWrite(() => sendStep(kind, step, form)(dispatch), { worksOffline });
  };

/** Hands the rectification to somebody else of the unit that is responsible for it. */
export const rectificationAssignment =
  (
    kind: FollowedKind,
    { projectId, billId: inspectionId }: StepBill,
    { userId, userName }: { userId?: Id; userName?: string },
    { onAssigned, onNews }: AssignForm,
  ): Thunk =>
  async dispatch => {
    if (!userId || !userName) return Toast.info('未选择分派人', kind.noAssigneeSeconds);
    const assignmentUsers = [{ userIdTo: userId, userNameTo: userName }];
    const assign = async () => {
      try {
        await kind.list.bills.rectificationAssignment(projectId, { inspectionId, assignmentUsers });
        dispatch(updateData());
        Toast.info(`任务分派成功, 整改任务已分派给${userName}`, 2, onAssigned, true);
      } catch (error) {
        // The task may have been handed on and only the answer got lost, or the bill has moved on.
        dispatch(updateData());
        onNews();
        Toast.info(await describeFailure('任务分派失败', error), 1.5);
      }
    };
    // Only the server hands on a task.
    await oneWrite(assign, { worksOffline: () => false });
  };
