import type { Dispatch } from 'redux';
import { billKinds } from '@/bills/kinds';
import { tellSubmitted } from '@/bills/tellSubmitted';
import type { Id, InspectionInfo, WrittenBill } from '@/core/billTypes';
import { type Answer, isRefusal } from '@/core/http';
import { isMe } from '@/core/isMe';
import type { MeasurementBody, MeasurementItemRecord, MeasurementReviewBody } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { updateData } from '@/core/updateData';
import { describeFailure } from '@/forms/describeFailure';
import { leaveForm } from '@/forms/LeaveGuard';
import { oneWrite } from '@/forms/oneWrite';
import { STATUS_CLOSED, STATUS_NOT_ACCEPTED } from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { measurementDrafts } from '@/offline/bills/measurementDrafts';
import { mergeItems } from '@/offline/bills/measurementMerges';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { isSameContent, saysAll } from '@/services/bills/findSent';
import { fromToday } from '@/services/measurementDeadline';
import {
  editSubmitMeasurementReview,
  getMeasurementInventoryDetail,
  readNewestReview,
} from '@/services/measurementService';
import { isKeptHere } from '@/services/replay/describeRefusal';
import { resultOf, toRecords, toStateInfo } from '../edit/measurementRecords';
import { findWork, type MeasurementState, type ReviewState, type Work } from '../measurementSlices';
import { draftOwnerOf } from '../record/measurementRecordActions';
import { uploadRecords } from '../record/uploadRecords';
import { reloadWork, writeWork } from '../work/writeWork';

type GetState = () => MeasurementState;

const buildBody = (
  { info }: Work,
  { description, rectification }: ReviewState,
  records: MeasurementItemRecord[],
): MeasurementReviewBody => {
  const isOk = resultOf(records);
  const isNeeded = !isOk && !!rectification.needRectification;
  // A server that takes these fields over must not forget who had to rectify the bill.
  const deadline = isNeeded ? { lastRectificationDate: fromToday(rectification.date) } : {};
  return {
    stateInfo: {
      ...toStateInfo(info.id, isOk, { ...info, ...deadline }, isNeeded),
      description,
      rectificationId: records[0]?.rectificationId,
      status: isOk ? STATUS_CLOSED : STATUS_NOT_ACCEPTED,
    },
    records,
  };
};

/** The answer of an earlier try may have got lost. What the user has changed since came too late. */
const submitOnce = async (
  projectId: Id,
  id: Id,
  body: MeasurementReviewBody,
  reviewId: Id | undefined,
  repeatKey: string,
): Promise<Answer<WrittenBill>> => {
  try {
    return await editSubmitMeasurementReview(projectId, reviewId, body, repeatKey);
  } catch (error) {
    if (!isRefusal(error)) throw error;
    const stored = await getMeasurementInventoryDetail(projectId, id).catch(() => null);
    const last = stored?.progressInfos?.at(-1);
    if (last?.billType !== '复查' || !isMe(last.handlerId)) throw error;
    return { data: { id: last.id, hasOldContent: !saysAll({ ...last } as InspectionInfo, body) } };
  }
};

const toMeasured = (records: MeasurementItemRecord[]): MeasurementBody => ({
  records: toRecords({ items: records }),
});

/**
 * A review ends with all that was measured in it, and would replace what was measured elsewhere since: its user sees
 * that first. Answers the id of the review, where the server has begun it.
 */
const checkNewest =
  (work: Work) =>
  async (dispatch: Dispatch, getState: GetState): Promise<Id | undefined> => {
    const { projectId, info, records } = work;
    const [{ reviewId }] = records;
    if (!OfflineStateUtil.isOnLine()) return reviewId;
    const newest = await readNewestReview(projectId, info.id ?? '');
    if (!newest?.items) return reviewId;
    const unsure = records.filter(({ isUnsure }) => isUnsure);
    const measured = toMeasured(mergeItems(newest.items, unsure));
    if (!isSameContent(measured, toMeasured(records))) await reloadWork(work)(dispatch, getState);
    return newest.id ?? reviewId;
  };

/** Ends a review: the bill is closed, goes back to be rectified, or stays as it is. */
export const submitInspection =
  (navigation: Navigation, key: string) =>
  async (dispatch: Dispatch, getState: GetState): Promise<void> => {
    const work = findWork(getState(), key);
    const id = work?.info.id;
    const [first] = work?.records ?? [];
    if (!work?.review || !id || !first) return;
    const { review, records } = work;
    await oneWrite(async () => {
      const leave = () => {
        measurementDrafts.dropAll(draftOwnerOf(first));
        leaveForm(navigation, 2);
      };
      try {
        const reviewId = await checkNewest(work)(dispatch, getState);
        const body = buildBody(work, review, await uploadRecords(records));
        // A key of its own: under that of the draft the server would take the end for its beginning.
        const repeatKey = `${review.repeatKey}-end`;
        const { hasOldContent } = await writeWork(key, ({ projectId }, state) =>
          submitOnce(projectId, id, { ...body, ...state }, reviewId, repeatKey),
        )(dispatch, getState);
        dispatch(updateData());
        leave();
        tellSubmitted(hasOldContent);
        deviceEvents.emit(billKinds.measurement.refreshEvent);
      } catch (error) {
        // Somebody else may have moved the bill on.
        dispatch(updateData());
        if (isKeptHere(error)) leave();
        Toast.info(await describeFailure('提交复查单失败', error));
      }
    });
  };
