import type { Id } from '@/core/types';
import { DOCTYPE_DRAWING, DOCTYPE_MODEL } from '@/framework/constants';
import { DownloadingRecordTable } from '@/offline/DownloadingRecordTable';
import { changeTwoDecimalF } from '@/offline/models/downloadedFiles';
import { type ModelFile, packageKey } from '@/offline/models/ModelFile';
import { ModelManagerBase } from '@/offline/models/ModelManagerBase';
import type { ModelDownloadState } from '@/offline/models/PackageTable';
import { deviceEvents } from '@/platform/deviceEvents';

export type PackageType = 'model' | 'blueprint';

/** A running or paused package among the download batches. */
export interface PackageBatch {
  key: string;
  type: PackageType;
  title: string;
  jobId: number;
  /** Of the archive, below `cacheRoot`: a system update can move the app's folders. */
  path: string;
  progress: number | null;
  total: number;
  size: number;
  params: { item: ModelFile; versionId: Id };
  /** Its user does not want it over mobile data. */
  waitsForWifi?: boolean;
  [field: string]: unknown;
}

/** Earlier releases stored the whole path. */
export const toPackagePath = (path: string): string => path.split('/bimcache/').at(-1) ?? '';

export const managerOf = (type: PackageType): ModelManagerBase =>
  new ModelManagerBase({ docType: type === 'model' ? DOCTYPE_MODEL : DOCTYPE_DRAWING });

interface PackageFile {
  type: PackageType;
  file: ModelFile;
  versionId: Id;
}

type Transfer = Pick<PackageBatch, 'jobId' | 'path' | 'progress' | 'total' | 'size' | 'waitsForWifi'>;

export const toBatch = (
  { type, file, versionId }: PackageFile,
  transfer: Transfer,
  startTime = Date.now(),
): PackageBatch => ({
  key: packageKey(file.fileId, versionId, file.versionIndex),
  type,
  title: file.name,
  subTitle: '',
  timeText: '',
  downloadTime: '',
  qcState: [],
  startTime,
  endTime: startTime,
  time: Date.now(),
  ...transfer,
  params: { item: file, versionId },
});

/** Tells listeners and tables how far a package is. It keeps to the tables of the project it began in. */
export class PackageProgress {
  readonly key: string;
  readonly manager: ModelManagerBase;
  private records = new DownloadingRecordTable();
  private startTime = Date.now();

  constructor(
    readonly type: PackageType,
    readonly file: ModelFile,
    readonly versionId: Id,
    private folder: string,
  ) {
    this.key = packageKey(file.fileId, versionId, file.versionIndex);
    this.manager = managerOf(type);
  }

  private tell(changes: Pick<ModelDownloadState, 'progress' | 'total' | 'done' | 'size'>) {
    const state: ModelDownloadState = {
      key: this.key,
      value: this.folder,
      projectVersionId: String(this.versionId),
      fileId: String(this.file.fileId),
      parentId: String(this.file.parentId ?? ''),
      updateTime: String(this.startTime),
      item: JSON.stringify(this.file),
      ...changes,
    };
    deviceEvents.emit(this.key, { ...state, item: this.file });
    return state;
  }

  announce(): void {
    this.tell({ progress: '0', total: '100', done: 'false', size: '10' });
  }

  private report(bytes: number, total: number, done: 'true' | 'false'): Promise<void> {
    const size = changeTwoDecimalF(total / 1024 / 1024);
    return this.manager.update(this.tell({ progress: String(bytes), total: String(total), done, size }));
  }

  advance(bytes: number, total: number): void {
    // The last step is written for certain; a lost one in between is no reason to end the download.
    this.report(bytes, total, 'false').catch(() => undefined);
  }

  /** From here on the package is started again after a failure or a restart of the app. */
  async begin(jobId: number, path: string, total: number): Promise<void> {
    this.advance(0, total);
    const waitsForWifi = await this.isPutOff();
    const transfer = { jobId, path: toPackagePath(path), progress: 0, total, size: 11, waitsForWifi };
    const batch = toBatch(this, transfer, this.startTime);
    await this.records.saveRecord(this.key, batch, total > 0);
  }

  private async isPutOff(): Promise<boolean | undefined> {
    return (await this.records.getRecordByKey<PackageBatch>(this.key))[0]?.waitsForWifi;
  }

  async finish(bytes: number): Promise<void> {
    await this.report(bytes, bytes, 'true');
    await this.records.deleteRecord(this.key);
    deviceEvents.emit('model_red_point');
  }

  /** Not downloaded, as before; its batch record stays for the next start. */
  async giveUp(): Promise<void> {
    await this.manager.delete(this.key);
    tellStopped(this.key);
    if (await this.isPutOff()) tellWaiting(this.key);
  }
}

export const tellStopped = (key: string): void =>
  deviceEvents.emit(key, { key, progress: null, total: 100, size: 10 });

export const tellWaiting = (key: string): void =>
  deviceEvents.emit(key, { key, progress: null, waitsForWifi: true });
