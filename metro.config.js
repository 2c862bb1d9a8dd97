const { getDefaultConfig } = require('expo/metro-config');

const config = getDefaultConfig(__dirname);
// The table database runs as WebAssembly in the browser.
config.resolver.assetExts.push('wasm');
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: false, inlineRequires: true },
});

module.exports = config;
