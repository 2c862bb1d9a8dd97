// Sets everything up, builds the app and serves it: all that `npm start` needs is Node.
import { spawn } from 'node:child_process';
import { join } from 'node:path';
import { buildApp, installPackages, ROOT } from './setUp.mjs';

installPackages();
const [build = process.env.EXPO_PUBLIC_SHELL === 'web' ? 'web' : 'phone'] = process.argv.slice(2);
const folder = buildApp(build);
const server = spawn(process.execPath, ['--import', 'tsx', join(ROOT, 'server/main.ts')], {
  cwd: ROOT,
  stdio: 'inherit',
  env: { ...process.env, APP_DIR: process.env.APP_DIR ?? folder },
});
for (const signal of ['SIGINT', 'SIGTERM']) process.on(signal, () => server.kill(signal));
server.on('exit', code => process.exit(code ?? 0));
