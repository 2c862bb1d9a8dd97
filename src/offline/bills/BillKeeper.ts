import type { BillFile, BillListRow, Id, InspectionDetail, WrittenBill } from '@/core/billTypes';
import { PENDING, QC_STATE_Q_DELETE } from '@/framework/constants';
import { SYNC_DONE, SYNC_FAILED, type SyncTaskRecord } from '../SyncRecordTable';
import type { StoredRow } from '../TableDao';
import type { BillTables } from './BillDatabase';
import { BillReader } from './BillReader';
import { type BillValue, type StagedStep, type SubmitInfo, toBillRow } from './BillValue';
import { asServerBill } from './billChanges';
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

export const isWaiting = (row: StoredRow | null): row is StoredRow => row?.submitState === 'true';

/** Stands for a try that none of the entry's own revisions was. */
const BEFORE_THE_FIRST = -1;

/** Keeps the bills of this device and those of the server in line, without losing what has not been sent. */
export class BillKeeper extends BillReader {
  /** A bill with a change that still has to be sent stays as it is; only its copy for undoing is renewed. */
  async saveDownloaded({ detail, item, repairInfo, reviewInfo }: DownloadedBill): Promise<void> {
    if (!detail.inspectionInfo) return;
    const row = toBillRow(this.kind, {
      item: item ?? this.kind.toListRow(detail.inspectionInfo),
      detail: { data: detail },
      repairInfo,
      reviewInfo,
      submitInfo: null,
    });
    await this.database.transaction(async tables => {
      await tables.backup.saveCopy(row);
      const known = await tables.bills.queryRow(row.key);
      if (isWaiting(known)) return;
      tables.leave(known);
      await tables.bills.updateData(row);
    });
  }

  /** Gives up a change that has not been sent: the bill is again as it was downloaded. */
  async restore(id: Id): Promise<void> {
    if (this.kind.isLocalId(id)) return;
    await this.database.transaction(async ({ bills, backup, sync, leave }) => {
      const row = await bills.queryRow(id);
      if (!isWaiting(row)) return;
      const copy = await backup.getCopy(id);
      await sync.deleteRecord({ id, type: this.kind.type });
      leave(row);
      await (copy ? bills.updateData(copy) : bills.delete(id));
    });
  }

  /** Forgets a bill that the server no longer has, or has under another id, and what waited to be sent of it. */
  delete(id: Id): Promise<void> {
    return this.database.transaction(tables => this.forget(tables, id));
  }

  private async forget({ bills, backup, sync, leave }: BillTables, id: Id): Promise<void> {
    const entry = { id, type: this.kind.type };
    const known = await sync.getRecord(entry);
    if (known && known.state !== SYNC_DONE) await sync.deleteRecord(entry);
    leave(await bills.queryRow(id));
    await bills.delete(id);
    await backup.deleteCopy(id);
  }

  async clear(): Promise<void> {
    await this.database.transaction(async ({ bills, leave }) => {
      const withPhotos = await bills.queryRows({ where: `instr(value, '"storedPath"') > 0` });
      for (const row of withPhotos) leave(row);
      await bills.deleteAll();
    });
  }

  /** Takes everything away but the changes that still have to be sent, with their copies for undoing them. */
  async clearDownloaded(): Promise<void> {
    const isSent = `submitState IS NOT 'true'`;
    await this.database.transaction(async ({ bills, backup, leave }) => {
      const withPhotos = await bills.queryRows({ where: `${isSent} AND instr(value, '"storedPath"') > 0` });
      for (const row of withPhotos) leave(row);
      await bills.deleteRows({ where: isSent });
      await backup.deleteUnused(bills.tableName);
    });
  }

  /**
   * To be told before a change is sent: if its answer gets lost, the next try may carry more than this one.
   * Answers what there is to be sent now, if anything.
   */
  startSending(record: Pick<SyncTaskRecord, 'id' | 'type'>): Promise<WaitingChange | null> {
    return this.database.transaction(async ({ bills, sync }) => {
      const entry = await sync.getRecord(record);
      if (!entry || entry.state === SYNC_DONE) return null;
      if (!entry.sentRevision) await sync.noteProgress(entry, { sentRevision: entry.revision });
      const row = await bills.queryRow(record.id);
      return { entry, submitInfo: row && parseWithPhotos<BillValue>(row.value).submitInfo };
    });
  }

  /**
   * To be told when the server was asked for the same create before this device took it: it may have an older
   * form of the work.
   */
  noteEarlierTry(id: Id): Promise<void> {
    return this.database.transaction(async ({ sync }) => {
      const entry = await sync.getRecord({ id, type: this.kind.type });
      if (entry && !entry.sentRevision) await sync.noteProgress(entry, { sentRevision: BEFORE_THE_FIRST });
    });
  }

  /** A photo that has reached the server is not sent a second time, whatever becomes of its bill. */
  markUploaded(record: SyncTaskRecord, path: string, photo: BillFile): Promise<void> {
    return this.database.transaction(async ({ sync }) => {
      const current = await sync.getRecord(record);
      const uploads = { ...current?.uploads, [toStoredPath(path)]: photo };
      if (current) await sync.noteProgress(current, { uploads });
    });
  }

  /** To be told when the server has refused a change. One that was written meanwhile has its own chance. */
  markRefused(sent: SyncTaskRecord, refusal: Partial<SyncTaskRecord>): Promise<void> {
    return this.database.transaction(async ({ sync }) => {
      const current = await sync.getRecord(sent);
      if (!current || current.revision !== sent.revision) return;
      // Refused at its first try, it has left nothing on the server.
      const { sentRevision } = sent;
      await sync.saveRecord({ ...current, ...refusal, sentRevision }, SYNC_FAILED);
    });
  }

  /**
   * To be told when the server has taken the change that `sent` names; `created` is the bill that it made of a
   * new one. What was written meanwhile goes on waiting, from now on as a change of the server's bill; answers
   * whether there is nothing of that kind.
   */
  markSent(sent: SyncTaskRecord, created?: WrittenBill): Promise<boolean> {
    return this.database.transaction(async tables => {
      const current = await tables.sync.getRecord(sent);
      const isLast = !current || current.revision === sent.revision;
      const row = await tables.bills.queryRow(sent.id);
      if (created) {
        const isFirstTry = !current?.sentRevision || current.sentRevision === current.revision;
        const isSent = !row || (isLast && isFirstTry);
        await this.takeServerId(tables, sent, created, row, isSent);
        return isSent;
      }
      if (!isLast) return false;
      if (sent.qcState === QC_STATE_Q_DELETE) await this.forget(tables, sent.id);
      else if (row) await tables.bills.updateData(this.toSentRow(JSON.parse(row.value)));
      // An earlier failure and its message are over.
      const { id, title, type, qcState } = sent;
      await tables.sync.updateRecordSuccess({ id, title, type, qcState });
      return true;
    });
  }

  /** From now on a download may replace it, and one has to: only the server knows what became of the bill. */
  private toSentRow(value: BillValue) {
    return toBillRow(this.kind, { ...value, submitInfo: null });
  }

  private async takeServerId(
    tables: BillTables,
    sent: SyncTaskRecord,
    { id, code }: WrittenBill,
    row: StoredRow | null,
    isSent: boolean,
  ): Promise<void> {
    const { type, qcState } = sent;
    const record = { id: String(id), title: code, type, qcState, localId: sent.id };
    const value = row && asServerBill(JSON.parse(row.value) as BillValue, id, code);
    if (value) await tables.bills.updateData(isSent ? this.toSentRow(value) : toBillRow(this.kind, value));
    if (isSent) await tables.sync.updateRecordSuccess(record);
    else await tables.sync.addOrUpdateRecord({ ...record, qcState: value?.item.qcState });
    // Its photos are now those of the row under the new id.
    await tables.bills.delete(sent.id);
    await tables.sync.deleteRecord(sent);
  }

  /** Bills that the server has taken from here and that have not been read from there since. */
  async getSentBills(): Promise<BillListRow[]> {
    const where = `qcState LIKE '${PENDING}%' AND submitState = ''`;
    return (await this.database.bills.queryRows({ where })).map(row => JSON.parse(row.value).item);
  }

  /** For a bill that the server has taken from here, and then lost. */
  forgetSent(id: Id): Promise<void> {
    return this.database.transaction(async tables => {
      if (!isWaiting(await tables.bills.queryRow(id))) await this.forget(tables, id);
    });
  }

  /** The server's id of a bill that was made here under a local one, once it has been sent. */
  async findServerId(localId: Id): Promise<Id | null> {
    const [record] = await this.database.sync.queryJson<SyncTaskRecord>({
      where: 'instr(value, ?) > 0',
      args: [`"localId":${JSON.stringify(localId)}`],
    });
    return record?.type === this.kind.type ? record.id : null;
  }

  getSyncRecord(id: Id): Promise<SyncTaskRecord | null> {
    return this.database.sync.getRecord({ id, type: this.kind.type });
  }
}
