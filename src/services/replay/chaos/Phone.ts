/*
 * Wraps the calls to database, files and network in spies that count steps, so that a test can let
 * the app die at a chosen one. Every wrapped call goes through one step method, which throws
 * 'killed' once the counter is used up, and goes on doing so until a restart sets it back. Replays
 * are started here too, and remembered so that a restart can wait for them.
 */
import { storage } from '@/core/storage';
import { LocalDatabase } from '@/framework/LocalDatabase';
import { DbSchema } from '@/offline/DbSchema';
import { files } from '@/platform/files';
import { http, type Transfer } from '@/platform/http';
import type { TestServer } from '../../../../server/testServer';
import { takeTurns } from '../../bills/takeTurns';
import { OfflineSyncManager } from '../OfflineSyncManager';

const pause = () => new Promise(done => setTimeout(done, 1));

type Call = (...args: unknown[]) => unknown;

/** A phone on which the app can die before or after any access to its tables, its files and the network. */
export class Phone {
  /**
   * Infinity less one is still Infinity, so nothing dies until dieIn sets a number.
   */
  private stepsLeft = Number.POSITIVE_INFINITY;
  private underWay = 0;
  private replays = new Set<Promise<unknown>>();

  constructor(private readonly server: TestServer) {
    for (const name of ['transaction', 'query', 'updateData', 'deleteData'] as const)
      this.cut(LocalDatabase.prototype, name);
    for (const name of ['copy', 'move', 'unlink', 'writeText'] as const) this.cut(files, name);
    this.cut(http, 'request');
    const { transfer } = http;
    jest.spyOn(http, 'transfer').mockImplementation((...args) => {
      const started = this.isDead ? null : transfer.apply(http, args);
      // Nobody waits for it when the app dies in this very step.
      started?.catch(() => undefined);
      const answer = this.step(() => started ?? Promise.reject(new Error('killed')));
      // Chained calls must give back the counted promise itself, or the caller would wait for an
      // answer that no step can cut off.
      const stub = { progress: () => result, uploadProgress: () => result, cancel: () => started?.cancel() };
      const result = Object.assign(answer, stub) as Transfer;
      return result;
    });
  }

  get isDead(): boolean {
    return this.stepsLeft <= 0;
  }

  /**
   * Counts once before the work and once after it. With a single access, dieIn(1) throws before it
   * begins, while dieIn(2) lets it take effect and loses only its result.
   */
  private async step<Result>(work: () => Result): Promise<Awaited<Result>> {
    this.underWay += 1;
    try {
      this.live();
      const result = await work();
      this.live();
      return result;
    } finally {
      this.underWay -= 1;
    }
  }

  private live(): void {
    this.stepsLeft -= 1;
    if (this.isDead) throw new Error('killed');
  }

  private cut<Target extends object>(target: Target, name: keyof Target): void {
    const original = target[name] as Call;
    const phone = this;
    // Not an arrow function: the original needs the `this` of the instance on which it was called.
    jest.spyOn(target, name as never).mockImplementation(function (this: unknown, ...args: unknown[]) {
      return phone.step(() => original.apply(this, args));
    } as never);
  }

  dieIn(steps: number): void {
    this.stepsLeft = steps;
  }

  /** What still ran when the app died can change nothing; it is waited for, so that it stays so. */
  async restart(): Promise<void> {
    this.stepsLeft = 0;
    await this.rest();
    await DbSchema.close();
    this.stepsLeft = Number.POSITIVE_INFINITY;
  }

  async rest(): Promise<void> {
    await Promise.allSettled(this.replays);
    for (let quiet = 0; quiet < 5; quiet += 1) {
      await pause();
      // The loop raises this to 0, so five pauses in a row must find no step running.
      if (this.underWay > 0) quiet = -1;
    }
    await takeTurns('pictures', async () => undefined).catch(() => undefined);
  }

  /** What the home page asks for. */
  replay(): Promise<unknown> {
    const manager = new OfflineSyncManager();
    const run = manager
      .syncList()
      .then(() => manager.syncOthers())
      .catch(() => undefined);
    this.replays.add(run);
    return run.finally(() => this.replays.delete(run));
  }

  setOnline(isOnline: boolean): void {
    storage.setOfflineState(isOnline);
  }

  async enter(username: string, projectId: number): Promise<void> {
    // True stands for having a network, whatever the name says; nothing stored counts as online.
    const isOnline = storage.getOfflineState() ?? true;
    // The user tries until he is in.
    while (await this.server.enter(username, projectId).catch(() => true));
    storage.setOfflineState(isOnline);
  }
}
