import type {
  BillBody,
  BillFile,
  BillListRow,
  Id,
  InspectionDetail,
  InspectionInfo,
  WrittenBill,
} from '@/core/billTypes';
import { isLocalId } from '@/core/isLocalId';
import { QC_STATE_Q_DELETE, QC_STATE_UNREVIEWED } from '@/framework/constants';
import {
  type OpenTry,
  SYNC_DONE,
  SYNC_FAILED,
  SYNC_WAITING,
  type SyncTaskRecord,
  triedIn,
} from '../SyncRecordTable';
import type { StoredRow } from '../TableDao';
import { BillCleaner, isClosed } from './BillCleaner';
import type { BillTables } from './BillDatabase';
import { IS_PENDING } from './BillReader';
import { type BillValue, type StagedStep, type SubmitInfo, toBillRow } from './BillValue';
import { asServerBill, stateBefore, toEdit, withBegunReview } from './billChanges';
import { parseWithPhotos, toStoredPath } from './billPhotos';

/** A bill as the server answers it. */
export interface DownloadedBill {
  detail: InspectionDetail;
  /** Its row in the server's list, where that was asked. */
  item?: BillListRow;
  repairInfo?: StagedStep | null;
  reviewInfo?: StagedStep | null;
}

export interface WaitingChange {
  /** As it was before this try. */
  entry: SyncTaskRecord;
  submitInfo: SubmitInfo | null;
}

/** An earlier failure and its message are over. Pages that are still open go by the other fields. */
const toSentEntry = (entry: SyncTaskRecord): SyncTaskRecord => {
  const { id, title, type, qcState, localId, madeKey, uploads } = entry;
  return { id, title, type, qcState, localId, madeKey, uploads };
};

export const isWaiting = (row: StoredRow | null): row is StoredRow => row?.submitState === 'true';

/** Keeps the bills of this device and those of the server in line, without losing what has not been sent. */
export class BillKeeper extends BillCleaner {
  /** A bill with a change that still has to be sent stays as it is; only its copy for undoing is renewed. */
  async saveDownloaded({ detail, item, repairInfo, reviewInfo }: DownloadedBill): Promise<void> {
    const info = detail.inspectionInfo;
    if (!info) return;
    const row = toBillRow(this.kind, {
      item: item ?? this.kind.toListRow(info),
      detail: { data: detail },
      repairInfo,
      reviewInfo,
      submitInfo: null,
    });
    await this.database.transaction(async tables => {
      await tables.backup.saveCopy(row);
      const known = await tables.bills.queryRow(row.key);
      // One that its user has chosen when it was closed already is here to be read.
      const isForWork = !isClosed(item ? item.qcState : known?.qcState);
      if (isWaiting(known) && !(await this.isOver(tables, info))) return;
      tables.leave(known);
      await tables.bills.updateData(item || isForWork ? { ...row, isForWork } : row);
    });
  }

  /** Whether its user has done anew what was refused. Of a review that is only begun again, more may be here. */
  private async isOver({ sync }: BillTables, { id = '', qcState }: InspectionInfo): Promise<boolean> {
    const entry = await sync.getRecord({ id, type: this.kind.type });
    const isBegun = qcState === QC_STATE_UNREVIEWED && stateBefore(entry?.qcState) === qcState;
    return entry?.state === SYNC_FAILED && !!entry.isRedone && !isBegun;
  }

  /** Whether the entry is still the one that the user has seen, where `seen` tells that. */
  protected async isCurrent({ sync }: BillTables, id: Id, seen?: SyncTaskRecord): Promise<boolean> {
    return !seen || (await sync.getRecord({ id, type: this.kind.type }))?.revision === seen.revision;
  }

  /** Gives up a change that has not been sent: the bill is again as it was downloaded. */
  async restore(id: Id, seen?: SyncTaskRecord): Promise<void> {
    if (isLocalId(id)) return;
    await this.database.transaction(async tables => {
      const { bills, backup, sync, leave } = tables;
      const row = await bills.queryRow(id);
      if (!(isWaiting(row) || seen) || !(await this.isCurrent(tables, id, seen))) return;
      await sync.deleteRecord({ id, type: this.kind.type });
      // What was refused can be over, and only its entry left.
      if (!isWaiting(row)) return;
      const copy = await backup.getCopy(id);
      leave(row);
      await (copy ? bills.updateData(copy) : bills.delete(id));
    });
  }

  /** Of a bill that the server no longer has, or has under another id, and what waited to be sent of it. */
  protected async forget({ bills, backup, sync, leave }: BillTables, id: Id): Promise<void> {
    const entry = { id, type: this.kind.type };
    const known = await sync.getRecord(entry);
    if (known && known.state !== SYNC_DONE) await sync.deleteRecord(entry);
    leave(await bills.queryRow(id));
    await bills.delete(id);
    await backup.deleteCopy(id);
  }

  /** For a bill made here that has turned out to be nowhere else. */
  forgetUnsent(id: Id): Promise<void> {
    return this.database.transaction(tables => this.forget(tables, id));
  }

  /**
   * What there is to be sent now of a bill, if anything. What has waited when its caller saw it, and was refused since,
   * is sent again only by its user.
   */
  startSending(record: Pick<SyncTaskRecord, 'id' | 'type' | 'state'>): Promise<WaitingChange | null> {
    return this.database.transaction(async ({ bills, sync }) => {
      const entry = await sync.getRecord(record);
      const isRefused = entry?.state === SYNC_FAILED && record.state === SYNC_WAITING;
      if (!entry || entry.state === SYNC_DONE || isRefused) return null;
      const row = await bills.queryRow(record.id);
      return { entry, submitInfo: row && parseWithPhotos<BillValue>(row.value).submitInfo };
    });
  }

  /** To be told before a change is sent, with its key. Answers whether it is still the last one of its bill. */
  noteTry(sent: SyncTaskRecord, openTry: OpenTry, repeatKey: string): Promise<boolean> {
    return this.database.transaction(async ({ sync }) => {
      const entry = await sync.getRecord(sent);
      if (entry?.revision !== sent.revision) return false;
      await sync.noteProgress(entry as SyncTaskRecord, { openTry, repeatKey });
      return true;
    });
  }

  /** A photo that has reached the server is not sent a second time, whatever becomes of its bill. */
  markUploaded(record: SyncTaskRecord, photo: BillFile, uploaded: BillFile): Promise<void> {
    const { path = '', randomKey } = photo;
    return this.database.transaction(async ({ sync }) => {
      const current = await sync.getRecord(record);
      const uploads = { ...current?.uploads, [toStoredPath(path)]: uploaded };
      if (randomKey) uploads[randomKey] = uploaded;
      if (current) await sync.noteProgress(current, { uploads });
    });
  }

  /**
   * To be told when a change was not taken. One that was written meanwhile has its own chance. `isDecided`: the
   * server has said that it has nothing of it.
   */
  markRefused(sent: SyncTaskRecord, refusal: Partial<SyncTaskRecord>, isDecided = true): Promise<void> {
    return this.database.transaction(async ({ sync }) => {
      const current = await sync.getRecord(sent);
      if (!current) return;
      const entry = isDecided ? { ...current, openTry: undefined } : current;
      if (current.revision === sent.revision) await sync.saveRecord({ ...entry, ...refusal }, SYNC_FAILED);
      else await sync.noteProgress(entry, {});
    });
  }

  /**
   * To be told when the server has taken the change that `sent` names, as it was written in `revision`; `made` is
   * the bill or the review that it has made of a new one, and `taken` the words that it has from here now. What was
   * written since goes on waiting, from now on as a change of that; answers whether there is nothing of that kind.
   */
  markSent(
    sent: SyncTaskRecord,
    made?: WrittenBill,
    revision = sent.revision,
    taken?: BillBody | null,
  ): Promise<boolean> {
    return this.database.transaction(async tables => {
      const current = await tables.sync.getRecord(sent);
      const isLast = !current || current.revision === revision;
      const row = await tables.bills.queryRow(sent.id);
      if (made && isLocalId(sent.id)) {
        await this.takeServerId(tables, current ?? sent, made, row, isLast || !row);
        return isLast || !row;
      }
      const known: BillValue | null = row && JSON.parse(row.value);
      const value = known && made ? withBegunReview(known, made.id) : known;
      if (!isLast) {
        if (value) {
          const { submitInfo } = value;
          if (submitInfo?.begin) submitInfo.begin = taken && { ...submitInfo.begin, ...taken };
          await tables.bills.updateData(toBillRow(this.kind, value));
        }
        const qcState = value?.item.qcState ?? current.qcState;
        await tables.sync.noteProgress(current, { qcState, openTry: undefined, repeatKey: undefined });
        return false;
      }
      if (sent.qcState === QC_STATE_Q_DELETE) await this.forget(tables, sent.id);
      else if (value) await tables.bills.updateData(this.toSentRow(value));
      await tables.sync.updateRecordSuccess(toSentEntry(current ?? sent));
      return true;
    });
  }

  /** From now on a download may replace it, and one has to: only the server knows what became of the bill. */
  protected toSentRow(value: BillValue) {
    return toBillRow(this.kind, { ...value, submitInfo: null });
  }

  private async takeServerId(
    tables: BillTables,
    sent: SyncTaskRecord,
    { id, code }: WrittenBill,
    row: StoredRow | null,
    isSent: boolean,
  ): Promise<void> {
    const { openTry } = sent;
    const names = { id: String(id), title: code, localId: String(sent.id), madeKey: sent.repeatKey };
    const record = { ...toSentEntry(sent), ...names };
    const value = row && asServerBill(JSON.parse(row.value) as BillValue, id, code, triedIn(openTry)[0]);
    if (value) await tables.bills.updateData(isSent ? this.toSentRow(value) : toBillRow(this.kind, value));
    if (isSent) await tables.sync.updateRecordSuccess(record);
    else {
      // The server has made it of one of the tries; only its draft can tell of which.
      const tried = openTry && { ...openTry, qcState: toEdit(openTry.qcState), bill: undefined };
      await tables.sync.addOrUpdateRecord({ ...record, qcState: value?.item.qcState, openTry: tried });
    }
    // Its photos are now those of the row under the new id.
    await tables.bills.delete(sent.id);
    await tables.sync.deleteRecord(sent);
  }

  /** Bills that the server has taken from here and that have not been read from there since. */
  async getSentBills(): Promise<BillListRow[]> {
    const where = `${IS_PENDING} AND submitState = ''`;
    return (await this.database.bills.queryRows({ where })).map(row => JSON.parse(row.value).item);
  }

  /** For a bill that the server has taken from here, and then lost. */
  forgetSent(id: Id): Promise<void> {
    return this.database.transaction(async tables => {
      if (!isWaiting(await tables.bills.queryRow(id))) await this.forget(tables, id);
    });
  }

  /** The bills that the server has made of those from here. */
  async getSentIds(): Promise<Id[]> {
    const records = await this.database.sync.queryJson<SyncTaskRecord>({
      where: `instr(value, '"localId":') > 0`,
    });
    return records.filter(({ type }) => type === this.kind.type).map(({ id }) => id);
  }

  /**
   * For a form that stays open until the server has taken what it writes: when that is refused, what waited before
   * goes on waiting.
   */
  async tryOut<Result extends { isRefused: boolean }>(id: Id, write: () => Promise<Result>): Promise<Result> {
    const { bills } = this.database;
    const known = await this.currentIdOf(id);
    const before = { row: await bills.queryRow(known), entry: await this.getSyncRecord(known) };
    this.database.holdPhotos();
    try {
      const result = await write();
      if (result.isRefused) await this.putBack(before);
      return result;
    } finally {
      await this.database.releasePhotos((await bills.queryRow(known))?.value);
    }
  }

  private putBack({ row, entry }: { row: StoredRow | null; entry: SyncTaskRecord | null }): Promise<void> {
    return this.database.transaction(async ({ bills, sync, leave }) => {
      const refused = entry?.state === SYNC_WAITING && (await sync.getRecord(entry));
      // Without a clear refusal the server may have the newer words.
      if (!row || !entry || !refused || refused.openTry) return;
      leave(await bills.queryRow(row.key), row.value);
      await bills.updateData(row);
      await sync.saveRecord({ ...entry, uploads: refused.uploads, openTry: undefined }, SYNC_WAITING);
    });
  }

  /** Bills that were made here and may have reached the server. */
  async getOpenCreates(): Promise<SyncTaskRecord[]> {
    const waiting = await this.database.sync.getRecordsByState(SYNC_WAITING);
    return waiting.filter(({ id, type, openTry }) => type === this.kind.type && openTry && isLocalId(id));
  }

  /** The bill was written again on the server: what was refused of it must not be sent over that. */
  retireFailure(id: Id): Promise<void> {
    return this.database.transaction(async ({ sync }) => {
      const entry = await sync.getRecord({ id, type: this.kind.type });
      if (entry?.state !== SYNC_FAILED) return;
      await sync.noteProgress(entry, { showSubmit: false, isRedone: true });
      sync.tell();
    });
  }

  getSyncRecord(id: Id): Promise<SyncTaskRecord | null> {
    return this.database.sync.getRecord({ id, type: this.kind.type });
  }
}
