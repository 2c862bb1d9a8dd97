import { Retry } from '@/core/Retry';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { Toast } from '@/framework/Toast';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import {
  SYNC_DONE,
  SYNC_FAILED,
  SYNC_WAITING,
  type SyncRecordTable,
  type SyncState,
  type SyncTaskRecord,
} from '@/offline/SyncRecordTable';
import { deviceEvents } from '@/platform/deviceEvents';
import { platform } from '@/platform/platform';
import { keepBasicData } from '@/services/basicData/keepBasicData';
import { findProjectName } from '@/services/replay/listUnsentWork';
import { LEFT_EVENT, OfflineSyncManager, REFUSED_EVENT } from '@/services/replay/OfflineSyncManager';

const SHORTEST_INTERVAL_MS = 3000;
/** Work that nobody has but this phone doesn't wait half an hour for a server that is back. */
const LONGEST_RETRY_MS = 5 * 60_000;

const REFUSED = '有单据同步失败，请查看离线管理';

/** The list that tells why is that of the project, which may belong to another tenant. */
const describeRefused = (projectId: Id): string => {
  if (storage.isCurrentProject(projectId)) return REFUSED;
  return `${findProjectName(projectId) ?? '其他项目'}有单据同步失败，请切换到该项目查看离线管理`;
};

const retry = new Retry(() => start(), 60_000, LONGEST_RETRY_MS);
let lastStart = Number.NEGATIVE_INFINITY;
let planned: ReturnType<typeof setTimeout> | undefined;
/** Lists that were opened meanwhile don't have it yet. */
let onDecided: (() => void) | undefined;

const startSoon = (): void => {
  retry.renew();
  clearTimeout(planned);
  planned = setTimeout(start, Math.max(0, lastStart + SHORTEST_INTERVAL_MS - performance.now()));
};

/** What has waited, until the user is told what became of it: runs can overlap. */
const untold = new Set<string>();
const nameIn = ({ tableName }: SyncRecordTable, type: string, id: unknown) => `${tableName} ${type}:${id}`;

const tellOfSent = async (table: SyncRecordTable): Promise<void> => {
  if (untold.size === 0) return;
  // A new record has got an id from the server.
  const isNews = ({ type, id, localId }: SyncTaskRecord) =>
    [id, localId].filter(known => untold.delete(nameIn(table, type, known))).length > 0;
  const countIn = async (state: SyncState) => (await table.getRecordsByState(state)).filter(isNews).length;
  const [sent, refused] = [await countIn(SYNC_DONE), await countIn(SYNC_FAILED)];
  if (sent + refused > 0) onDecided?.();
  if (sent === 0) return;
  Toast.whenUncovered(() =>
    refused > 0 ? Toast.info(`${sent}张单据已同步；${REFUSED}`, 4) : Toast.success(`${sent}张单据已同步`),
  );
};

const start = (): void => {
  NetWorkUtil.isNetWorkConnected(async isConnected => {
    if (!isConnected || !OfflineStateUtil.isOnLine() || !storage.isLogin()) return;
    lastStart = performance.now();
    const manager = new OfflineSyncManager();
    const waiting = await manager.getRecordsByState(SYNC_WAITING).catch(() => []);
    for (const { type, id } of waiting) untold.add(nameIn(manager, type, id));
    const isDecided = await manager.syncList().catch(() => false);
    await tellOfSent(manager).catch(() => undefined);
    const areOthersDecided = await manager.syncOthers();
    if (!isDecided || !areOthersDecided) {
      retry.later();
      // On a dead line, which no phone tells of, it looks more often than this tries.
      return NetWorkUtil.showOverlay(false);
    }
    retry.renew();
    keepBasicData();
  });
};

/**
 * Sends what was done offline whenever the home page is to look after its data. Answers how to stop listening;
 * a run that is planned still comes, since the next home page can already be there.
 */
export const followReplay = (tellLists?: () => void): (() => void) => {
  onDecided = tellLists;
  if (platform.os === 'web') {
    // A browser that was never offline has nothing to send, and needs no tables.
    if (storage.getOfflineState() === undefined) return () => undefined;
    // Only phones are told of their network, and look after their data then.
    startSoon();
  }
  const stops = [
    deviceEvents.on('mainRefresh', startSoon),
    deviceEvents.on(LEFT_EVENT, () => retry.later()),
    deviceEvents.on(REFUSED_EVENT, (projectId: Id) =>
      Toast.whenUncovered(() => Toast.info(describeRefused(projectId), 4)),
    ),
  ];
  return () => {
    for (const stop of stops) stop();
  };
};
