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
 * of the form is forgotten: after a repair that is sent back, the next one would begin with its words.
 */
export const forgetPastInput = (
  { name }: Pick<BillKind, 'name'>,
  { id, qcState = '' }: Partial<Pick<BillListRow, 'id' | 'qcState'>>,
  steps: ProgressInfo[] = [],
): void => {
  if (qcState.startsWith(PENDING)) return;
  forgetInputs(([kind, bill, form], input) => {
    if (kind !== name || !isSameId(bill as Id, id)) return false;
    if (typeof form === 'object') return qcState !== QC_STATE_STAGED;
    return !isSameId(form as Id, OPEN_FORMS[qcState]) || isAnswered(steps, input as KeptStep);
  });
};
