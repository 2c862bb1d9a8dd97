const ZONE_MS = 8 * 3_600_000;
export const DAY_MS = 86_400_000;
/** Noon in Greenwich, after midnight in China. */
const NOON_MS = ZONE_MS + DAY_MS / 2;

/** Days come as "2024-03-05" or "2024-3-5" and begin at midnight in China; times in milliseconds. */
export const toTime = (text: string | number | null | undefined): number | undefined => {
  if (!text) return undefined;
  if (/^-?\d+$/.test(String(text))) return Number(text);
  const [year, month, day] = String(text).split(/[-T]/).map(Number);
  const time = Date.UTC(year, month - 1, day) - ZONE_MS;
  return Number.isNaN(time) ? undefined : time;
};

/** The same for what may also be the JSON text of a date. */
export const toMoment = (text: unknown): number | undefined =>
  String(text).includes('T') ? Date.parse(String(text)) || undefined : toTime(String(text ?? ''));

/** Whether a time lies in the period of a query, whose end no longer belongs to it. */
export const periodOf = (query: URLSearchParams, start = 'startTime', end = 'endTime') => {
  const from = toTime(query.get(start)) ?? Number.NEGATIVE_INFINITY;
  const to = toTime(query.get(end)) ?? Number.POSITIVE_INFINITY;
  return (time: number | undefined): boolean => time !== undefined && time >= from && time < to;
};

/** Midnight in China before a time. */
export const startOfDay = (time: number): number => Math.floor((time + ZONE_MS) / DAY_MS) * DAY_MS - ZONE_MS;

/** A time on the day that somebody has chosen, which phones in nearly all zones show as the same day. */
export const noonOf = (text: string | number | null | undefined): number | undefined => {
  const time = toTime(text);
  return time === undefined ? undefined : startOfDay(time) + NOON_MS;
};

/** "2024-03-05" for a time on that day in China. */
export const toDay = (time: number): string => new Date(time + ZONE_MS).toISOString().slice(0, 10);
