import type { BillListRow, InspectionInfo } from '@/core/billTypes';
import { isMe } from '@/core/isMe';
import {
  CREATE_TYPE_RECTIFY,
  CREATE_TYPE_REVIEW,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_STAGED,
} from '@/framework/constants';
import type { BillKind } from '../kinds';
import { findNextStep } from '../nextStep';
import type { ListKind } from './ListKind';

export type RowAction = 'submit' | 'delete' | 'rectify' | 'review' | 'qualify';

const STEPS = { [CREATE_TYPE_RECTIFY]: 'rectify', [CREATE_TYPE_REVIEW]: 'review' } as const;

const isOwnDraft = (kind: BillKind, { inspectionType = '', creatorId }: BillListRow) =>
  kind.mayCreate(inspectionType) && isMe(creatorId);

/** Saved on this device, or submitted from here and refused. */
const isKeptDraft = ({ qcState = '', isRefused }: BillListRow): boolean =>
  [QC_STATE_Q_NEW_SAVE, QC_STATE_Q_EDIT_SAVE].includes(qcState) ||
  (!!isRefused && [QC_STATE_Q_NEW_SUBMIT, QC_STATE_Q_EDIT_SUBMIT].includes(qcState));

/** A draft opens in its form, any other bill in its detail. */
export const isEditable = (kind: BillKind, bill: BillListRow): boolean =>
  bill.qcState === QC_STATE_STAGED ? isOwnDraft(kind, bill) : isKeptDraft(bill);

/** What the user may do next with a bill, straight from its row. */
export const findRowActions = (kind: ListKind, bill: BillListRow): RowAction[] => {
  const { inspectionType = '', qcState, creatorId } = bill;
  const deletion: RowAction[] = kind.mayDelete(inspectionType, qcState) ? ['delete'] : [];
  // Not on the server yet, or not in this form: its author needs no right to take it back.
  if (isKeptDraft(bill)) return isMe(creatorId) ? ['submit', 'delete'] : [];
  switch (qcState) {
    case QC_STATE_STAGED:
      if (!isMe(creatorId)) return [];
      return isOwnDraft(kind, bill) ? ['submit', ...deletion] : deletion;
    default: {
      // What was refused of it is mended where the row leads to, and not written anew.
      const step = bill.isRefused ? undefined : findNextStep(kind, bill);
      return step === undefined ? deletion : [STEPS[step], ...deletion];
    }
  }
};

/** Whether the user may delete a bill from its own page. */
export const isDeletable = (kind: ListKind, info: InspectionInfo): boolean =>
  findRowActions(kind, info as BillListRow).includes('delete');
