import type { Id } from '@/core/types';
import { TableDao } from '../TableDao';
import { changeTwoDecimalF, type DownloadedSizes, sizeOfNewestRevision, sum } from './downloadedFiles';
import { type ModelFile, packageKey, revisionsOf } from './ModelFile';

/** The state of one package: its row, and the payload of the event named by its key. All texts. */
export interface ModelDownloadState {
  key: string;
  /** The folder that the package unpacks into. */
  value: string;
  projectVersionId: string;
  fileId: string;
  parentId: string;
  progress: string;
  total: string;
  /** Only "true" counts as downloaded. */
  done: 'true' | 'false';
  /** In megabytes with two decimals. */
  size: string;
  updateTime: string;
  /** The file's entry as JSON text. */
  item: string;
}

/** A row for each package that is on the device or on its way. */
export class PackageTable {
  private table: TableDao;

  constructor(readonly tableName: string) {
    this.table = new TableDao(tableName);
  }

  queryByKey(key: string): Promise<ModelDownloadState | null> {
    return this.table.queryRow(key) as Promise<ModelDownloadState | null>;
  }

  async isDownloaded(key: string): Promise<boolean> {
    return (await this.queryByKey(key))?.done === 'true';
  }

  update(state: ModelDownloadState): Promise<void> {
    return this.table.updateData({ ...state });
  }

  delete(key: string): Promise<void> {
    return this.table.delete(key);
  }

  clear(): Promise<void> {
    return this.table.deleteAll();
  }

  /** With every revision of the file. */
  async deleteModel(file: ModelFile, versionId: Id): Promise<void> {
    for (const index of revisionsOf(file)) await this.delete(packageKey(file.fileId, versionId, index));
  }

  /** Of the newest revision that is on the device or on its way. */
  async findState(file: ModelFile, versionId: Id): Promise<ModelDownloadState | null> {
    for (const index of revisionsOf(file)) {
      const state = await this.queryByKey(packageKey(file.fileId, versionId, index));
      if (state) return state;
    }
    return null;
  }

  getDownloaded(): Promise<ModelDownloadState[]> {
    return this.table.queryRows({ where: 'done = ?', args: ['true'] }) as Promise<object[]> as Promise<
      ModelDownloadState[]
    >;
  }

  async getSizes(): Promise<DownloadedSizes> {
    return new Map((await this.getDownloaded()).map(row => [row.key, Number.parseFloat(row.size) || 0]));
  }

  async getModelSizeByVersionIndex(fileId: Id, versionId: Id, versionIndex: number): Promise<number> {
    return (await this.getSizes()).get(packageKey(fileId, versionId, versionIndex)) ?? 0;
  }

  /** Of the newest downloaded revision. */
  async getDownloadedFileSize(file: ModelFile, versionId: Id): Promise<number> {
    return sizeOfNewestRevision(file, versionId, await this.getSizes());
  }

  async getDownloadedModelSize(): Promise<string> {
    return changeTwoDecimalF(sum([...(await this.getSizes()).values()]));
  }
}
