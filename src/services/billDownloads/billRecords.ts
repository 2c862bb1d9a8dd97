import type { BillListRow, InventoryFilter } from '@/core/billTypes';
import { findServer, type RequestError } from '@/core/http';
import { isLocalId } from '@/core/isLocalId';
import { serverNow } from '@/core/serverFacts';
import { storage } from '@/core/storage';
import { withLate } from '@/framework/billStates';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import { ImageDownloader } from '@/offline/ImageDownloader';
import { CacheRun } from '../basicData/CacheRun';
import type { BillSource } from '../bills/BillSource';
import { readOnline } from '../bills/followOnlineWrite';
import { keepCopy } from '../bills/keepCopy';
import { billSources } from '../bills/sources';
import type { BatchParams } from './OfflineDownloadBatch';
import type { RecordSource } from './RecordSource';

const MONTH_MS = 31 * 86_400_000;
const PAGE_SIZE = 30;
/** More than a device has of one kind. */
const ALL = 10_000;

const toFilter = ({ filter, qcStates, startDate, endDate }: BatchParams): InventoryFilter => ({
  ...filter,
  ...(qcStates && { qcState: withLate(qcStates) }),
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

/**
 * Bills on this device that the server does not list: somebody may have gone on with them, or deleted them. That goes
 * for whatever is still open here, and for what the same conditions have brought before.
 */
const findOutdated = async (store: BillOfflineStore, filter: InventoryFilter, listed: BillListRow[]) => {
  const ids = new Set(listed.map(({ id }) => String(id)));
  const start = Date.parse(`${filter.startDate}T00:00`);
  const [qcState, practiceQcStates] = [filter.qcState, filter.practiceQcStates].map(withoutAll);
  const { content } = await store.queryList({ ...filter, qcState, practiceQcStates }, 0, ALL);
  const chosen = content.filter(({ id, updateTime = 0 }) => !isLocalId(id) && !(updateTime < start));
  const known = new Map([...(await store.listOpen()), ...chosen].map(row => [String(row.id), row]));
  return [...known.values()].filter(({ id }) => !ids.has(String(id)));
};

/** Brings single bills of one kind to the store. */
const openKeeper = (source: BillSource, run: CacheRun) => {
  const store = source.openStore();
  const pictures = new ImageDownloader();
  const { projectId } = run;
  let isListed: Promise<boolean> | undefined;
  /** While a part of the server is away, its gateway knows none of the bills. */
  const isGone = async ({ response }: RequestError) => {
    if (response?.status !== 404) return false;
    isListed ??= run
      .ask(() => source.calls.getAll(projectId, 0, 1, {}))
      .then(
        () => true,
        () => false,
      );
    return isListed;
  };
  const keep = async ({ id, inspectionType: type }: BillListRow, item?: BillListRow): Promise<number> => {
    try {
      const detail = await run.ask(() => readOnline(source.calls, { projectId, id, type }));
      if (!detail?.inspectionInfo) return 0;
      // A bill whose next step cannot be gone on with offline is still worth reading.
      const staged = await run.attempt('', () =>
        run.ask(async () => source.readStaged?.(detail, source.calls)),
      );
      return await keepCopy(store, detail, { item, ...staged }, pictures);
    } catch (error) {
      if (await isGone(error as RequestError)) await store.forgetSent(id);
      throw error;
    }
  };
  const renew = (rows: BillListRow[]) => Promise.all(rows.map(row => run.attempt('', () => keep(row))));
  return { store, keep, renew };
};

/** The bills of one kind that match a batch, each with its steps and photos. */
export const billRecords =
  (source: BillSource) =>
  (run: CacheRun, params: BatchParams): RecordSource<BillListRow> => {
    const { store, keep, renew } = openKeeper(source, run);
    let outdated: BillListRow[] = [];
    return {
      list: async () => {
        const filter = toFilter(params);
        const rows = await listBills(run, source, filter);
        outdated = await findOutdated(store, filter, rows);
        if (rows.length > 0) return rows;
        await renew(outdated);
        return null;
      },
      keep: row => keep(row, row),
      renewOthers: () => renew(outdated),
    };
  };

/**
 * Looks after the copies of the current project: what is open here is read again, and what came to be worked on goes a
 * month after the bill was closed. Each request waits for the `pace`.
 */
export const renewCopies = async (pace?: () => Promise<void>): Promise<void> => {
  const run = new CacheRun(storage.loadProject(), undefined, pace);
  // All at once: the user may open another project meanwhile.
  const keepers = Object.values(billSources).map(source => openKeeper(source, run));
  await pace?.();
  // The phone's clock may have been set anew since the server last told its time.
  if ((await findServer(true)) !== 'server') return;
  try {
    for (const { store, renew } of keepers) {
      await renew(await store.listOpen());
      await store.clearClosed(serverNow() - MONTH_MS);
    }
  } finally {
    run.end();
  }
};
