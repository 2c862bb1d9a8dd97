import type { Dispatch } from 'redux';
import type { PickedFile } from '@/api/attachment';
import type { Id } from '@/core/billTypes';
import type { MeasurementItemRecord } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { updateData } from '@/core/updateData';
import { describeFailure } from '@/forms/describeFailure';
import { leaveForm } from '@/forms/LeaveGuard';
import { oneWrite } from '@/forms/oneWrite';
import { Toast } from '@/framework/Toast';
import { measurementDrafts } from '@/offline/bills/measurementDrafts';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { editSaveMeasurementInspection, editSaveMeasurementReview } from '@/services/measurementService';
import { uploadPhotos } from '@/services/photos';
import { replaceRecord, resultOf, toStateInfo } from '../edit/measurementRecords';
import {
  dispatchMeasurementDetail,
  dispatchMeasurementRecords,
  editRecord,
  type MeasurementState,
  patchReview,
} from '../measurementSlices';

type GetState = () => MeasurementState;
type Records = MeasurementItemRecord[];

/** Whose draft an unsaved item belongs to: the bill's, or that of its review. */
export const draftOwnerOf = ({ type, inspectionId, rectificationId }: MeasurementItemRecord): Id =>
  type === 'review' ? `${inspectionId}/${rectificationId}` : (inspectionId ?? '');

/** Answers the records as they are known from then on. */
type Keep = (
  record: MeasurementItemRecord,
  records: Records,
) => (dispatch: Dispatch, getState: GetState) => Promise<Records>;

const keepInBill: Keep = (record, records) => async (dispatch, getState) => {
  const changed = replaceRecord(records, record);
  const isOk = resultOf(changed);
  // A bill that fails as before keeps who has to rectify it.
  const failsAsBefore = isOk === false && resultOf(records) === false;
  const stateInfo = failsAsBefore ? undefined : toStateInfo(record.inspectionId, isOk);
  await editSaveMeasurementInspection(storage.loadProject(), record.inspectionId ?? '', {
    records: [record],
    ...(stateInfo && { stateInfo }),
  });
  const { inspectionInfo } = getState().measurementBasicInfo;
  if (stateInfo) dispatch(dispatchMeasurementDetail({ ...inspectionInfo, ...stateInfo }));
  dispatch(updateData());
  return changed;
};

const toReviewed = ({
  isOk,
  itemId,
  itemName,
  files,
  designValues,
  measurementRecords,
  reviewId,
}: MeasurementItemRecord) => ({
  isOk,
  itemId,
  itemName,
  files,
  designValues,
  measurementRecords,
  isReviewRecord: reviewId,
});

/** The first item begins the review with all that has to be measured again. */
const keepInReview: Keep = (record, records) => async (dispatch, getState) => {
  const changed = replaceRecord(records, record);
  const { inspectionId, rectificationId, reviewId } = record;
  const baseInfo = { inspectionId, rectificationId };
  const review = getState().measurementReview;
  const project = storage.loadProject();
  const edit = (id: Id) =>
    editSaveMeasurementReview(
      project,
      id,
      { baseInfo, records: [toReviewed({ ...record, reviewId: id })] },
      review.repeatKey,
    );
  if (Number(reviewId)) {
    await edit(reviewId as Id);
    return changed;
  }
  dispatch(patchReview({ isBegun: true }));
  const { data } = await editSaveMeasurementReview(
    project,
    null,
    { baseInfo, records: changed },
    review.repeatKey,
  );
  const id = data?.id ?? 0;
  // An earlier try may have begun the review without this item; the server then only names it.
  if (review.isBegun && id) await edit(id);
  return changed.map(known => ({ ...known, reviewId: id }));
};

/** Saves what was measured of an item, and answers whether it is kept. */
const saveRecord =
  (record: MeasurementItemRecord) =>
  async (dispatch: Dispatch, getState: GetState): Promise<boolean> => {
    const { records } = getState().measurementRecord;
    const photos = (record.files ?? []) as PickedFile[];
    try {
      const files = await uploadPhotos(photos);
      const keep = record.type === 'review' ? keepInReview : keepInBill;
      dispatch(dispatchMeasurementRecords(await keep({ ...record, files }, records)(dispatch, getState)));
    } catch (error) {
      Toast.info(await describeFailure('保存测量数据失败', error));
      return false;
    }
    measurementDrafts.drop(draftOwnerOf(record), record.itemId);
    const saved = records.find(({ itemId }) => itemId === record.itemId)?.files;
    if (OfflineStateUtil.isOnLine()) await measurementDrafts.forgetPhotos(photos, saved);
    Toast.hide();
    return true;
  };

/** Saves an item and goes back. */
export const save =
  (navigation: Navigation, record: MeasurementItemRecord) =>
  (dispatch: Dispatch, getState: GetState): Promise<void> =>
    oneWrite(async () => {
      const isSaved = await saveRecord(record)(dispatch, getState);
      if (isSaved) leaveForm(navigation);
    });

/** Saves an item and goes on to the next one. */
export const next =
  (record: MeasurementItemRecord) =>
  (dispatch: Dispatch, getState: GetState): Promise<void> =>
    oneWrite(async () => {
      if (!(await saveRecord(record)(dispatch, getState))) return;
      dispatch(editRecord(getState().measurementRecord.editIndex + 1));
    });
