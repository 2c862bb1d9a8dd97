/*
 * Supplies the general page of element records with a loader that fetches each bill's current
 * detail and a row that draws it.
 */
import type { BillListRow, Id } from '@/core/billTypes';
import { type Page, storage } from '@/core/storage';
import { BillRow } from './BillRow';
import { elementRecordsPage } from './elementRecordsPage';
import type { ListKind } from './ListKind';

/** The bills on one element of a model. */
export const elementBillsPage = (kind: ListKind): Page =>
  elementRecordsPage<{ inspectionId: Id }, BillListRow>({
    load: async ({ inspectionId }) => {
      const detail = await kind.bills.getDetail(storage.loadProject(), inspectionId);
      return detail?.inspectionInfo as BillListRow | null | undefined;
    },
    // With the update time in the key, a changed bill gets a fresh row instead of the old one's
    // state.
    renderRow: bill => <BillRow key={`${bill.id}-${bill.updateTime}`} kind={kind} record={bill} />,
  });
