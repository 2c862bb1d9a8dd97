import { storage } from '@/core/storage';
import { Toast } from '@/framework/Toast';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { platform } from '@/platform/platform';
import { OfflineSyncManager, REFUSED_EVENT } from '@/services/replay/OfflineSyncManager';

const SHORTEST_INTERVAL_MS = 3000;
/** The signal can be good and the server away for a moment, and then nothing else would ask for another run. */
const RETRY_MS = 60_000;

let lastStart = 0;
let planned: ReturnType<typeof setTimeout> | undefined;

const plan = (delay: number): void => {
  clearTimeout(planned);
  planned = setTimeout(start, Math.max(delay, lastStart + SHORTEST_INTERVAL_MS - Date.now()));
};

const start = (): void =>
  NetWorkUtil.isNetWorkConnected(async isConnected => {
    if (!isConnected || !OfflineStateUtil.isOnLine() || !storage.isLogin()) return;
    lastStart = Date.now();
    const isDecided = await new OfflineSyncManager().syncList().catch(() => false);
    if (!isDecided) plan(RETRY_MS);
  });

/**
 * Sends what was done offline whenever the home page is to look after its data. Answers how to stop listening;
 * a run that is planned still comes, since the next home page can already be there.
 */
export const followReplay = (): (() => void) => {
  if (platform.os === 'web') return () => undefined;
  const stops = [
    deviceEvents.on('mainRefresh', () => plan(0)),
    deviceEvents.on(REFUSED_EVENT, () => Toast.info('有单据同步失败，请查看离线管理', 4)),
  ];
  return () => {
    for (const stop of stops) stop();
  };
};
