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

const PARTS = [onNode('offlineBills.ts'), onNode('replay.ts')];
// The app reads the server's address when it starts.
const env = { ...process.env, EXPO_PUBLIC_BASE_URL: `http://127.0.0.1:${21000 + (process.pid % 20000)}` };

installPackages();
for (const part of PARTS) {
  const { status } = spawnSync(process.execPath, part, { cwd: ROOT, stdio: 'inherit', env });
  if (status !== 0) process.exit(status ?? 1);
}
