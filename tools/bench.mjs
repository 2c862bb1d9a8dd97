// Prints what the app's own layers cost, as ratios of two measurements made in one run, and how long the daily ways
// through it take on a slow phone, against what the line alone takes. It judges nothing.
import { spawnSync } from 'node:child_process';
import { join } from 'node:path';
import { buildApp, buildBareApp, ensureBrowser, installPackages, ROOT } from './setUp.mjs';

const script = (file, ...folders) => ['--import', 'tsx', join(ROOT, 'tools/bench', file), ...folders];
const onNode = file => ['--require', join(ROOT, 'tools/bench/nodeTwins.cjs'), ...script(file)];

installPackages();
const parts = [
  script('firstScreen.ts', buildApp('phone'), buildBareApp()),
  script('roads.ts', buildApp('phone')),
  script('scrolling.ts', buildApp('gallery')),
  onNode('offlineBills.ts'),
  onNode('replay.ts'),
];
const env = {
  ...process.env,
  CHROMIUM_PATH: ensureBrowser(),
  // The app reads the server's address when it starts.
  EXPO_PUBLIC_BASE_URL: `http://127.0.0.1:${21000 + (process.pid % 20000)}`,
};
for (const part of parts) {
  const { status } = spawnSync(process.execPath, part, { cwd: ROOT, stdio: 'inherit', env });
  if (status !== 0) process.exit(status ?? 1);
}
