import { kindOf } from '@/bills/openFailedBill';
import { isLocalId } from '@/core/isLocalId';
import { storage } from '@/core/storage';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import type { SyncTaskRecord } from '@/offline/SyncRecordTable';
import { rereadInspectionForm } from '@/services/inspectionFormService';
import { isBillGone } from '@/services/replay/describeRefusal';

/**
 * Gives up the change: a bill made here goes, any other is again as it was downloaded. What was written since the
 * user has seen the record stays.
 */
export const giveUp = async (record: SyncTaskRecord): Promise<void> => {
  const { id } = record;
  const store = kindOf(record)?.source.openStore();
  if (store)
    return isLocalId(id) || isBillGone(record) ? store.delete(id, record) : store.restore(id, record);
  await new InspectionFormOfflineStore().giveUp(id);
  if (!isLocalId(id)) rereadInspectionForm(storage.loadProject(), id).catch(() => undefined);
};
