import type { BillListRow, Id, InspectionDetail, WrittenBill } from '@/core/billTypes';
import { QC_STATE_Q_DELETE } from '@/framework/constants';
import { SYNC_DONE, SYNC_WAITING, type SyncTaskRecord } from '../SyncRecordTable';
import type { StoredRow } from '../TableDao';
import type { BillTables } from './BillDatabase';
import { BillReader } from './BillReader';
import { type BillValue, type StagedStep, toBillRow } from './BillValue';
import { asServerBill } from './billChanges';

/** A bill as the server answers it. */
export interface DownloadedBill {
  detail: InspectionDetail;
  /** Its row in the server's list, where that was asked. */
  item?: BillListRow;
  repairInfo?: StagedStep | null;
  reviewInfo?: StagedStep | null;
}

export const isWaiting = (row: StoredRow | null): row is StoredRow => row?.submitState === 'true';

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

  /** To be told before a change is sent: if its answer gets lost, the next try may carry more than this one. */
  startSending(record: SyncTaskRecord): Promise<void> {
    return this.database.transaction(async ({ sync }) => {
      const current = await sync.getRecord(record);
      if (!current || current.sentRevision) return;
      await sync.saveRecord({ ...current, sentRevision: current.revision }, current.state ?? SYNC_WAITING);
    });
  }

  /**
   * To be told when the server has taken the change that `sent` names; `created` is the bill that it made of a
   * new one. What was written meanwhile goes on waiting, from now on as a change of the server's bill.
   */
  markSent(sent: SyncTaskRecord, created?: WrittenBill): Promise<void> {
    return this.database.transaction(async tables => {
      const current = await tables.sync.getRecord(sent);
      const isLast = !current || current.revision === sent.revision;
      const row = await tables.bills.queryRow(sent.id);
      if (created) {
        const isFirstTry = !current?.sentRevision || current.sentRevision === current.revision;
        return this.takeServerId(tables, sent, created, isLast && isFirstTry ? null : row);
      }
      if (!isLast) return;
      if (sent.qcState === QC_STATE_Q_DELETE) await this.forget(tables, sent.id);
      else if (row) await tables.bills.updateData(this.withoutChange(row));
      // An earlier failure and its message are over.
      const { id, title, type, qcState } = sent;
      await tables.sync.updateRecordSuccess({ id, title, type, qcState });
    });
  }

  /** From now on a download may replace it. */
  private withoutChange(row: StoredRow) {
    return toBillRow(this.kind, { ...(JSON.parse(row.value) as BillValue), submitInfo: null });
  }

  private async takeServerId(
    tables: BillTables,
    sent: SyncTaskRecord,
    { id, code }: WrittenBill,
    changed: StoredRow | null,
  ): Promise<void> {
    const { type, qcState } = sent;
    const record = { id: String(id), title: code, type, qcState, localId: sent.id };
    if (changed) {
      const value = asServerBill(JSON.parse(changed.value) as BillValue, id, code);
      const row = toBillRow(this.kind, value);
      await tables.bills.updateData(row);
      await tables.sync.addOrUpdateRecord({ ...record, qcState: value.item.qcState });
      // Its photos are now those of the row under the new id.
      await tables.bills.delete(sent.id);
    } else {
      await tables.sync.updateRecordSuccess(record);
    }
    await this.forget(tables, sent.id);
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
