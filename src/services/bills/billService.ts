/*
 * Builds the service for one kind of bills: writes, single reads and lists, each sent to the
 * server or to the device's store. A write first fixes user, project and store through
 * `beginWrite`, then offers an online and a device way, between which `writeBill` or the online
 * mode chooses. Reads prefer the device when it is offline or holds unsent work of the bill. Bills
 * made on the device have a local id, which is translated once the server has given its own.
 * Copies for offline use are refreshed on the side, and their failure doesn't fail the work.
 */
import type { AssignmentBody, BillWrites, Id, InspectionDetail } from '@/core/billTypes';
import { type Answer, currentAsker } from '@/core/http';
import { isLocalId } from '@/core/isLocalId';
import { storage } from '@/core/storage';
import {
  PENDING,
  QC_STATE_Q_DELETE,
  QC_STATE_Q_EDIT_SAVE,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_Q_NEW_SUBMIT,
  QC_STATE_REPAIR_DELETE,
  QC_STATE_REPAIR_EDIT_SUBMIT,
  QC_STATE_REPAIR_NEW_SUBMIT,
  QC_STATE_REVIEW_DELETE,
  QC_STATE_REVIEW_EDIT_SUBMIT,
  QC_STATE_REVIEW_NEW_SUBMIT,
} from '@/framework/constants';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { askAhead } from './askAhead';
import type { BillSource } from './BillSource';
import { billLists } from './billLists';
import { keepMade, keepOpened, readOnline, renewCopy } from './followOnlineWrite';
import {
  type Create,
  createHere,
  createOnline,
  deleteOnline,
  keepOpen,
  sendStepOnline,
  submitOnline,
} from './openCreates';
import { isBeingCorrected, isUnsent, writeBill } from './writeBill';

/** A bill that could not be sent was opened from the sync list: its pages show what is on this device. */
const takesFailedCopy = ({ syncType: type }: BillSource, id: Id): boolean => {
  // The flag is checked first, so the sync state of the bill is looked up only after something
  // failed.
  const isFailed = !!storage.getFailState() && isBeingCorrected({ id, type });
  // The flag serves one read: it is cleared as soon as a matching bill takes it, and stays set
  // when another bill is read.
  if (isFailed) storage.setFailState(false);
  return isFailed;
};

/** For work that is sent to its end as the user and in the project with which it began. */
export const beginWrite = <Source extends BillSource>(source: Source, projectId: Id): Source => {
  // The store is opened within the given project, whichever project is current at that moment.
  const open = () => storage.inProject(projectId, source.openStore);
  // Off the web the store is opened right away and shared by the whole write, so a later change of
  // project can't lead it to other tables. On the web it is opened only when asked for.
  const store = platform.os === 'web' ? null : open();
  // The calls are bound to the user of this moment, so a change of user halfway doesn't alter in
  // whose name the rest is sent.
  return {
    ...source,
    calls: source.callsWith({ asker: currentAsker() }),
    openStore: () => store ?? open(),
  };
};

const billWrites = (source: BillSource): BillWrites => {
  const { calls } = source;
  // Makes both creating writes, which differ in the call and in the waiting state.
  const create =
    (name: Create, qcState: string): BillWrites[Create] =>
    (projectId, type, bill, repeatKey) => {
      // A local id in either field means that the bill already exists on this device and is being
      // worked on again.
      const id = [bill.inspectId, bill.id].find(known => isLocalId(known));
      const onServer = async () => {
        // `begin` matters to this device only and is taken out of the body for the server, while
        // `onDevice` gets the bill with it.
        const { begin: _ofThisDevice, ...body } = bill;
        const answer = await createOnline(source, name, projectId, type, body, repeatKey);
        // Holds the new id or a falsy value, so no copy is made of a submitted bill, on the web or
        // without an id in the answer.
        const isDraft = name === 'createSaveInspection' && platform.os !== 'web' && answer.data?.id;
        // Not awaited, and a failure is dropped: the draft is already on the server, and the
        // caller needs only its answer.
        if (isDraft) keepMade(source, { projectId, id: answer.data.id, type }).catch(() => undefined);
        return answer;
      };
      const onDevice = (store: BillOfflineStore) => createHere(store, name, projectId, type, bill, repeatKey);
      // A bill known here goes through `writeBill`, which gets both ways and the state. For a new
      // one nothing can be waiting yet, so the mode alone decides below.
      if (id !== undefined)
        return writeBill(source, { bill: { projectId, id, type }, qcState, onServer, onDevice });
      return OfflineStateUtil.isOnLine() ? onServer() : onDevice(source.openStore());
    };
  return {
    createSaveInspection: create('createSaveInspection', QC_STATE_Q_NEW_SAVE),
    createSubmitInspection: create('createSubmitInspection', QC_STATE_Q_NEW_SUBMIT),
    editSaveInspection: (projectId, id, type, bill) =>
      writeBill(source, {
        bill: { projectId, id, type },
        qcState: QC_STATE_Q_EDIT_SAVE,
        onServer: () => calls.editSaveInspection(projectId, id, type, bill),
        onDevice: store => store.editSaveInspection(projectId, id, type, bill),
      }),
    editSubmitInspection: (projectId, id, type, bill) =>
      writeBill(source, {
        bill: { projectId, id, type },
        qcState: QC_STATE_Q_EDIT_SUBMIT,
        onServer: () => submitOnline(source, projectId, id, type, bill),
        onDevice: store => store.editSubmitInspection(projectId, id, type, bill),
      }),
    // The type comes before the id here, unlike in the two edits above.
    createDeleteInspection: (projectId, type, id) =>
      writeBill<Answer>(source, {
        bill: { projectId, id, type },
        qcState: QC_STATE_Q_DELETE,
        onServer: () => deleteOnline(source, projectId, type, id),
        onDevice: store => store.createDeleteInspection(projectId, type, id),
      }),
    createSubmitRepair: (projectId, body, repeatKey) => {
      const qcState = QC_STATE_REPAIR_NEW_SUBMIT;
      // Describes the step by its bill, waiting state, body and repeat key, which is how
      // `sendStepOnline` gets to know it apart from the two calls it may make.
      const step = { projectId, billId: body.inspectionId, qcState, body, repeatKey };
      return writeBill(source, {
        bill: { projectId, id: body.inspectionId },
        qcState,
        // Two ways are handed over: creating the repair under its repeat key, or editing the
        // repair whose id is passed in.
        onServer: () =>
          sendStepOnline(
            source,
            step,
            () => calls.createSubmitRepair(projectId, body, repeatKey),
            id => calls.editSubmitRepair(projectId, id, body),
          ),
        // The store's write runs inside `keepOpen` under the same repeat key that the online way
        // uses.
        onDevice: store =>
          keepOpen(store, repeatKey, () => store.createSubmitRepair(projectId, body, repeatKey)),
      });
    },
    editSubmitRepair: (projectId, repairId, body) =>
      writeBill(source, {
        bill: { projectId, id: body.inspectionId },
        qcState: QC_STATE_REPAIR_EDIT_SUBMIT,
        onServer: () => calls.editSubmitRepair(projectId, repairId, body),
        onDevice: store => store.editSubmitRepair(projectId, repairId, body),
      }),
    // The first id is that of the bill and the last that of the repair; the project stands between
    // them, which `WITH_BILL` accounts for.
    deleteRepair: (id, projectId, repairId) =>
      writeBill<Answer>(source, {
        bill: { projectId, id },
        qcState: QC_STATE_REPAIR_DELETE,
        onServer: () => calls.deleteRepair(id, projectId, repairId),
        onDevice: store => store.deleteRepair(id, projectId, repairId),
      }),
    createSubmitReview: (projectId, body, repeatKey) => {
      const qcState = QC_STATE_REVIEW_NEW_SUBMIT;
      const step = { projectId, billId: body.inspectionId, qcState, body, repeatKey };
      return writeBill(source, {
        bill: { projectId, id: body.inspectionId },
        qcState,
        // As with a repair, the review can be sent as a new one or as an edit of the review with
        // the given id.
        onServer: () =>
          sendStepOnline(
            source,
            step,
            () => calls.createSubmitReview(projectId, body, repeatKey),
            id => calls.editSubmitReview(projectId, id, body),
          ),
        onDevice: store =>
          keepOpen(store, repeatKey, () => store.createSubmitReview(projectId, body, repeatKey)),
      });
    },
    editSubmitReview: (projectId, reviewId, body) =>
      writeBill(source, {
        bill: { projectId, id: body.inspectionId },
        qcState: QC_STATE_REVIEW_EDIT_SUBMIT,
        onServer: () => calls.editSubmitReview(projectId, reviewId, body),
        onDevice: store => store.editSubmitReview(projectId, reviewId, body),
      }),
    // Same order as in `deleteRepair`: bill, project, review.
    deleteReview: (id, projectId, reviewId) =>
      writeBill<Answer>(source, {
        bill: { projectId, id },
        qcState: QC_STATE_REVIEW_DELETE,
        onServer: () => calls.deleteReview(id, projectId, reviewId),
        onDevice: store => store.deleteReview(id, projectId, reviewId),
      }),
  };
};

/** A bill that was made here is known to its open pages by its first id. */
const toServerId = async ({ openStore }: BillSource, id: Id): Promise<Id> =>
  isLocalId(id) ? ((await openStore().findServerId(id)) ?? id) : id;

const billReads = (source: BillSource) => {
  const { calls, openStore } = source;
  /** Its last words may be only here. */
  const isReadHere = async (id: Id): Promise<boolean> =>
    !OfflineStateUtil.isOnLine() || takesFailedCopy(source, id) || (await isUnsent(source, id));
  // Chooses between server and device for one bill. Finding out whether unsent work exists takes
  // time, so the request may start before that is known.
  const read = async <Server, Device>(
    projectId: Id,
    id: Id,
    ask: () => Promise<Server>,
    readHere: (store: BillOfflineStore) => Promise<Device>,
  ): Promise<Server | Device> => {
    // The server doesn't know a local id, so nothing is asked ahead for one.
    const isOnServer = OfflineStateUtil.isOnLine() && !isLocalId(id);
    // Either a request that may already be running or the plain function; both are called the same
    // way below.
    const answer = isOnServer ? askAhead(projectId, ask) : ask;
    // When the device's version wins, an answer asked for ahead is left unused. Otherwise `answer`
    // returns the running request or starts one now.
    return (await isReadHere(id)) ? readHere(openStore()) : answer();
  };
  return {
    /** Null for a bill that is not on this device, when only the device can be asked. */
    getDetail: async (projectId: Id, id: Id, type?: string): Promise<InspectionDetail | null> => {
      // The id is translated inside the request, so the store is searched for a server id only
      // when the server is really asked. The device is read with the id as given.
      const ask = async () => readOnline(calls, { projectId, id: await toServerId(source, id), type });
      return read(projectId, id, ask, store => store.getDetail(id));
    },

    /** As the server has it, whatever waits of it here; null where only this device can be asked. */
    getNewest: async (projectId: Id, id: Id): Promise<InspectionDetail | null> => {
      // If the id is still local after this, no server id is known for the bill, and null is
      // returned.
      const known = await toServerId(source, id);
      return OfflineStateUtil.isOnLine() && !isLocalId(known)
        ? readOnline(calls, { projectId, id: known })
        : null;
    },

    /** Whether this device has what it takes to go on with a bill without the server. */
    isKeptForOffline: async (projectId: Id, id: Id): Promise<boolean> => {
      // Answered without opening the store, as this service keeps no copies on the web.
      if (platform.os === 'web') return false;
      // A failed read counts as not kept, so the caller gets false and not an error.
      const detail = await storage
        .inProject(projectId, openStore)
        .getDetail(id)
        .catch(() => null);
      return !!detail;
    },

    keepCopy: (detail: InspectionDetail): void => {
      // A detail in a waiting state was read from this device and is not the server's version, so
      // it must not be stored as a copy of that.
      const isFromHere = detail.inspectionInfo?.qcState?.startsWith(PENDING);
      if (!OfflineStateUtil.isOnLine() || platform.os === 'web' || isFromHere) return;
      // Without the copy the work goes on as long as the network does.
      keepOpened(beginWrite(source, storage.loadProject()), detail).catch(() => undefined);
    },

    // Offline or with unsent work the store supplies the repair info, otherwise the server does;
    // `getReviewInfo` follows the same pattern.
    getRepairInfo: (projectId: Id, inspectionId: Id) =>
      read(
        projectId,
        inspectionId,
        () => calls.getRepairInfo(projectId, inspectionId),
        store => store.getRepairEditInfo(inspectionId),
      ),
    getReviewInfo: (projectId: Id, inspectionId: Id) =>
      read(
        projectId,
        inspectionId,
        () => calls.getReviewInfo(projectId, inspectionId),
        store => store.getReviewEditInfo(inspectionId),
      ),

    rectificationAssignment: async (projectId: Id, assignment: AssignmentBody) => {
      // An assignment has no device way, so it is refused offline with a message for the user and
      // nothing is kept for later.
      if (!OfflineStateUtil.isOnLine()) throw new Error('分派任务需要网络，请切换到在线模式后再试');
      // Taken before the first wait, so the request and the copy renewed after it belong to the
      // same user and project.
      const begun = beginWrite(source, projectId);
      const answer = await begun.calls.rectificationAssignment(projectId, assignment);
      const bill = { projectId, id: assignment.inspectionId };
      // Without a signal the copy tells who has got the task.
      if (platform.os !== 'web') renewCopy(begun, bill).catch(() => undefined);
      // Returned without waiting for the renewed copy, whose failure is dropped.
      return answer;
    },
  };
};

type Write = (...args: never[]) => unknown;

/** These name their bill first. */
const WITH_BILL: (keyof BillWrites)[] = ['deleteRepair', 'deleteReview'];

/** The bills of one kind, on the server or on this device as the user's mode has it. */
export const billService = (source: BillSource) => {
  // This first set of writes is built just for its names; the functions that run are made anew on
  // each call.
  const names = Object.keys(billWrites(source)) as (keyof BillWrites)[];
  const writes = names.map(name => [
    name,
    (...args: never[]) => {
      // The project is the first argument of a write, except for those in `WITH_BILL`, where it is
      // the second. With a wrong index the store would be opened in the wrong project, so a new
      // write that begins with its bill has to be added to that list.
      const projectId: Id = args[WITH_BILL.includes(name) ? 1 : 0];
      // Each call gets its own `beginWrite`, so user, project and store are those of the moment of
      // the call and not of the moment when the service was built.
      const write: Write = billWrites(beginWrite(source, projectId))[name];
      return write(...args);
    },
  ]);
  // Reads and lists get the plain source, so they open their store anew for each use instead of
  // holding on to one.
  return { ...(Object.fromEntries(writes) as BillWrites), ...billReads(source), ...billLists(source) };
};

/**
 * Derived from the function, so a method added to the writes, reads or lists appears here by
 * itself.
 */
export type BillService = ReturnType<typeof billService>;
