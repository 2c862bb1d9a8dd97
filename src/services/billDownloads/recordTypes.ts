/*
 * Maps each batch type to what its downloads need: the sync type, the name of the condition table,
 * a way to open the store and the source of the records. The bill types are derived from
 * `billSources`, the inspection forms are added by hand, and `BATCH_TYPES` follows from the keys
 * of the finished map.
 */
import { DbSchema } from '@/offline/DbSchema';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import type { SyncType } from '@/offline/SyncRecordTable';
import { billSources } from '../bills/sources';
import { billRecords } from './billRecords';
import { formRecords } from './formRecords';
import type { BatchType, BillBatchType } from './OfflineDownloadBatch';
import type { OpenSource } from './RecordSource';

interface OfflineStore {
  getCount(): Promise<number>;
  clear(): Promise<void>;
  clearDownloaded(): Promise<void>;
}

interface RecordType {
  syncType: SyncType;
  /** The table of the downloads that have come to their end. */
  getConditionName(): string;
  openStore(): OfflineStore;
  openRecords: OpenSource;
}

const forms: RecordType = {
  syncType: 'inspectionForm',
  getConditionName: DbSchema.getInspectionFormConditionName,
  // The store is made on each call, not when this module is loaded.
  openStore: () => new InspectionFormOfflineStore(),
  openRecords: formRecords,
};

/**
 * Another entry in `billSources` becomes a batch type without further code here, as long as its
 * `batchType` differs from the others.
 */
const bills = Object.values(billSources).map((source): [BillBatchType, RecordType] => [
  source.batchType,
  { ...source, openRecords: billRecords(source) },
]);

/** What can be taken along for work without a network. */
export const recordTypes: Record<BatchType, RecordType> = {
  ...(Object.fromEntries(bills) as Record<BillBatchType, RecordType>),
  inspectionForms: forms,
};

export const BATCH_TYPES = Object.keys(recordTypes) as BatchType[];
