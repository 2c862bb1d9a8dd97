import { BackupTable } from '@/offline/BackupTable';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { DirManager } from '@/offline/DirManager';
import { DownloadingRecordTable } from '@/offline/DownloadingRecordTable';
import { MarkupOfflineStore } from '@/offline/MarkupOfflineStore';
import { BlueprintManagerBase, ModelManagerBase } from '@/offline/models/ModelManagerBase';
import { ModelTreeManager } from '@/offline/models/ModelTreeManager';
import { SYNC_DONE, SyncRecordTable } from '@/offline/SyncRecordTable';
import { ModelDownloader } from '../models/ModelDownloader';
import type { PackageBatch } from '../models/PackageProgress';
import { ConditionTable } from './ConditionTable';
import { stopDownloads } from './downloads';
import { openStore } from './offlineStores';
import { BATCH_TYPES } from './recordTypes';

/** Those of models and drawings lie beside the bills' downloads. */
const stopPackages = async (records: DownloadingRecordTable): Promise<void> => {
  for (const row of await records.getAllRecords()) {
    const batch: PackageBatch = JSON.parse(row.value);
    await new ModelDownloader(batch.type).cancelDownloadByJobId(batch);
  }
};

/** Takes from the device what it keeps for work without a network in the project that was current when it was made. */
export class OfflineRecordsReset {
  private records = BATCH_TYPES.map(openStore);
  private files = [new ModelManagerBase(), new BlueprintManagerBase()];
  private trees = new ModelTreeManager();
  private downloading = new DownloadingRecordTable();
  private sync = new SyncRecordTable();
  private copies = new BackupTable('quality');
  private others = [
    new BasicDataCache(),
    new MarkupOfflineStore(),
    ...BATCH_TYPES.map(type => new ConditionTable(type)),
  ];
  private folders = new DirManager(new DirManager().getProjectPath());

  /** Of bills, forms, models and drawings. */
  async getCount(): Promise<number> {
    const counts = await Promise.all([...this.records, ...this.files].map(store => store.getCount()));
    return counts.reduce((sum, count) => sum + count, 0);
  }

  /** Leaves what still has to reach the server, unless `withUnsent` gives that up as well. */
  async clear(withUnsent = false): Promise<void> {
    await stopDownloads();
    await stopPackages(this.downloading);
    await this.clearIdle(withUnsent);
  }

  /** Whether nothing here is on its way, waits to be sent or was refused. */
  async isIdle(): Promise<boolean> {
    const [unsent, downloads] = [await this.sync.getOpenRecords(), await this.downloading.getAllRecords()];
    return unsent.length + downloads.length === 0;
  }

  /** For a project in which nothing is on its way. */
  async clearIdle(withUnsent = false): Promise<void> {
    await this.downloading.clear();
    if (withUnsent) await this.clearRecords();
    else await this.clearSent();
    for (const table of this.others) await table.deleteAll();
    for (const store of [...this.files, this.trees]) await store.clear();
    await this.folders.clear();
  }

  private async clearSent(): Promise<void> {
    for (const store of this.records) await store.clearDownloaded();
    await this.sync.deleteRows({ where: 'state = ?', args: [SYNC_DONE] });
  }

  private async clearRecords(): Promise<void> {
    for (const store of this.records) await store.clear();
    await this.sync.deleteAll();
    await this.copies.deleteAll();
  }
}
