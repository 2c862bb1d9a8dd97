import { formatUnixtimestampSimple } from '@/framework/formatTime';

const DAY_MS = 86_400_000;

/** Two days in milliseconds as the period of a query. The last day counts, and the server leaves its end out. */
export const toPeriod = ({ startDate, endDate }: { startDate?: number; endDate?: number }) => ({
  startTime: startDate ? formatUnixtimestampSimple(startDate) : undefined,
  endTime: endDate ? formatUnixtimestampSimple(endDate + DAY_MS) : undefined,
});
