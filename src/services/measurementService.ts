import * as api from '@/api/measurement';
import type { BillWrites, Id, InspectionDetail, ReviewBody, WrittenBill } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import type { MeasurementBody, MeasurementReviewBody } from '@/core/measurementTypes';
import { storage } from '@/core/storage';
import {
  QC_STATE_DELAYED,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
  TYPE_CODE_QUALITY_INSPECTION,
} from '@/framework/constants';
import { BasicDataCache } from '@/offline/BasicDataCache';
import type { DownloadedBill } from '@/offline/bills/BillKeeper';
import { MEASUREMENT_BILLS } from '@/offline/bills/BillKind';
import { MeasurementOfflineStore } from '@/offline/bills/MeasurementOfflineStore';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { type BillService, type BillSource, billService } from './bills/billService';
import { followOnlineWrite } from './bills/followOnlineWrite';
import { onlineOnly } from './onlineOnly';

type Written = Promise<Answer<WrittenBill>>;

const isOnline = () => OfflineStateUtil.isOnLine();
const openStore = () => new MeasurementOfflineStore();

/** What the next step of a bill needs offline: the steps that were begun and kept for later. */
export const readStaged = async ({ inspectionInfo }: InspectionDetail): Promise<Partial<DownloadedBill>> => {
  const { id = 0, projectId = storage.loadProject(), qcState = '' } = inspectionInfo ?? {};
  if ([QC_STATE_UNRECTIFIED, QC_STATE_DELAYED].includes(qcState))
    return { repairInfo: await api.measurementCalls.getRepairInfo(projectId, id) };
  if (qcState === QC_STATE_UNREVIEWED)
    return { reviewInfo: await api.measurementCalls.getReviewInfo(projectId, id) };
  return {};
};

export const measurementSource: BillSource = { calls: api.measurementCalls, openStore, readStaged };
const bills = billService(measurementSource);

/** A bill made offline can have been sent while its pages were open. */
const currentIdOf = async (id: Id): Promise<Id> =>
  MEASUREMENT_BILLS.isLocalId(id) ? ((await openStore().findServerId(id)) ?? id) : id;

/** In either mode a bill that only this device knows is changed here, and sent later. */
const writesFor = (id: Id): BillWrites => (MEASUREMENT_BILLS.isLocalId(id) ? openStore() : bills);

export const measurementBills: BillService = {
  ...bills,
  getDetail: async (projectId, id) => bills.getDetail(projectId, await currentIdOf(id)),
  editSaveInspection: async (projectId, id, type, bill) => {
    const known = await currentIdOf(id);
    return writesFor(known).editSaveInspection(projectId, known, type, bill);
  },
  editSubmitInspection: async (projectId, id, type, bill) => {
    const known = await currentIdOf(id);
    return writesFor(known).editSubmitInspection(projectId, known, type, bill);
  },
  createDeleteInspection: async (projectId, type, id) =>
    bills.createDeleteInspection(projectId, type, await currentIdOf(id)),
};

export const {
  getDetail: getMeasurementInventoryDetail,
  search: searchMeasurementInventoryFuzzyMatchResults,
  createSubmitRepair: createSubmitMeasurementRectification,
  getRepairInfo: getMeasurementRectificationInfo,
  createSubmitReview: createSubmitMeasurementReview,
  getReviewInfo: getMeasurementReviewInfo,
  rectificationAssignment: measurementRectificationAssignment,
} = measurementBills;

const TYPE = TYPE_CODE_QUALITY_INSPECTION;

export const createSaveMeasurementInspection = (projectId: Id, bill: MeasurementBody, repeatKey: string) =>
  measurementBills.createSaveInspection(projectId, TYPE, bill, repeatKey);
export const editSaveMeasurementInspection = (projectId: Id, id: Id, bill: MeasurementBody) =>
  measurementBills.editSaveInspection(projectId, id, TYPE, bill);
export const editSubmitMeasurementInspection = (projectId: Id, id: Id, bill: MeasurementBody) =>
  measurementBills.editSubmitInspection(projectId, id, TYPE, bill);
export const createDeleteMeasurementInspection = (projectId: Id, id: Id) =>
  measurementBills.createDeleteInspection(projectId, TYPE, id);

/** Accepts a bill by hand. */
export const qualifiedMeasurementInspection = async (projectId: Id, id: Id): Promise<Answer> => {
  if (!isOnline()) return openStore().qualifiedMeasurementInspection(projectId, id);
  const answer = await api.qualifiedMeasurementInspection(projectId, id);
  await followOnlineWrite(measurementSource, { projectId, id });
  return answer;
};

/** Forms name their bill in one part of the review or another. */
const toReview = (body: MeasurementReviewBody): ReviewBody =>
  ({
    ...body,
    inspectionId: body.inspectionId ?? body.baseInfo?.inspectionId ?? body.stateInfo?.inspectionId,
  }) as ReviewBody;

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
  const review = toReview(body);
  const target = isOnline() ? api.measurementCalls : openStore();
  const answer = await (reviewId && Number(reviewId) !== 0
    ? target.editSaveReview(projectId, reviewId, review)
    : target.createSaveReview(projectId, review, repeatKey));
  if (isOnline()) await followOnlineWrite(measurementSource, { projectId, id: review.inspectionId });
  return answer;
};

export const editSubmitMeasurementReview = (
  projectId: Id,
  reviewId: Id | null | undefined,
  body: MeasurementReviewBody,
  repeatKey: string,
): Written =>
  reviewId && Number(reviewId) !== 0
    ? bills.editSubmitReview(projectId, reviewId, toReview(body))
    : bills.createSubmitReview(projectId, toReview(body), repeatKey);

export const getMeasurementInventorySummary = onlineOnly(api.getMeasurementInventorySummary);
export const searchMeasurementItems = onlineOnly(api.searchMeasurementItems);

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
export const getMeasurementItem = (itemId: Id) =>
  isOnline() ? api.getMeasurementItem(itemId) : new BasicDataCache().getMeasurementItem(itemId);
export const getElementTypeList = (projectId: Id) =>
  isOnline() ? api.getElementTypeList() : new BasicDataCache().getElementTypeList(projectId);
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
