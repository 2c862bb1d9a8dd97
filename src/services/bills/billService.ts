import type { BillCalls } from '@/api/billCalls';
import type {
  AssignmentBody,
  BillListRow,
  BillWrites,
  Id,
  InspectionDetail,
  InventoryFilter,
  StateCount,
  WrittenBill,
} from '@/core/billTypes';
import type { Answer } from '@/core/http';
import { storage } from '@/core/storage';
import type { PageResult } from '@/core/types';
import type { DownloadedBill } from '@/offline/bills/BillKeeper';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { SYNC_DONE } from '@/offline/SyncRecordTable';
import { platform } from '@/platform/platform';
import { onlineOnly } from '../onlineOnly';
import { handleFailItem } from '../replay/handleFailItem';
import { type BillReference, followOnlineWrite, readOnline } from './followOnlineWrite';
import { keepCopy } from './keepCopy';
import { type Create, EDITS, sendOpenCreate } from './sendOpenCreate';
import { takeTurns } from './takeTurns';

type Reads =
  | 'getAll'
  | 'getDetail'
  | 'getRepairInfo'
  | 'getReviewInfo'
  | 'search'
  | 'getInspectionAndPracticeSummary'
  | 'rectificationAssignment';

/** Only quality and safety have bills of a good practice. */
export type ServiceCalls = BillWrites &
  Pick<BillCalls, Reads> &
  Partial<Pick<BillCalls, 'getPracticeDetail'>>;

/** Where the bills of one kind lie. */
export interface BillSource {
  calls: ServiceCalls;
  /** The steps of a bill that the server keeps as not yet submitted, where they can be gone on with offline. */
  readStaged?(detail: InspectionDetail): Promise<Partial<DownloadedBill>>;
  /** Made anew for each use, on the tables that are current then. */
  openStore(): BillOfflineStore;
}

/** A bill that could not be sent was opened from the sync list: its pages show what is on this device. */
const takesFailedCopy = (): boolean => {
  const isFailed = !!storage.getFailState();
  if (isFailed) storage.setFailState(false);
  return isFailed;
};

/** Bills made offline begin with "_", measurements with "-". */
const isLocalId = (id: Id | undefined): id is Id => /^[_-]/.test(String(id ?? ''));

/**
 * A bill made offline whose form is still open when the network is back. The replay may be sending it at this
 * moment, or have sent it before; either way there must be one bill in the end, as the form has it.
 */
const sendLocalBill = (
  source: BillSource,
  create: Create,
  localId: Id,
  ...[projectId, type, bill, repeatKey]: Parameters<BillWrites[Create]>
): Promise<Answer<WrittenBill>> =>
  takeTurns(String(localId), async () => {
    const { calls } = source;
    const store = source.openStore();
    const entry = (await store.startSending({ id: localId, type: store.kind.type }))?.entry;
    const takeId = async (named?: WrittenBill) => {
      if (entry && named?.id) await store.markSent(entry, named);
    };
    const send = async (): Promise<Answer<WrittenBill>> => {
      const id = await store.findServerId(localId);
      if (id) {
        await calls[EDITS[create]](projectId, id, type, { ...bill, id, inspectId: id });
        return { data: { id, code: bill.code } };
      }
      const key = entry?.repeatKey ?? repeatKey;
      if (entry?.sentRevision) return sendOpenCreate(calls, create, [projectId, type, bill, key], takeId);
      const answer = await calls[create](projectId, type, bill, key);
      await takeId(answer.data);
      return answer;
    };
    const answer = await send();
    // What still waits of the bill is older than what its form has sent.
    const left = answer.data?.id && (await store.getSyncRecord(answer.data.id));
    if (left && left.state !== SYNC_DONE) await store.markSent(left);
    await handleFailItem(store, localId);
    if (answer.data?.id) await followOnlineWrite(source, { projectId, id: answer.data.id, type });
    return answer;
  });

/** Creates whose answer got lost: what became of them only the server knows. */
const openKeys = new Set<string>();

/** Keeps in mind across a change of mode that the server may have the work already, in an older form. */
const createOnce = async (
  source: BillSource,
  repeatKey: string,
  write: () => Promise<Answer<WrittenBill>>,
): Promise<Answer<WrittenBill>> => {
  if (!OfflineStateUtil.isOnLine()) {
    const answer = await write();
    if (openKeys.has(repeatKey)) await source.openStore().noteEarlierTry(answer.data.id);
    return answer;
  }
  openKeys.add(repeatKey);
  const answer = await write();
  openKeys.delete(repeatKey);
  return answer;
};

const billWrites = (source: BillSource): BillWrites => {
  const target = (): BillWrites => (OfflineStateUtil.isOnLine() ? source.calls : source.openStore());
  /** Changes a bill that the server has. */
  const change = async <Result>(
    bill: BillReference,
    write: (writes: BillWrites) => Promise<Result>,
    isDeletion?: boolean,
  ): Promise<Result> => {
    const isOnline = OfflineStateUtil.isOnLine();
    const answer = await write(target());
    if (isOnline) await followOnlineWrite(source, bill, isDeletion);
    return answer;
  };
  const create =
    (name: Create): BillWrites[Create] =>
    (projectId, type, bill, repeatKey) => {
      const localId = [bill.inspectId, bill.id].find(isLocalId);
      return OfflineStateUtil.isOnLine() && localId
        ? sendLocalBill(source, name, localId, projectId, type, bill, repeatKey)
        : createOnce(source, repeatKey, () => target()[name](projectId, type, bill, repeatKey));
    };
  return {
    createSaveInspection: create('createSaveInspection'),
    createSubmitInspection: create('createSubmitInspection'),
    editSaveInspection: (projectId, id, type, bill) =>
      change({ projectId, id, type }, writes => writes.editSaveInspection(projectId, id, type, bill)),
    editSubmitInspection: (projectId, id, type, bill) =>
      change({ projectId, id, type }, writes => writes.editSubmitInspection(projectId, id, type, bill)),
    createDeleteInspection: async (projectId, type, id) => {
      const isDeletion = true;
      const deleteKnown = (known: Id) =>
        change(
          { projectId, id: known, type },
          writes => writes.createDeleteInspection(projectId, type, known),
          isDeletion,
        );
      if (!isLocalId(id)) return deleteKnown(id);
      // It may be on its way to the server, and would come back from there.
      return takeTurns(String(id), async () => {
        const store = source.openStore();
        const serverId = await store.findServerId(id);
        if (serverId) return deleteKnown(serverId);
        // A bill that only this device knows can be deleted only here, in either mode.
        const answer = await store.createDeleteInspection(projectId, type, id);
        await handleFailItem(store, id);
        return answer;
      });
    },
    createSubmitRepair: (projectId, body, repeatKey) =>
      change({ projectId, id: body.inspectionId }, writes =>
        createOnce(source, repeatKey, () => writes.createSubmitRepair(projectId, body, repeatKey)),
      ),
    editSubmitRepair: (projectId, repairId, body) =>
      change({ projectId, id: body.inspectionId }, writes =>
        writes.editSubmitRepair(projectId, repairId, body),
      ),
    deleteRepair: (id, projectId, repairId) =>
      change({ projectId, id }, writes => writes.deleteRepair(id, projectId, repairId)),
    createSubmitReview: (projectId, body, repeatKey) =>
      change({ projectId, id: body.inspectionId }, writes =>
        createOnce(source, repeatKey, () => writes.createSubmitReview(projectId, body, repeatKey)),
      ),
    editSubmitReview: (projectId, reviewId, body) =>
      change({ projectId, id: body.inspectionId }, writes =>
        writes.editSubmitReview(projectId, reviewId, body),
      ),
    deleteReview: (id, projectId, reviewId) =>
      change({ projectId, id }, writes => writes.deleteReview(id, projectId, reviewId)),
  };
};

const billReads = ({ calls, openStore, readStaged }: BillSource) => ({
  getAll: async (
    projectId: Id,
    page: number,
    size: number,
    filter?: InventoryFilter | null,
  ): Promise<Answer<PageResult<BillListRow>>> =>
    OfflineStateUtil.isOnLine()
      ? calls.getAll(projectId, page, size, filter)
      : { data: await openStore().queryList(filter, page, size) },

  /** Null for a bill that is not on this device, when only the device can be asked. */
  getDetail: async (projectId: Id, id: Id, type?: string): Promise<InspectionDetail | null> => {
    const isFailed = takesFailedCopy();
    if (!OfflineStateUtil.isOnLine() || isFailed || isLocalId(id)) return openStore().getDetail(id);
    return readOnline(calls, { projectId, id, type });
  },

  /** For a bill that the user has begun to work on: the signal may go before he is done. */
  keepCopy: (detail: InspectionDetail): void => {
    if (!OfflineStateUtil.isOnLine() || platform.os === 'web') return;
    // Without the copy the work goes on as long as the network does.
    keepCopy(openStore(), detail, readStaged?.(detail)).catch(() => undefined);
  },

  getRepairInfo: async (projectId: Id, inspectionId: Id) =>
    OfflineStateUtil.isOnLine() && !takesFailedCopy()
      ? calls.getRepairInfo(projectId, inspectionId)
      : openStore().getRepairEditInfo(inspectionId),
  getReviewInfo: async (projectId: Id, inspectionId: Id) =>
    OfflineStateUtil.isOnLine() && !takesFailedCopy()
      ? calls.getReviewInfo(projectId, inspectionId)
      : openStore().getReviewEditInfo(inspectionId),

  search: onlineOnly(calls.search),
  /** Offline nothing is counted. */
  getInspectionAndPracticeSummary: async (
    projectId: Id,
    checkpointId?: Id,
    checkpointName?: string,
  ): Promise<Answer<StateCount[]>> =>
    OfflineStateUtil.isOnLine()
      ? calls.getInspectionAndPracticeSummary(projectId, checkpointId, checkpointName)
      : { data: [] },
  rectificationAssignment: async (projectId: Id, assignment: AssignmentBody) => {
    if (!OfflineStateUtil.isOnLine()) throw new Error('分派任务需要网络，请切换到在线模式后再试');
    return calls.rectificationAssignment(projectId, assignment);
  },
});

/** The bills of one kind, on the server or on this device as the user's mode has it. */
export const billService = (source: BillSource) => ({ ...billWrites(source), ...billReads(source) });

export type BillService = ReturnType<typeof billService>;
