const ReactNativeEnvironment = require('@react-native/jest-preset/jest/react-native-env');

// A worker that has run many tests takes longer to free its memory piece by piece than Jest waits for it.
if (process.send) process.once('exit', () => process.exit());

/** The toolkit puts a request function in place of Node's that only works on phones. */
module.exports = class extends ReactNativeEnvironment {
  constructor(...args) {
    super(...args);
    this.global.nodeFetch = this.global.fetch;
  }
};
