/*
 * Checks how taps are told apart: an echo that is swallowed, a blind tap that is let through but
 * marked, and a tap that counts. The tested module keeps its last tap, its count and its flags
 * between cases, so a case moves `start` far ahead to be out of reach of the one before. Taps
 * carry their own times, while screen changes and blindness go by `performance.now()`, which the
 * second half of the tests replaces.
 */
import { countTaps, isBlindTap, isTapEcho, pressFailed, screenChanged } from './tapEcho';

let start = 0;

const tapAt = (x: number, time: number, isSingle = false) => isTapEcho({ x, y: 100, time, isSingle });

it.each([
  [
    'the same place at once, after a page has opened',
    { x: 110, after: 200, opens: true, isSingle: false },
    true,
    1,
  ],
  ['another place', { x: 200, after: 200, opens: true, isSingle: false }, false, 2],
  ['the same place later', { x: 110, after: 900, opens: true, isSingle: false }, false, 2],
  [
    'the same place, with nothing opened between',
    { x: 110, after: 200, opens: false, isSingle: false },
    false,
    1,
  ],
  ['a click that the browser counts alone', { x: 110, after: 200, opens: true, isSingle: true }, false, 2],
])('swallows a second tap only as the echo of the first: %s', (_, second, expected, taps) => {
  // Each case begins long after the last one.
  start += 10_000;
  // The count runs on through the cases, so the difference is what tells.
  const before = countTaps();
  tapAt(100, start);
  if (second.opens) screenChanged();
  expect(tapAt(second.x, start + second.after, second.isSingle)).toBe(expected);
  expect(countTaps() - before).toBe(taps);
});

it('swallows a drumming thumb to its last tap', () => {
  start += 10_000;
  tapAt(100, start);
  screenChanged();
  // The last tap comes 600 ms after the first, beyond the 450 ms of an echo, but 200 ms after the
  // one before it. An echo becomes the last tap too, and so prolongs the series.
  expect([200, 400, 600].map(after => tapAt(105, start + after))).toEqual([true, true, true]);
});

it('takes the second half of a double tap for no second try after a failure, but a later tap', () => {
  start += 10_000;
  tapAt(100, start);
  pressFailed();
  expect(tapAt(100, start + 200)).toBe(true);
  // It is measured from the echo at 200: 500 ms have passed, more than 450.
  expect(tapAt(100, start + 700)).toBe(false);
});

describe('a thumb that taps again', () => {
  // Set up while the tests are being collected, so the earlier ones run with it too. Until it is
  // given a value it passes the real time on.
  const now = jest.spyOn(performance, 'now');
  afterAll(() => now.mockRestore());

  it.each([
    ['sees nothing of what has just come up', { changes: [100], taps: [[100, 550]], isAimed: false }, true],
    ['is blind after a slow change too', { changes: [5000], taps: [[100, 5300]], isAimed: false }, true],
    [
      'stays blind while it drums',
      {
        changes: [400],
        taps: [
          [100, 500],
          [100, 880],
        ],
        isAimed: false,
      },
      true,
    ],
    ['has seen it a moment later', { changes: [100], taps: [[100, 600]], isAimed: false }, false],
    ['finds what was there before', { changes: [], taps: [[100, 550]], isAimed: false }, false],
    ['means another place', { changes: [100], taps: [[200, 550]], isAimed: false }, false],
    [
      'comes back from another place',
      {
        changes: [100],
        taps: [
          [200, 400],
          [100, 550],
        ],
        isAimed: false,
      },
      false,
    ],
    [
      'tries again at a place that it has found since',
      {
        changes: [450],
        taps: [
          [200, 460],
          [200, 920],
        ],
        isAimed: false,
      },
      false,
    ],
    ['is no mouse, whose user looks at it', { changes: [100], taps: [[100, 550]], isAimed: true }, false],
  ])('%s', (_, { changes, taps, isAimed }, expected) => {
    start += 100_000;
    now.mockReturnValue(start);
    isTapEcho({ x: 100, y: 100, time: start });
    // The changes are reported before the taps, so a case can't place a change between two taps.
    for (const after of changes) {
      now.mockReturnValue(start + after);
      screenChanged();
    }
    for (const [x, after] of taps) {
      now.mockReturnValue(start + after);
      isTapEcho({ x, y: 100, time: start + after, isAimed });
    }
    // The clock still stands at the last tap, so the answer can't have expired. In the drumming
    // case the tap at 880 is 480 ms after the change, under the limit of 500, and blind because
    // the tap at 500 was.
    expect(isBlindTap()).toBe(expected);
  });
});
