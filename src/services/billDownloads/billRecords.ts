import type { BillListRow, InventoryFilter } from '@/core/billTypes';
import { ImageDownloader } from '@/offline/ImageDownloader';
import type { CacheRun } from '../basicData/CacheRun';
import type { BillSource } from '../bills/BillSource';
import { readOnline } from '../bills/followOnlineWrite';
import { keepCopy } from '../bills/keepCopy';
import type { BatchParams } from './OfflineDownloadBatch';
import type { RecordSource } from './RecordSource';

const PAGE_SIZE = 30;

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

/** The bills of one kind that match a batch, each with its steps and photos. */
export const billRecords =
  (source: BillSource) =>
  (run: CacheRun, params: BatchParams): RecordSource<BillListRow> => {
    const store = source.openStore();
    const pictures = new ImageDownloader();
    const { projectId } = run;
    return {
      list: async () => {
        const rows = await listBills(run, source, toFilter(params));
        return rows.length > 0 ? rows : null;
      },
      keep: async item => {
        const { id, inspectionType: type } = item;
        const detail = await run.ask(() => readOnline(source.calls, { projectId, id, type }));
        if (!detail?.inspectionInfo) return 0;
        // A bill whose next step cannot be gone on with offline is still worth reading.
        const staged = await run.attempt('', () => run.ask(async () => source.readStaged?.(detail)));
        return keepCopy(store, detail, { item, ...staged }, pictures);
      },
    };
  };
