import { isTapEcho, screenChanged } from './tapEcho';

let start = 0;

const tapAt = (x: number, time: number) => isTapEcho({ x, y: 100, time });

afterEach(() => jest.useRealTimers());

it.each([
  ['the same place at once, after a page has opened', { x: 110, after: 200, opens: true }, true],
  ['another place', { x: 200, after: 200, opens: true }, false],
  ['the same place later', { x: 110, after: 900, opens: true }, false],
  ['the same place, with nothing opened between', { x: 110, after: 200, opens: false }, false],
])('swallows a second tap only as the echo of the first: %s', (_, { x, after, opens }, expected) => {
  // Each case begins long after the last one.
  start += 10_000;
  jest.useFakeTimers({ now: start });
  tapAt(100, start);
  jest.setSystemTime(start + 20);
  if (opens) screenChanged();
  expect(tapAt(x, start + after)).toBe(expected);
});
