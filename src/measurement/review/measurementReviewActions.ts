import type { Dispatch } from 'redux';
import { checkDeadline } from '@/bills/create/checks';
import { describeSuccess } from '@/bills/describeSuccess';
import { lastStepId } from '@/bills/detail/steps';
import { billKinds } from '@/bills/kinds';
import type { Id, InspectionDetail } from '@/core/billTypes';
import { Latest } from '@/core/Latest';
import type {
  MeasurementInfo,
  MeasurementItemRecord,
  MeasurementProgressInfo,
  MeasurementReviewBody,
  MeasurementStateInfo,
} from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { updateData } from '@/core/updateData';
import { describeFailure, isRefused } from '@/forms/describeFailure';
import { leaveForm } from '@/forms/LeaveGuard';
import { newRepeatKey } from '@/forms/newRepeatKey';
import { oneWrite } from '@/forms/oneWrite';
import { STATUS_CLOSED, STATUS_NOT_ACCEPTED } from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { measurementDrafts } from '@/offline/bills/measurementDrafts';
import { deviceEvents } from '@/platform/deviceEvents';
import {
  editSubmitMeasurementReview,
  getMeasurementInventoryDetail,
  getMeasurementReviewInfo,
  measurementBills,
} from '@/services/measurementService';
import { isItemOk } from '../detail/MeasurementItemCard';
import { resultOf, toRecords, toStateInfo } from '../edit/measurementRecords';
import {
  dispatchMeasurementRecords,
  type MeasurementState,
  patchReview,
  type ReviewState,
} from '../measurementSlices';
import { draftOwnerOf } from '../record/measurementRecordActions';
import { uploadRecords } from '../record/uploadRecords';

type GetState = () => MeasurementState;

/** What has to be measured again, and what has been already. */
const toReviewRecords = (
  detail: InspectionDetail,
  staged?: MeasurementProgressInfo | null,
): MeasurementItemRecord[] => {
  const info: MeasurementInfo = detail.inspectionInfo ?? {};
  const inspectionId = info.id;
  if (staged) {
    const { id, items, rectificationId } = staged;
    return toRecords({ id: inspectionId, items }).map(record => ({
      ...record,
      isOk: isItemOk(record),
      type: 'review',
      rectificationId,
      // Without one the review is only on this device.
      reviewId: id ?? 0,
    }));
  }
  const rectificationId = lastStepId(detail) ?? 0;
  return toRecords(info)
    .filter(({ isOk }) => isOk !== true)
    .map(record => ({ ...record, type: 'review', rectificationId }));
};

/** What follows when an item fails again: as in a review that was finished before and not taken, or another time. */
const toRectification = (
  info: MeasurementInfo,
  begun?: (MeasurementProgressInfo & Pick<MeasurementStateInfo, 'needRectification'>) | null,
): ReviewState['rectification'] => {
  const deadline = Number(info.lastRectificationDate) || 0;
  const date = Math.max(deadline, Date.now());
  if (begun?.status !== STATUS_NOT_ACCEPTED) return { needRectification: true, date };
  return { needRectification: !!begun.needRectification, date: Number(begun.lastRectificationDate) || date };
};

const latest = new Latest();

/** Loads the failed items of a bill. Answers whether they are there; of overlapping loads only the newest counts. */
export const filterUnqualifiedRecords =
  (id: Id) =>
  async (dispatch: Dispatch, getState: GetState): Promise<boolean> => {
    const isWanted = latest.begin();
    const project = storage.loadProject();
    const isFailed = storage.getFailState();
    try {
      const [staged, detail] = await Promise.all([
        getMeasurementReviewInfo(project, id),
        getMeasurementInventoryDetail(project, id),
      ]);
      if (!isWanted()) return true;
      if (!detail?.inspectionInfo) return false;
      // The signal may go while the user is measuring.
      if (!isFailed) measurementBills.keepCopy(detail);
      const begun = staged?.data as MeasurementProgressInfo | null | undefined;
      const earlier = getState().measurementReview;
      dispatch(
        patchReview({
          inspectionDetail: detail,
          openId: id,
          // The user may have written it before he went back.
          description: begun?.description || (earlier.openId === id ? earlier.description : ''),
          rectification: toRectification(detail.inspectionInfo, begun),
          repeatKey: newRepeatKey(),
          isBegun: false,
        }),
      );
      dispatch(dispatchMeasurementRecords(toReviewRecords(detail, begun)));
      return true;
    } catch {
      return !isWanted();
    }
  };

const buildBody = (
  { inspectionDetail, description, rectification }: MeasurementState['measurementReview'],
  records: MeasurementItemRecord[],
): MeasurementReviewBody => {
  const info: MeasurementInfo = inspectionDetail?.inspectionInfo ?? {};
  const isOk = resultOf(records);
  const isNeeded = !isOk && rectification.needRectification;
  const lastRectificationDate = Number(rectification.date);
  return {
    stateInfo: {
      ...toStateInfo(info.id, isOk, isNeeded ? { ...info, lastRectificationDate } : null),
      description,
      rectificationId: records[0]?.rectificationId,
      status: isOk ? STATUS_CLOSED : STATUS_NOT_ACCEPTED,
    },
    records,
  };
};

/** The answer of an earlier try may have got lost. */
const isReviewed = async (id: Id): Promise<boolean> => {
  const detail = await getMeasurementInventoryDetail(storage.loadProject(), id).catch(() => null);
  return detail?.progressInfos?.at(-1)?.billType === '复查';
};

const submitOnce = async (
  id: Id,
  body: MeasurementReviewBody,
  reviewId: Id | undefined,
  repeatKey: string,
): Promise<void> => {
  try {
    await editSubmitMeasurementReview(storage.loadProject(), reviewId, body, repeatKey);
  } catch (error) {
    if (!isRefused(error) || !(await isReviewed(id))) throw error;
  }
};

const findFault = ({ measurementReview, measurementRecord }: MeasurementState): string | null => {
  const { needRectification, date } = measurementReview.rectification;
  return needRectification && !resultOf(measurementRecord.records) ? checkDeadline(date) : null;
};

/** Ends the review: the bill is closed, goes back to be rectified, or stays as it is. */
export const submitInspection =
  (navigation: Navigation) =>
  async (dispatch: Dispatch, getState: GetState): Promise<void> => {
    const { measurementReview, measurementRecord } = getState();
    const id = measurementReview.inspectionDetail?.inspectionInfo?.id;
    const fault = findFault(getState());
    if (fault) return Toast.info(fault);
    const [first] = measurementRecord.records;
    if (!id || !first) return;
    await oneWrite(async () => {
      try {
        const records = await uploadRecords(measurementRecord.records);
        // A key of its own: under that of the draft the server would take the end for its beginning.
        const key = `${measurementReview.repeatKey}-end`;
        await submitOnce(id, buildBody(measurementReview, records), first.reviewId, key);
        measurementDrafts.dropAll(draftOwnerOf(first));
        dispatch(patchReview({ description: '' }));
        dispatch(updateData());
        leaveForm(navigation, 2);
        Toast.info(describeSuccess('提交成功'), 1);
        deviceEvents.emit(billKinds.measurement.refreshEvent);
      } catch (error) {
        Toast.info(await describeFailure('提交复查单失败', error));
      }
    });
  };
