import type { BillListRow } from '@/core/billTypes';
import { toQcStateShow } from '@/framework/billStates';
import { QC_STATE_REVIEWED, TYPE_CODE_QUALITY_PRACTICE } from '@/framework/constants';
import { formatUnixtimestamp } from '@/framework/formatTime';
import { REFUSED, SENT, UNSENT } from '@/framework/states';

/** A bill as lists hand it to their rows, and rows to the pages that they open. */
export interface BillEntry {
  key: string;
  value: BillListRow & { showTime: string; qcStateShow: string; stateColor?: string };
}

const DAY_LENGTH = 'YYYY-MM-DD'.length;

/** A good practice is never open, so "closed" would say nothing about it. */
const isClosedPractice = ({ inspectionType, qcState }: BillListRow) =>
  inspectionType === TYPE_CODE_QUALITY_PRACTICE && qcState === QC_STATE_REVIEWED;

const describeState = (bill: BillListRow) => {
  if (bill.isRefused) return { qcStateShow: REFUSED.text, stateColor: REFUSED.color };
  const qcStateShow = isClosedPractice(bill) ? '' : toQcStateShow(bill.qcState);
  return bill.isSent && qcStateShow === UNSENT.text
    ? { qcStateShow: SENT.text, stateColor: SENT.color }
    : { qcStateShow };
};

export const toBillEntry = (bill: BillListRow): BillEntry => ({
  key: String(bill.id),
  value: {
    ...bill,
    showTime: formatUnixtimestamp(bill.updateTime),
    ...describeState(bill),
  },
});

export const dayOf = ({ value }: BillEntry): string => value.showTime.slice(0, DAY_LENGTH);
