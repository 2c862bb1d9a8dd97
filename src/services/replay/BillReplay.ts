import type { Id, WrittenBill } from '@/core/billTypes';
import { type Answer, isRefusal, type RequestError, type RequestOptions } from '@/core/http';
import { isCommitted } from '@/core/isCommitted';
import { isLocalId } from '@/core/isLocalId';
import { isSameId } from '@/core/isSameId';
import { followServerId } from '@/core/keptInputs';
import { knowsRepeatKeys, serverNow } from '@/core/serverFacts';
import {
  QC_STATE_Q_DELETE,
  QC_STATE_Q_EDIT_SUBMIT,
  QC_STATE_Q_NEW_SAVE,
  QC_STATE_REPAIR_DELETE,
  QC_STATE_REVIEW_DELETE,
  QC_STATE_REVIEW_NEW_SAVE,
} from '@/framework/constants';
import type { WaitingChange } from '@/offline/bills/BillKeeper';
import type { BillOfflineStore } from '@/offline/bills/BillOfflineStore';
import { canReplace, toEdit } from '@/offline/bills/billChanges';
import { uploadOf } from '@/offline/bills/billPhotos';
import { MeasurementOfflineStore } from '@/offline/bills/MeasurementOfflineStore';
import { DirManager } from '@/offline/DirManager';
import { ImageDownloader } from '@/offline/ImageDownloader';
import { type OpenTry, SYNC_WAITING, type SyncTaskRecord, triedIn } from '@/offline/SyncRecordTable';
import { files } from '@/platform/files';
import type { BillSource, ServiceCalls } from '../bills/BillSource';
import {
  findSent,
  hasWords,
  isSameContent,
  look,
  madeOnline,
  makeInTurn,
  type SentWork,
} from '../bills/findSent';
import { readOnline } from '../bills/followOnlineWrite';
import { keepPictures } from '../bills/keepCopy';
import { askUnlessDone } from '../bills/openCreates';
import { takeTurns } from '../bills/takeTurns';
import { describeRefusal, isBillGone, isUndecided, LocalFailure, Outdated, TooLate } from './describeRefusal';
import { withArrived, withArrivedParts, withNewest, withNewestParts } from './overNewest';
import { type Change, sendChange, withDeadline, withDraft, withoutUnmeasured } from './sendChange';
import { uploadPhotos } from './uploadPhotos';

const READS_AT_ONCE = 4;
/** No revision of an entry has it: whatever was written is newer. */
const BEFORE = -1;

export interface ReplayedKind extends Pick<BillSource, 'callsWith' | 'readStaged' | 'syncType'> {
  store: BillOfflineStore;
}

/** Whether a change says what was written last when it was sent, and leaves the bill in the same state. */
const isSameWork = ({ revision }: SyncTaskRecord, openTry: OpenTry, { qcState, body }: Change): boolean =>
  openTry.revision === revision ||
  (!openTry.bill &&
    toEdit(openTry.qcState) === toEdit(qcState) &&
    isSameContent(triedIn(openTry).at(-1) ?? {}, body));

/** The write itself tells why it is refused. */
const ignoreRefusal = (error: unknown): null => {
  if (isRefusal(error)) return null;
  throw error;
};

const DELETIONS: (string | undefined)[] = [QC_STATE_Q_DELETE, QC_STATE_REPAIR_DELETE, QC_STATE_REVIEW_DELETE];

/**
 * One piece of work keeps its key until an answer decides, whatever is changed meanwhile; the server tells when it
 * has done it in other words. A bill made here is deleted only after that.
 */
const keyOf = ({ type, id, qcState, revision, repeatKey, openTry }: SyncTaskRecord): string => {
  if (isLocalId(id)) return repeatKey ?? `${type}:${id}`;
  const isOther = openTry && DELETIONS.includes(openTry.qcState) !== DELETIONS.includes(qcState);
  return repeatKey && !isOther ? repeatKey : `${type}:${id}:${revision}`;
};

/** Brings the bills of one kind to the server, as the user and in the project that were current when it was made. */
export class BillReplay {
  private readonly pictures = new ImageDownloader();
  private readonly folders = new DirManager(new DirManager().getProjectPath());
  private readonly calls: ServiceCalls;

  constructor(
    private readonly kind: ReplayedKind,
    /** Of each request: in whose name it goes out, and how long it may take. */
    private readonly options: RequestOptions,
  ) {
    this.calls = kind.callsWith(options);
  }

  /**
   * Sends a change, and what is written of the bill meanwhile. Answers whether the server has taken it; fails
   * when nobody has decided that, and the change goes on waiting.
   */
  send = (record: Pick<SyncTaskRecord, 'id' | 'type' | 'state'>): Promise<boolean> =>
    takeTurns(`${record.type} ${record.id}`, async () => {
      const { store } = this.kind;
      let waiting = await store.startSending(record);
      while (waiting) {
        const { entry } = waiting;
        try {
          const left = await this.sendWaiting(waiting);
          // From now on the bill is known by its new id, and whoever writes it waits for that one.
          if (left !== null && !isSameId(left, record.id)) return this.send({ id: left, type: record.type });
          waiting = left === null ? null : await store.startSending(record);
        } catch (error) {
          if (isUndecided(error)) throw error;
          const refusal = await describeRefusal(error, entry.qcState);
          const isGone =
            isBillGone({ ...entry, ...refusal }) || (error as RequestError).response?.status === 404;
          // A deletion whose first answer got lost finds nothing more to delete.
          if (isGone && DELETIONS.includes(entry.qcState) && entry.openTry?.qcState === entry.qcState) {
            await store.markSent(entry);
            return true;
          }
          await store.markRefused(entry, refusal, isRefusal(error));
          return false;
        }
      }
      return true;
    });

  private async toChange({ entry, submitInfo }: WaitingChange): Promise<Change> {
    const { store } = this.kind;
    if (!submitInfo) throw new LocalFailure('本机已没有该单据的修改内容');
    const { id, qcState = '', uploads } = entry;
    const { begin, props = {} } = submitInfo;
    const keep: Parameters<typeof uploadPhotos>[1]['keep'] = async (photo, uploaded) => {
      await store.markUploaded(entry, photo, uploaded);
      // It would be fetched again for the bill's copy on this device.
      const copy = this.folders.getOriginImagePathById(uploaded.objectId as string);
      await files.copy(photo.path as string, copy).catch(() => undefined);
    };
    const body = await uploadPhotos(props as Change['body'], { uploads, options: this.options, keep });
    return {
      qcState,
      projectId: submitInfo.projectId,
      type: submitInfo.inspectionType ?? '',
      id: submitInfo.fileId ?? id,
      billId: submitInfo.inspectionId ?? id,
      body,
      // Photos that have arrived since, also those of items, are known by the server's ids.
      begin:
        begin &&
        JSON.parse(JSON.stringify(begin), (_key, value) => (value && uploadOf(value, uploads)) ?? value),
      repeatKey: keyOf(entry),
    };
  }

  /** Answers the id of the bill when more of it was written meanwhile. */
  private async sendWaiting(waiting: WaitingChange): Promise<Id | null> {
    const { entry } = waiting;
    const change = await this.toChange(waiting);
    return isLocalId(entry.id) ? this.sendNew(entry, change) : this.sendStep(entry, change);
  }

  private async findSent({ projectId, billId }: Change, openTry: OpenTry): Promise<SentWork | undefined> {
    const { store } = this.kind;
    const known = [...(await store.getSentIds()), ...madeOnline(this.kind.syncType)];
    return findSent({ calls: this.calls, projectId, userId: store.author.id, billId, known }, openTry);
  }

  /**
   * Before each try: the app may end in the next moment. `sent` is the change as it goes out. Answers whether there is
   * nothing newer to be sent.
   */
  private note(entry: SyncTaskRecord, change: Change, sent: Change): Promise<boolean> {
    const { qcState, type, body, repeatKey } = sent;
    const { revision, openTry: earlier } = entry;
    const since = earlier?.since ?? serverNow();
    const tried = triedIn(earlier);
    const written = earlier?.revision === revision ? tried : [...tried, change.body];
    const openTry = { revision, since, qcState, inspectionType: type, body, written };
    return this.kind.store.noteTry(entry, openTry, repeatKey);
  }

  /** The server has named a bill that was made here. What it does not have of it follows as a change. */
  private async takeName(entry: SyncTaskRecord, bill: WrittenBill, isCurrent: boolean): Promise<Id | null> {
    // Its user may have found it among the server's drafts, and written into that.
    await this.send({ id: bill.id, type: entry.type, state: SYNC_WAITING });
    const isSent = await this.kind.store.markSent(entry, bill, isCurrent ? entry.revision : BEFORE);
    followServerId(entry.id, bill.id);
    return isSent ? null : bill.id;
  }

  private sendNew = (entry: SyncTaskRecord, change: Change): Promise<Id | null> =>
    makeInTurn(entry.type, (entry.openTry ?? change).body, async () => {
      const { openTry } = entry;
      const found = openTry && !knowsRepeatKeys() ? await this.findSent(change, openTry) : undefined;
      if (!openTry || !found) return this.make(entry, change);
      const isDeleted = entry.qcState === QC_STATE_Q_DELETE;
      if (!isDeleted) return this.takeName(entry, found, isSameWork(entry, openTry, change));
      if (!found.isTouched) return this.takeName(entry, found, false);
      await this.kind.store.forgetUnsent(entry.id);
      return null;
    });

  private async make(entry: SyncTaskRecord, change: Change): Promise<Id | null> {
    const { projectId, body, type } = change;
    const { openTry, qcState } = entry;
    const isDeleted = qcState === QC_STATE_Q_DELETE;
    if (isDeleted && (!openTry || !knowsRepeatKeys())) {
      await this.kind.store.forgetUnsent(entry.id);
      return null;
    }
    // The server names what it has made of an earlier try, or makes a draft that can be deleted.
    const sent = isDeleted
      ? { ...change, qcState: QC_STATE_Q_NEW_SAVE, body: openTry?.body, type: openTry?.inspectionType }
      : withDeadline(change, entry.revision);
    if (!(await this.note(entry, change, sent as Change))) return entry.id;
    try {
      const { data, isOutdated } = await sendChange(this.calls, sent as Change, this.options);
      if (!data?.id) throw new Error('The server has not named the new bill');
      const isWhole = !isOutdated || (await hasWords({ calls: this.calls, projectId }, data, body, type));
      return await this.takeName(entry, data, !isDeleted && !!isWhole);
    } catch (error) {
      // There is nothing to be deleted.
      if (!isDeleted || !isRefusal(error)) throw error;
      await this.kind.store.forgetUnsent(entry.id);
      return null;
    }
  }

  /** Of each bill the user has one draft of a review, and this device may not know that it is begun. */
  private async overDraft(change: Change): Promise<Change> {
    const { qcState, projectId, billId, body } = change;
    if (qcState !== QC_STATE_REVIEW_NEW_SAVE) return change;
    const draftId = (await this.calls.getReviewInfo(projectId, billId)).data?.id;
    if (draftId === undefined) return change;
    const detail = await readOnline(this.calls, { projectId, id: billId });
    return withDraft({ ...change, body: withoutUnmeasured(body, detail) }, draftId);
  }

  /** Whether a measurement that was submitted here is still judged as its user has seen it. */
  private async isAsSeen({ id }: SyncTaskRecord, { qcState, projectId, billId }: Change): Promise<boolean> {
    const { store } = this.kind;
    if (qcState !== QC_STATE_Q_EDIT_SUBMIT || !(store instanceof MeasurementOfflineStore)) return true;
    const newest = (await readOnline(this.calls, { projectId, id: billId }))?.inspectionInfo;
    return !newest || isCommitted(newest) || store.takeNewest(id, newest);
  }

  /** What an earlier try has left on the server is nobody else's. */
  private async overNewest(entry: SyncTaskRecord, change: Change): Promise<Change> {
    const { openTry } = entry;
    const { body, projectId, billId, type } = change;
    if (!change.begin) return change;
    const newest = await readOnline(this.calls, { projectId, id: billId, type }).catch(ignoreRefusal);
    const info = newest?.inspectionInfo;
    if (!info) return change;
    if (isCommitted(info)) {
      // Perhaps by an earlier try: its words are there as they went out then.
      const isTried = openTry && isSameWork(entry, openTry, change);
      return isTried ? { ...change, body: openTry.body as Change['body'] } : change;
    }
    const tried = triedIn(openTry);
    if (this.kind.store instanceof MeasurementOfflineStore) {
      const begin = withArrivedParts(change.begin, tried, info);
      return { ...change, begin, body: withNewestParts(body, begin, info) };
    }
    const begin = withArrived(change.begin, tried, info);
    return { ...change, begin, body: withNewest(body, begin, info) };
  }

  /** The page of a draft may have submitted it online before, in the same words and without an answer. */
  private async findSubmitted({ qcState, projectId, id, body, type }: Change): Promise<Answer | null> {
    if (qcState !== QC_STATE_Q_EDIT_SUBMIT) return null;
    const isThere = await look(() => hasWords({ calls: this.calls, projectId }, { id }, body, type));
    return isThere ? { data: { id } } : null;
  }

  /** A change of a bill that the server has. */
  private async sendStep(entry: SyncTaskRecord, change: Change): Promise<Id | null> {
    const { store } = this.kind;
    const { openTry } = entry;
    const merged = await this.overNewest(entry, change);
    const found = openTry && !knowsRepeatKeys() ? await this.findSent(change, openTry) : undefined;
    const isOver =
      openTry && found && canReplace(openTry.qcState, change.qcState) && change.qcState !== QC_STATE_Q_DELETE;
    if (isOver && isSameWork(entry, openTry, change))
      return (await store.markSent(entry, found)) ? null : entry.id;
    if (isOver && found.isCommitted) throw new TooLate();
    if (!(await this.isAsSeen(entry, change))) throw new Outdated();
    const toSend = isOver ? withDraft(merged, found.id) : await this.overDraft(merged);
    const sent = withDeadline(toSend, entry.revision);
    if (!(await this.note(entry, change, sent))) return entry.id;
    const { data, isOutdated } = await askUnlessDone(
      () => sendChange(this.calls, sent, this.options),
      () => this.findSubmitted(sent),
    );
    const [first, ...others] = triedIn(openTry);
    // An earlier try of the same words has differed only in what was written elsewhere.
    const isRepeated = others.length === 0 && openTry?.revision === entry.revision;
    const isWhole =
      !isOutdated || isRepeated || (await hasWords({ calls: this.calls, ...change }, data, merged.body));
    if (isWhole === false) throw new TooLate();
    const taken = others.length > 0 ? merged.begin : first;
    const isSent = isWhole
      ? await store.markSent(entry, data, entry.revision, change.body)
      : await store.markSent(entry, data, BEFORE, taken);
    return isSent ? null : entry.id;
  }

  /** Only the server knows in which state its bills are after the changes. */
  async readSentBills(projectId: Id): Promise<void> {
    const bills = await this.kind.store.getSentBills();
    const readNext = async (): Promise<void> => {
      for (let bill = bills.shift(); bill; bill = bills.shift())
        await this.readBill({ projectId, id: bill.id, type: bill.inspectionType });
    };
    try {
      await Promise.all(Array.from({ length: READS_AT_ONCE }, readNext));
    } finally {
      // Without a connection the others need not try.
      bills.length = 0;
    }
  }

  private async readBill(bill: Parameters<typeof readOnline>[1]): Promise<void> {
    const { store, readStaged } = this.kind;
    try {
      const detail = await readOnline(this.calls, bill);
      if (!detail?.inspectionInfo) return await store.forgetSent(bill.id);
      const copy = { detail, ...(await readStaged?.(detail, this.calls)) };
      await store.saveDownloaded(copy);
      // Nothing waits for the pictures, least of all the next change.
      takeTurns('pictures', () => keepPictures(copy, this.pictures)).catch(() => undefined);
    } catch (error) {
      if (isUndecided(error)) throw error;
      if ((error as RequestError).response?.status === 404) await store.forgetSent(bill.id);
    }
  }
}
