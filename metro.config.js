const { execFileSync } = require('node:child_process');
const { join } = require('node:path');
const { getDefaultConfig } = require('expo/metro-config');

// The app carries the pages that it shows inside itself.
execFileSync(process.execPath, [join(__dirname, 'tools/viewerPage.mjs')], { stdio: 'inherit' });

// So Gradle and Xcode pack what goes to the shops, where phones refuse any address without encryption.
if (process.argv.includes('export:embed') && process.argv[process.argv.indexOf('--dev') + 1] === 'false') {
  const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
  const open = settings.filter(([, value]) => value.startsWith('http:')).map(([name]) => name);
  if (!process.env.EXPO_PUBLIC_BASE_URL) throw new Error('EXPO_PUBLIC_BASE_URL must name the server.');
  if (open.length > 0) throw new Error(`These must be HTTPS addresses: ${open.join(', ')}`);
}

const config = getDefaultConfig(__dirname);
// The table database runs as WebAssembly in the browser.
config.resolver.assetExts.push('wasm');
// Expo takes up a changed `.env` even where it was told to read none.
if (process.env.EXPO_NO_DOTENV) config.resolver.blockList.push(/[/\\]\.env[^/\\]*$/);
config.transformer.getTransformOptions = async () => ({
  transform: { experimentalImportSupport: false, inlineRequires: true },
});
// Settings are written into the transformed files, so files kept from a build with others would bring them back.
const settings = Object.entries(process.env).filter(([name]) => name.startsWith('EXPO_PUBLIC_'));
config.cacheVersion = JSON.stringify(settings.sort());

module.exports = config;
