import { measurementCalls } from '@/api/measurement';
import { qualityCalls } from '@/api/quality';
import { safetyCalls } from '@/api/safety';
import { askAs, currentAsker, type RequestError } from '@/core/http';
import { storage } from '@/core/storage';
import { withinLimit } from '@/core/withinLimit';
import { MeasurementOfflineStore } from '@/offline/bills/MeasurementOfflineStore';
import { QualityOfflineStore } from '@/offline/bills/QualityOfflineStore';
import { SecurityOfflineStore } from '@/offline/bills/SecurityOfflineStore';
import { SYNC_WAITING, SyncRecordTable, type SyncTaskRecord } from '@/offline/SyncRecordTable';
import { deviceEvents } from '@/platform/deviceEvents';
import { network } from '@/platform/network';
import { takeTurns } from '../bills/takeTurns';
import { readStaged } from '../measurementService';
import { BillReplay } from './BillReplay';
import { FormReplay } from './FormReplay';
import type { Ask } from './sendChange';

/** What became of a change; without an answer it goes on waiting. */
export type Outcome = 'sent' | 'refused' | 'unanswered';

/** A run has sent something that the server did not take; only the user can decide what becomes of it. */
export const REFUSED_EVENT = 'async_refused';

const inTurn = (one: SyncTaskRecord, other: SyncTaskRecord) => (one.revision ?? 0) - (other.revision ?? 0);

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
  private readonly asker = currentAsker();
  private readonly ask: Ask = request => withinLimit(askAs(this.asker, request));
  private readonly forms = new FormReplay(this.projectId, this.ask);
  private readonly bills = {
    quality: new BillReplay({ calls: qualityCalls, store: new QualityOfflineStore() }, this.ask),
    Security: new BillReplay({ calls: safetyCalls, store: new SecurityOfflineStore() }, this.ask),
    measurement: new BillReplay(
      { calls: measurementCalls, store: new MeasurementOfflineStore(), readStaged },
      this.ask,
    ),
  };

  private isSignedOut = false;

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
      return 'unanswered';
    } finally {
      underWay.delete(nameOf(record));
      deviceEvents.emit('async_refresh', {});
    }
  }

  /**
   * Sends all that waits, in the order in which it was done. One run at a time; a call during a run leads to one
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

  private async run(): Promise<boolean> {
    const waiting = await this.getRecordsByState(SYNC_WAITING);
    let isDecided = true;
    for (const record of waiting.sort(inTurn)) {
      const outcome = await this.sync(record);
      if (outcome === 'refused') deviceEvents.emit(REFUSED_EVENT);
      if (outcome !== 'unanswered') continue;
      isDecided = false;
      if (this.isSignedOut || !(await network.fetch()).isConnected) return false;
    }
    try {
      for (const bills of Object.values(this.bills)) await bills.readSentBills(this.projectId);
    } catch {
      return false;
    }
    return isDecided;
  }
}
