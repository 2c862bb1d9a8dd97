/*
 * Decides which step the current user may take with a bill, from its state, the rights of its kind
 * and the user's own part in it. Row buttons use the answer, and so does openFailedBill, which
 * passes the state before the refused change.
 */
import type { BillListRow } from '@/core/billTypes';
import { isMe } from '@/core/isMe';
import {
  CREATE_TYPE_RECTIFY,
  CREATE_TYPE_REVIEW,
  QC_STATE_DELAYED,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
} from '@/framework/constants';
import { isCc, isRectificationAssignment } from '@/services/rights';
import type { BillKind } from './kinds';

export type CreateType = typeof CREATE_TYPE_RECTIFY | typeof CREATE_TYPE_REVIEW;

type Bill = Pick<
  BillListRow,
  'qcState' | 'creatorId' | 'responsibleUserId' | 'isCc' | 'isRectificationAssignment'
>;

/** The step that the user may take with a bill: its rectification, its review, or none. */
export const findNextStep = (
  kind: Pick<BillKind, 'mayRectify' | 'mayReview'>,
  bill: Bill,
): CreateType | undefined => {
  switch (bill.qcState) {
    case QC_STATE_UNRECTIFIED:
    case QC_STATE_DELAYED: {
      // Being asked is not enough: without the kind's right to rectify there is still no step.
      const isAsked = isMe(bill.responsibleUserId) || isRectificationAssignment(bill);
      return kind.mayRectify() && isAsked ? CREATE_TYPE_RECTIFY : undefined;
    }
    case QC_STATE_UNREVIEWED:
      return kind.mayReview() && (isMe(bill.creatorId) || isCc(bill)) ? CREATE_TYPE_REVIEW : undefined;
    default:
      return undefined;
  }
};
