import type { BillListRow, InventoryFilter } from '@/core/billTypes';
import type { RequestError } from '@/core/http';
import { isLocalId } from '@/core/isLocalId';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import { ImageDownloader } from '@/offline/ImageDownloader';
import type { CacheRun } from '../basicData/CacheRun';
import type { BillSource } from '../bills/BillSource';
import { readOnline } from '../bills/followOnlineWrite';
import { keepCopy } from '../bills/keepCopy';
import type { BatchParams } from './OfflineDownloadBatch';
import type { RecordSource } from './RecordSource';

const PAGE_SIZE = 30;
/** More than a device has of one kind. */
const ALL = 10_000;

const toFilter = ({ filter, qcStates, startDate, endDate }: BatchParams): InventoryFilter => ({
  ...filter,
  ...(qcStates && { qcState: qcStates }),
  startDate,
  endDate,
});

const listBills = async (run: CacheRun, { calls }: BillSource, filter: InventoryFilter) => {
  const found = new Map<string, BillListRow>();
  for (let page = 0; ; page += 1) {
    const { content, last } = (await run.ask(() => calls.getAll(run.projectId, page, PAGE_SIZE, filter)))
      .data;
    // A bill that somebody changes meanwhile moves to the front, and another comes once more.
    for (const row of content) found.set(String(row.id), row);
    if (last || content.length === 0) return [...found.values()];
  }
};

/** The server takes an empty state for every one. */
const withoutAll = (states?: string[]) => states?.filter(state => state !== '');

/** Bills of an earlier download that the server no longer lists: somebody has gone on with them, or deleted them. */
const findOutdated = async (store: BillOfflineStore, filter: InventoryFilter, listed: BillListRow[]) => {
  const ids = new Set(listed.map(({ id }) => String(id)));
  const start = Date.parse(`${filter.startDate}T00:00`);
  const [qcState, practiceQcStates] = [filter.qcState, filter.practiceQcStates].map(withoutAll);
  const { content } = await store.queryList({ ...filter, qcState, practiceQcStates }, 0, ALL);
  return content.filter(
    ({ id, updateTime = 0 }) => !isLocalId(id) && !ids.has(String(id)) && !(updateTime < start),
  );
};

/** The bills of one kind that match a batch, each with its steps and photos. */
export const billRecords =
  (source: BillSource) =>
  (run: CacheRun, params: BatchParams): RecordSource<BillListRow> => {
    const store = source.openStore();
    const pictures = new ImageDownloader();
    const { projectId } = run;
    const keep = async ({ id, inspectionType: type }: BillListRow, item?: BillListRow): Promise<number> => {
      try {
        const detail = await run.ask(() => readOnline(source.calls, { projectId, id, type }));
        if (!detail?.inspectionInfo) return 0;
        // A bill whose next step cannot be gone on with offline is still worth reading.
        const staged = await run.attempt('', () => run.ask(async () => source.readStaged?.(detail)));
        return await keepCopy(store, detail, { item, ...staged }, pictures);
      } catch (error) {
        if ((error as RequestError).response?.status === 404) await store.forgetSent(id);
        throw error;
      }
    };
    return {
      list: async () => {
        const filter = toFilter(params);
        const rows = await listBills(run, source, filter);
        const outdated = await findOutdated(store, filter, rows);
        await Promise.all(outdated.map(row => run.attempt('', () => keep(row))));
        return rows.length > 0 ? rows : null;
      },
      keep: row => keep(row, row),
    };
  };
