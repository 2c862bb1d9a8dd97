import { MeasurementOfflineStore } from '@/offline/bills/MeasurementOfflineStore';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { SecurityOfflineStore } from '@/offline/bills/SecurityOfflineStore';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import { SYNC_DONE, SyncRecordTable, type SyncType } from '@/offline/SyncRecordTable';
import { BATCH_TYPES, ConditionTable } from './ConditionTable';
import type { BatchType } from './OfflineDownloadBatch';

interface OfflineStore {
  getCount(): Promise<number>;
  clear(): Promise<void>;
  clearDownloaded(): Promise<void>;
}

const STORES: Record<BatchType, { syncType: SyncType; open(): OfflineStore }> = {
  quality: { syncType: 'quality', open: () => new QualityOfflineStore() },
  security: { syncType: 'Security', open: () => new SecurityOfflineStore() },
  measurement: { syncType: 'measurement', open: () => new MeasurementOfflineStore() },
  inspectionForms: { syncType: 'inspectionForm', open: () => new InspectionFormOfflineStore() },
};

export const openStore = (type: BatchType): OfflineStore => STORES[type].open();

/** How many records of these types still have to reach the server. */
export const countUnsent = async (types = BATCH_TYPES): Promise<number> => {
  const syncTypes = types.map(type => STORES[type].syncType);
  const records = await new SyncRecordTable().getAllRecords();
  return records.filter(({ type, state }) => syncTypes.includes(type) && state !== SYNC_DONE).length;
};

/** Takes what was downloaded of one type from the device. What still has to be sent stays. */
export const clearDownloads = async (type: BatchType): Promise<void> => {
  const finished = new ConditionTable(type);
  await openStore(type).clearDownloaded();
  await finished.deleteAll();
};
