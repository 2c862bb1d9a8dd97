import { features } from '@/core/features';
import type { Id } from '@/core/types';
import { CONVERT_STATUS_SUCCESS } from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import { DownloadingRecordTable } from '@/offline/DownloadingRecordTable';
import { partialOf } from '@/offline/downloadFile';
import { type ModelFile, packageKey, revisionsOf } from '@/offline/models/ModelFile';
import { deviceEvents } from '@/platform/deviceEvents';
import { files } from '@/platform/files';
import { stayAwake } from '@/platform/stayAwake';
import { PackageDownload } from './PackageDownload';
import {
  managerOf,
  type PackageBatch,
  type PackageType,
  tellStopped,
  toPackagePath,
} from './PackageProgress';

const { useRemoteHtml: areOfOtherPlatform } = features;

const LEAST_FREE_BYTES = 10 * 1024 * 1024;

/** By package key, for models and drawings alike. */
const running = new Map<string, PackageDownload>();

/** Whether a package is on its way now; its row can also be left over from an earlier run of the app. */
export const isPackageRunning = (key: string): boolean => running.get(key)?.isStopped === false;

/** Brings packages to the device, so that models can be viewed without a network. */
export class ModelDownloader {
  constructor(readonly type: PackageType = 'model') {}

  async downloadMultiItems(list: ModelFile[], versionId: Id): Promise<void> {
    await Promise.all(list.map(file => this.downloadSingleItem(file, versionId)));
  }

  /** Ends when the package is ready or the user was told why it isn't. */
  async downloadSingleItem(file: ModelFile | null | undefined, versionId: Id): Promise<void> {
    if (file?.convertStatus !== CONVERT_STATUS_SUCCESS) return;
    // Their packages can't be opened, and a drawing that is on the phone is opened from there online, too.
    if (areOfOtherPlatform()) return Toast.info('模型和图纸只能在线查看，无法下载', 3);
    if ((await files.freeBytes()) < LEAST_FREE_BYTES) {
      return Toast.info(`没有足够的存储空间\n无法下载${file.name},请释放一些存储空间再重试`, 3);
    }
    const key = packageKey(file.fileId, versionId, file.versionIndex);
    // A second transfer would write into the file of the first.
    for (let older = running.get(key); older; older = running.get(key)) {
      if (!older.isStopped) return older.finished;
      await older.finished;
    }
    const download = new PackageDownload(this.type, file, versionId);
    running.set(key, download);
    await stayAwake(download.finished);
    if (running.get(key) === download) running.delete(key);
    await this.giveUpEarlier(file, versionId).catch(() => undefined);
  }

  /** Revisions that were on their way, paused or put off when this one came. */
  private async giveUpEarlier(file: ModelFile, versionId: Id): Promise<void> {
    const [own, ...earlier] = revisionsOf(file).map(index => packageKey(file.fileId, versionId, index));
    if (!(await managerOf(this.type).isDownloaded(own))) return;
    for (const key of earlier) {
      const [batch] = await new DownloadingRecordTable().getRecordByKey<PackageBatch>(key);
      if (batch) await this.cancelDownloadByJobId(batch);
    }
  }

  /** Back to "not downloaded"; files whose package isn't on its way are left alone. */
  async stopDownload(list: ModelFile[], versionId: Id): Promise<void> {
    for (const file of list) {
      const key = packageKey(file.fileId, versionId, file.versionIndex);
      if (!running.has(key)) continue;
      await this.removeTraces(key);
      await new DownloadingRecordTable().delete(key);
      tellStopped(key);
    }
  }

  /** The record can come from an earlier run of the app, whose job ids mean nothing now. */
  async cancelDownloadByJobId({ key, path }: PackageBatch): Promise<void> {
    await this.removeTraces(key, path);
    await new DownloadingRecordTable().delete(key);
  }

  /** Keeps the record, so that the download can go on later. */
  async stopDownloadByJobId(record: PackageBatch): Promise<void> {
    const paused = { ...record, size: 100, progress: null, total: 100 };
    await this.removeTraces(record.key, record.path);
    await new DownloadingRecordTable().saveRecord(record.key, paused, true);
    deviceEvents.emit(record.key, paused);
  }

  private async removeTraces(key: string, path?: string): Promise<void> {
    const download = running.get(key);
    download?.stop();
    await download?.finished;
    await managerOf(this.type).delete(key);
    if (!path) return;
    const archive = `${files.cacheRoot}/${toPackagePath(path)}`;
    await files.unlink(archive);
    await files.unlink(partialOf(archive));
  }
}

/** The same for drawings, which have no tree. */
export class BlueprintDownloadType extends ModelDownloader {
  constructor() {
    super('blueprint');
  }
}
