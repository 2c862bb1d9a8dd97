/*
 * Turns the shared filter of the record lists into the buttons of their filter bar, and into the
 * days of a query. Each filter reads its own field and hands back a change of that field alone,
 * which RecordList merges into its state. Lists pick the filters they need and begin with
 * startFilter, whose values leave everything in except what a list overrides.
 */
import { toPeriod } from '@/api/toPeriod';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import {
  choiceFilter,
  type DayRange,
  dayFilter,
  lastDays,
  periodFilter,
  today,
} from '@/ui/filters/filterPanels';
import { SelectActionSheet } from '@/ui/overlays/SelectActionSheet';
import type { RecordFilter, ToBarFilter } from './RecordList';

const ALL = { name: '全部', code: '' };
/**
 * Start and end are 0, so toDays falls back to the single day, and to no days at all if that is 0
 * too.
 */
const ANY_TIME: Required<DayRange> = { name: '全部', start: 0, end: 0 };
export const ALL_ARTICLES = { name: '全部物资分类', code: '' };

/**
 * Three states: a missing alert means either, false means normal only. Testing it for truth would
 * mix up the first two.
 */
const TEMPERATURES = [
  { name: '全部' },
  { name: '体温正常', alert: false },
  { name: '体温异常', alert: true },
];

/** Nothing is left out, but for what a list begins with. */
export const startFilter = (changes: Partial<RecordFilter> = {}): RecordFilter => ({
  range: ANY_TIME,
  day: 0,
  entry: ALL,
  temperature: TEMPERATURES[0],
  ...changes,
});

export const withinDays: ToBarFilter = ({ range }, change) =>
  periodFilter([lastDays('近7天', 7), lastDays('近30天', 30)], range, chosen => change({ range: chosen }));

/**
 * The number counts the days before today: 6 on 29 February starts on the 23rd, which makes seven
 * days with today.
 */
export const sinceDay: ToBarFilter = ({ range }, change) =>
  choiceFilter(
    '时间',
    [ANY_TIME, lastDays('今天', 0), lastDays('近7天', 6), lastDays('近30天', 29)],
    range as Required<DayRange>,
    chosen => change({ range: chosen }),
  );

export const onDay: ToBarFilter = ({ day }, change) => dayFilter(day, chosen => change({ day: chosen }));

/** What there was at the end of a day: today, unless another one is chosen. */
export const upToDay: ToBarFilter = ({ day }, change) => ({
  name: '截止日期',
  text: day ? formatUnixtimestampSimple(day) : '今天',
  onPress: () =>
    SelectActionSheet.showDate({
      value: day || today(),
      // Today is kept as 0, not as its date, so a list left open past midnight moves on to the new
      // day. Any other day is kept as chosen.
      onOk: date => change({ day: date.getTime() === today() ? 0 : date.getTime() }),
    }),
});

/**
 * The places are the entries that RecordList has loaded; until they arrive only 全部 is on offer.
 */
export const atPlace: ToBarFilter = ({ entry }, change, places) =>
  choiceFilter('地点', [ALL, ...places], entry, chosen => change({ entry: chosen }));

export const ofArticle: ToBarFilter = ({ entry }, change, articles) =>
  choiceFilter('物资分类', [ALL_ARTICLES, ...articles], entry, chosen => change({ entry: chosen }));

/**
 * The choice carries its name along with alert, so the same object serves as the label and as the
 * value.
 */
export const withTemperature: ToBarFilter = ({ temperature }, change) =>
  choiceFilter('体温', TEMPERATURES, temperature, chosen => change({ temperature: chosen }));

/** The days that a list is narrowed to; none for any time. */
export const toDays = ({ range, day }: RecordFilter) =>
  toPeriod({ startDate: range.start || day, endDate: range.end || day });
