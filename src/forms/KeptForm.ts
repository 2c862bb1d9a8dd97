import { DateUtil } from '@/core/DateUtil';
import type { NamedInput } from '@/core/openInput';
import { serverNow } from '@/core/serverFacts';
import { Attempt, type OpenTry } from './Attempt';
import { KeptInput } from './KeptInput';

interface Kept<State> {
  state: State;
  tried: OpenTry | null;
  /** Missing in what an older app has kept. */
  moment?: number;
}

/** A form's input comes back together with what is open about its earlier tries: it must not be sent as a new one. */
export class KeptForm<State extends object> extends KeptInput<Kept<State>> {
  attempt = new Attempt(this.input?.tried);
  readonly state = this.input?.state;
  private openedAt = this.input?.tried ? (this.input.moment ?? this.input.tried.since) : serverNow();

  /**
   * The date of a form whose user has chosen none. It may stay open overnight, or come back on another day. What was sent
   * without an answer keeps its date, though: with another one the next try would say something else.
   */
  get moment(): number {
    const now = serverNow();
    const isToday = DateUtil.toMidnight(this.openedAt) === DateUtil.toMidnight(now);
    if (!isToday && !this.attempt.openTry?.contents.length) this.openedAt = now;
    return this.openedAt;
  }

  keepState(state: State): NamedInput {
    return this.keep({ state, tried: this.attempt.openTry, moment: this.openedAt });
  }
}
