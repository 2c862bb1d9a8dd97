jest.mock('react-native-worklets', () => require('react-native-worklets/src/mock'));
require('react-native-reanimated').setUpTests();
require('react-native-gesture-handler/jestSetup');
// Each test process has a server address of its own.
process.env.EXPO_PUBLIC_BASE_URL = `http://127.0.0.1:${21000 + (process.pid % 20000)}`;
Object.defineProperty(globalThis, 'fetch', {
  configurable: true,
  writable: true,
  value: globalThis.nodeFetch,
});
