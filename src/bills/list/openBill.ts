import { storage } from '@/core/storage';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { hasDetail, openFailedBill } from '../openFailedBill';
import type { BillEntry } from './billEntry';
import type { ListKind } from './ListKind';
import { isEditable } from './rowActions';

/** Opens the user's own draft in its form, what was refused where it can be mended, and any other bill in its detail. */
export const openBill = async (kind: ListKind, entry: BillEntry): Promise<void> => {
  const { id, isRefused } = entry.value;
  const record =
    isRefused && OfflineStateUtil.isOnLine() && (await kind.source.openStore().getSyncRecord(id));
  if (record && hasDetail(record)) return openFailedBill(record);
  storage.pushNext(null, isEditable(kind, entry.value) ? kind.editPage : kind.detailPage, { item: entry });
};
