/*
 * Runs Retry on fake timers with work that plans its own next try, recording the minute of each.
 */
import { Retry } from './Retry';

const MINUTE_MS = 60_000;
const tries: number[] = [];
const retry: Retry = new Retry(() => {
  tries.push(performance.now() / MINUTE_MS);
  retry.later();
});
const pass = (minutes: number) => jest.advanceTimersByTime(minutes * MINUTE_MS);

beforeEach(() => void jest.useFakeTimers());
afterEach(() => void jest.useRealTimers());

it('waits longer each time, whatever the clock says, and begins anew with new work', () => {
  retry.later();
  retry.later();
  jest.setSystemTime(Date.now() - 86_400_000);
  pass(100);
  // Waits of 1, 2, 4, 8 and 16 minutes, then 30 instead of 32. The next try, due at 121, is
  // replaced by renew at 100.
  expect(tries.splice(0)).toEqual([1, 3, 7, 15, 31, 61, 91]);
  retry.renew();
  pass(4);
  expect(tries.splice(0)).toEqual([101, 103]);
  retry.now();
  pass(1);
  expect(tries.splice(0)).toEqual([104, 105]);
  retry.stop();
  pass(100);
  expect(tries).toEqual([]);
});
