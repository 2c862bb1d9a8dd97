// Lets measurements run the app's own code on Node, with the platform layer's Node files behind it.
const Module = require('node:module');
const resolveForTests = require('../jestResolver');

const resolve = Module._resolveFilename;
Module._resolveFilename = function (request, ...rest) {
  return resolveForTests(request, { defaultResolver: name => resolve.call(this, name, ...rest) });
};

const TOOLKITS = ['@react-navigation/native', 'react-native-safe-area-context'];
const load = Module._load;
// Pages are never opened here, and the toolkits behind them only run in the app. What draws the notices does so
// on Node as in a browser.
Module._load = function (request, ...rest) {
  if (TOOLKITS.includes(request)) return {};
  return load.call(this, request === 'react-native' ? 'react-native-web' : request, ...rest);
};
