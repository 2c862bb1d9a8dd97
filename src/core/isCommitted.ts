import { QC_STATE_STAGED, QC_STATE_STAGED_PRACTICE } from '@/framework/constants';
import type { InspectionInfo } from './billTypes';

/** Whether a bill of the server has been submitted. Not every server says so in a word of its own. */
export const isCommitted = (bill?: Pick<InspectionInfo, 'committed' | 'qcState'> | null): boolean =>
  !!bill && (bill.committed ?? ![QC_STATE_STAGED, QC_STATE_STAGED_PRACTICE].includes(bill.qcState ?? ''));
