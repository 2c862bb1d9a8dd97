/*
 * Plays the daily keeping of basic data against a fake clock, with BasicInfoManager,
 * findCachedTime and renewCopies mocked. A test plans a run with keepBasicData, then lets the
 * clock pass the 20 seconds before it starts and the 3 seconds of rest before its requests. The
 * planned timer, the running flag and the time of a project's last run live in the module and
 * outlast a single test.
 */
import { storage } from '@/core/storage';
import { platform } from '@/platform/platform';
import { isTapEcho } from '@/platform/tapEcho';
import { renewCopies } from '../billDownloads/billRecords';
import { BasicInfoManager } from './BasicInfoManager';
import { findCachedTime } from './basicDataFlag';
import { keepBasicData, stopKeeping } from './keepBasicData';

jest.mock('./BasicInfoManager');
jest.mock('./basicDataFlag');
jest.mock('../billDownloads/billRecords', () => ({ renewCopies: jest.fn(async () => undefined) }));

const NOW = new Date(2026, 2, 5, 9).getTime();
const download = BasicInfoManager.prototype.downloadBasicInfo as jest.Mock;
const cachedTime = findCachedTime as jest.Mock;
const pass = (seconds: number) => jest.advanceTimersByTimeAsync(seconds * 1000);
const tap = () => isTapEcho({ x: 100, y: 100, time: Date.now() });
let requests = 0;

beforeEach(() => {
  jest.useFakeTimers({ now: NOW });
  platform.os = 'android';
  storage.resetData();
  storage.saveLoginToken('T', 7);
  cachedTime.mockReset().mockResolvedValue(null);
  requests = 0;
  // Stands for a download of ten requests that asks the pace before each, so the counter shows how
  // many were let through.
  download.mockReset().mockImplementation(async (_onProgress, pace: () => Promise<void>) => {
    for (; requests < 10; requests += 1) await pace();
  });
});
afterEach(async () => {
  // A run that still sleeps would leave isKeeping set, and the next test's run would return at
  // once.
  await pass(100);
  jest.useRealTimers();
});

it('leaves the line to a user who is busy', async () => {
  keepBasicData();
  await pass(20);
  for (let count = 0; count < 10; count += 1) {
    tap();
    await pass(2);
  }
  expect([download.mock.calls.length, requests]).toEqual([1, 0]);
  // The run starts at 20 s and looks every 3 s. The last tap, at 38 s, is noticed at 41 s, and at
  // 44 s the count is unchanged. All ten requests then pass together, as they share one count.
  await pass(5);
  expect(requests).toBe(10);
});

it.each<[string, () => undefined | (() => void)]>([
  ['the user asks for the data himself', stopKeeping],
  [
    'he goes offline',
    () => {
      storage.setOfflineState(false);
      return undefined;
    },
  ],
])('ends when %s', async (_, end) => {
  keepBasicData();
  await pass(21);
  // At 21 s the first request sleeps until 23 s, so the end comes while it waits and the pace
  // throws instead of letting it go.
  const goOn = end();
  await pass(60);
  expect([download.mock.calls.length, requests]).toEqual([1, 0]);
  // Without this isWanted would stay false, and later tests would download nothing.
  goOn?.();
});

// It is 5 March, and a cached time counts as today's only if it starts with that date. The row
// with gaps comes before those that download anyway: their run would be noted for project 1001,
// and the hour would not have passed.
it.each([
  ['2026-3-5 0:10', 0, false],
  ['2026-3-5 0:10', 1, true],
  ['2026-3-4 23:50', 1, false],
  ['2026-3-15 8:00', 1, false],
])(
  'asks once a day: after %s %d times (something was left without an answer: %s)',
  async (time, count, hasGaps) => {
    storage.saveProject(1001, '');
    cachedTime.mockResolvedValue(time);
    jest.mocked(BasicInfoManager.prototype.hasGaps).mockResolvedValue(hasGaps);
    keepBasicData();
    keepBasicData();
    await pass(60);
    expect(download).toHaveBeenCalledTimes(count);
  },
);

it('renews the copies of bills after what forms need, whether that has come or not', async () => {
  jest.mocked(renewCopies).mockClear();
  download.mockImplementation(async () => {
    expect(renewCopies).not.toHaveBeenCalled();
    throw new Error('No answer');
  });
  keepBasicData();
  await pass(60);
  expect([download.mock.calls.length, jest.mocked(renewCopies).mock.calls.length]).toEqual([1, 1]);
});

it('fetches nothing in the enterprise portal, which has no project', async () => {
  storage.savePortalType(storage.enterprise);
  keepBasicData();
  await pass(60);
  expect(download).not.toHaveBeenCalled();
});

it('asks once an hour for what is left without an answer, however often the signal comes and goes', async () => {
  // A project of its own, since the last run of 1001 is still remembered.
  storage.saveProject(1002, '');
  cachedTime.mockResolvedValue('2026-3-5 0:10');
  jest.mocked(BasicInfoManager.prototype.hasGaps).mockResolvedValue(true);
  const changeNetwork = async () => {
    keepBasicData();
    await pass(60);
    return download.mock.calls.length;
  };
  expect([await changeNetwork(), await changeNetwork()]).toEqual([1, 1]);
  // The first run ended at about 23 s. The third begins at 3740 s, more than an hour later.
  await pass(3600);
  expect(await changeNetwork()).toBe(2);
});
