import type { Dispatch } from 'redux';
import { type PickedFile, upLoadFiles } from '@/api/attachment';
import type { BillFile, Id, InspectionDetail } from '@/core/billTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { updateData } from '@/core/updateData';
import { describeFailure, isRefused } from '@/forms/describeFailure';
import { oneWrite } from '@/forms/oneWrite';
import { Toast } from '@/framework/Toast';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { OLD_CONTENT } from '../create/writes';
import type { FollowedKind } from './DetailKind';
import { checkStep, contentOf, isReview, type StepDraft, toRectificationBody, toReviewBody } from './steps';

type Thunk = (dispatch: Dispatch) => Promise<void>;

/** The bill that a step is about. It is kept for the case that the signal goes before the step is sent. */
export const loadBill = async (
  { list }: Pick<FollowedKind, 'list'>,
  id: Id,
  isFailed?: boolean,
): Promise<InspectionDetail | null> => {
  const bill = await list.bills.getDetail(storage.loadProject(), id).catch(() => null);
  if (!bill?.inspectionInfo) return null;
  if (!isFailed) list.bills.keepCopy(bill);
  return bill;
};

/** Without a network the photos stay with the step until it is sent. */
export const uploadPhotos = async (photos: PickedFile[]): Promise<BillFile[] | null> => {
  if (!OfflineStateUtil.isOnLine()) return photos;
  try {
    return (await upLoadFiles(photos)).map(({ name, objectId, extension, digest, uploadTime }) => ({
      name,
      objectId,
      extension,
      digest,
      uploadTime,
    }));
  } catch {
    return null;
  }
};

/** Answers whether the server has the step as it is now, and not as an earlier try sent it. */
const send = async (
  kind: FollowedKind,
  step: StepDraft,
  files: BillFile[],
  bill: InspectionDetail,
): Promise<boolean> => {
  const { billId, attempt } = step;
  const { bills } = kind.list;
  const projectId = storage.loadProject();
  const review = isReview(step) && toReviewBody(kind, step, files, bill);
  const body = review || toRectificationBody(step, files, bill);
  const content = contentOf(body);
  const earlier = attempt.openContent;
  attempt.openContent = content;
  const { data } = review
    ? await bills.createSubmitReview(projectId, review, attempt.repeatKey)
    : await bills.createSubmitRepair(projectId, body, attempt.repeatKey);
  if (!earlier || earlier === content || !OfflineStateUtil.isOnLine()) return true;
  const stored = (await bills.getDetail(projectId, billId))?.progressInfos?.find(({ id }) => id === data?.id);
  return !stored || contentOf(stored) === content;
};

/** Leaves the form, unless the user was taken elsewhere meanwhile, say by a message that he opened. */
const leave = (navigation: Navigation) => {
  if (navigation.isFocused()) storage.goBack(navigation);
};

const sendStep =
  (kind: FollowedKind, step: StepDraft, navigation: Navigation): Thunk =>
  async dispatch => {
    const bill = (await step.bill) ?? (await loadBill(kind, step.billId));
    if (!bill) return Toast.info('提交失败', 1);
    const files = await uploadPhotos(step.files);
    if (!files) return Toast.info('上传图片失败！', 1);
    try {
      const isCurrent = await send(kind, step, files, bill);
      dispatch(updateData());
      leave(navigation);
      Toast.info(isCurrent ? '提交成功' : OLD_CONTENT, isCurrent ? 1 : 3);
      deviceEvents.emit(`${kind.list.name}_refreshElements`);
    } catch (error) {
      if (isRefused(error)) step.attempt.openContent = undefined;
      // The server may have taken the step, or somebody else was faster: the pages below must not go on
      // showing the bill as it was.
      dispatch(updateData());
      Toast.info(await describeFailure('提交失败', error), 2);
    }
  };

/** Sends a rectification or a review, and leaves its form. */
export const submit =
  (kind: FollowedKind, step: StepDraft, navigation: Navigation): Thunk =>
  async dispatch => {
    const fault = checkStep(kind, step);
    if (fault) return Toast.info(fault, 1);
    await oneWrite(() => sendStep(kind, step, navigation)(dispatch));
  };

/** Hands the rectification to somebody else of the unit that is responsible for it. */
export const rectificationAssignment =
  (
    kind: FollowedKind,
    inspectionId: Id,
    { userId, userName }: { userId?: Id; userName?: string },
    navigation: Navigation,
  ): Thunk =>
  async dispatch => {
    if (!userId || !userName) return Toast.info('未选择分派人', kind.noAssigneeSeconds);
    const assignmentUsers = [{ userIdTo: userId, userNameTo: userName }];
    await oneWrite(async () => {
      try {
        await kind.list.bills.rectificationAssignment(storage.loadProject(), {
          inspectionId,
          assignmentUsers,
        });
        dispatch(updateData());
        Toast.info(`任务分派成功, 整改任务已分派给${userName}`, 2, () => leave(navigation), true);
      } catch (error) {
        Toast.info(await describeFailure('任务分派失败', error), 1.5);
      }
    });
  };
