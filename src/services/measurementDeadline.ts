import { DateUtil } from '@/core/DateUtil';
import type { MeasurementStateInfo } from '@/core/measurementTypes';
import { serverNow } from '@/core/serverFacts';

const { toMidnight, toTime } = DateUtil;

/** The first day that can still be kept, unless a later one was chosen. */
export const fromToday = (date: unknown): number => Math.max(toTime(date) || 0, serverNow());

type Result = Pick<MeasurementStateInfo, 'needRectification' | 'lastRectificationDate'>;

/**
 * Forms begin with today, and whoever leaves it at that wants it done at once: on the day on which it is sent. A day
 * later than the one on which it was written was chosen, and stays though it has passed.
 */
export const renewDeadline = <Info extends Result>(info: Info, writtenAt?: number): Info => {
  const date = toTime(info.lastRectificationDate);
  const [day, today] = [date, serverNow()].map(toMidnight);
  if (!info.needRectification || !date || day >= today || day > toMidnight(writtenAt || today)) return info;
  // At the same hour: two tries of one day must say the same.
  return { ...info, lastRectificationDate: today + date - day };
};
