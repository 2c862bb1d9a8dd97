import { storage } from '@/core/storage';
import type { BillEntry } from './billEntry';
import type { ListKind } from './ListKind';
import { isEditable } from './rowActions';

/** Opens the user's own draft in its form, and any other bill in its detail. */
export const openBill = (kind: ListKind, entry: BillEntry): void =>
  storage.pushNext(null, isEditable(kind, entry.value) ? kind.editPage : kind.detailPage, { item: entry });
