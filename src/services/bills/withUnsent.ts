import type { BillListRow, Id, InventoryFilter, StateCount } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import { isLocalId } from '@/core/isLocalId';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import type { PageResult } from '@/core/types';
import { QC_STATE_DELAYED, QC_STATE_UNRECTIFIED } from '@/framework/constants';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import { stateBefore } from '@/offline/bills/billChanges';
import { isKnownHere } from '@/offline/bills/billConditions';
import { SYNC_FAILED, type SyncTaskRecord } from '@/offline/SyncRecordTable';
import { platform } from '@/platform/platform';
import { isBillTaken } from '../replay/describeRefusal';
import { askAhead } from './askAhead';
import type { BillSource } from './BillSource';
import { madeOnline, saysSent } from './findSent';
import { isNewestHere, tellUnread } from './writeBill';

type Page = PageResult<BillListRow>;

interface Unsent {
  store: BillOfflineStore;
  entries: SyncTaskRecord[];
  /** The bills whose last words are on this device. */
  here: BillListRow[];
}

/** What has not reached the server of a project's bills of one kind, if anything. */
const findUnsent = async (source: BillSource, projectId: Id): Promise<Unsent | null> => {
  if (platform.os === 'web') return null;
  const store = storage.inProject(projectId, source.openStore);
  try {
    const entries = (await store.isOpen()) ? await store.getOpenEntries() : [];
    if (entries.length === 0) return null;
    const ids = entries.filter(entry => isLocalId(entry.id) || isNewestHere(entry)).map(({ id }) => id);
    return { store, entries, here: (await store.queryList(null, 0, ids.length, ids)).content };
  } catch {
    tellUnread();
    return null;
  }
};

/** Those of them that belong to a list. */
const listHere = async ({ store, here }: Unsent, filter: InventoryFilter): Promise<BillListRow[]> => {
  const ids = here.map(({ id }) => id);
  return (await store.queryList(filter, 0, ids.length, ids)).content;
};

const has = (rows: { id: Id }[], { id }: { id: Id }) => rows.some(row => isSameId(row.id, id));

/** A step that was refused is still to be done, unless somebody else has done it. */
const withRefusal = (entries: SyncTaskRecord[], row: BillListRow): BillListRow => {
  const state = row.qcState === QC_STATE_DELAYED ? QC_STATE_UNRECTIFIED : row.qcState;
  const isRefused = entries.some(
    entry =>
      entry.state === SYNC_FAILED &&
      isSameId(entry.id, row.id) &&
      stateBefore(entry.qcState) === state &&
      (entry.showDetail || entry.showSubmit) &&
      !entry.isRedone &&
      !isBillTaken(entry),
  );
  return isRefused ? { ...row, isRefused } : row;
};

/** Of bills that were made here: those that are listed under their new id by now, and those that may be. */
const findMade = async ({ store, entries }: Unsent, listed: BillListRow[]) => {
  const made = entries.filter(({ id }) => isLocalId(id));
  const arrived: SyncTaskRecord[] = [];
  for (const entry of made) {
    const id = await store.findServerId(entry.id);
    if (id && has(listed, { id })) arrived.push(entry);
  }
  const known = [...(await store.getSentIds()), ...madeOnline(store.kind.type)].map(id => ({ id }));
  // As it is by now: one may have set out since, and be listed before its answer is here.
  const now = made.length > 0 ? await store.getOpenEntries() : [];
  const open = now.flatMap(({ id, openTry }) => (isLocalId(id) && openTry) || []);
  const isOwn = (row: BillListRow) => isSameId(row.creatorId, store.author.id) && !has(known, row);
  const twins = listed.filter(row => isOwn(row) && open.some(openTry => saysSent(row, openTry)));
  return { arrived, twins };
};

interface List {
  projectId: Id;
  filter?: InventoryFilter | null;
  /** Whether a bill that only this device knows belongs to a list that the filter doesn't describe. */
  includes?(row: BillListRow): boolean;
}

/**
 * A page of the server's list, in which what waits here stands as this device has it. The rows come under the time of
 * their last change; those of earlier pages are named again.
 */
export const withUnsent = async (
  source: BillSource,
  { projectId, filter, includes = () => isKnownHere(filter ?? {}) }: List,
  ask: () => Promise<Answer<Page>>,
): Promise<Answer<Page>> => {
  const answerAlone = askAhead(projectId, ask);
  const unsent = await findUnsent(source, projectId);
  if (!unsent) return answerAlone();
  // Only now: what has arrived since an earlier question may be missing in its answer.
  const waiting = await listHere(unsent, filter ?? {});
  const answer = await ask();
  const { content, last, totalElements } = answer.data;
  const listed = content ?? [];
  const { arrived, twins } = await findMade(unsent, listed);
  const end = (last === false && listed.at(-1)?.updateTime) || 0;
  const isDue = (row: BillListRow) => has(listed, row) || (includes(row) && (row.updateTime ?? 0) >= end);
  const others = listed.filter(row => !has(unsent.here, row) && !has(twins, row));
  const rows = [
    ...waiting.filter(row => !has(arrived, row) && isDue(row)),
    ...others.map(row => withRefusal(unsent.entries, row)),
  ].sort((one, other) => (other.updateTime ?? 0) - (one.updateTime ?? 0));
  const data = { ...answer.data, content: rows };
  if (typeof totalElements === 'number') data.totalElements = totalElements + rows.length - listed.length;
  return { ...answer, data };
};

/** By how much the server's counts change with what waits here. */
export const findCountChanges = async (
  source: BillSource,
  projectId: Id,
  filter: InventoryFilter,
): Promise<StateCount[]> => {
  const unsent = isKnownHere(filter) && (await findUnsent(source, projectId));
  if (!unsent) return [];
  const counts = (await listHere(unsent, filter)).map(async ({ id, qcState = '' }) => [
    { qcState, count: 1 },
    { qcState: (await unsent.store.getStateBefore(id)) ?? '', count: -1 },
  ]);
  return (await Promise.all(counts)).flat();
};
