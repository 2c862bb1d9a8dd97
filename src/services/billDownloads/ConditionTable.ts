import { DbSchema } from '@/offline/DbSchema';
import { TableDao } from '@/offline/TableDao';
import type { BatchType, OfflineDownloadBatch } from './OfflineDownloadBatch';

const TABLE_NAMES: Record<BatchType, () => string> = {
  quality: DbSchema.getQualityConditionName,
  security: DbSchema.getSecurityConditionName,
  measurement: DbSchema.getMeasurementConditionName,
  inspectionForms: DbSchema.getInspectionFormConditionName,
};

export const BATCH_TYPES = Object.keys(TABLE_NAMES) as BatchType[];

/** The downloads of one type that have come to their end. */
export class ConditionTable extends TableDao {
  constructor(type: BatchType) {
    super(TABLE_NAMES[type]());
  }

  /** The newest first: all keys have the same length. */
  getAllRecords(): Promise<OfflineDownloadBatch[]> {
    return this.queryJson({ order: 'key DESC' });
  }

  saveRecord(batch: OfflineDownloadBatch): Promise<void> {
    return this.updateJson(batch.params.downloadKey, batch);
  }
}
