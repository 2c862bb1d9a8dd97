// Readies each test file: animation and gesture mocks, a server address from `serverPort`, and
// Node's own `fetch` put back.
jest.mock('react-native-worklets', () => require('react-native-worklets/src/mock'));
require('react-native-reanimated').setUpTests();
require('react-native-gesture-handler/jestSetup');
process.env.EXPO_PUBLIC_BASE_URL = `http://127.0.0.1:${globalThis.serverPort}`;
Object.defineProperty(globalThis, 'fetch', {
  configurable: true,
  writable: true,
  value: globalThis.nodeFetch,
});
