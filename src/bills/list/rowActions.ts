import type { BillListRow } from '@/core/billTypes';
import {
  QC_STATE_DELAYED,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_STAGED,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
} from '@/framework/constants';
import { isCc, isMe, isRectificationAssignment } from '@/services/rights';
import type { ListKind } from './ListKind';

export type RowAction = 'submit' | 'delete' | 'rectify' | 'review' | 'qualify';

const isOwnDraft = (kind: ListKind, { inspectionType = '', creatorId }: BillListRow) =>
  kind.mayCreate(inspectionType) && isMe(creatorId);

/** A draft opens in its form, any other bill in its detail. */
export const isEditable = (kind: ListKind, bill: BillListRow): boolean =>
  bill.qcState === QC_STATE_STAGED
    ? isOwnDraft(kind, bill)
    : bill.qcState === QC_STATE_Q_NEW_SAVE || bill.qcState === QC_STATE_Q_EDIT_SAVE;

/** What the user may do next with a bill, straight from its row. */
export const findRowActions = (kind: ListKind, bill: BillListRow): RowAction[] => {
  const { inspectionType = '', qcState, creatorId, responsibleUserId } = bill;
  const deletion: RowAction[] = kind.mayDelete(inspectionType, qcState) ? ['delete'] : [];
  switch (qcState) {
    case QC_STATE_Q_NEW_SAVE:
    case QC_STATE_Q_EDIT_SAVE:
      // Not on the server yet, or not in this form: its author needs no right to take it back.
      return isMe(creatorId) ? ['submit', 'delete'] : [];
    case QC_STATE_STAGED:
      if (!isMe(creatorId)) return [];
      return isOwnDraft(kind, bill) ? ['submit', ...deletion] : deletion;
    case QC_STATE_UNRECTIFIED:
    case QC_STATE_DELAYED: {
      const isMine = isMe(responsibleUserId) || isRectificationAssignment(bill);
      return kind.mayRectify() && isMine ? ['rectify', ...deletion] : deletion;
    }
    case QC_STATE_UNREVIEWED: {
      const isMine = isMe(creatorId) || isCc(bill);
      return kind.mayReview() && isMine ? ['review', ...deletion] : deletion;
    }
    default:
      return deletion;
  }
};
