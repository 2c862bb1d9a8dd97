import { Attempt, type OpenTry } from './Attempt';
import { KeptInput } from './KeptInput';

interface Kept<State> {
  state: State;
  tried: OpenTry | null;
}

/** A form's input comes back together with what is open about its earlier tries: it must not be sent as a new one. */
export class KeptForm<State extends object> extends KeptInput<Kept<State>> {
  attempt = new Attempt(this.input?.tried);
  readonly state = this.input?.state;

  keepState(state: State): void {
    this.keep({ state, tried: this.attempt.openTry });
  }
}
