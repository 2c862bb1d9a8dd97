import type { BillListRow } from '@/core/billTypes';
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
import { BimFileEntry } from '@/services/BimFileEntry';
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
  /** Its rectification or review, with what this device has of it. */
  openStep(bill: BillListRow, createType: number): void;
  mayRectify(): boolean;
  mayReview(): boolean;
}

const PAGES: Record<string, BillPages | undefined> = {
  quality: {
    openStore: () => new QualityOfflineStore(),
    createPage: 'NewPage',
    detailPage: 'QualityDetailPage',
    openStep: ({ id }, createType) => BimFileEntry.toNewReviewPage(null, id, createType),
    mayRectify: isCreateRectify,
    mayReview: isCreateReview,
  },
  Security: {
    openStore: () => new SecurityOfflineStore(),
    createPage: 'SafetyCreatePage',
    detailPage: 'SafetyDetailPage',
    openStep: ({ id, inspectionType = '' }, createType) =>
      BimFileEntry.toNewSafetyReviewPage(null, id, createType, inspectionType),
    mayRectify: isSafetyCreateRectify,
    mayReview: isSafetyCreateReview,
  },
  measurement: {
    openStore: () => new MeasurementOfflineStore(),
    createPage: 'MeasurementEditPage',
    detailPage: 'MeasurementDetailPage',
    openStep: ({ id }, createType) =>
      createType === CREATE_TYPE_REVIEW
        ? storage.pushNext(null, 'MeasurementReviewCreatePage', { item: { value: { id } } })
        : storage.pushNext(null, 'MeasurementRectificationCreatePage', {
            qualityCheckListId: id,
            createType,
            fromFail: true,
          }),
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

/** Opens the form in which the change was made, or the bill itself where there is nothing to correct. */
const openPage = (pages: BillPages, record: SyncTaskRecord, bill: BillListRow): void => {
  const { qcState = '', creatorId, responsibleUserId } = bill;
  const isIn = (states: string[]) => !isBillTaken(record) && states.includes(qcState);
  const isRectifier = isMe(responsibleUserId) || isRectificationAssignment(bill);
  if (isIn(RECTIFIED) && pages.mayRectify() && isRectifier) return pages.openStep(bill, CREATE_TYPE_RECTIFY);
  if (isIn(REVIEWED) && pages.mayReview() && (isMe(creatorId) || isCc(bill)))
    return pages.openStep(bill, CREATE_TYPE_REVIEW);
  storage.pushNext(null, isIn(WRITTEN) ? pages.createPage : pages.detailPage, { item: { value: bill } });
};

export const hasDetail = ({ type, showDetail }: SyncTaskRecord): boolean => !!showDetail && !!PAGES[type];

/** Opens what this device has of the bill. Once the user has sent it from there, it waits no longer. */
export const openFailedBill = async (record: SyncTaskRecord): Promise<void> => {
  const pages = PAGES[record.type];
  const bill = await pages?.openStore().getListItemById(record.id);
  if (!pages || !bill) return;
  storage.setFailItem(record);
  storage.setFailState(true);
  openPage(pages, record, bill);
};

/** Gives up the change: a bill made here goes, any other is again as it was downloaded. */
export const giveUp = async (record: SyncTaskRecord): Promise<void> => {
  const { id, type } = record;
  const store = PAGES[type]?.openStore();
  if (store) return store.kind.isLocalId(id) || isBillGone(record) ? store.delete(id) : store.restore(id);
  await new InspectionFormOfflineStore().delete(id);
  if (!isLocalFormId(id)) rereadInspectionForm(storage.loadProject(), id).catch(() => undefined);
};
