const silence = () => undefined;
const write = console.error.bind(console);

export class ConsoleUtil {
  /** A fault of the app itself is written down also where everything else is silent. */
  static report(error: unknown): void {
    write(error);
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
