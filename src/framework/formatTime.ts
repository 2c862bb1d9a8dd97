import dayjs from 'dayjs';

type Time = number | string | null | undefined;

const formatter = (pattern: string) => (time: Time) => {
  // Some records hold a 0 where a date is missing.
  if (time === undefined || Number(time) === 0) return '';
  const moment = dayjs(Number(time) || time);
  return moment.isValid() ? moment.format(pattern) : '';
};

export const formatUnixtimestamp = formatter('YYYY-MM-DD HH:mm');
export const formatUnixtimestampYMDHM = formatter('YYYY-MM-DD HH:mm');
export const formatUnixtimestampMessage = formatter('YYYY-MM-DD HH:mm');
export const formatUnixtimestampSimple = formatter('YYYY-MM-DD');
/** As requests name a day. */
export const formatShortDay = formatter('YYYY-M-D');

/** The day after a day, both as "2024-05-16". */
export const addDay = (day: string): string => dayjs(day).add(1, 'day').format('YYYY-MM-DD');
