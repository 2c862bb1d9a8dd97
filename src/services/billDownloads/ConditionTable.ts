import { TableDao } from '@/offline/TableDao';
import type { BatchType, OfflineDownloadBatch } from './OfflineDownloadBatch';
import { recordTypes } from './recordTypes';

/** The downloads of one type that have come to their end. */
export class ConditionTable extends TableDao {
  constructor(type: BatchType) {
    super(recordTypes[type].getConditionName());
  }

  /** The newest first: all keys have the same length. */
  getAllRecords(): Promise<OfflineDownloadBatch[]> {
    return this.queryJson({ order: 'key DESC' });
  }

  saveRecord(batch: OfflineDownloadBatch): Promise<void> {
    return this.updateJson(batch.params.downloadKey, batch);
  }
}
