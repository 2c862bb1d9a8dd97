/*
 * Reads lists, counts, summaries and search results of bills and works the unsent changes of this
 * device into them. Online, pages pass through `withUnsent`, while the numbers are corrected with
 * `findCountChanges`. Offline, `getAll` reads the device's store, the count is undefined and the
 * summary is empty.
 */
import { readWhole } from '@/api/requestList';
import type { BillListRow, Id, InventoryFilter, StateCount } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import type { PageResult } from '@/core/types';
import { withIncluded } from '@/offline/bills/billConditions';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { onlineOnly } from '../onlineOnly';
import type { BillSource } from './BillSource';
import { findCountChanges, withUnsent } from './withUnsent';

/** Lists of one kind of bills, and their numbers. What waits on this device stands there as this device has it. */
export const billLists = (source: BillSource) => {
  const { calls, openStore } = source;
  const getAll = async (
    projectId: Id,
    page: number,
    size: number,
    filter?: InventoryFilter | null,
  ): Promise<Answer<PageResult<BillListRow>>> => {
    // Page and size stay parameters because `readWhole` is what calls this, not `getAll` itself.
    const ask = (from: number, rows: number) => calls.getAll(projectId, from, rows, filter);
    return OfflineStateUtil.isOnLine()
      ? withUnsent(source, { projectId, filter }, () => readWhole(ask, page, size))
      : { data: await openStore().queryList(filter, page, size) };
  };
  return {
    getAll,

    /** How many bills a list has; offline nothing is counted. */
    count: async (projectId: Id, filter: InventoryFilter): Promise<number | undefined> => {
      if (!OfflineStateUtil.isOnLine()) return undefined;
      // The states are kept out of the search for changes, which come back by state and are sorted
      // out by `isCounted` below.
      const { qcState: states, practiceQcStates: _, ...others } = filter;
      // One row is enough, as only the total is used.
      const [changes, answer] = await Promise.all([
        findCountChanges(source, projectId, others),
        calls.getAll(projectId, 0, 1, filter),
      ]);
      const { totalElements } = answer.data;
      if (totalElements === undefined) return undefined;
      const counted = withIncluded(states);
      // Without given states each change counts except one with an empty state. With a total of 12
      // and counted changes of -1 and 2, the result is 13.
      const isCounted = ({ qcState }: StateCount) =>
        counted.length > 0 ? counted.includes(qcState) : qcState !== '';
      // What this device takes away may be gone on the server, too.
      return Math.max(
        0,
        changes.filter(isCounted).reduce((total, { count }) => total + count, totalElements),
      );
    },
    getInspectionAndPracticeSummary: async (
      projectId: Id,
      checkpointId?: Id,
      checkpointName?: string,
    ): Promise<Answer<StateCount[]>> => {
      if (!OfflineStateUtil.isOnLine()) return { data: [] };
      const [{ data }, changes] = await Promise.all([
        calls.getInspectionAndPracticeSummary(projectId, checkpointId, checkpointName),
        findCountChanges(source, projectId, { checkpointId, checkpointName }),
      ]);
      // The changes are appended, not merged, so a state can occur twice and its counts have to be
      // added up by the reader.
      return { data: [...(data ?? []), ...changes] };
    },

    search: onlineOnly((projectId: Id, keywords: string, page: number, size: number) => {
      const ask = (from: number, rows: number) => calls.search(projectId, keywords, from, rows);
      // Waiting bills are matched by their title alone, with upper and lower case told apart; one
      // without a title never matches.
      const includes = (row: BillListRow) => !!openStore().kind.getTitle(row)?.includes(keywords);
      return withUnsent(source, { projectId, includes }, () => readWhole(ask, page, size));
    }),
  };
};
