/*
 * Checks with fake timers when the picture asks for its address, using a mocked lookup that
 * answers null unless a test sets something else.
 */
import { act, render, screen } from '@testing-library/react-native';
import { getBimFileUrlThumbnail } from '@/api/attachment';
import { OnlineImageView } from './OnlineImageView';

jest.mock('@/api/attachment');

const lookUp = jest.mocked(getBimFileUrlThumbnail);
const pass = (time: number) => act(() => jest.advanceTimersByTimeAsync(time));

beforeEach(() => {
  jest.useFakeTimers();
  lookUp.mockReset().mockResolvedValue(null);
});
afterEach(() => jest.useRealTimers());

it('asks four times, ever more patiently', async () => {
  render(<OnlineImageView objectId="a" />);
  const asked: number[] = [];
  // The waits of 1010, 2010 and 3010 ms run one after the other, so the calls fall at 0, 1010,
  // 3020 and 6030 ms. Each pair of steps stops 1 ms short and then reaches the call; the last
  // minute proves there is no fifth.
  for (const time of [0, 1009, 1, 2009, 1, 3009, 1, 60_000]) {
    await pass(time);
    asked.push(lookUp.mock.calls.length);
  }
  expect(asked).toEqual([1, 1, 2, 2, 3, 3, 4, 4]);
});

it('asks no more for a picture that has been replaced or has gone', async () => {
  render(<OnlineImageView objectId="a" />);
  await pass(0);
  lookUp.mockResolvedValue('http://localhost/b.png');
  // Later tries for "a" may still be waiting here; they end without a call because the id in the
  // props has changed.
  screen.rerender(<OnlineImageView objectId="b" />);
  await pass(60_000);
  expect(lookUp.mock.calls).toEqual([['a'], ['b']]);
  lookUp.mockResolvedValue(null);
  screen.rerender(<OnlineImageView objectId="c" />);
  await pass(0);
  screen.unmount();
  await pass(60_000);
  expect(lookUp).toHaveBeenCalledTimes(3);
});
