// Runs the app in a real browser; `x.web.test.ts` and `x.full.test.ts` have builds of their own.
// `npm run journeys -- quality` runs the files whose name holds the word, `-- --test-concurrency=6` six at a time.
import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { join } from 'node:path';
import { buildApp, ensureBrowser, installPackages, ROOT } from './setUp.mjs';

installPackages();
const env = { ...process.env, CHROMIUM_PATH: ensureBrowser() };
const isOption = word => word.startsWith('--');
const options = process.argv.slice(2).filter(isOption);
const wanted = process.argv.slice(2).filter(word => !isOption(word));
const files = readdirSync(join(ROOT, 'e2e'))
  .filter(
    name => name.endsWith('.test.ts') && (wanted.length === 0 || wanted.some(word => name.includes(word))),
  )
  .map(name => join('e2e', name));
// Without a file the test runner would look for some itself, and run each unit test.
if (files.length === 0) throw new Error(`No journey has a name with ${wanted.join(' or ')}`);
buildApp('phone');
for (const build of ['web', 'full']) if (files.some(name => name.includes(`.${build}.`))) buildApp(build);
const { status } = spawnSync(
  process.execPath,
  ['--import', 'tsx', '--test', '--test-concurrency=3', '--test-reporter=spec', ...options, ...files],
  { cwd: ROOT, stdio: 'inherit', env },
);
process.exit(status ?? 1);
