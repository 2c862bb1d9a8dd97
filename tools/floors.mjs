// Imports run downwards: a file may use its own floor's folder and the floors below it.
import { readdirSync, readFileSync, statSync } from 'node:fs';
import { join, relative, resolve } from 'node:path';
import { ROOT } from './setUp.mjs';

const FEATURES = [
  'home',
  'quality',
  'safety',
  'measurement',
  'viewer',
  'docs',
  'inspectionForms',
  'facility',
  'project',
  'sync',
  'statistics',
  'antiepidemic',
];
const FLOORS = [
  ['platform'],
  ['framework'],
  ['core'],
  ['api', 'offline'],
  ['services'],
  ['ui'],
  ['forms'],
  ['account'],
  ['bills'],
  FEATURES,
  ['start'],
];
/**
 * A higher number is a higher floor; a folder on none gives -1.
 */
const rankOf = folder => FLOORS.findIndex(folders => folders.includes(folder));

const DEVICE_MODULES = /^(expo-|react-native-webview)/;
const SOURCE = join(ROOT, 'src');

const listSources = folder =>
  readdirSync(folder).flatMap(name => {
    const path = join(folder, name);
    if (statSync(path).isDirectory()) return listSources(path);
    return /\.tsx?$/.test(name) && !/\.test\.tsx?$/.test(name) ? [path] : [];
  });

/**
 * "src/ui/Button.tsx" gives "ui". A file directly in src gives its own name, and so is reported as
 * being on no floor.
 */
const folderOf = path => relative(SOURCE, path).split('/')[0];

const faults = [];
for (const file of listSources(SOURCE)) {
  const own = folderOf(file);
  if (rankOf(own) < 0) faults.push(`${relative(ROOT, file)}: ${own} is on no floor`);
  // Finds static and dynamic imports and `require`, in single quotes only.
  for (const [, target] of readFileSync(file, 'utf8').matchAll(/(?:from|import|require\()\s*'([^']+)'/g)) {
    if (DEVICE_MODULES.test(target) && own !== 'platform') {
      faults.push(`${relative(ROOT, file)}: only platform/ uses device modules (${target})`);
    }
    // "@/ui/Button" and relative targets become paths; a package name gives false and is skipped
    // below.
    const path = target.startsWith('@/')
      ? join(SOURCE, target.slice(2))
      : target.startsWith('.') && resolve(file, '..', target);
    if (typeof path !== 'string' || !path.startsWith(SOURCE)) continue;
    const other = folderOf(path);
    // Equal rank is a fault too: `api` and `offline` share a floor and may not import each other,
    // while imports within one folder are free.
    if (other !== own && rankOf(other) >= rankOf(own))
      faults.push(`${relative(ROOT, file)} must not import ${target}`);
  }
}

console.log(faults.length > 0 ? faults.join('\n') : 'Imports run downwards.');
// All faults are gathered first, so one run shows them together.
process.exit(faults.length > 0 ? 1 : 0);
