import type { RequestError } from '@/core/http';
import { storage } from '@/core/storage';
import { DbSchema } from '@/offline/DbSchema';
import { DownloadingRecordTable } from '@/offline/DownloadingRecordTable';
import { deviceEvents } from '@/platform/deviceEvents';
import { CacheRun } from '../basicData/CacheRun';
import { sideBySide } from '../basicData/sideBySide';
import { ConditionTable } from './ConditionTable';
import type { OfflineDownloadBatch } from './OfflineDownloadBatch';
import type { RecordSource } from './RecordSource';
import { recordTypes } from './recordTypes';

const AT_ONCE = 3;

/** What the server said, if it did; a lost token is no answer to the question. */
const refusalOf = ({ response, needLogin, isAway }: RequestError) =>
  needLogin || isAway ? undefined : response?.status;

/** Deleted, or taken out of the user's sight, since it was listed. */
const isGone = (status: number) => status === 403 || status === 404;

/** One run through a batch. It keeps to the project in which it began, whatever the user opens meanwhile. */
export class BatchDownload {
  batch: OfflineDownloadBatch;
  isRunning = true;
  /** Ends when nothing more of it is written. */
  settled: Promise<unknown> = Promise.resolve();
  private readonly key: string;
  private readonly run = new CacheRun(storage.loadProject());
  private readonly database = DbSchema.getRealm();
  private readonly records = new DownloadingRecordTable();
  private readonly finished: ConditionTable;
  private readonly source: RecordSource;
  private refused = 0;
  /** It is to go on by itself. */
  isInterrupted = false;

  constructor(batch: OfflineDownloadBatch) {
    this.batch = { ...batch, progress: 0, missingPhotos: 0, errMsg: undefined };
    this.key = batch.params.downloadKey;
    this.finished = new ConditionTable(batch.type);
    this.source = recordTypes[batch.type].openRecords(this.run, batch.params);
  }

  isOfCurrentProject(): boolean {
    return this.database === DbSchema.getRealm();
  }

  /** Answers whether there is anything to download; the download itself then goes on. */
  async start(): Promise<boolean> {
    const listed = this.list();
    this.settled = listed.then(entries => entries && this.keepAll(entries)).catch(() => undefined);
    return (await listed) !== null;
  }

  async pause(): Promise<void> {
    this.end();
    await this.save({ progress: null });
  }

  async stop(): Promise<void> {
    this.end();
    await this.records.deleteRecord(this.key);
  }

  private async list(): Promise<unknown[] | null> {
    try {
      const entries = await this.source.list();
      if (!this.isRunning) return [];
      const count = entries?.length ?? 0;
      if (entries) await this.save({ size: count, total: count });
      else await this.stop();
      return entries;
    } catch (error) {
      if (!this.isRunning) return [];
      const { message } = error as Error;
      await this.breakOff(refusalOf(error as RequestError) ? message || '缓存失败，请稍后重试' : undefined);
      throw error;
    }
  }

  private async keepAll(entries: unknown[]): Promise<void> {
    const takeTurn = sideBySide(AT_ONCE);
    try {
      await Promise.all(entries.map(entry => takeTurn(() => this.keep(entry))));
      if (this.isRunning) await this.source.renewOthers?.().catch(() => undefined);
      if (!this.isRunning) return;
      if (this.refused > 0) return await this.breakOff(`${this.refused}条单据未能下载`);
      await this.finished.saveRecord(this.batch);
      await this.stop();
    } catch {
      if (this.isRunning) await this.breakOff();
    }
  }

  private async keep(entry: unknown): Promise<void> {
    if (!this.isRunning) return;
    let missingPhotos = 0;
    try {
      missingPhotos = await this.source.keep(entry);
    } catch (error) {
      const status = refusalOf(error as RequestError);
      if (!status) throw error;
      if (!isGone(status)) this.refused += 1;
    }
    this.advance(missingPhotos);
  }

  private advance(photos: number): void {
    if (!this.isRunning) return;
    const { progress, missingPhotos = 0 } = this.batch;
    this.batch = { ...this.batch, progress: (progress ?? 0) + 1, missingPhotos: missingPhotos + photos };
    deviceEvents.emit(this.key, this.batch);
  }

  private end(): void {
    this.isRunning = false;
    this.run.end();
  }

  private async save(changes: Partial<OfflineDownloadBatch>): Promise<void> {
    this.batch = { ...this.batch, ...changes };
    await this.records.saveRecord(this.key, this.batch, true);
    deviceEvents.emit(this.key, this.batch);
  }

  /** Without a reason it goes on by itself later. One that has not really begun leaves no trace. */
  private async breakOff(errMsg?: string): Promise<void> {
    this.end();
    const isKnown = (await this.records.getRecordByKey(this.key)).length > 0;
    if (!isKnown) return;
    this.isInterrupted = !errMsg;
    await this.save({ errMsg });
  }
}
