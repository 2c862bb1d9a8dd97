import type { InventoryFilter } from '@/core/billTypes';
import { storage } from '@/core/storage';
import { forgetPastInput } from '../forgetPastInput';
import { type BillEntry, toBillEntry } from './billEntry';
import type { Checkpoint, ListKind } from './ListKind';
import { toInventoryFilter } from './listFilter';

export const PAGE_SIZE = 20;

export interface BillQuery {
  kind: ListKind;
  /** The state tab whose bills are asked for. */
  qcState?: string;
  /** For the filter tab. */
  filter?: InventoryFilter | null;
  /** Makes it a search. */
  keywords?: string;
  checkpoint?: Checkpoint;
}

/** So many pages of a list in one, the newest change first. */
export const loadBills = async (
  { kind, qcState = '', filter, keywords, checkpoint = {} }: BillQuery,
  page: number,
  pages = 1,
): Promise<{ content: BillEntry[]; last: boolean }> => {
  const chosen = toInventoryFilter(qcState, filter);
  if (!chosen) return { content: [], last: true };
  const projectId = storage.loadProject();
  const size = PAGE_SIZE * pages;
  const { data } =
    keywords === undefined
      ? await kind.bills.getAll(projectId, page, size, { ...chosen, ...kind.atCheckpoint(checkpoint) })
      : await kind.bills.search(projectId, keywords, page, size);
  const content = data.content ?? [];
  for (const bill of content) forgetPastInput(kind, bill);
  return { content: content.map(toBillEntry), last: data.last !== false };
};
