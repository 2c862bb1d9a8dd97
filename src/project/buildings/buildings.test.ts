/*
 * Checks which values toDay turns into a short day and which it hands back unchanged.
 */
import { toDay } from './buildings';

// Taken as milliseconds, 1614902400 falls in January 1970 and therefore comes back as it is.
it.each([
  [new Date(2021, 2, 5, 8).getTime(), '2021-3-5'],
  ['2021-03-05', '2021-3-5'],
  ['2020年底', '2020年底'],
  ['20210305', '20210305'],
  [1614902400, 1614902400],
  [null, ''],
])('the date %p of a building is sent back as %p', (time, sent) => {
  expect(toDay(time)).toBe(sent);
});
