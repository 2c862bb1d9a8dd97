// Prints what the app's own layers cost, as ratios of two measurements made in one run. It judges nothing.
import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { installPackages, ROOT } from './setUp.mjs';

const onNode = file => [
  '--require',
  join(ROOT, 'tools/bench/nodeTwins.cjs'),
  '--import',
  'tsx',
  join(ROOT, 'tools/bench', file),
];

const PARTS = [onNode('offlineBills.ts')];

installPackages();
for (const part of PARTS) {
  const { status } = spawnSync(process.execPath, part, { cwd: ROOT, stdio: 'inherit' });
  if (status !== 0) process.exit(status ?? 1);
}
