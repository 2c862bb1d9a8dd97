const ReactNativeEnvironment = require('@react-native/jest-preset/jest/react-native-env');

/** The toolkit puts a request function in place of Node's that only works on phones. */
module.exports = class extends ReactNativeEnvironment {
  constructor(...args) {
    super(...args);
    this.global.nodeFetch = this.global.fetch;
  }
};
