import type { BillListRow } from '@/core/billTypes';
import { findPageByKey } from '@/core/findPage';
import type { RouteParams } from '@/core/Navigation';
import { storage } from '@/core/storage';
import {
  CREATE_TYPE_RECTIFY,
  CREATE_TYPE_REVIEW,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_REPAIR_EDIT_SUBMIT,
  QC_STATE_REPAIR_NEW_SUBMIT,
  QC_STATE_REVIEW_EDIT_SAVE,
  QC_STATE_REVIEW_EDIT_SUBMIT,
  QC_STATE_REVIEW_NEW_SAVE,
  QC_STATE_REVIEW_NEW_SUBMIT,
} from '@/framework/constants';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import { MeasurementOfflineStore } from '@/offline/bills/MeasurementOfflineStore';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { SecurityOfflineStore } from '@/offline/bills/SecurityOfflineStore';
import { isLocalFormId } from '@/offline/inspectionForms/FormValue';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import type { SyncTaskRecord } from '@/offline/SyncRecordTable';
import { rereadInspectionForm } from '@/services/inspectionFormService';
import { isBillGone, isBillTaken } from '@/services/replay/describeRefusal';
import {
  isCc,
  isCreateRectify,
  isCreateReview,
  isMe,
  isMeasurementCreateRectify,
  isMeasurementCreateReview,
  isRectificationAssignment,
  isSafetyCreateRectify,
  isSafetyCreateReview,
} from '@/services/rights';

/** Where a bill that could not be sent is corrected. */
interface BillPages {
  openStore(): BillOfflineStore;
  createPage: string;
  detailPage: string;
  stepPage: string;
  mayRectify(): boolean;
  mayReview(): boolean;
}

const PAGES: Record<string, BillPages | undefined> = {
  quality: {
    openStore: () => new QualityOfflineStore(),
    createPage: 'NewPage',
    detailPage: 'QualityDetailPage',
    stepPage: 'NewReviewPage',
    mayRectify: isCreateRectify,
    mayReview: isCreateReview,
  },
  Security: {
    openStore: () => new SecurityOfflineStore(),
    createPage: 'SafetyCreatePage',
    detailPage: 'SafetyDetailPage',
    stepPage: 'SafetyNewReviewPage',
    mayRectify: isSafetyCreateRectify,
    mayReview: isSafetyCreateReview,
  },
  measurement: {
    openStore: () => new MeasurementOfflineStore(),
    createPage: 'MeasurementEditPage',
    detailPage: 'MeasurementDetailPage',
    stepPage: 'MeasurementRectificationCreatePage',
    mayRectify: isMeasurementCreateRectify,
    mayReview: isMeasurementCreateReview,
  },
};

const WRITTEN = [QC_STATE_Q_NEW_SAVE, QC_STATE_Q_EDIT_SAVE, QC_STATE_Q_NEW_SUBMIT, QC_STATE_Q_EDIT_SUBMIT];
const RECTIFIED = [QC_STATE_REPAIR_NEW_SUBMIT, QC_STATE_REPAIR_EDIT_SUBMIT];
const REVIEWED = [
  QC_STATE_REVIEW_NEW_SAVE,
  QC_STATE_REVIEW_EDIT_SAVE,
  QC_STATE_REVIEW_NEW_SUBMIT,
  QC_STATE_REVIEW_EDIT_SUBMIT,
];

/** The form in which the change was made, or the bill itself where there is nothing to correct. */
const findPage = (pages: BillPages, record: SyncTaskRecord, bill: BillListRow): [string, RouteParams] => {
  const { qcState = '', id, inspectionType } = bill;
  const step = (createType: number): [string, RouteParams] => [
    pages.stepPage,
    { qualityCheckListId: id, createType, inspectionType, fromFail: true },
  ];
  const isRectifier = isMe(bill.responsibleUserId) || isRectificationAssignment(bill);
  if (!isBillTaken(record)) {
    if (WRITTEN.includes(qcState)) return [pages.createPage, { item: { value: bill } }];
    if (RECTIFIED.includes(qcState) && pages.mayRectify() && isRectifier) return step(CREATE_TYPE_RECTIFY);
    if (REVIEWED.includes(qcState) && pages.mayReview() && (isMe(bill.creatorId) || isCc(bill)))
      return step(CREATE_TYPE_REVIEW);
  }
  return [pages.detailPage, { item: { value: bill } }];
};

export const hasDetail = ({ type, showDetail }: SyncTaskRecord): boolean =>
  !!showDetail && !!findPageByKey(PAGES[type]?.detailPage);

/** Opens what this device has of the bill. Once the user has sent it from there, it waits no longer. */
export const openFailedBill = async (record: SyncTaskRecord): Promise<void> => {
  const pages = PAGES[record.type];
  const bill = await pages?.openStore().getListItemById(record.id);
  if (!pages || !bill) return;
  storage.setFailItem(record);
  storage.setFailState(true);
  storage.pushNext(null, ...findPage(pages, record, bill));
};

/** Gives up the change: a bill made here goes, any other is again as it was downloaded. */
export const giveUp = async (record: SyncTaskRecord): Promise<void> => {
  const { id, type } = record;
  const store = PAGES[type]?.openStore();
  if (store) return store.kind.isLocalId(id) || isBillGone(record) ? store.delete(id) : store.restore(id);
  await new InspectionFormOfflineStore().delete(id);
  if (!isLocalFormId(id)) rereadInspectionForm(storage.loadProject(), id).catch(() => undefined);
};
