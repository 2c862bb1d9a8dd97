import type { NamedInput } from '@/core/openInput';
import { KeptForm } from './KeptForm';
import { OwnChanges } from './OwnChanges';

/**
 * What is in a form that makes a record or changes a known one. When it comes back after its page has gone, so does
 * what it began with: only the difference is the user's own.
 */
export class EditForm<State extends object> {
  private kept: KeptForm<{ start: State; state: State }>;
  readonly start: State;
  readonly state: State;
  readonly own: OwnChanges<State>;

  constructor(start: State, ...form: unknown[]) {
    this.kept = new KeptForm(...form);
    this.start = this.kept.state?.start ?? start;
    this.state = this.kept.state?.state ?? this.start;
    this.own = new OwnChanges(this.start, this.state);
  }

  get attempt() {
    return this.kept.attempt;
  }

  keep(state: State): NamedInput {
    return this.kept.keepState({ start: this.start, state });
  }
}
