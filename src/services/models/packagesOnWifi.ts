import { Retry } from '@/core/Retry';
import { storage } from '@/core/storage';
import type { Id } from '@/core/types';
import { DownloadingRecordTable } from '@/offline/DownloadingRecordTable';
import type { ModelFile } from '@/offline/models/ModelFile';
import { NetWorkUtil } from '@/offline/NetWorkUtil';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { deviceEvents } from '@/platform/deviceEvents';
import { platform } from '@/platform/platform';
import { ModelDownloader } from './ModelDownloader';
import { managerOf, type PackageBatch, type PackageType, tellWaiting, toBatch } from './PackageProgress';
import { updateModelOfflineStatus } from './packageApi';

const listWaiting = async (): Promise<PackageBatch[]> =>
  (await new DownloadingRecordTable().getAllRecords())
    .map((row): PackageBatch => JSON.parse(row.value))
    .filter(({ waitsForWifi }) => waitsForWifi);

/** The server may still be building a package, and nothing tells when it is done, or that it never will be. */
const retry = new Retry(() => fetchOnWifi());

const fetchWaiting = async (): Promise<void> => {
  const projectId = storage.loadProject();
  for (const { type, params } of await listWaiting()) {
    if (storage.loadProject() !== projectId) return;
    await new ModelDownloader(type).downloadSingleItem(params.item, params.versionId);
  }
  if ((await listWaiting()).length > 0) retry.later();
  else retry.stop();
};

const fetchOnWifi = (): void => {
  if (!storage.isLogin() || !OfflineStateUtil.isOnLine()) return;
  NetWorkUtil.isWifi(isWifi => {
    if (isWifi) fetchWaiting().catch(() => undefined);
  });
};

let isFollowing = false;

/** Brings what its user has put off until there is Wi-Fi, now or whenever the network has changed. */
export const followWifi = (): void => {
  if (platform.os === 'web') return;
  if (!isFollowing) deviceEvents.on('mainRefresh', () => retry.now());
  isFollowing = true;
  retry.now();
};

/** The choice is kept with the download: by the time there is Wi-Fi, the app has often been closed. */
export const downloadOnWifi = async (type: PackageType, file: ModelFile, versionId: Id): Promise<void> => {
  const paused = { jobId: 0, path: '', progress: null, total: 100, size: 100, waitsForWifi: true };
  const batch = toBatch({ type, file, versionId }, paused);
  await new DownloadingRecordTable().saveRecord(batch.key, batch, true);
  tellWaiting(batch.key);
  // By then it is to be built.
  updateModelOfflineStatus(managerOf(type).names, versionId, [file]).catch(() => undefined);
};
