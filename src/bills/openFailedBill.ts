import type { BillListRow } from '@/core/billTypes';
import { storage } from '@/core/storage';
import {
  PENDING,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_REPAIR_NEW_SUBMIT,
} from '@/framework/constants';
import { stateBefore } from '@/offline/bills/billChanges';
import type { SyncTaskRecord } from '@/offline/SyncRecordTable';
import { isBillGone, isBillTaken } from '@/services/replay/describeRefusal';
import { type BillKind, findKind } from './kinds';
import { findNextStep } from './nextStep';

const WRITTEN = [QC_STATE_Q_NEW_SAVE, QC_STATE_Q_EDIT_SAVE, QC_STATE_Q_NEW_SUBMIT, QC_STATE_Q_EDIT_SUBMIT];

/** Nothing for an inspection form. */
export const kindOf = ({ type }: SyncTaskRecord): BillKind | undefined =>
  findKind(({ source }) => source.syncType === type);

/** Opens the form in which the change was made, or the bill itself where there is nothing to correct. */
const openPage = (kind: BillKind, bill: BillListRow): void => {
  const { id, inspectionType = '', qcState = '' } = bill;
  const step = findNextStep(kind, { ...bill, qcState: stateBefore(qcState) });
  if (step !== undefined) return kind.openUnsentStep(null, id, step, inspectionType);
  const item = { value: bill };
  storage.pushNext(null, WRITTEN.includes(qcState) ? kind.editPage : kind.detailPage, { item });
};

/** Nothing else shows the words and photos of a refused rectification, so it can be opened as long as it can be sent. */
const isRepair = (record: SyncTaskRecord) =>
  record.qcState === QC_STATE_REPAIR_NEW_SUBMIT && record.showSubmit && !isBillGone(record);

export const hasDetail = (record: SyncTaskRecord): boolean =>
  !!kindOf(record) && !!(record.showDetail || isRepair(record));

/** Opens what this device has of a refused bill. Once the user has sent it from there, it waits no longer. */
export const openFailedBill = async (record: SyncTaskRecord): Promise<void> => {
  const kind = kindOf(record);
  const bill = await kind?.source.openStore().getListItemById(record.id);
  if (!kind || !bill) return;
  // Somebody has done the same before, or its user has since: the bill shows as the server has it.
  const isOver = isBillTaken(record) || (record.isRedone && !bill.qcState?.startsWith(PENDING));
  if (isOver) return storage.pushNext(null, kind.detailPage, { item: { value: bill } });
  storage.setFailItem(record);
  storage.setFailState(true);
  openPage(kind, bill);
};
