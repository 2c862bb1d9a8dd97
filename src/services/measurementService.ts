/*
 * Leads reads and writes of measurements to the server or to this device, depending on the mode at
 * the time of the call. The functions common to bills come from `billService`, are extended by the
 * keeping of standards and go out under measurement names. Writes with a way of their own take
 * their source from `beginWrite` and hand `writeBill` one function for the server and one for the
 * device. Before a form reads the newest state, work that still waits here is sent, so that the
 * answer includes it. Lookup data comes from the API or from `BasicDataCache`.
 */
import * as api from '@/api/measurement';
import type { Id, InspectionDetail, ReviewBody, WrittenBill } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import type {
  MeasurementBody,
  MeasurementInfo,
  MeasurementProgressInfo,
  MeasurementReviewBody,
} from '@/core/measurementTypes';
import { knowsRepeatKeys } from '@/core/serverFacts';
import {
  QC_STATE_MEASUREMENT_QUALIFIED,
  QC_STATE_REVIEW_EDIT_SAVE,
  QC_STATE_REVIEW_NEW_SAVE,
  TYPE_CODE_QUALITY_INSPECTION,
} from '@/framework/constants';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { basicDataKeys as keys } from '@/offline/basicDataKeys';
import type { MeasurementOfflineStore } from '@/offline/bills/MeasurementOfflineStore';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import type { BillSource } from './bills/BillSource';
import { type BillService, beginWrite, billService } from './bills/billService';
import { look } from './bills/findSent';
import { readOnline } from './bills/followOnlineWrite';
import { keepOpen, sendStepOnline } from './bills/openCreates';
import { billSources } from './bills/sources';
import { isBeingCorrected, sendWaiting, writeBill } from './bills/writeBill';
import { onlineOnly } from './onlineOnly';
import { withoutUnmeasured } from './replay/sendChange';

type Written = Promise<Answer<WrittenBill>>;

/**
 * Asked anew at each use, since the mode can change while the app runs.
 */
const isOnline = () => OfflineStateUtil.isOnLine();

/**
 * Kept apart from the exported object, so that its `keepCopy` can call this one without calling
 * itself.
 */
const bills = billService(billSources.measurement);

/** What an item is judged by stays on this device, for the time when the signal has gone. */
export const getMeasurementItem = async (itemId: Id): ReturnType<BasicDataCache['getMeasurementItem']> => {
  const cache = new BasicDataCache();
  if (!isOnline()) return cache.getMeasurementItem(itemId);
  const answer = await api.getMeasurementItem(itemId);
  // Not awaited, and a failure is swallowed: the caller has the answer already and must not lose
  // it because the copy could not be written. On the web no copy is made.
  if (platform.os !== 'web') cache.updateJson(keys.measurementItem(itemId), answer).catch(() => undefined);
  return answer;
};

/**
 * Fetches one item at a time and skips those in the cache. The result is not used, because
 * `getMeasurementItem` stores it by itself. A failed request ends the loop, and the items after it
 * have to wait for the next opening. A bill without info or items does nothing.
 */
const keepStandards = async ({ inspectionInfo }: InspectionDetail): Promise<void> => {
  const cache = new BasicDataCache();
  for (const { itemId } of (inspectionInfo as MeasurementInfo | null)?.items ?? [])
    if (!(await cache.getMeasurementItem(itemId))) await getMeasurementItem(itemId);
};

/**
 * The order counts: `keepCopy` has to follow the spread, or the common one would replace it.
 */
export const measurementBills: BillService = {
  ...bills,
  keepCopy: detail => {
    bills.keepCopy(detail);
    // Runs in the background, so opening a bill waits for no standard and does not fail for one.
    // The mode is checked first because offline there is nothing to fetch.
    if (isOnline() && platform.os !== 'web') keepStandards(detail).catch(() => undefined);
  },
};

/**
 * These are called without their object, so none of them may rely on `this`.
 */
export const {
  getDetail: getMeasurementInventoryDetail,
  search: searchMeasurementInventoryFuzzyMatchResults,
  createSubmitRepair: createSubmitMeasurementRectification,
  getRepairInfo: getMeasurementRectificationInfo,
  createSubmitReview: createSubmitMeasurementReview,
  getReviewInfo: getMeasurementReviewInfo,
  rectificationAssignment: measurementRectificationAssignment,
} = measurementBills;

/**
 * Sends what waits here for this bill. Offline and on the web it sends nothing, and the callers go
 * straight on to reading.
 */
const sendMeasured = async (projectId: Id, id: Id): Promise<void> => {
  const source = beginWrite(billSources.measurement, projectId);
  if (isOnline() && platform.os !== 'web') await sendWaiting(source, projectId, id);
};

/** The bill with all that was measured of it by now, here and elsewhere. Offline it is what this device knows. */
export const readNewest = async (projectId: Id, id: Id): Promise<MeasurementInfo | null> => {
  // Sending comes before reading; the other way round the server's answer would lack the values
  // still waiting here. If sending throws, nothing is read and the caller gets the error.
  await sendMeasured(projectId, id);
  return (await getMeasurementInventoryDetail(projectId, id))?.inspectionInfo ?? null;
};

/** The same of a review that is not finished; null when there is none, or it is corrected here after a refusal. */
export const readNewestReview = async (
  projectId: Id,
  billId: Id,
): Promise<Partial<MeasurementProgressInfo> | null> => {
  // Asked before anything is sent: a bill under correction is left as it is, and its review is
  // neither sent nor read.
  if (isBeingCorrected({ id: billId, type: billSources.measurement.syncType })) return null;
  await sendMeasured(projectId, billId);
  return (await getMeasurementReviewInfo(projectId, billId))?.data ?? null;
};

const TYPE = TYPE_CODE_QUALITY_INSPECTION;

/**
 * These four add nothing but the type. Its place differs: behind the project when creating or
 * deleting, behind the bill's id when changing, and swapped arguments can go unnoticed by the
 * types.
 */
export const createSaveMeasurementInspection = (projectId: Id, bill: MeasurementBody, repeatKey: string) =>
  measurementBills.createSaveInspection(projectId, TYPE, bill, repeatKey);
export const editSaveMeasurementInspection = (projectId: Id, id: Id, bill: MeasurementBody) =>
  measurementBills.editSaveInspection(projectId, id, TYPE, bill);
export const editSubmitMeasurementInspection = (projectId: Id, id: Id, bill: MeasurementBody) =>
  measurementBills.editSubmitInspection(projectId, id, TYPE, bill);
export const createDeleteMeasurementInspection = (projectId: Id, id: Id) =>
  measurementBills.createDeleteInspection(projectId, TYPE, id);

/** Accepts a bill by hand. */
export const qualifiedMeasurementInspection = (projectId: Id, id: Id): Promise<Answer> =>
  writeBill<Answer>(beginWrite(billSources.measurement, projectId), {
    bill: { projectId, id },
    qcState: QC_STATE_MEASUREMENT_QUALIFIED,
    onServer: () => api.qualifiedMeasurementInspection(projectId, id),
    // `writeBill` hands over the store in its general type. The cast gives access to the method
    // for accepting, and holds because the source is the one for measurements.
    onDevice: store => (store as MeasurementOfflineStore).qualifiedMeasurementInspection(projectId, id),
  });

/** Forms name their bill in one part of the review or another. */
const toReview = (body: MeasurementReviewBody): ReviewBody =>
  ({
    ...body,
    inspectionId: body.inspectionId ?? body.baseInfo?.inspectionId ?? body.stateInfo?.inspectionId,
  }) as ReviewBody;

/**
 * The server may have begun the review with work from this device, and the page not know that. Once the bill was read
 * anew only the server can tell, which knows by itself that it is the same one if it knows repeat keys.
 */
const findBegunReview = async (source: BillSource, projectId: Id, billId: Id): Promise<Id | undefined> => {
  // In the browser no search is made, and the review is begun with its repeat key.
  if (platform.os === 'web') return undefined;
  const store = source.openStore() as MeasurementOfflineStore;
  // The device is asked first, and only if its store is open. An id found there saves the request
  // below.
  const known = (await store.isOpen()) ? await store.findBegunReview(billId) : undefined;
  // A server that knows repeat keys needs no search, so undefined is a good answer here: the
  // creation then goes out with its key.
  if (known || knowsRepeatKeys()) return known;
  return (await look(() => source.calls.getReviewInfo(projectId, billId)))?.data?.id;
};

/**
 * Keeps the points of a review that were measured so far. Without a `reviewId` the review is begun; the answer
 * has its id, or 0 as long as only this device knows it.
 */
export const editSaveMeasurementReview = async (
  projectId: Id,
  reviewId: Id | null | undefined,
  body: MeasurementReviewBody,
  repeatKey: string,
): Written => {
  const source = beginWrite(billSources.measurement, projectId);
  const { calls } = source;
  // Brings the bill's id to the top level, where `writeBill` and the steps below take it from.
  const review = toReview(body);
  const { inspectionId: billId } = review;
  // Null, undefined, 0 and '0' all mean that the review is not begun. The text '0' counts as true,
  // hence the second test: '0' gives false, 9001 gives true.
  const isBegun = !!reviewId && Number(reviewId) !== 0;
  const qcState = isBegun ? QC_STATE_REVIEW_EDIT_SAVE : QC_STATE_REVIEW_NEW_SAVE;
  // Used for a known review and also handed to `sendStepOnline`, which gets it beside the
  // creation.
  const change = (id: Id) => calls.editSaveReview(projectId, id, review);
  return writeBill(source, {
    bill: { projectId, id: billId },
    qcState,
    onServer: async () => {
      if (isBegun) return change(reviewId);
      // The page's id may be behind the server, so a begun review is looked for before a new one
      // is made.
      const known = await findBegunReview(source, projectId, billId);
      if (known) {
        // The review found may hold values that this page has not seen. The bill is therefore read
        // first, and the change is fitted to that state before it goes out.
        const detail = await readOnline(calls, { projectId, id: billId });
        return calls.editSaveReview(projectId, known, withoutUnmeasured(review, detail));
      }
      const step = { projectId, billId, qcState, body: review, repeatKey };
      // The creation carries the same repeat key as the step, so that both stand for one and the
      // same attempt.
      return sendStepOnline(source, step, () => calls.createSaveReview(projectId, review, repeatKey), change);
    },
    onDevice: device => {
      const store = device as MeasurementOfflineStore;
      // With a real id the review is changed. Otherwise it is created under the repeat key, again
      // on each save as long as the page has no other id than 0.
      return isBegun
        ? store.editSaveReview(projectId, reviewId, review)
        : keepOpen(store, repeatKey, () => store.createSaveReview(projectId, review, repeatKey));
    },
  });
};

/**
 * Follows the same rule for ids as saving does: without one, or with 0 or '0', the review is
 * created. The repeat key matters for that case alone; a change does not pass it on.
 */
export const editSubmitMeasurementReview = (
  projectId: Id,
  reviewId: Id | null | undefined,
  body: MeasurementReviewBody,
  repeatKey: string,
): Written =>
  reviewId && Number(reviewId) !== 0
    ? measurementBills.editSubmitReview(projectId, reviewId, toReview(body))
    : measurementBills.createSubmitReview(projectId, toReview(body), repeatKey);

/**
 * These two have no way for the device, unlike the lookups below.
 */
export const getMeasurementInventorySummary = onlineOnly(api.getMeasurementInventorySummary);
export const searchMeasurementItems = onlineOnly(api.searchMeasurementItems);

/**
 * The project is needed for the cache alone; the server is asked without it.
 */
export const getMeasurementDictDeptTypes = (projectId: Id) =>
  isOnline()
    ? api.getMeasurementDictDeptTypes()
    : new BasicDataCache().getMeasurementDictDeptTypes(projectId);
export const getMeasurementDictCurrentDeptType = (projectId: Id) =>
  isOnline()
    ? api.getMeasurementDictCurrentDeptType(projectId)
    : new BasicDataCache().getMeasurementDictCurrentDeptType(projectId);
export const getMeasurementItems = () =>
  isOnline() ? api.getMeasurementItems() : new BasicDataCache().getMeasurementItems();
/**
 * Here too just the cache is asked by project.
 */
export const getElementTypeList = (projectId: Id) =>
  isOnline() ? api.getElementTypeList() : new BasicDataCache().getElementTypeList(projectId);
/**
 * Neither side is given a project.
 */
export const getPartials = () => (isOnline() ? api.getPartials() : new BasicDataCache().getPartials());
export const getMeasurementInventoryDrawingPositions = (projectId: Id, drawingFileId: Id) =>
  isOnline()
    ? api.getMeasurementInventoryDrawingPositions(projectId, drawingFileId)
    : new BasicDataCache().getMeasurementInventoryDrawingPositions(projectId, drawingFileId);
export const getElementIdsByModelId = (projectId: Id, modelFileId: Id, partialId: Id) =>
  isOnline()
    ? api.getElementIdsByModelId(projectId, modelFileId, partialId)
    : new BasicDataCache().getElementIdsByModelId(projectId, modelFileId, partialId);
export const getListByElementIds = (projectId: Id, modelFileId: Id, partialId: Id, elementIds: Id[]) =>
  isOnline()
    ? api.getListByElementIds(projectId, modelFileId, partialId, elementIds)
    : new BasicDataCache().getListByElementIds(projectId, modelFileId, partialId, elementIds);
