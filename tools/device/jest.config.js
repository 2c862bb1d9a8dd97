// The phones' own code, which no other test runs: `npx jest --config tools/device/jest.config.js`.
process.env.TZ = 'Asia/Shanghai';

const root = require('node:path').join(__dirname, '../..');
const base = require(`${root}/jest.config.js`);

const IMPORTS = { plugins: [`${__dirname}/importsAsRequires.js`] };

/**
 * Adds the plugin to the preset's own transforms. An entry such as ['babel-jest', options] keeps
 * its options and gets the plugins besides, in place of any that it named; an entry that is only a
 * name stays as it is.
 */
const transformOf = system => {
  const { transform } = require(`jest-expo/${system}/jest-preset`);
  const extend = by => (Array.isArray(by) ? [by[0], { ...by[1], ...IMPORTS }] : by);
  return Object.fromEntries(Object.entries(transform).map(([files, by]) => [files, extend(by)]));
};

/**
 * One Jest project per system. Its own transform entries go before those of the preset for the
 * same file pattern, which is how the plugin takes effect.
 */
const phone = system => ({
  displayName: system,
  rootDir: root,
  preset: `jest-expo/${system}`,
  transform: transformOf(system),
  testMatch: ['<rootDir>/tools/device/*.device.tsx'],
  setupFiles: ['<rootDir>/tools/device/modules.js'],
  testEnvironment: '<rootDir>/tools/jestEnvironment.js',
  moduleNameMapper: base.moduleNameMapper,
  transformIgnorePatterns: base.transformIgnorePatterns,
});

module.exports = {
  rootDir: root,
  projects: ['android', 'ios'].map(phone),
  globalSetup: '<rootDir>/tools/device/startServer.mjs',
  globalTeardown: '<rootDir>/tools/device/stopServer.mjs',
  testTimeout: 120_000,
  forceExit: true,
  // React wonders about each change that no test has made.
  silent: true,
};
