/*
 * Tests when followReplay starts a run of the sync manager and what it tells the user afterwards.
 * The manager is mocked: runs stands for the sending, log for the records in a given state, while
 * device events and fake timers drive the follower. A follower is started before each test and its
 * stop function kept in a shared variable, so that a test can end it and begin another.
 */
import { storage } from '@/core/storage';
import type { TenantId } from '@/core/types';
import { Toast } from '@/framework/Toast';
import { deviceEvents } from '@/platform/deviceEvents';
import { setNetworkState } from '@/platform/network.node';
import { platform } from '@/platform/platform';
import { LEFT_EVENT, OfflineSyncManager, REFUSED_EVENT } from '@/services/replay/OfflineSyncManager';
import { followReplay } from './followReplay';

jest.mock('@/services/replay/OfflineSyncManager');
jest.mock('@/services/basicData/keepBasicData');
/**
 * The mocks sit on the prototype, so they also answer for an instance that followReplay makes
 * itself.
 */
const { syncList, syncOthers, getRecordsByState } = OfflineSyncManager.prototype;
const runs = syncList as jest.Mock;
const log = getRecordsByState as jest.Mock;
let stop: () => void;

beforeAll(() => void jest.useFakeTimers());
afterAll(() => void jest.useRealTimers());
beforeEach(() => {
  platform.os = 'android';
  storage.resetData();
  storage.saveLoginToken('T', 7);
  runs.mockReset().mockResolvedValue(true);
  (syncOthers as jest.Mock).mockResolvedValue(true);
  log.mockReset().mockResolvedValue([]);
  stop = followReplay();
});
afterEach(async () => {
  stop();
  // Lets timers that are still pending run out, so that none reaches into the next test.
  await jest.advanceTimersByTimeAsync(600_000);
  setNetworkState({ type: 'wifi', isConnected: true });
});

const refresh = async (wait = 0) => {
  deviceEvents.emit('mainRefresh', {});
  await jest.advanceTimersByTimeAsync(wait);
};

it('starts a run at most every three seconds, and forgets none', async () => {
  await refresh(100);
  await refresh(100);
  await refresh(100);
  expect(runs).toHaveBeenCalledTimes(1);
  // Three refreshes within 300 ms start one run; the two that came too early share a second one
  // after the pause.
  await jest.advanceTimersByTimeAsync(3000);
  expect(runs).toHaveBeenCalledTimes(2);
});

it('sends at once after the clock was put back', async () => {
  await refresh(5000);
  // The clock goes back a day. A plain comparison with the time of the last run would hold the
  // next one back that long.
  jest.setSystemTime(Date.now() - 86_400_000);
  await refresh(5000);
  expect(runs).toHaveBeenCalledTimes(2);
});

it.each([
  ['offline', () => storage.setOfflineState(false)],
  ['without a network', () => setNetworkState({ type: 'none', isConnected: false })],
  ['signed out', () => storage.saveLoginToken('', 7)],
])('starts nothing %s', async (_name, change) => {
  change();
  await refresh(5000);
  expect(runs).not.toHaveBeenCalled();
});

it('sends what a form has left waiting', async () => {
  await refresh(61_000);
  expect(runs).toHaveBeenCalledTimes(1);
  // The minute before brought no second run, so the next one is owed to this event.
  deviceEvents.emit(LEFT_EVENT);
  await jest.advanceTimersByTimeAsync(61_000);
  expect(runs).toHaveBeenCalledTimes(2);
});

it('sends what was written offline in a browser', async () => {
  stop();
  platform.os = 'web';
  stop = followReplay();
  await refresh(5000);
  expect(runs).not.toHaveBeenCalled();
  // True means online. The new follower sends without a refresh.
  storage.setOfflineState(true);
  stop = followReplay();
  await jest.advanceTimersByTimeAsync(5000);
  expect(runs).toHaveBeenCalledTimes(1);
});

it('tries again by itself when the server did not answer', async () => {
  runs.mockResolvedValue(false);
  await refresh(61_000);
  expect(runs).toHaveBeenCalledTimes(2);
  await jest.advanceTimersByTimeAsync(3_600_000);
  // A try each minute would make about 60 calls in this time; fewer than 20 means that the pauses
  // must be longer.
  expect(runs.mock.calls.length).toBeLessThan(20);
  runs.mockClear().mockResolvedValue(true);
  await jest.advanceTimersByTimeAsync(3_600_000);
  // One success ends the tries: a single call in the whole hour.
  expect(runs).toHaveBeenCalledTimes(1);
});

it.each([
  ['待同步 已同步 已同步 已同步', '2张单据已同步'],
  ['已同步 已同步 同步失败 已同步', '2张单据已同步；有单据同步失败，请查看离线管理'],
  ['待同步 待同步 待同步 已同步', undefined],
])('tells what has become of the work that waited: %s', async (states, told) => {
  const seen: string[] = [];
  const tell = (text: string) => void seen.push(text);
  jest.spyOn(Toast, 'info').mockImplementation(tell);
  jest.spyOn(Toast, 'success').mockImplementation(tell);
  // Gives the records that are now in the state asked for. In the first row 已同步 yields the ids
  // 9001, 9002 and 9003, and 待同步 yields 9000.
  const read = (state: string) =>
    states
      .split(' ')
      .flatMap((now, index) => (now === state ? { id: 9000 + index, localId: `_${index}` } : []));
  // The last one was sent long ago.
  log.mockResolvedValueOnce([{ id: '_0' }, { id: 9001 }, { id: '_2' }]);
  // The first look finds three waiting records, named by local id or by the server's. In the first
  // row _0 still waits while 9001 and _2 are done, which makes two; the fourth was not waiting and
  // doesn't count.
  log.mockImplementation(async state => read(state));
  const updateLists = jest.fn();
  stop();
  stop = followReplay(updateLists);
  await refresh(100);
  expect([seen.at(-1), updateLists.mock.calls.length]).toEqual([told, told ? 1 : 0]);
});

it('counts a bill once when two runs overlap', async () => {
  const told: string[] = [];
  jest.spyOn(Toast, 'success').mockImplementation(text => void told.push(text));
  const ends: ((isDecided: boolean) => void)[] = [];
  // A run stays open until the test ends it, so the second starts while the first is under way.
  runs.mockImplementation(() => new Promise(end => ends.push(end)));
  log.mockResolvedValueOnce([{ id: 1 }, { id: 2 }, { id: 3 }]);
  await refresh(100);
  // Record 3 waits in both looks, so 3 and 2 records make 4 bills, not 5.
  log.mockResolvedValueOnce([{ id: 3 }, { id: 4 }]);
  await refresh(5000);
  const done = [{ id: 1 }, { id: 2 }, { id: 3 }, { id: 4 }];
  log.mockImplementation(async state => (state === '已同步' ? done : []));
  for (const end of ends) end(true);
  await jest.advanceTimersByTimeAsync(100);
  expect(told).toEqual(['4张单据已同步']);
});

it('names the project in which something was refused, when it is not the current one', () => {
  const tell = jest.spyOn(Toast, 'info').mockReset();
  const enter = (tenantId: number, id: number, name: string) => {
    storage.saveLastTenant(tenantId as TenantId);
    storage.saveTenantInfo(JSON.stringify({ value: { id: tenantId, tenantId } }));
    storage.saveProject(id, name);
    storage.saveProjectRecent({ id, name });
  };
  enter(9002, 2001, '中心广场');
  storage.setUnsentProject('2001', true);
  enter(9001, 1001, '滨江一期');
  // Entered last, so 1002 is the current project and the only one of the three told without a
  // name.
  enter(9001, 1002, '滨江二期');
  storage.saveUserInfo({
    accountInfo: {
      userTenants: [
        { id: 501, tenantId: 9001 },
        { id: 601, tenantId: 9002 },
      ],
    },
  } as never);
  for (const id of ['2001', '1001', '1002']) deviceEvents.emit(REFUSED_EVENT, id);
  expect(tell.mock.calls.map(([text]) => text)).toEqual([
    '中心广场有单据同步失败，请切换到该项目查看离线管理',
    '滨江一期有单据同步失败，请切换到该项目查看离线管理',
    '有单据同步失败，请查看离线管理',
  ]);
});
