import type { RequestError } from './http';
import { isForUser } from './isForUser';

const silence = () => undefined;
const write = console.error.bind(console);

export class ConsoleUtil {
  /** A fault of the app itself is written down also where everything else is silent. */
  static report(error: unknown): void {
    write(error);
  }

  /**
   * For what a load has thrown: a slip in the code, or a field that a server fills in another way, would look like a lost
   * answer. Failed requests and this device's own refusals are none. Answers nothing, so that it can stand in a `catch`.
   */
  static reportFault(error: unknown): undefined {
    const { response, isAway, OffNetWork, message } = error as RequestError;
    if (!response && !isAway && !OffNetWork && !isForUser(message)) ConsoleUtil.report(error);
  }

  /** What the app logs can name people and places, and a phone's log is open to others. */
  static initConsole(): void {
    Object.assign(console, {
      info: silence,
      log: silence,
      warn: silence,
      debug: silence,
      error: silence,
      assert: silence,
    });
  }
}
