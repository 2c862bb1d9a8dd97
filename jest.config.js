// Before the test processes start: inside them the zone no longer changes.
process.env.TZ = 'Asia/Shanghai';

module.exports = {
  preset: 'jest-expo',
  testEnvironment: '<rootDir>/tools/jestEnvironment.js',
  testMatch: ['<rootDir>/{src,server,tools}/**/*.test.{ts,tsx}'],
  resolver: '<rootDir>/tools/jestResolver.js',
  globalSetup: '<rootDir>/tools/viewerPage.mjs',
  setupFiles: ['<rootDir>/tools/jestSetup.js'],
  moduleNameMapper: {
    '^@/(.*)$': '<rootDir>/src/$1',
    '^@testing-library/react-native$': '<rootDir>/tools/testingLibrary.js',
    // The type checker's path for these leads to declarations only.
    '^phosphor-react-native/src/icons/(.*)$': '<rootDir>/node_modules/phosphor-react-native/src/icons/$1',
  },
  transformIgnorePatterns: [
    'node_modules/(?!((jest-)?react-native|@react-native|@react-navigation|expo|@expo|phosphor-react-native|react-redux|dayjs))',
  ],
  // A local server takes its time to start while many tests run.
  testTimeout: 30_000,
};
