/*
 * Pins down the Saturday-to-Friday weeks: which month lists them, which one a day falls in, and
 * which one a free range of days is tied to through its last day. Days are fixed except for the
 * last check, which takes the current week of the real clock.
 */
import dayjs from 'dayjs';
import { chooseDays, getCurrentWeek, getWeek, listMonths, nameOtherWeek } from './weeks';

/**
 * dayjs reads a day without a time as local midnight, so formatting the milliseconds again gives
 * the same day in any time zone.
 */
const time = (day: string) => dayjs(day).valueOf();

// 1 May 2024 is a Wednesday (3), so 6 - 3 moves on to the 4th, and the fifth candidate, 1 June, is
// filtered out. June begins on a Saturday and keeps all five.
it.each([
  ['2024-05', ['2024-05-04', '2024-05-11', '2024-05-18', '2024-05-25']],
  ['2024-06', ['2024-06-01', '2024-06-08', '2024-06-15', '2024-06-22', '2024-06-29']],
  ['2024-12', ['2024-12-07', '2024-12-14', '2024-12-21', '2024-12-28']],
])('lists the weeks of %s by their Saturdays', (month, saturdays) => {
  expect(getWeek(dayjs(`${month}-20`)).map(({ key }) => key)).toEqual(saturdays);
});

it('describes a week that ends in the next month', () => {
  expect(getWeek(dayjs('2024-06-01')).at(-1)).toEqual({
    key: '2024-06-29',
    startDate: '06月29日',
    endDate: '07月05日',
    startMili: '2024-06-29',
    endMili: '2024-07-06',
    showText: '06.29 - 07.05',
  });
});

it('names the months as far as they need it', () => {
  expect(listMonths(4, dayjs('2024-11-30')).map(({ month }) => month)).toEqual([
    '本月',
    '12月',
    '2025年1月',
    '2025年2月',
  ]);
});

// Thursday 2 May goes back (4 + 1) % 7 = 5 days to 27 April. That Saturday belongs to April, so
// listMonths has to put it before the weeks of May.
it.each([
  ['2024-05-04', '2024-05-04'],
  ['2024-05-10', '2024-05-04'],
  ['2024-05-02', '2024-04-27'],
  ['2025-01-01', '2024-12-28'],
])('on %s the week is the one from %s, which can be chosen', (day, saturday) => {
  const today = dayjs(`${day}T23:30:00`);
  expect(getCurrentWeek(today).weekStartMili).toBe(saturday);
  expect(listMonths(1, today)[0].weeks.map(({ key }) => key)).toContain(saturday);
});

// The week ends at the first Saturday on or after the last day: Friday 31 May adds 1 day, Saturday
// 1 June adds 0, Sunday 2 June adds 6.
it.each([
  ['2024-05-31', '2024-06-01', ['2024-05-25', '2024-06-01']],
  ['2024-06-01', '2024-06-02', ['2024-05-25', '2024-06-01']],
  ['2024-06-02', '2024-06-03', ['2024-06-01', '2024-06-08']],
])('days up to %s end before %s and fall in one week', (end, endMili, [weekStartMili, weekEndMili]) => {
  expect(chooseDays({ start: time('2024-05-06'), end: time(end) })).toMatchObject({
    showText: `05.06 - ${dayjs(end).format('MM.DD')}`,
    startMili: '2024-05-06',
    endMili,
    weekStartMili,
    weekEndMili,
  });
});

it('names the week of a period that is not a week itself', () => {
  const name = (start: string, end: string) =>
    nameOtherWeek(chooseDays({ start: time(start), end: time(end) }));
  expect(name('2024-05-13', '2024-05-19')).toBe('05.18 - 05.24');
  expect(name('2024-05-18', '2024-05-24')).toBeUndefined();
  expect(nameOtherWeek(getCurrentWeek())).toBeUndefined();
});
