import type { Id } from '@/core/billTypes';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import { deviceEvents } from '@/platform/deviceEvents';

/**
 * A bill that could not be sent, and that the user has now done again by hand, waits no longer. Only that very
 * bill: he may have left it as it was and written another one.
 */
export const handleFailItem = async (store: BillOfflineStore, writtenId: Id): Promise<void> => {
  const item = storage.getFailItem();
  if (item?.type !== store.kind.type || !isSameId(item.id as Id, writtenId)) return;
  const record = await store.getSyncRecord(writtenId);
  // It may be another user's: the item is one for everybody on this phone.
  if (record && record.revision !== item.revision) return;
  if (record) await store.markSent(record);
  storage.setFailItem(null);
  deviceEvents.emit('async_refresh', {});
};
