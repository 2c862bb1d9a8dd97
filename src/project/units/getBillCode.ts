import dayjs from 'dayjs';

/** A code that nobody else is likely to have chosen: the day, and four digits of the clock. */
export const getBillCode = (prefix = '', time = Date.now()): string =>
  `${prefix}${dayjs(time).format('YYMMDD')}${String(time).slice(5, 9)}`;
