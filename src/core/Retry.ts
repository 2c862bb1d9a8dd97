/**
 * Tries again later what got no answer: the signal can be good and the server away for a moment, and then nothing else
 * would ask for another try. Each wait is twice as long as the one before. Timers go on evenly, whatever somebody makes
 * of the clock.
 */
export class Retry {
  private planned: ReturnType<typeof setTimeout> | undefined;
  private waitMs: number;

  constructor(
    private readonly work: () => unknown,
    private readonly firstMs = 60_000,
    private readonly longestMs = 30 * 60_000,
  ) {
    this.waitMs = firstMs;
  }

  /** Plans the next try, unless there is one. */
  later(): void {
    this.planned ??= setTimeout(() => {
      this.planned = undefined;
      this.waitMs = Math.min(2 * this.waitMs, this.longestMs);
      this.work();
    }, this.waitMs);
  }

  /** The network has changed, or the like. */
  now(): void {
    this.stop();
    this.work();
  }

  /** There is new work: the waits begin anew, also the one that is under way. */
  renew(): void {
    if (this.waitMs === this.firstMs) return;
    const isPlanned = this.planned !== undefined;
    this.stop();
    if (isPlanned) this.later();
  }

  stop(): void {
    clearTimeout(this.planned);
    this.planned = undefined;
    this.waitMs = this.firstMs;
  }
}
