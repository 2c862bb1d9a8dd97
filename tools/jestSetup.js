jest.mock('react-native-worklets', () => require('react-native-worklets/src/mock'));
require('react-native-reanimated').setUpTests();
require('react-native-gesture-handler/jestSetup');
// Each test process has a server address of its own, below the ports that the system hands out.
process.env.EXPO_PUBLIC_BASE_URL = `http://127.0.0.1:${20000 + (process.pid % 10000)}`;
Object.defineProperty(globalThis, 'fetch', {
  configurable: true,
  writable: true,
  value: globalThis.nodeFetch,
});
