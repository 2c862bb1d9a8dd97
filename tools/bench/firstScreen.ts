import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { FastifyInstance } from 'fastify';
import { type Browser, chromium, type Page } from 'playwright-core';
import { createServer } from '../../server/createServer';
import { printRatio } from './compare';

const ROUNDS = Number(process.env.ROUNDS ?? 15);
const [, , appFolder, bareFolder] = process.argv;

const folder = mkdtempSync(join(tmpdir(), 'domvale-bench-'));

const serve = async (name: string, appFolder: string): Promise<FastifyInstance> => {
  const server = await createServer({ dataFolder: join(folder, name), appFolder });
  await server.listen({ port: 0, host: 'localhost' });
  return server;
};

const addressOf = (server: FastifyInstance) =>
  `http://localhost:${(server.server.address() as AddressInfo).port}`;

/** Runs in the page: notes when the frame with the first text has been painted. */
const watchForText = () =>
  new MutationObserver((_changes, observer) => {
    if (!document.getElementById('root')?.textContent.trim()) return;
    observer.disconnect();
    requestAnimationFrame(() => setTimeout(() => Object.assign(window, { firstText: performance.now() })));
  }).observe(document, { childList: true, subtree: true });

const open = async (page: Page, address: string): Promise<number> => {
  await page.goto(address);
  const time = await page.waitForFunction(() => (window as { firstText?: number }).firstText);
  return (await time.jsonValue()) as number;
};

/** A first visit, and a later one that finds the files in the browser's cache. */
const visit = async (browser: Browser, address: string): Promise<[number, number]> => {
  const context = await browser.newContext({ viewport: { width: 375, height: 812 } });
  await context.addInitScript(watchForText);
  const page = await context.newPage();
  const first = await open(page, address);
  await page.waitForLoadState('networkidle');
  const later = await open(page, address);
  await context.close();
  return [first, later];
};

const run = async () => {
  const servers = [await serve('app', appFolder), await serve('bare', bareFolder)];
  const browser = await chromium.launch({ executablePath: process.env.CHROMIUM_PATH });
  const times: [number, number][][] = [[], []];
  for (let round = 0; round < ROUNDS; round += 1) {
    for (const [index, server] of servers.entries())
      times[index].push(await visit(browser, addressOf(server)));
  }
  for (const [index, name] of ['First screen', 'First screen, files in the cache'].entries())
    printRatio(
      name,
      times[0].map(visit => visit[index]),
      times[1].map(visit => visit[index]),
    );
  await browser.close();
  await Promise.all(servers.map(server => server.close()));
  rmSync(folder, { recursive: true });
};

run();
