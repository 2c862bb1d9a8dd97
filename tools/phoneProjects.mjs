// Generates the phones' own projects beside the checkout, and fails if a setting is missing without which phones end
// the app or lose its camera.
import { cpSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ROOT, run } from './setUp.mjs';

const folder = mkdtempSync(join(tmpdir(), 'domvale-projects-'));
process.on('exit', () => rmSync(folder, { recursive: true, force: true }));
for (const name of ['app.json', 'package.json', 'images', 'tools/handledChanges.js', 'tools/textWidths.js'])
  cpSync(join(ROOT, name), join(folder, name), { recursive: true });
symlinkSync(join(ROOT, 'node_modules'), join(folder, 'node_modules'));
run('npx', ['expo', 'prebuild', '--no-install'], {}, folder);

const NEEDED = {
  'ios/Domvale/Info.plist': '<string>EXExpoAppSceneDelegate</string>',
  'ios/Domvale/AppDelegate.swift': 'ExpoReactNativeFactoryProvider',
  'android/app/src/main/AndroidManifest.xml': '|density|fontScale|fontWeightAdjustment|locale|',
  'android/app/src/main/res/values/styles.xml':
    '<item name="android:useBoundsForWidth" tools:targetApi="35">false<',
};
for (const [name, text] of Object.entries(NEEDED))
  if (!readFileSync(join(folder, name), 'utf8').includes(text)) throw new Error(`${name} lacks ${text}`);
