import type { Dispatch } from 'redux';
import type { PickedFile } from '@/api/attachment';
import type { Id } from '@/core/billTypes';
import { isRefusal } from '@/core/http';
import { isSameId } from '@/core/isSameId';
import type { MeasurementItemRecord } from '@/core/measurementTypes';
import type { Navigation } from '@/core/Navigation';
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
  editRecord,
  findWork,
  type MeasurementState,
  patchWork,
  type ReviewState,
  type Work,
} from '../measurementSlices';
import { writeWork } from '../work/writeWork';

type GetState = () => MeasurementState;

/** Whose draft an unsaved item belongs to: the bill's, or that of its review. */
export const draftOwnerOf = ({ type, inspectionId, rectificationId }: MeasurementItemRecord): Id =>
  type === 'review' ? `${inspectionId}/${rectificationId}` : (inspectionId ?? '');

export const isUnsaved = (record: MeasurementItemRecord): boolean =>
  !!measurementDrafts.read(draftOwnerOf(record), record.itemId);

/** Writes one item of a work. */
type Keep = (
  key: string,
  record: MeasurementItemRecord,
) => (dispatch: Dispatch, getState: GetState) => Promise<void>;

/** An item that is kept is no draft any more. The work may have been loaded anew meanwhile. */
const takeRecord =
  (key: string, record: MeasurementItemRecord, more?: (work: Work) => Partial<Work>) =>
  (dispatch: Dispatch, getState: GetState): void => {
    const work = findWork(getState(), key) as Work;
    measurementDrafts.drop(draftOwnerOf(record), record.itemId);
    dispatch(patchWork(key, { records: replaceRecord(work.records, record), ...more?.(work) }));
  };

const keepInBill: Keep = (key, record) => async (dispatch, getState) => {
  const { records, info: before } = findWork(getState(), key) as Work;
  const isOk = resultOf(replaceRecord(records, record));
  const failsAsBefore = isOk === false && resultOf(records) === false;
  // Until a bill has passed it keeps who has to rectify it: the office may have set that before the measuring.
  const stateInfo = failsAsBefore
    ? undefined
    : toStateInfo(record.inspectionId, isOk, isOk ? null : before, !isOk && !!before.needRectification);
  await writeWork(key, ({ projectId }, state) =>
    editSaveMeasurementInspection(projectId, record.inspectionId ?? '', {
      records: [record],
      ...(stateInfo && { stateInfo }),
      ...state,
    }),
  )(dispatch, getState);
  takeRecord(key, record, ({ info }) => ({ info: { ...info, ...stateInfo } }))(dispatch, getState);
};

/** The first item begins the review with all that has to be measured again. */
const keepInReview: Keep = (key, record) => async (dispatch, getState) => {
  const { inspectionId, rectificationId, reviewId } = record;
  const baseInfo = { inspectionId, rectificationId };
  const { records, review } = findWork(getState(), key) as Work & { review: ReviewState };
  const { repeatKey, isBegun } = review;
  const edit = (id: Id) =>
    writeWork(key, ({ projectId }, state) =>
      editSaveMeasurementReview(
        projectId,
        id,
        { baseInfo, records: [{ ...record, isReviewRecord: id }], ...state },
        repeatKey,
      ),
    )(dispatch, getState);
  if (Number(reviewId)) {
    await edit(reviewId as Id);
    return takeRecord(key, record)(dispatch, getState);
  }
  dispatch(patchWork(key, { review: { ...review, isBegun: true } }));
  const { id = 0 } = await writeWork(key, ({ projectId }, state) =>
    editSaveMeasurementReview(
      projectId,
      null,
      { baseInfo, records: replaceRecord(records, record), ...state },
      repeatKey,
    ),
  )(dispatch, getState);
  // An earlier try may have begun the review without this item; the server then only names it.
  if (isBegun && id) await edit(id);
  const begin = (known: MeasurementItemRecord) => ({ ...known, reviewId: id });
  takeRecord(key, record, work => ({ records: replaceRecord(work.records, record).map(begin) }))(
    dispatch,
    getState,
  );
};

const markUnsure =
  (key: string, { itemId }: MeasurementItemRecord) =>
  (dispatch: Dispatch, getState: GetState): void => {
    const { records = [] } = findWork(getState(), key) ?? {};
    const mark = (known: MeasurementItemRecord) =>
      isSameId(known.itemId, itemId) ? { ...known, isUnsure: true } : known;
    dispatch(patchWork(key, { records: records.map(mark) }));
  };

/** Saves what was measured of an item, and answers whether it is kept. */
const saveRecord =
  (key: string, record: MeasurementItemRecord) =>
  async (dispatch: Dispatch, getState: GetState): Promise<boolean> => {
    const saved = findWork(getState(), key)?.records.find(({ itemId }) => itemId === record.itemId)?.files;
    const photos = (record.files ?? []) as PickedFile[];
    try {
      const files = await uploadPhotos(photos);
      const keep = record.type === 'review' ? keepInReview : keepInBill;
      await keep(key, { ...record, files, isUnsure: undefined })(dispatch, getState);
    } catch (error) {
      // Somebody else may have moved the bill on.
      if (isRefusal(error)) dispatch(updateData());
      else markUnsure(key, record)(dispatch, getState);
      Toast.info(await describeFailure('保存测量数据失败', error));
      return false;
    }
    const isOnline = OfflineStateUtil.isOnLine();
    if (isOnline) await measurementDrafts.forgetPhotos(photos, saved);
    // Of a review that was only begun the server's lists show nothing.
    if (record.type !== 'review' || !isOnline) dispatch(updateData());
    Toast.hide();
    return true;
  };

/** Saves an item and goes back. */
export const save =
  (navigation: Navigation, key: string, record: MeasurementItemRecord) =>
  (dispatch: Dispatch, getState: GetState): Promise<void> =>
    oneWrite(async () => {
      const isSaved = await saveRecord(key, record)(dispatch, getState);
      if (isSaved) leaveForm(navigation);
    });

/** Saves an item and goes on to the next one. */
export const next =
  (key: string, record: MeasurementItemRecord) =>
  (dispatch: Dispatch, getState: GetState): Promise<void> =>
    oneWrite(async () => {
      if (!(await saveRecord(key, record)(dispatch, getState))) return;
      const { editIndex = 0 } = findWork(getState(), key) ?? {};
      dispatch(editRecord(key, editIndex + 1));
    });
