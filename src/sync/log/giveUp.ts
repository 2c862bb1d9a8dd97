import { kindOf } from '@/bills/openFailedBill';
import { isLocalId } from '@/core/isLocalId';
import { storage } from '@/core/storage';
import { InspectionFormOfflineStore } from '@/offline/inspectionForms/InspectionFormOfflineStore';
import type { SyncTaskRecord } from '@/offline/SyncRecordTable';
import { renewCopy } from '@/services/bills/followOnlineWrite';
import { rereadInspectionForm } from '@/services/inspectionFormService';
import { isBillGone } from '@/services/replay/describeRefusal';

/**
 * Gives up the change: a bill made here goes, any other is again as it was downloaded, then as the server has it. What
 * was written since the user has seen the record stays.
 */
export const giveUp = async (record: SyncTaskRecord): Promise<void> => {
  const { id } = record;
  const projectId = storage.loadProject();
  const source = kindOf(record)?.source;
  if (source) {
    const store = source.openStore();
    if (isLocalId(id) || isBillGone(record)) return store.delete(id, record);
    await store.restore(id, record);
    // Others may have moved the bill on, and it was refused for that.
    const type = (await store.getListItemById(id))?.inspectionType;
    renewCopy(source, { projectId, id, type }).catch(() => undefined);
    return;
  }
  await new InspectionFormOfflineStore().giveUp(id);
  if (!isLocalId(id)) rereadInspectionForm(projectId, id).catch(() => undefined);
};
