import type { BillListRow } from '@/core/billTypes';
import { CREATE_TYPE_RECTIFY, CREATE_TYPE_REVIEW, QC_STATE_DELAYED } from '@/framework/constants';
import type { ListKind } from '../list/ListKind';
import { findRowActions } from '../list/rowActions';

const STEPS = { rectify: CREATE_TYPE_RECTIFY, review: CREATE_TYPE_REVIEW } as const;

export type CreateType = (typeof STEPS)[keyof typeof STEPS];

/** The step that the user may take from the bill's own page. A delayed bill is rectified from its row. */
export const findNextStep = (kind: ListKind, info: BillListRow): CreateType | undefined => {
  if (info.qcState === QC_STATE_DELAYED) return undefined;
  const actions = findRowActions(kind, info);
  if (actions.includes('rectify')) return STEPS.rectify;
  return actions.includes('review') ? STEPS.review : undefined;
};
