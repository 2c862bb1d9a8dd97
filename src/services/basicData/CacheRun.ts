import { askTwice } from '@/core/askTwice';
import { besideOthers, findServer, type RequestError } from '@/core/http';
import { sleep } from '@/core/sleep';
import { storage } from '@/core/storage';
import { withinLimit } from '@/core/withinLimit';
import { isUndecided } from '../replay/describeRefusal';
import { sideBySide } from './sideBySide';

/** A browser opens six connections to a server, and the user goes on working meanwhile. */
const AT_ONCE = 4;
/** Before each further try: lifts and stairwells cut the signal for some seconds. */
const PAUSES_MS = [2000, 5000];

/** Of requests; the total grows while lists come in whose entries are asked for one by one. */
export interface CacheProgress {
  done: number;
  total: number;
}

/**
 * Asks the server for what work without a network needs, and holds the answers until they are complete: a run that
 * breaks off leaves what an earlier one has stored.
 */
export class CacheRun {
  readonly answers = new Map<string, unknown>();
  /** What the server refused or never answered, in words for the user. */
  readonly missing = new Set<string>();
  /** Something got no answer, though others did. */
  hasLost = false;
  private progress: CacheProgress = { done: 0, total: 0 };
  private takeTurn: ReturnType<typeof sideBySide>;
  private account = this.findAccount();
  private isOver = false;

  constructor(
    readonly projectId: string,
    private onProgress: (progress: CacheProgress) => void = () => undefined,
    /** Each request waits for it. With one they go out singly, and none after it has failed. */
    private pace?: () => Promise<void>,
  ) {
    this.takeTurn = sideBySide(pace ? 1 : AT_ONCE);
  }

  private findAccount(): string {
    return [storage.getUserId(), storage.loadLastTenant()].join('/');
  }

  private advance(change: Partial<CacheProgress>): void {
    // Requests of a failed run come in late, when nobody follows it any more.
    if (this.isOver) return;
    const { done, total } = this.progress;
    this.progress = { done: done + (change.done ?? 0), total: total + (change.total ?? 0) };
    this.onProgress(this.progress);
  }

  private hasEnded(): boolean {
    // Each request goes out in the name of the user and tenant of that moment.
    return this.isOver || this.account !== this.findAccount();
  }

  private async send<Result>(request: () => Promise<Result>, pauses = PAUSES_MS): Promise<Result> {
    if (this.hasEnded()) throw new Error('The run has ended');
    const [pause, ...others] = pauses;
    try {
      return await withinLimit(besideOthers(request));
    } catch (error) {
      if (!isUndecided(error) || (error as RequestError).needLogin || !pause) throw error;
    }
    await sleep(pause);
    return this.send(request, others);
  }

  private async takePace(): Promise<void> {
    try {
      await this.pace?.();
    } catch (error) {
      this.end();
      throw error;
    }
  }

  ask = <Result>(request: () => Promise<Result>): Promise<Result> => {
    this.advance({ total: 1 });
    return this.takeTurn(async () => {
      try {
        await this.takePace();
        return await this.send(request);
      } finally {
        this.advance({ done: 1 });
      }
    });
  };

  /** Whether whatever else is asked would get no answer either. */
  private async isInVain(error: unknown): Promise<boolean> {
    return this.hasEnded() || !!(error as RequestError).response || (await findServer(true)) !== 'server';
  }

  /** Goes on without what the server refuses or never answers, and notes its name if there is one. */
  async attempt<Result>(name: string, work: () => Promise<Result>): Promise<Result | null> {
    try {
      return await work();
    } catch (error) {
      const isLost = isUndecided(error);
      if (isLost && (await this.isInVain(error))) throw error;
      this.hasLost ||= isLost;
      // Nobody misses what he may not see.
      if (name && (error as RequestError).response?.status !== 403) this.missing.add(name);
      return null;
    }
  }

  /** Without this answer the whole run is worth nothing, and a server's error may be one of the moment. */
  async demand<Result>(key: string, request: () => Promise<Result>): Promise<Result> {
    const answer = await this.ask(() => askTwice(() => besideOthers(request)));
    this.answers.set(key, answer);
    return answer;
  }

  /** Of a refused answer the one of an earlier run stays. */
  keep<Result>(key: string, name: string, request: () => Promise<Result>): Promise<Result | null> {
    return this.attempt(name, () => this.demand(key, request));
  }

  /** Requests that still wait for their turn are not sent any more. */
  end(): void {
    this.isOver = true;
  }
}
