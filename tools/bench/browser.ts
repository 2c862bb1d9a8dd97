/*
 * Starts a server for each built app and one Chromium, runs the given work with them and takes all
 * of it down again, even when the work fails. The addresses come in the order of the folders.
 */
import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { type Browser, chromium } from 'playwright-core';
import { createServer } from '../../server/createServer';

export const SCREEN = { width: 375, height: 812 };

/** Serves the built apps, each from an address of its own, for as long as the work in the browser takes. */
export const withBrowser = async (
  appFolders: string[],
  work: (browser: Browser, addresses: string[]) => Promise<void>,
): Promise<void> => {
  const folder = mkdtempSync(join(tmpdir(), 'domvale-bench-'));
  const servers = await Promise.all(
    appFolders.map((appFolder, index) =>
      createServer({ dataFolder: join(folder, String(index)), appFolder }),
    ),
  );
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM_PATH });
  try {
    // Port 0 lets the system choose a free port, so the ports can be read only after this.
    for (const server of servers) await server.listen({ port: 0, host: 'localhost' });
    const ports = servers.map(({ server }) => (server.address() as AddressInfo).port);
    await work(
      browser,
      ports.map(port => `http://localhost:${port}`),
    );
  } finally {
    // The browser goes first, so that its pages hold no connections while the servers close; their
    // data folder goes last.
    await browser.close();
    await Promise.all(servers.map(server => server.close()));
    rmSync(folder, { recursive: true });
  }
};
