/*
 * Drives the lock with fake timers and made-up taps. `tap` feeds a touch to the module whose count
 * of taps the lock compares, `act` then asks for a call, and null means that it was refused. A
 * page is opened through `pageMoves` and then `pageRests`, in that order, as a rest counts only
 * after a move.
 */
import { isTapEcho } from '@/platform/tapEcho';
import { callOnceInInterval, endInterval, pageMoves, pageRests } from './callOnceInInterval';

let start = 0;

beforeEach(() => {
  // Each case begins long after the last one.
  start += 10_000;
  jest.useFakeTimers();
  endInterval();
});
afterEach(() => jest.useRealTimers());

const tap = (x: number, time: number) => isTapEcho({ x, y: 100, time: start + time });
const act = () => callOnceInInterval(() => 'done');

// The lock is taken before the action runs, so an action that throws holds it too: the next call
// is refused at 300 ms and the lock opens at 600.
it('one call in an interval, whoever makes it', () => {
  const fail = () => {
    throw new Error('no');
  };
  expect(() => callOnceInInterval(fail)).toThrow('no');
  jest.advanceTimersByTime(300);
  expect(act()).toBeNull();
  jest.advanceTimersByTime(300);
  expect(callOnceInInterval(() => 'long', 2000)).toBe('long');
  jest.advanceTimersByTime(1900);
  expect(act()).toBeNull();
  jest.advanceTimersByTime(100);
  expect(act()).toBe('done');
});

// `pageMoves` starts the 600 ms anew, so even the tap at 460 ms meets a closed lock. It passes
// because it is no half of a double tap, not because the time is up.
it.each([
  ['the second half of a double tap, though the page stands', { x: 110, after: 300, rests: true }, null],
  ['another tap while the page slides in', { x: 300, after: 300, rests: false }, null],
  ['another tap as soon as the page stands', { x: 300, after: 100, rests: true }, 'done'],
  ['a later tap at the same place', { x: 100, after: 460, rests: true }, 'done'],
])('%s', (_, { x, after, rests }, expected) => {
  tap(100, 0);
  expect(act()).toBe('done');
  pageMoves();
  if (rests) pageRests();
  jest.advanceTimersByTime(after);
  tap(x, after);
  expect(act()).toBe(expected);
});

it('a page that stands may go on to the next by itself', () => {
  tap(100, 0);
  act();
  pageMoves();
  expect(act()).toBeNull();
  pageRests();
  expect(act()).toBe('done');
});

// The timeout that `pageMoves` has set also puts `page` back to 'none'; otherwise 'moves' would
// refuse the next tap as well.
it('a page that never tells its rest locks nobody out', () => {
  tap(100, 0);
  act();
  pageMoves();
  jest.advanceTimersByTime(600);
  tap(300, 600);
  expect(act()).toBe('done');
});

it('a page that nobody opened by a tap, such as the first, holds nothing up', () => {
  pageMoves();
  expect(act()).toBe('done');
});
