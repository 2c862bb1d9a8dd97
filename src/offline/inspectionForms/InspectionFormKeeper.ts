import type { Id } from '@/core/billTypes';
import type { InspectionForm, InspectionFormBody, WrittenForm } from '@/core/inspectionFormTypes';
import { isLocalId } from '@/core/isLocalId';
import { storage } from '@/core/storage';
import { DbSchema } from '../DbSchema';
import { SyncRecordTable, type SyncTaskRecord } from '../SyncRecordTable';
import { type StoredRow, TableDao } from '../TableDao';
import {
  DELETED_SEGMENT,
  type FormValue,
  isDeleted,
  isWaiting,
  type SentBatch,
  toFormEntry,
  toFormRow,
  toFormValue,
  toSentEntry,
} from './FormValue';
import { toNextBatch, withSentBatch } from './formBatch';

export interface FormTables {
  forms: TableDao;
  sync: SyncRecordTable;
}

/** Keeps the forms of this device and those of the server in line, without losing what has not been sent. */
export class InspectionFormKeeper {
  private readonly db = DbSchema.getRealm();
  private readonly syncName = DbSchema.getAsyncName();
  protected readonly projectId = storage.loadProject();
  private readonly tenantInfo = storage.loadTenantInfo();
  protected readonly forms = new TableDao(DbSchema.getInspectionFormName());

  protected transaction<Result>(work: (tables: FormTables) => Promise<Result>): Promise<Result> {
    return this.db.transaction(db =>
      work({
        forms: new TableDao(this.forms.tableName, db),
        sync: new SyncRecordTable(db, this.syncName),
      }),
    );
  }

  /** A page can still know a form by the id that it had before it was sent. */
  protected async find(id: Id, forms = this.forms): Promise<StoredRow | null> {
    const row = await forms.queryRow(id);
    if (row || !isLocalId(id)) return row;
    const where = 'instr(value, ?) > 0';
    return (await forms.queryRows({ where, args: [`"localId":${JSON.stringify(id)}`] }))[0] ?? null;
  }

  /** The server's id of a form that was made here, once it has been sent. */
  async findServerId(localId: Id): Promise<Id | null> {
    const key = (await this.find(localId))?.key;
    return key && !isLocalId(key) ? key : null;
  }

  /** What has not reached the server; tables that can't be opened, as in a browser's second tab, hold nothing. */
  async getOpenEntries(): Promise<SyncTaskRecord[]> {
    if (!(await this.db.isOpen())) return [];
    const open = await new SyncRecordTable(this.db, this.syncName).getOpenRecords();
    return open.filter(({ type }) => type === 'inspectionForm');
  }

  getEntry(id: Id): Promise<SyncTaskRecord | null> {
    return new SyncRecordTable(this.db, this.syncName).getRecord({ id, type: 'inspectionForm' });
  }

  /** The form as it is from now on, with its entry in the sync list. */
  protected async write(
    { forms, sync }: FormTables,
    value: FormValue,
    segmentId: Id = value.item.segmentId,
  ): Promise<WrittenForm> {
    const item = { ...value.item, updateTime: Date.now() };
    storage.inTenant(this.tenantInfo, () => storage.setUnsentProject(this.projectId, true));
    await sync.addOrUpdateRecord(toFormEntry(item, segmentId));
    await forms.updateData(toFormRow({ ...value, item }, true, segmentId));
    return { id: item.id, inspectionFormIsClosed: item.state === 'done' };
  }

  protected async forget({ forms, sync }: FormTables, id: Id): Promise<void> {
    await forms.delete(id);
    await sync.deleteRecord({ id, type: 'inspectionForm' });
  }

  /** Forgets a form, and what waited to be sent of it. */
  delete(id: Id): Promise<void> {
    return this.transaction(tables => this.forget(tables, id));
  }

  giveUp(id: Id): Promise<void> {
    return this.transaction(tables => this.deleteMade(tables, id));
  }

  /** Of a form that was made here and may have reached the server, the deletion has to reach it as well. */
  protected async deleteMade(tables: FormTables, id: Id): Promise<void> {
    const row = await tables.forms.queryRow(id);
    const isOpen = row && isLocalId(id) && !isDeleted(row) && toFormValue(row).sending;
    if (isOpen) await this.write(tables, toFormValue(row), DELETED_SEGMENT);
    else await this.forget(tables, id);
  }

  clear(): Promise<void> {
    return this.forms.deleteAll();
  }

  /** Takes everything away but the changes that still have to be sent. */
  clearDownloaded(): Promise<void> {
    return this.forms.deleteRows({ where: `submitState IS NOT 'true'` });
  }

  getCount(): Promise<number> {
    return this.forms.getCount();
  }

  /**
   * A form that waits to be sent stays as it is. `isLogged`: the form was changed on the server from here, and
   * the sync list says so.
   */
  saveDownloaded(item: InspectionForm, isLogged = false): Promise<void> {
    return this.transaction(async ({ forms, sync }) => {
      const known = await forms.queryRow(item.id);
      if (isWaiting(known)) return;
      const value = { item, localId: known ? toFormValue(known).localId : undefined, hasServerName: true };
      await forms.updateData(toFormRow(value, false));
      if (isLogged) await sync.updateRecordSuccess(toSentEntry(value));
    });
  }

  /**
   * What the server has to be told of a form; nothing when it knows everything. An answer can get lost after the
   * server has done the work, so the same batch goes out under the same key until there is one.
   */
  async getSubmitInfoById(id: Id): Promise<SentBatch | null> {
    return (await this.startSending(id))?.sending ?? null;
  }

  /** The same; `isTried` when the batch went out before, and nobody knows what became of it. */
  startSending(id: Id): Promise<{ sending: SentBatch; isTried: boolean } | null> {
    return this.transaction(async ({ forms, sync }) => {
      const row = await forms.queryRow(id);
      if (!row || !isWaiting(row)) return null;
      const value = toFormValue(row);
      if (value.sending) return { sending: value.sending, isTried: true };
      const entry = await sync.getRecord({ id, type: 'inspectionForm' });
      const { batch, openKey, isWhole } = toNextBatch(value.item);
      const sending = {
        batch,
        repeatKey: openKey ?? `${id} ${Date.now()} ${Math.random()}`,
        // Without it the rest goes on waiting. A try of its own had no new name of the form with it.
        revision: isWhole && (!openKey || value.hasServerName) ? entry?.revision : undefined,
        hasServerName: value.hasServerName,
      };
      await forms.updateData({ key: row.key, value: JSON.stringify({ ...value, sending }) });
      return { sending, isTried: !!openKey };
    });
  }

  private async changeValue({ forms }: FormTables, id: Id, change: (value: FormValue) => FormValue) {
    const row = await forms.queryRow(id);
    if (!row || !isWaiting(row)) return;
    await forms.updateData({ key: row.key, value: JSON.stringify(change(toFormValue(row))) });
  }

  /** To be told when the server has nothing of the batch that was tried: the next one has the form as it is now. */
  dropBatch(id: Id): Promise<void> {
    return this.transaction(tables => this.changeValue(tables, id, ({ sending: _, ...value }) => value));
  }

  /** The form was changed on the server from here; what waits of it must not bring back the old words. */
  noteChanges(id: Id, changes: Partial<InspectionFormBody>): Promise<void> {
    return this.transaction(tables =>
      this.changeValue(tables, id, ({ sending, ...value }) => ({
        ...value,
        item: { ...value.item, ...changes },
        ...(sending && { sending: { ...sending, batch: { ...sending.batch, ...changes } } }),
      })),
    );
  }

  /** To be told when the server has taken the change that `sent` names. What came after it goes on waiting. */
  markSent(sent: SyncTaskRecord, answer?: WrittenForm): Promise<void> {
    return this.transaction(async tables => {
      const row = await tables.forms.queryRow(sent.id);
      if (sent.segmentId === DELETED_SEGMENT) {
        await tables.forms.delete(sent.id);
        await tables.sync.updateRecordSuccess(sent);
      } else if (row) {
        await this.takeAnswer(tables, row, answer?.id ?? sent.id);
      }
    });
  }

  private async takeAnswer(tables: FormTables, row: StoredRow, id: Id): Promise<void> {
    const { item, sending, localId, hasServerName } = toFormValue(row);
    const isNew = isLocalId(row.key);
    const known = { ...(sending ? withSentBatch(item, sending.batch) : item), id };
    const value = { item: known, localId: isNew ? row.key : localId, hasServerName };
    const entry = await tables.sync.getRecord({ id: row.key, type: 'inspectionForm' });
    if (isNew) await this.forget(tables, row.key);
    if (entry && (isDeleted(row) || entry.revision !== sending?.revision)) {
      await this.write(tables, value, row.segmentId ?? undefined);
      return;
    }
    await tables.forms.updateData(toFormRow(value, false));
    await tables.sync.updateRecordSuccess(toSentEntry(value));
  }

  /**
   * To be told when a change was not taken. It may be mended before it is sent again. `isDecided`: the server has
   * said that it has nothing of it.
   */
  markRefused(sent: SyncTaskRecord, message?: string, isDecided = true): Promise<void> {
    return this.transaction(async tables => {
      await this.changeValue(tables, sent.id, ({ sending, ...value }) => ({
        ...value,
        ...(sending && !isDecided && { sending: { ...sending, isAnswered: true } }),
      }));
      const entry = await tables.sync.getRecord(sent);
      if (entry?.revision === sent.revision) await tables.sync.updateRecordFailure(sent, message);
    });
  }
}
