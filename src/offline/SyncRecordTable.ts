import type { BillBody, BillFile, BillName, WrittenBill } from '@/core/billTypes';
import { DateUtil } from '@/core/DateUtil';
import { quoteName, type TableDatabase } from '@/framework/LocalDatabase';
import { deviceEvents } from '@/platform/deviceEvents';
import { DbSchema } from './DbSchema';
import { TableDao } from './TableDao';

export const SYNC_WAITING = '待同步';
export const SYNC_DONE = '已同步';
export const SYNC_FAILED = '同步失败';
export type SyncState = typeof SYNC_WAITING | typeof SYNC_DONE | typeof SYNC_FAILED;

/** Entries of earlier versions of the app name safety bills like this. */
export type BillSyncType = Exclude<BillName, 'safety'> | 'Security';

/** The kinds of records as the sync list names them. */
export type SyncType = BillSyncType | 'inspectionForm';

/** What was sent, and nobody knows what became of it: the server may have done the work, and its answer got lost. */
export interface OpenTry {
  /** Of the entry when it was sent; missing when it went out before this device took the work. */
  revision?: number;
  /** By the server's clock. */
  since: number;
  qcState: string;
  inspectionType: string;
  body: BillBody;
  /** What was written here in each of these tries, once for each revision; more may have been laid under it. */
  written?: BillBody[];
  /** What the server has named a new bill, if it came to that; a change of it may have got lost since. */
  bill?: WrittenBill;
}

/** What was written here in the tries that had no answer; the server may have any of it. */
export const triedIn = (openTry?: OpenTry): BillBody[] => openTry?.written ?? (openTry ? [openTry.body] : []);

export interface SyncTaskRecord {
  id: string | number;
  title?: string;
  type: SyncType;
  qcState?: string;
  errMsg?: string;
  subTitle?: string;
  state?: SyncState;
  isSynching?: boolean;
  /** Another one after each change of the record, so that a finished replay knows whether it sent the last one. */
  revision?: number;
  /** Names the work over all its tries, until an answer decides; what follows is other work with another key. */
  repeatKey?: string;
  /** Stays until an answer or a refusal of the server tells what it has. */
  openTry?: OpenTry;
  /** The id under which the record was made here: a page that is still open knows it by that. */
  localId?: string | number;
  /** The `repeatKey` under which the server has made it: a form that comes back knows its bill by that. */
  madeKey?: string;
  /** The photos of the change that are on the server already, by their path below `lastingRoot` and by their `randomKey`. */
  uploads?: Record<string, BillFile>;
  /** Of a failed change: its pages may show it, and it may be sent again as it is. */
  showDetail?: boolean;
  showSubmit?: boolean;
  /** The user has done it once more since, on the server. */
  isRedone?: boolean;
  [field: string]: unknown;
}

/** Records of different kinds can have the same server id. */
const keyOf = (record: Pick<SyncTaskRecord, 'id' | 'type'>) => `${record.type}:${record.id}`;

let lastRevision = 0;

/** What was done offline and has to reach the server: one entry for each record. */
export class SyncRecordTable extends TableDao {
  constructor(db?: TableDatabase, tableName = DbSchema.getAsyncName()) {
    super(tableName, db);
  }

  getRecordsByState(state: SyncState): Promise<SyncTaskRecord[]> {
    return this.queryJson({ where: 'state = ?', args: [state], order: 'CAST(updateTime AS INTEGER)' });
  }

  /** Whatever has not reached the server: it waits, or was refused. */
  getOpenRecords(): Promise<SyncTaskRecord[]> {
    return this.queryJson({ where: 'state IN (?, ?)', args: [SYNC_WAITING, SYNC_FAILED] });
  }

  getAllRecords(): Promise<SyncTaskRecord[]> {
    return this.queryJson({ order: 'CAST(updateTime AS INTEGER) DESC' });
  }

  getRecord(record: Pick<SyncTaskRecord, 'id' | 'type'>): Promise<SyncTaskRecord | null> {
    return this.queryDataValueJson(keyOf(record));
  }

  /**
   * Above those of all that waits, also when the phone's clock was put back since: it is sent in this order. Never the
   * same twice, also for a record whose entry was deleted and written anew.
   */
  private async nextRevision(): Promise<number> {
    const table = quoteName(this.tableName);
    const newest = await this.db.query(`SELECT MAX(CAST(updateTime AS INTEGER)) AS time FROM ${table}`);
    lastRevision = Math.max(Date.now(), lastRevision + 1, Number(newest.item(0).time) + 1);
    return lastRevision;
  }

  async saveRecord(record: SyncTaskRecord, state: SyncState, isSynching = false): Promise<void> {
    const time = Date.now();
    const value = { ...record, subTitle: DateUtil.formatDate(time), isSynching, state };
    const updateTime = Math.max(time, record.revision ?? 0);
    await this.updateData({ key: keyOf(record), value: JSON.stringify(value), state, updateTime });
    this.tell();
  }

  /** Notes how far the sending of a record has come. Its place in the list and its time stay. */
  async noteProgress(record: SyncTaskRecord, progress: Partial<SyncTaskRecord>): Promise<void> {
    await this.updateJson(keyOf(record), { ...record, ...progress });
  }

  async addOrUpdateRecord(record: SyncTaskRecord): Promise<void> {
    await this.saveRecord({ ...record, revision: await this.nextRevision() }, SYNC_WAITING);
  }

  updateRecordSuccess(record: SyncTaskRecord): Promise<void> {
    return this.saveRecord(record, SYNC_DONE);
  }

  updateRecordFailure(record: SyncTaskRecord, message?: string): Promise<void> {
    return this.saveRecord({ ...record, errMsg: record.errMsg ?? (message || SYNC_FAILED) }, SYNC_FAILED);
  }

  async deleteRecord(record: Pick<SyncTaskRecord, 'id' | 'type'>): Promise<void> {
    await this.delete(keyOf(record));
    this.tell();
  }

  /** Whoever shows the list reads it again, after the transaction in which this happens. */
  tell(): void {
    deviceEvents.emit('follow_num');
    deviceEvents.emit('async_refresh', {});
  }
}
