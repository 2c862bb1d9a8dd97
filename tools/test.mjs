// The one check: quick parts first, stopping at the first that fails.
import { spawn } from 'node:child_process';
import { installPackages, ROOT } from './setUp.mjs';

/**
 * Unlike the blocking `run` of setUp.mjs, this returns a promise, so that several commands can go
 * side by side.
 */
const run = (command, ...args) =>
  new Promise((resolve, reject) => {
    const child = spawn(command, args, { cwd: ROOT, stdio: 'inherit' });
    // A child ended by a signal has the code null, which rejects too.
    child.on('exit', code =>
      code === 0 ? resolve() : reject(new Error(`${[command, ...args].join(' ')} failed`)),
    );
  });

installPackages();
try {
  await Promise.all([
    run('npx', 'tsc', '--noEmit'),
    run('npx', 'biome', 'check'),
    run('node', 'tools/floors.mjs'),
    run('npx', 'knip'),
  ]);
  // From here on, each waits for the one before to pass.
  await run('npx', 'jest');
  await run('npx', 'jest', '--config', 'tools/device/jest.config.js');
  await run('node', 'tools/journeys.mjs');
} catch (error) {
  console.error(error.message);
  process.exit(1);
}
