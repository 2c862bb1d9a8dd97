const silence = () => undefined;

export class ConsoleUtil {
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
