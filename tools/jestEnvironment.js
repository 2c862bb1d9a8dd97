const ReactNativeEnvironment = require('@react-native/jest-preset/jest/react-native-env');

// A worker that has run many tests takes longer to free its memory piece by piece than Jest waits for it.
if (process.send) process.once('exit', () => process.exit());

let files = 0;

/**
 * Each file of tests has a server address of its own, below the ports that the system hands out: a late request of the
 * file before must not reach the next one's server.
 */
const nextPort = () => {
  files += 1;
  return 20000 + (process.pid % 1200) * 10 + (files % 10);
};

/** The toolkit puts a request function in place of Node's that only works on phones. */
module.exports = class extends ReactNativeEnvironment {
  timers = new Set();
  isOver = false;

  constructor(...args) {
    super(...args);
    this.global.nodeFetch = this.global.fetch;
    this.global.serverPort = nextPort();
    this.global.setTimeout = Object.assign((...args) => this.keep(setTimeout(...args)), setTimeout);
  }

  /** What a file has left for later ends with it: some looks for a server go on for ever, and so would Jest. */
  keep(timer) {
    if (this.isOver) return timer.unref();
    this.timers.add(timer);
    return timer;
  }

  async teardown() {
    this.isOver = true;
    for (const timer of this.timers) clearTimeout(timer);
    await super.teardown();
  }
};
