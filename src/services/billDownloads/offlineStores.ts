import { SyncRecordTable } from '@/offline/SyncRecordTable';
import { ConditionTable } from './ConditionTable';
import { restartDownloads } from './downloads';
import type { BatchType } from './OfflineDownloadBatch';
import { BATCH_TYPES, recordTypes } from './recordTypes';

export const openStore = (type: BatchType) => recordTypes[type].openStore();

/** How many records of these types still have to reach the server. */
export const countUnsent = async (types = BATCH_TYPES): Promise<number> => {
  const syncTypes = types.map(type => recordTypes[type].syncType);
  const open = await new SyncRecordTable().getOpenRecords();
  return open.filter(({ type }) => syncTypes.includes(type)).length;
};

/** Takes what was downloaded of one type from the device. What still has to be sent stays. */
export const clearDownloads = async (type: BatchType): Promise<void> => {
  const finished = new ConditionTable(type);
  await openStore(type).clearDownloaded();
  await finished.deleteAll();
  await restartDownloads(type);
};
