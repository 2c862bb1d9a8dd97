import dayjs, { type Dayjs } from 'dayjs';
import type { Period } from '@/ui/filters/filterGroups';

const DAY = 'YYYY-MM-DD';
const SATURDAY = 6;
const MOST_WEEKS = 5;

/** A week of the reports: from a Saturday to the Friday after it. */
export interface WeekItem {
  key: string;
  startDate: string;
  endDate: string;
  /** The first day and the day after the last, as requests name them. */
  startMili: string;
  endMili: string;
  showText: string;
}

interface MonthWeeks {
  month: string;
  weeks: WeekItem[];
}

/** What a report covers: one week, or any days. */
export interface PeriodChoice {
  showText: string;
  /** The first day, and the day after the last. */
  startMili: string;
  endMili: string;
  /** The same of the week in which the period ends. */
  weekStartMili: string;
  weekEndMili: string;
  freeStartDate?: number;
  freeEndDate?: number;
  selectedItem?: WeekItem;
}

const describe = (first: Dayjs, last: Dayjs) => `${first.format('MM.DD')} - ${last.format('MM.DD')}`;

const toWeek = (saturday: Dayjs): WeekItem => {
  const friday = saturday.add(6, 'day');
  return {
    key: saturday.format(DAY),
    startDate: saturday.format('MM月DD日'),
    endDate: friday.format('MM月DD日'),
    startMili: saturday.format(DAY),
    endMili: saturday.add(1, 'week').format(DAY),
    showText: describe(saturday, friday),
  };
};

/** A week belongs to the month of its Saturday. */
export const getWeek = (month: Dayjs): WeekItem[] => {
  const first = month.startOf('month');
  const saturday = first.add(SATURDAY - first.day(), 'day');
  return Array.from({ length: MOST_WEEKS }, (_, index) => saturday.add(index, 'week'))
    .filter(day => day.isSame(month, 'month'))
    .map(toWeek);
};

const nameMonth = (month: Dayjs, today: Dayjs) => {
  if (month.isSame(today, 'month')) return '本月';
  return month.format(month.isSame(today, 'year') ? 'M月' : 'YYYY年M月');
};

const findCurrentWeek = (today: Dayjs) => toWeek(today.subtract((today.day() + 1) % 7, 'day'));

/** The current week may have begun in the last month, which is not listed. */
const withCurrentWeek = (weeks: WeekItem[], today: Dayjs) => {
  const current = findCurrentWeek(today);
  return current.key < weeks[0].key ? [current, ...weeks] : weeks;
};

/** The current month and those after it. */
export const listMonths = (count: number, today = dayjs()): MonthWeeks[] =>
  Array.from({ length: count }, (_, index) => today.startOf('month').add(index, 'month')).map(
    (month, index) => ({
      month: nameMonth(month, today),
      weeks: index === 0 ? withCurrentWeek(getWeek(month), today) : getWeek(month),
    }),
  );

export const chooseWeek = (week: WeekItem): PeriodChoice => ({
  showText: week.showText,
  startMili: week.startMili,
  endMili: week.endMili,
  weekStartMili: week.startMili,
  weekEndMili: week.endMili,
  selectedItem: week,
});

export const chooseDays = ({ start, end }: Required<Period>): PeriodChoice => {
  const last = dayjs(end);
  const weekEnd = last.add(SATURDAY - last.day(), 'day');
  return {
    showText: describe(dayjs(start), last),
    startMili: dayjs(start).format(DAY),
    endMili: last.add(1, 'day').format(DAY),
    weekStartMili: weekEnd.subtract(1, 'week').format(DAY),
    weekEndMili: weekEnd.format(DAY),
    freeStartDate: start,
    freeEndDate: end,
  };
};

/** Names the days of the week that belongs to a period, unless they are the chosen ones. */
export const nameOtherWeek = (period: PeriodChoice): string | undefined => {
  const { startMili, endMili, weekStartMili, weekEndMili } = period;
  if (startMili === weekStartMili && endMili === weekEndMili) return undefined;
  return describe(dayjs(weekStartMili), dayjs(weekEndMili).subtract(1, 'day'));
};

export const getCurrentWeek = (today = dayjs()): PeriodChoice => chooseWeek(findCurrentWeek(today));
