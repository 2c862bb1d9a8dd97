import type { BillListRow } from '@/core/billTypes';
import {
  QC_STATE_DELAYED,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_REPAIR_EDIT_SAVE,
  QC_STATE_REPAIR_NEW_SAVE,
  QC_STATE_REVIEW_EDIT_SAVE,
  QC_STATE_REVIEW_NEW_SAVE,
  QC_STATE_STAGED,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
} from '@/framework/constants';
import { isCc, isMe, isRectificationAssignment } from '@/services/rights';
import type { ListKind } from './ListKind';

export type RowAction = 'submit' | 'delete' | 'rectify' | 'review';

const BILLS_SAVED_OFFLINE: unknown[] = [QC_STATE_Q_NEW_SAVE, QC_STATE_Q_EDIT_SAVE];
const REVIEWS_SAVED_OFFLINE: unknown[] = [QC_STATE_REVIEW_NEW_SAVE, QC_STATE_REVIEW_EDIT_SAVE];
const REPAIRS_SAVED_OFFLINE: unknown[] = [QC_STATE_REPAIR_NEW_SAVE, QC_STATE_REPAIR_EDIT_SAVE];

/** Written without a network and not submitted: whoever wrote it can still do so, or give it up. */
export const isSavedOffline = ({ qcState }: BillListRow): boolean =>
  [...BILLS_SAVED_OFFLINE, ...REVIEWS_SAVED_OFFLINE, ...REPAIRS_SAVED_OFFLINE].includes(qcState);

const isOwnDraft = (kind: ListKind, { inspectionType = '', creatorId }: BillListRow) =>
  kind.mayCreate(inspectionType) && isMe(creatorId);

/** A draft opens in its form, any other bill in its detail. */
export const isEditable = (kind: ListKind, bill: BillListRow): boolean =>
  BILLS_SAVED_OFFLINE.includes(bill.qcState) || (bill.qcState === QC_STATE_STAGED && isOwnDraft(kind, bill));

/** What the user may do next with a bill, straight from its row. */
export const findRowActions = (kind: ListKind, bill: BillListRow): RowAction[] => {
  const { inspectionType = '', qcState, creatorId, responsibleUserId } = bill;
  if (isSavedOffline(bill)) {
    const author = REPAIRS_SAVED_OFFLINE.includes(qcState) ? responsibleUserId : creatorId;
    return isMe(author) ? ['submit', 'delete'] : [];
  }
  const deletion: RowAction[] = kind.mayDelete(inspectionType, qcState) ? ['delete'] : [];
  switch (qcState) {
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
