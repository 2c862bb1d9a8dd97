import type { BillListRow, Id, ProgressInfo } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import { forgetInputs } from '@/core/keptInputs';
import {
  CREATE_TYPE_RECTIFY,
  CREATE_TYPE_REVIEW,
  PENDING,
  QC_STATE_DELAYED,
  QC_STATE_STAGED,
  QC_STATE_UNRECTIFIED,
  QC_STATE_UNREVIEWED,
} from '@/framework/constants';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { isAnswered, type KeptStep } from './detail/steps';
import type { BillKind } from './kinds';

/** The form of the step for which a bill waits; that of a draft has no number. */
const OPEN_FORMS: Record<string, number> = {
  [QC_STATE_UNRECTIFIED]: CREATE_TYPE_RECTIFY,
  [QC_STATE_DELAYED]: CREATE_TYPE_RECTIFY,
  [QC_STATE_UNREVIEWED]: CREATE_TYPE_REVIEW,
};

/**
 * The app may have ended while a form was sent that arrived all the same. Once its bill is seen further on, what waits
 * of the form is forgotten: after a repair that is sent back, the next one would begin with its words. What was never
 * sent waits, also when a colleague was quicker, for as long as the bill may come back to its form.
 */
export const forgetPastInput = (
  { name }: Pick<BillKind, 'name'>,
  { id, qcState = '' }: Partial<Pick<BillListRow, 'id' | 'qcState'>>,
  steps: ProgressInfo[] = [],
): void => {
  // This device's copy can be older than the form.
  if (!OfflineStateUtil.isOnLine() || !qcState || qcState.startsWith(PENDING)) return;
  forgetInputs(([kind, bill, form], input, wasBeingSent) => {
    if (kind !== name || !isSameId(bill as Id, id)) return false;
    if (typeof form === 'object') return qcState !== QC_STATE_STAGED;
    const isOver = wasBeingSent ? !isSameId(form as Id, OPEN_FORMS[qcState]) : !(qcState in OPEN_FORMS);
    return isOver || isAnswered(steps, input as KeptStep);
  });
};
