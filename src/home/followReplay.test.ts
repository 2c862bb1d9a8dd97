import { storage } from '@/core/storage';
import { deviceEvents } from '@/platform/deviceEvents';
import { setNetworkState } from '@/platform/network.node';
import { platform } from '@/platform/platform';
import { OfflineSyncManager } from '@/services/replay/OfflineSyncManager';
import { followReplay } from './followReplay';

jest.mock('@/services/replay/OfflineSyncManager');
const runs = OfflineSyncManager.prototype.syncList as jest.Mock;
let stop: () => void;
let now = Date.now();

beforeEach(() => {
  // Each test begins later than the last one ended.
  now += 1_000_000;
  jest.useFakeTimers({ now });
  platform.os = 'android';
  storage.resetData();
  storage.saveLoginToken('T', 7);
  runs.mockReset().mockResolvedValue(true);
  stop = followReplay();
});
afterEach(async () => {
  stop();
  await jest.advanceTimersByTimeAsync(100_000);
  jest.useRealTimers();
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
  await jest.advanceTimersByTimeAsync(3000);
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

it('tries again by itself when the server did not answer', async () => {
  runs.mockResolvedValueOnce(false);
  await refresh(61_000);
  expect(runs).toHaveBeenCalledTimes(2);
});
