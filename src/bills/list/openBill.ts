import type { BillListRow } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import type { BillKind } from '../kinds';
import { hasDetail, openFailedBill } from '../openFailedBill';
import { isEditable } from './rowActions';

/** Opens the user's own draft in its form, what was refused where it can be mended, and any other bill in its detail. */
export const openBill = async (kind: BillKind, entry: { value: BillListRow }): Promise<void> => {
  const { id, isRefused } = entry.value;
  const record =
    isRefused && OfflineStateUtil.isOnLine() && (await kind.source.openStore().getSyncRecord(id));
  if (record && hasDetail(record)) return openFailedBill(record);
  storage.pushNext(null, isEditable(kind, entry.value) ? kind.editPage : kind.detailPage, { item: entry });
};
