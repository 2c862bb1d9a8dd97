import type { Id, WrittenBill } from '@/core/billTypes';
import type { Answer } from '@/core/http';
import { isLocalId } from '@/core/isLocalId';
import { isSameId } from '@/core/isSameId';
import { storage } from '@/core/storage';
import {
  QC_STATE_Q_DELETE,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_REVIEW_EDIT_SAVE,
  QC_STATE_REVIEW_NEW_SAVE,
} from '@/framework/constants';
import { Toast } from '@/framework/Toast';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import { canReplace } from '@/offline/bills/billChanges';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { SYNC_DONE, SYNC_FAILED, SYNC_WAITING, type SyncTaskRecord } from '@/offline/SyncRecordTable';
import { platform } from '@/platform/platform';
import { isBillGone, isBillTaken, KEPT_HERE, toFailure } from '../replay/describeRefusal';
import { OfflineSyncManager } from '../replay/OfflineSyncManager';
import type { BillSource } from './BillSource';
import { isNewBill, noAnswer } from './findSent';
import { type BillReference, followOnlineWrite } from './followOnlineWrite';

/** One change of a bill, as the server and as this device take it. */
export interface BillWrite<Result> {
  bill: BillReference;
  /** The state in which the change leaves the bill on this device. */
  qcState: string;
  onServer(): Promise<Result>;
  onDevice(store: BillOfflineStore): Promise<Result>;
}

/** They are safe on this device until there is an answer; whatever others wait for is not done before. */
const DRAFTS = [
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_REVIEW_NEW_SAVE,
  QC_STATE_REVIEW_EDIT_SAVE,
];

/** The bill that the user has opened from the sync list to correct it. */
export const isBeingCorrected = ({ id, type }: Pick<SyncTaskRecord, 'id' | 'type'>): boolean => {
  const item = storage.getFailItem();
  return item?.type === type && isSameId(item.id as Id, id);
};

const EDITS = [QC_STATE_Q_EDIT_SAVE, QC_STATE_Q_EDIT_SUBMIT];

/**
 * Whether the last words of a bill are on this device. Of a refused change that holds for the user's own draft; a
 * refused rectification may have been done by somebody else.
 */
export const isNewestHere = (entry: SyncTaskRecord | null): boolean => {
  if (entry?.state !== SYNC_FAILED) return entry?.state === SYNC_WAITING;
  return EDITS.includes(entry.qcState ?? '') && !isBillTaken(entry) && !isBillGone(entry);
};

/** Changes the bill here and sends it at once, with all that waited of it. */
const sendFromDevice = async <Result>(
  store: BillOfflineStore,
  manager: OfflineSyncManager,
  { bill, qcState, onDevice }: BillWrite<Result>,
): Promise<Result> => {
  const findId = async () => (await store.findServerId(bill.id)) ?? bill.id;
  const { answer, outcome, failed } = await store.tryOut(bill.id, async () => {
    const answer = await onDevice(store);
    const outcome = await manager.sync({ id: await findId(), type: store.kind.type });
    const isRefused = outcome === 'refused';
    return { answer, outcome, isRefused, failed: await store.getSyncRecord(await findId()) };
  });
  const id = await findId();
  if (outcome === 'refused') {
    const entry = await store.getSyncRecord(id);
    // The form is still open: what it sends next takes the place of this.
    if (entry?.state === SYNC_FAILED) storage.setFailItem(entry);
    throw toFailure(failed);
  }
  if (outcome === 'unanswered' && !DRAFTS.includes(qcState)) throw noAnswer(KEPT_HERE);
  if (outcome === 'sent' && isBeingCorrected({ id: bill.id, type: store.kind.type }))
    storage.setFailItem(null);
  if (!isNewBill(qcState)) return answer;
  const code = (await store.getListItemById(id))?.code;
  return { data: { id, code } } as Result;
};

/** Whether there is unsent work that the change continues. What it cannot include is sent before. */
const continuesUnsent = async (
  store: BillOfflineStore,
  manager: OfflineSyncManager,
  id: Id,
  qcState: string,
): Promise<boolean> => {
  if (isLocalId(id)) return true;
  const entry = await store.getSyncRecord(id);
  const isOpen = entry?.state !== SYNC_DONE && entry && (isNewestHere(entry) || isBeingCorrected(entry));
  if (!isOpen) return false;
  if (canReplace(entry.qcState ?? '', qcState)) return true;
  const isWaiting = entry.state === SYNC_WAITING;
  // Only the earlier work is kept here, and not this change.
  if (isWaiting && (await manager.sync(entry)) === 'unanswered') throw noAnswer();
  return false;
};

/** Sends what waits of a bill that the server has. Only then the server tells what was written of it elsewhere. */
export const sendWaiting = async ({ openStore }: BillSource, projectId: Id, id: Id): Promise<void> => {
  const store = openStore();
  if (!(await store.isOpen())) return;
  const entry = await store.getSyncRecord((await store.findServerId(id)) ?? id);
  if (entry?.state !== SYNC_WAITING || isLocalId(entry.id)) return;
  const manager = storage.inProject(projectId, () => new OfflineSyncManager());
  if ((await manager.sync(entry)) === 'unanswered') throw noAnswer();
};

/**
 * Writes where the user's mode has it. A bill of which something still waits on this device is changed here and
 * sent from here in either mode: the newest words win, and nothing older is sent over them.
 */
export const writeBill = async <Result>(source: BillSource, write: BillWrite<Result>): Promise<Result> => {
  const { bill, qcState, onServer, onDevice } = write;
  if (!OfflineStateUtil.isOnLine()) return onDevice(source.openStore());
  if (platform.os === 'web') return onServer();
  const store = source.openStore();
  const manager = storage.inProject(bill.projectId, () => new OfflineSyncManager());
  if (!(await store.isOpen())) return onServer();
  if (await continuesUnsent(store, manager, bill.id, qcState)) return sendFromDevice(store, manager, write);
  // One of the server's drafts may be such a bill, whose answer got lost.
  for (const entry of await store.getOpenCreates()) await manager.sync(entry);
  const answer = await onServer();
  // Whatever becomes of it here, the server has taken the work.
  await store.retireFailure(bill.id).catch(() => undefined);
  const { data } = answer as Answer<WrittenBill | null>;
  const written = qcState === QC_STATE_Q_DELETE ? null : (data ?? { id: bill.id });
  await followOnlineWrite(source, bill, written, onDevice);
  return answer;
};

/** The server can still be read when this device's tables can't. */
export const tellUnread = (): void =>
  Toast.whenUncovered(() => Toast.info('本机数据读取失败，未同步的内容可能未显示'));

/** Whether a page shows what this device has of a bill, in network mode too: its last words are not on the server. */
export const isUnsent = async ({ openStore }: BillSource, id: Id): Promise<boolean> => {
  if (platform.os === 'web') return false;
  const store = openStore();
  if (!(await store.isOpen())) return false;
  try {
    const known = isLocalId(id) ? await store.findServerId(id) : id;
    return !known || isNewestHere(await store.getSyncRecord(known));
  } catch {
    tellUnread();
    return isLocalId(id);
  }
};
