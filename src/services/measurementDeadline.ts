import type { MeasurementStateInfo } from '@/core/measurementTypes';
import { serverNow } from '@/core/serverFacts';

const dayOf = (time: unknown) => new Date(Number(time)).setHours(0, 0, 0, 0);

/** The first day that can still be kept, unless a later one was chosen. */
export const fromToday = (date: unknown): number => Math.max(Number(date) || 0, serverNow());

type Result = Pick<MeasurementStateInfo, 'needRectification' | 'lastRectificationDate'>;

/**
 * Forms begin with today, and whoever leaves it at that wants it done at once: on the day on which it is sent. A day
 * later than the one on which it was written was chosen, and stays though it has passed.
 */
export const renewDeadline = <Info extends Result>(info: Info, writtenAt?: number): Info => {
  const { needRectification, lastRectificationDate: date } = info;
  const today = dayOf(serverNow());
  if (!needRectification || !date || dayOf(date) >= today || dayOf(date) > dayOf(writtenAt || today))
    return info;
  // At the same hour: two tries of one day must say the same.
  return { ...info, lastRectificationDate: today + date - dayOf(date) };
};
