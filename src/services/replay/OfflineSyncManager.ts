import { currentAsker, type RequestError, type RequestOptions } from '@/core/http';
import { storage } from '@/core/storage';
import {
  type BillSyncType,
  SYNC_FAILED,
  SYNC_WAITING,
  SyncRecordTable,
  type SyncTaskRecord,
} from '@/offline/SyncRecordTable';
import { deviceEvents } from '@/platform/deviceEvents';
import { network } from '@/platform/network';
import { billSources } from '../bills/sources';
import { takeTurns } from '../bills/takeTurns';
import { BillReplay } from './BillReplay';
import { FormReplay } from './FormReplay';

/** What became of a change; without an answer it goes on waiting. */
export type Outcome = 'sent' | 'refused' | 'unanswered';

/** A run has sent something of a project that the server did not take; only the user can decide what becomes of it. */
export const REFUSED_EVENT = 'async_refused';

/** A change was left waiting although the user is online: nothing else would ask for the next run. */
export const LEFT_EVENT = 'async_left';

const inTurn = (one: SyncTaskRecord, other: SyncTaskRecord) => (one.revision ?? 0) - (other.revision ?? 0);

/** One answer that does not come must not keep all others waiting. */
const AT_ONCE = 3;

/** By the tables on which it will work: the run that comes next, and finds everything written until then. */
const nextRuns = new Map<unknown, OfflineSyncManager>();

/** What is on its way now, by type and id. */
const underWay = new Set<string>();
const nameOf = ({ type, id }: SyncTaskRecord) => `${type}:${id}`;

/**
 * Brings to the server what was done without a network. Whoever makes it decides for whom and in which project:
 * both stay the same when the user switches meanwhile.
 */
export class OfflineSyncManager extends SyncRecordTable {
  private readonly projectId = storage.loadProject();
  private readonly tenantInfo = storage.loadTenantInfo();
  private readonly options: RequestOptions = { asker: currentAsker(), isLimited: true };
  private readonly forms = new FormReplay(this.projectId, this.options);
  private readonly bills = Object.fromEntries(
    Object.values(billSources).map(source => [
      source.syncType,
      new BillReplay({ ...source, store: source.openStore() }, this.options),
    ]),
  ) as Record<BillSyncType, BillReplay>;

  private isSignedOut = false;

  /** Another one may have signed in since. */
  private get isUserHere(): boolean {
    return storage.getLoginToken() === this.options.asker?.token;
  }

  static isUnderWay(record: SyncTaskRecord): boolean {
    return underWay.has(nameOf(record));
  }

  /** Sends one record again, whatever became of it before. */
  async sync(record: SyncTaskRecord): Promise<Outcome> {
    const target = record.type === 'inspectionForm' ? this.forms : this.bills[record.type];
    underWay.add(nameOf(record));
    deviceEvents.emit('async_refresh', {});
    try {
      return (await target.send(record)) ? 'sent' : 'refused';
    } catch (error) {
      // Every further request would lead to the login page again.
      if ((error as RequestError).needLogin) this.isSignedOut = true;
      deviceEvents.emit(LEFT_EVENT);
      return 'unanswered';
    } finally {
      underWay.delete(nameOf(record));
      deviceEvents.emit('async_refresh', {});
    }
  }

  /** For the user. From here on the record waits again: the answer may get lost, or the app end before it comes. */
  async retry(record: SyncTaskRecord): Promise<Outcome> {
    await this.db.transaction(async db => {
      const table = new SyncRecordTable(db, this.tableName);
      const entry = await table.getRecord(record);
      if (entry?.state !== SYNC_FAILED) return;
      storage.setUnsentProject(this.projectId, true);
      await table.saveRecord({ ...entry, errMsg: undefined }, SYNC_WAITING);
    });
    return this.sync(record);
  }

  /**
   * Sends all that waits, and begins with what was done first. One run at a time; a call during a run leads to one
   * more. Answers whether everything was decided.
   */
  syncList(): Promise<boolean> {
    const isPlanned = nextRuns.has(this.db);
    nextRuns.set(this.db, this);
    if (isPlanned) return Promise.resolve(true);
    return takeTurns('replay', () => {
      const run = nextRuns.get(this.db) as OfflineSyncManager;
      nextRuns.delete(this.db);
      return run.run();
    });
  }

  /** Sends what waits in the user's other projects, of all his tenants: he was told that he need not do anything more. */
  async syncOthers(): Promise<boolean> {
    const openAll = () =>
      storage.getUnsentProjects().map(id => storage.inProject(id, () => new OfflineSyncManager()));
    const others = storage
      .getTenantInfos()
      .flatMap(tenantInfo => storage.inTenant(tenantInfo, openAll))
      .filter(({ db }) => db !== this.db);
    let isDecided = true;
    for (const manager of others) {
      const isDone = await manager.syncList().catch(() => false);
      if (isDone) await manager.noteDone().catch(() => undefined);
      isDecided &&= isDone;
    }
    await this.noteDone().catch(() => undefined);
    return isDecided;
  }

  /** In a transaction, as whoever writes notes that: either this one sees his work, or his note comes after it. */
  private async noteDone(): Promise<void> {
    await this.db.transaction(async db => {
      const open = await new SyncRecordTable(db, this.tableName).getOpenRecords();
      if (!this.isUserHere || open.length > 0) return;
      storage.inTenant(this.tenantInfo, () => storage.setUnsentProject(this.projectId, false));
    });
  }

  private async run(): Promise<boolean> {
    const waiting = (await this.getRecordsByState(SYNC_WAITING)).sort(inTurn);
    let isDecided = true;
    let isOver = false;
    const sendAll = async (left: SyncTaskRecord[]) => {
      for (let record = left.shift(); record && !isOver; record = left.shift()) {
        const outcome = await this.sync(record);
        if (outcome === 'refused' && this.isUserHere) deviceEvents.emit(REFUSED_EVENT, this.projectId);
        if (outcome !== 'unanswered') continue;
        isDecided = false;
        isOver ||= this.isSignedOut || !(await network.fetch()).isConnected;
      }
    };
    // A new form can take the place of one that was deleted before it; bills know nothing of each other.
    const isForm = ({ type }: SyncTaskRecord) => type === 'inspectionForm';
    const bills = waiting.filter(record => !isForm(record));
    await Promise.all([
      sendAll(waiting.filter(isForm)),
      ...Array.from({ length: AT_ONCE }, () => sendAll(bills)),
    ]);
    if (isOver) return false;
    try {
      for (const bills of Object.values(this.bills)) await bills.readSentBills(this.projectId);
    } catch {
      return false;
    }
    return isDecided;
  }
}
