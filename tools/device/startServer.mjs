/*
 * Builds the pages, starts one server process for each system with its own port and data folder,
 * and leaves the processes in `globalThis` for stopServer.mjs and the addresses in `process.env`
 * for modules.js.
 */
import { spawn } from 'node:child_process';
import { mkdtempSync } from 'node:fs';
import { createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { ROOT } from '../setUp.mjs';
import { buildPages } from '../viewerPage.mjs';

const findPort = () =>
  new Promise(resolve => {
    // Port 0 lets the system pick a free one; the probe is closed before the number is passed on,
    // so that the server can take it.
    const probe = createServer().listen(0, '127.0.0.1', () => {
      const { port } = probe.address();
      probe.close(() => resolve(port));
    });
  });

/** A server of its own for each system: the two phones write at the same time. */
const start = async () => {
  const port = await findPort();
  const env = {
    ...process.env,
    PORT: port,
    TEST_CONTROLS: '1',
    DATA_DIR: mkdtempSync(join(tmpdir(), 'domvale-')),
  };
  const server = spawn(process.execPath, ['--import', 'tsx', 'server/main.ts'], { cwd: ROOT, env });
  server.stderr.pipe(process.stderr);
  await new Promise((resolve, reject) => {
    // The first output counts as started; an exit after that no longer rejects.
    server.stdout.once('data', resolve);
    server.once('exit', () => reject(new Error('The server has not started')));
  });
  return { server, address: `http://127.0.0.1:${port}` };
};

export default async () => {
  buildPages();
  const [android, ios] = await Promise.all([start(), start()]);
  globalThis.phoneServers = [android.server, ios.server];
  process.env.ANDROID_SERVER = android.address;
  process.env.IOS_SERVER = ios.address;
};
