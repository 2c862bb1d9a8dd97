/*
 * Checks when oneWrite() starts a write, what it does once the write has ended, and how
 * untilWritten() waits for it. Touches, routes and the online state are set by hand in shared
 * modules, so the order of the steps within a test matters.
 */
import { ConsoleUtil } from '@/core/ConsoleUtil';
import type { Navigation } from '@/core/Navigation';
import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { isTapEcho, screenChanged } from '@/platform/tapEcho';
import { oneWrite, untilWritten } from './oneWrite';
import { rowWrite } from './rowWrite';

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
  // Only 5 points from the touch before the screen changed, so it counts as an echo of that one.
  touch(105);
  await oneWrite(write);
  expect(write).not.toHaveBeenCalled();
  expect(info).toHaveBeenCalledWith(expect.stringContaining('再点一次'));
  // A step goes through although the last touch is still the echo.
  await oneWrite(write, { isStep: true });
  expect(write).toHaveBeenCalledTimes(1);
  // Far enough from the earlier spot to count as a touch of its own.
  touch(200);
  await oneWrite(write);
  expect(write).toHaveBeenCalledTimes(2);
});

// The last column lists the calls of suggestAgain with their arguments; an empty list means that
// the mode is not looked at.
it.each([
  ['a form that only the server can take', true, undefined, []],
  ['a form that works offline too', true, true, [[true]]],
  ['a form that is not on the phone', true, false, []],
  ['a form in offline mode', false, true, [[false]]],
  ['a form that can not be kept there', false, false, [[true]]],
  ['a form that its name tells', true, 'page', [[true]]],
  ['such a form in offline mode', false, 'page', [[false]]],
  ['a row of the server', true, 'row', []],
  ['a row in offline mode', false, 'row', [[false]]],
])('has the mode looked at after the write of %s', async (_, isOnline, isKept, looks) => {
  const suggestAgain = jest.spyOn(NetWorkUtil, 'suggestAgain').mockReset();
  // Takes true for online, in spite of its name.
  storage.setOfflineState(isOnline);
  const worksOffline = typeof isKept === 'boolean' ? async () => isKept : undefined;
  const routes = [isKept === 'page' ? 'NewPage' : 'HomePage', 'QualitySubmitPage'].map(name => ({
    key: name,
    name,
  }));
  storage.setRootNavigation({ getState: () => ({ key: '', routes }) } as Partial<Navigation> as Navigation);
  // The write below empties routes, so a form that its name tells must be recognised before its
  // write runs.
  if (isKept === 'row') await rowWrite({}, async () => true);
  // What was sent leaves its form.
  else await oneWrite(async () => void routes.splice(0), { worksOffline });
  await jest.runAllTimersAsync();
  expect(suggestAgain.mock.calls).toEqual(looks);
  // The storage is shared, so the next test needs it back online and without a navigation.
  storage.setOfflineState(true);
  storage.setRootNavigation(null);
});

it('is over for whoever waits, and uncovers the page, also when nobody has foreseen its failure', async () => {
  await untilWritten();
  const [report, fail] = [jest.spyOn(ConsoleUtil, 'report').mockReset(), jest.spyOn(Toast, 'fail')];
  let isOver = false;
  let end = (_fault: Error) => {};
  // Hands its reject function out, so that the test decides when the write ends.
  const writing = oneWrite(() => new Promise((_, reject) => (end = reject)));
  const waiting = untilWritten().then(() => {
    isOver = true;
  });
  await jest.advanceTimersByTimeAsync(60_000);
  expect(isOver).toBe(false);
  const fault = new TypeError('files is null');
  end(fault);
  // The write has failed, yet its promise must resolve: a rejection would end the test here.
  await Promise.all([writing, waiting]);
  expect(report).toHaveBeenCalledWith(fault);
  expect(fail).toHaveBeenCalledWith('操作中断，请查看后重试');
});
