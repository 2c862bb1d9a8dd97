import * as http from '@/core/http';
import { Toast } from '@/framework/Toast';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { isTapEcho, screenChanged } from '@/platform/tapEcho';
import { oneWrite, untilWritten, writeInAnyMode } from './oneWrite';

const touch = (x: number) => isTapEcho({ x, y: 100, time: Date.now() });

beforeEach(() => jest.useFakeTimers({ now: Date.now() + 60_000 }));
afterEach(() => jest.useRealTimers());

it('begins nothing for a thumb that has not seen what it touches, and tells it', async () => {
  const write = jest.fn(async () => undefined);
  const info = jest.spyOn(Toast, 'info');
  touch(100);
  // Of the draft before, in the same place.
  Toast.success('提交成功');
  screenChanged();
  jest.advanceTimersByTime(460);
  touch(105);
  await oneWrite(write);
  expect(write).not.toHaveBeenCalled();
  expect(info).toHaveBeenCalledWith(expect.stringContaining('再点一次'));
  await oneWrite(write, { isStep: true });
  expect(write).toHaveBeenCalledTimes(1);
  touch(200);
  await oneWrite(write);
  expect(write).toHaveBeenCalledTimes(2);
});

it.each([
  ['a form that only the server can take', oneWrite, 0],
  ['a form that works offline too', writeInAnyMode, 1],
  [
    'a form that is not on the phone',
    (write: () => Promise<void>) => oneWrite(write, { worksOffline: async () => false }),
    0,
  ],
])('offers the offline mode after silence to the user of %s', async (_, write, offers) => {
  jest.spyOn(http, 'isServerSilent').mockResolvedValue(true);
  const suggestOffline = jest.spyOn(NetWorkUtil, 'suggestOffline').mockClear();
  await write(async () => undefined);
  await jest.runAllTimersAsync();
  expect(suggestOffline).toHaveBeenCalledTimes(offers);
});

it('is waited for, also when it fails', async () => {
  await untilWritten();
  const steps: string[] = [];
  let fail = () => {};
  const writing = oneWrite(
    () =>
      new Promise((_, reject) => {
        fail = () => reject(new Error('提交失败'));
      }),
  ).catch(() => steps.push('failed'));
  const waiting = untilWritten().then(() => steps.push('over'));
  expect(steps).toEqual([]);
  fail();
  await Promise.all([writing, waiting]);
  expect(steps.sort()).toEqual(['failed', 'over']);
});
