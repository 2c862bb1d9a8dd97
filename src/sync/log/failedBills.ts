import { type BillKind, findKind } from '@/bills/kinds';
import { findNextStep } from '@/bills/nextStep';
import type { BillListRow } from '@/core/billTypes';
import { isLocalId } from '@/core/isLocalId';
import { storage } from '@/core/storage';
import {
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
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
} from '@/framework/constants';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import type { SyncTaskRecord } from '@/offline/SyncRecordTable';
import { rereadInspectionForm } from '@/services/inspectionFormService';
import { isBillGone, isBillTaken } from '@/services/replay/describeRefusal';

const WRITTEN = [QC_STATE_Q_NEW_SAVE, QC_STATE_Q_EDIT_SAVE, QC_STATE_Q_NEW_SUBMIT, QC_STATE_Q_EDIT_SUBMIT];

/** In which state a bill was before its step, which the server does not have. */
const STATES_BEFORE: Record<string, string | undefined> = {
  [QC_STATE_REPAIR_NEW_SUBMIT]: QC_STATE_UNRECTIFIED,
  [QC_STATE_REPAIR_EDIT_SUBMIT]: QC_STATE_UNRECTIFIED,
  [QC_STATE_REVIEW_NEW_SAVE]: QC_STATE_UNREVIEWED,
  [QC_STATE_REVIEW_EDIT_SAVE]: QC_STATE_UNREVIEWED,
  [QC_STATE_REVIEW_NEW_SUBMIT]: QC_STATE_UNREVIEWED,
  [QC_STATE_REVIEW_EDIT_SUBMIT]: QC_STATE_UNREVIEWED,
};

const kindOf = ({ type }: SyncTaskRecord) => findKind(({ source }) => source.syncType === type);

/** Opens the form in which the change was made, or the bill itself where there is nothing to correct. */
const openPage = (kind: BillKind, record: SyncTaskRecord, bill: BillListRow): void => {
  const { id, inspectionType = '', qcState = '' } = bill;
  const item = { value: bill };
  if (isBillTaken(record)) return storage.pushNext(null, kind.detailPage, { item });
  const step = findNextStep(kind, { ...bill, qcState: STATES_BEFORE[qcState] });
  if (step !== undefined) return kind.openUnsentStep(null, id, step, inspectionType);
  storage.pushNext(null, WRITTEN.includes(qcState) ? kind.editPage : kind.detailPage, { item });
};

/** Nothing else shows the words and photos of a refused rectification, so it can be opened as long as it can be sent. */
const isRepair = (record: SyncTaskRecord) =>
  record.qcState === QC_STATE_REPAIR_NEW_SUBMIT && record.showSubmit && !isBillGone(record);

export const hasDetail = (record: SyncTaskRecord): boolean =>
  !!kindOf(record) && !!(record.showDetail || isRepair(record));

/** Opens what this device has of the bill. Once the user has sent it from there, it waits no longer. */
export const openFailedBill = async (record: SyncTaskRecord): Promise<void> => {
  const kind = kindOf(record);
  const bill = await kind?.source.openStore().getListItemById(record.id);
  if (!kind || !bill) return;
  storage.setFailItem(record);
  storage.setFailState(true);
  openPage(kind, record, bill);
};

/**
 * Gives up the change: a bill made here goes, any other is again as it was downloaded. What was written since the
 * user has seen the record stays.
 */
export const giveUp = async (record: SyncTaskRecord): Promise<void> => {
  const { id } = record;
  const store = kindOf(record)?.source.openStore();
  if (store)
    return isLocalId(id) || isBillGone(record) ? store.delete(id, record) : store.restore(id, record);
  await new InspectionFormOfflineStore().giveUp(id);
  if (!isLocalId(id)) rereadInspectionForm(storage.loadProject(), id).catch(() => undefined);
};
