import type { Id, InspectionDetail, WrittenBill } from '@/core/billTypes';
import { storage } from '@/core/storage';
import type { DownloadedBill } from '@/offline/bills/BillKeeper';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import type { BillSource, ServiceCalls } from './BillSource';
import { keepPictures, keepText } from './keepCopy';
import { takeTurns } from './takeTurns';

export interface BillReference {
  projectId: Id;
  id: Id;
  type?: string;
}

/** Practice bills have no steps, and a call of their own. */
export const readOnline = async (
  calls: ServiceCalls,
  { projectId, id, type }: BillReference,
): Promise<InspectionDetail | null> => {
  if (type !== 'practice' || !calls.getPracticeDetail) return (await calls.getDetail(projectId, id)).data;
  const { data } = await calls.getPracticeDetail(projectId, id);
  return { inspectionInfo: data, progressInfos: [] };
};

/** In turns, or the answer that was asked first could come last. */
const keepInTurn = async (
  store: BillOfflineStore,
  id: Id,
  keep: () => Promise<DownloadedBill | null>,
): Promise<void> => {
  const copy = await takeTurns(nameOf(store, id), keep);
  if (copy) await keepPictures(copy);
};

/** By bill: how often the server has taken a write of it. What was asked before is old then. */
const writes = new Map<string, number>();
const nameOf = (store: BillOfflineStore, id: Id) => `${store.kind.type}:${id}`;

/** For a bill that the user has begun to work on: the signal may go before he is done. */
export const keepOpened = (source: BillSource, detail: InspectionDetail): Promise<void> => {
  const store = source.openStore();
  const { id = '', projectId = storage.loadProject(), inspectionType: type } = detail.inspectionInfo ?? {};
  const name = nameOf(store, id);
  const keep = async (known: InspectionDetail, earlier?: number): Promise<DownloadedBill | null> => {
    const staged = await source.readStaged?.(known, source.calls);
    const count = writes.get(name);
    if (count === earlier) return keepText(store, known, staged);
    const newest = await readOnline(source.calls, { projectId, id, type });
    return newest && keep(newest, count);
  };
  const count = writes.get(name);
  return keepInTurn(store, id, () => keep(detail, count));
};

/** A draft that has just been made: its user may go on with it without a signal. */
export const keepMade = async (source: BillSource, bill: BillReference): Promise<void> => {
  const name = nameOf(source.openStore(), bill.id);
  const count = writes.get(name);
  const detail = await readOnline(source.calls, bill);
  // Its user was quicker than the answer.
  if (writes.get(name) !== count) return keepMade(source, bill);
  if (detail) await keepOpened(source, detail);
};

/** What is on this device of a bill, as the server has it now. */
export const renewCopy = (source: BillSource, bill: BillReference): Promise<void> => {
  const store = source.openStore();
  return keepInTurn(store, bill.id, async () => {
    const detail = (await store.exist(bill.id)) ? await readOnline(source.calls, bill) : null;
    return detail && keepText(store, detail, source.readStaged?.(detail, source.calls));
  });
};

/**
 * Keeps this device in line with what was just written on the server. Nobody waits for the second look at the
 * server, and a copy that stays behind is no reason to report the write as failed.
 */
export const followOnlineWrite = async (
  source: BillSource,
  bill: BillReference,
  answer: WrittenBill | null,
  write: (store: BillOfflineStore) => Promise<unknown>,
): Promise<void> => {
  try {
    const store = source.openStore();
    const name = nameOf(store, bill.id);
    writes.set(name, (writes.get(name) ?? 0) + 1);
    if (answer) await store.follow(bill.id, answer, () => write(store));
    else await store.delete(bill.id);
  } catch {
    // The next download repairs it.
  }
  if (answer) renewCopy(source, bill).catch(() => undefined);
};
