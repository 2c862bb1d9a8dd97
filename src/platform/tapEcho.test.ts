import { countTaps, isTapEcho, screenChanged } from './tapEcho';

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
  expect([200, 400, 600].map(after => tapAt(105, start + after))).toEqual([true, true, true]);
});
