module.exports = {
  preset: 'jest-expo',
  testEnvironment: '<rootDir>/tools/jestEnvironment.js',
  testMatch: ['<rootDir>/{src,server,tools}/**/*.test.{ts,tsx}'],
  resolver: '<rootDir>/tools/jestResolver.js',
  setupFiles: ['<rootDir>/tools/jestSetup.js'],
  moduleNameMapper: { '^@/(.*)$': '<rootDir>/src/$1' },
  transformIgnorePatterns: [
    'node_modules/(?!((jest-)?react-native|@react-native|@react-navigation|expo|@expo|@ant-design|@floating-ui|@bang88|phosphor-react-native|react-redux|dayjs))',
  ],
  workerIdleMemoryLimit: '1GB',
};
