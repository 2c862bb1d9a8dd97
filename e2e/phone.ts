import { mkdtempSync, rmSync } from 'node:fs';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { after, before, beforeEach } from 'node:test';
import { setTimeout as sleep } from 'node:timers/promises';
import type { FastifyInstance } from 'fastify';
import { type Browser, type BrowserContext, chromium, type Locator, type Page } from 'playwright-core';
import { createServer } from '../server/createServer';
import { Records } from '../server/records';
import { CLOCK_SHIFT, shiftClock } from './clock';

/** Far more than anything takes, on any machine. */
const PATIENCE_MS = 60_000;

export interface Spot {
  x: number;
  y: number;
}

export interface LogEntry {
  method: string;
  path: string;
  headers: Record<string, string>;
  // biome-ignore lint/suspicious/noExplicitAny: whatever the app sent.
  body: any;
  status: number;
}

/** The full app has what the usual one is delivered without. */
type Build = 'phone' | 'web' | 'full';

const NO_SIGNAL = 'noSignal';

/** The browser forgets with each new page that it has no network. */
const tellSignal = (cookie: string): void => {
  Object.defineProperty(Navigator.prototype, 'onLine', {
    // A method, as in `shiftClock`.
    get() {
      return !document.cookie.includes(cookie);
    },
  });
};

/**
 * A slow machine can miss a notice of some seconds. Here they stay until the next tap, in the page's head, where no
 * journey finds them by chance.
 */
const keepNotices = (): void => {
  const kept = document.createElement('div');
  const texts = new Set<string>();
  // Functions without a name, as in `shiftClock`.
  new MutationObserver(() => {
    for (const notice of document.querySelectorAll('[role=alert]')) {
      const text = notice.lastElementChild?.textContent?.replace(/\s+/g, ' ') ?? '';
      if (!texts.has(text)) kept.appendChild(document.createElement('i')).title = text;
      texts.add(text);
      if (!kept.isConnected) document.head.appendChild(kept);
    }
  }).observe(document, { subtree: true, childList: true, characterData: true });
  addEventListener(
    'pointerdown',
    () => {
      texts.clear();
      kept.replaceChildren();
    },
    { capture: true },
  );
};

/** A phone of 375 × 812 with a local server of its own, for one file of journeys. */
export class Phone {
  address = '';
  page!: Page;
  private server: FastifyInstance | null = null;
  private browser!: Browser;
  private context!: BrowserContext;
  private folder = mkdtempSync(join(tmpdir(), 'domvale-'));

  constructor(private build: Build = 'phone') {}

  async startServer(port = 0): Promise<void> {
    this.server = await createServer({
      dataFolder: this.folder,
      appFolder: join(process.env.DIST ?? join(__dirname, '../dist'), this.build),
      hasTestControls: true,
    });
    // Node dates its answers by the real clock.
    this.server.server.prependListener('request', (_request, reply) =>
      reply.setHeader('Date', new Date().toUTCString()),
    );
    await this.server.listen({ port, host: 'localhost' });
    this.address = `http://localhost:${(this.server.server.address() as AddressInfo).port}`;
  }

  /** From here on the phone finds no server; `resumeServer` brings it back at the same address. */
  async stopServer(): Promise<void> {
    await this.waitForInstallation();
    await this.server?.close();
    this.server = null;
  }

  /** Whoever loses the signal on a site has long had the whole app on his phone. */
  async waitForInstallation(): Promise<void> {
    if (this.build === 'web' || !this.page || this.page.isClosed()) return;
    const isWhole = await this.page.evaluate(async () => {
      const { active } = await navigator.serviceWorker.ready;
      const { port1, port2 } = new MessageChannel();
      active?.postMessage('keepAll', [port2]);
      return new Promise(resolve => {
        port1.addEventListener('message', ({ data }) => resolve(data));
        port1.start();
      });
    });
    if (!isWhole) throw new Error('The app could not be kept on the phone');
  }

  async resumeServer(): Promise<void> {
    if (!this.server) await this.startServer(Number(new URL(this.address).port));
  }

  async start(): Promise<void> {
    await this.startServer();
    this.browser = await chromium.launch({
      executablePath: process.env.CHROMIUM_PATH || '/usr/bin/chromium',
    });
  }

  /** A phone fresh from the shop, and a server with its first data. */
  async renew(records: object = {}): Promise<void> {
    await this.resumeServer();
    await this.control('reset', records);
    if (process.env.PLAIN) await this.control('settings', { isPlain: true });
    await this.context?.close();
    this.context = await this.browser.newContext({
      viewport: { width: 375, height: 812 },
      locale: 'zh-CN',
      timezoneId: 'Asia/Shanghai',
      hasTouch: true,
    });
    await this.context.addInitScript(shiftClock, CLOCK_SHIFT);
    await this.context.addInitScript(tellSignal, NO_SIGNAL);
    await this.context.addInitScript(keepNotices);
    await this.openApp();
  }

  private async openApp(): Promise<void> {
    this.page = await this.context.newPage();
    this.page.setDefaultTimeout(PATIENCE_MS);
    await this.page.goto(this.address);
  }

  private async tellVisibility(state: string): Promise<void> {
    await this.page.evaluate(value => {
      Object.defineProperty(document, 'visibilityState', { value, configurable: true });
      document.dispatchEvent(new Event('visibilitychange'));
    }, state);
  }

  /** Its user goes to another app. */
  async hideApp(): Promise<void> {
    await this.tellVisibility('hidden');
  }

  /** He comes back after so many minutes. */
  async showApp(minutes = 1): Promise<void> {
    await this.page.evaluate(passed => {
      const { now } = Date;
      Date.now = () => now() + passed;
    }, minutes * 60_000);
    await this.tellVisibility('visible');
  }

  /** Until the app has written down what would go with it. */
  async waitForDisk(text: string): Promise<void> {
    const isThere = (words: string) => {
      const document = JSON.parse(localStorage.getItem(`__storageData_${location.origin}`) ?? '{}');
      return JSON.stringify(document.inputLeftOpen ?? '').includes(words);
    };
    await this.page.waitForFunction(isThere, text);
  }

  /** The system takes the app's memory without telling it, and its user opens it again. */
  async killApp(): Promise<void> {
    const { page } = this;
    const hasEnded = page.waitForEvent('crash');
    const session = await this.context.newCDPSession(page);
    session.send('Page.crash').catch(() => undefined);
    await hasEnded;
    await page.close();
    await this.openApp();
  }

  async end(): Promise<void> {
    await this.browser.close();
    await this.stopServer();
    rmSync(this.folder, { recursive: true, force: true });
  }

  async control(name: string, body?: object): Promise<unknown> {
    const response = await fetch(`${this.address}/__test/${name}`, {
      method: body ? 'POST' : 'GET',
      headers: body && { 'Content-Type': 'application/json' },
      body: body && JSON.stringify(body),
    });
    return response.json();
  }

  async log(pathStart = '/', method?: string): Promise<LogEntry[]> {
    const entries = (await this.control('log')) as LogEntry[];
    return entries.filter(entry => entry.path.startsWith(pathStart) && (!method || entry.method === method));
  }

  /** What the server has, for other programs that work with it. */
  withRecords<Result>(work: (records: Records) => Result): Result {
    const records = new Records(this.folder);
    try {
      return work(records);
    } finally {
      records.close();
    }
  }

  /** Waits until the server has answered at least so many requests, or only has them, and tells them. */
  async waitForLog(
    count: number,
    pathStart: string,
    method?: string,
    isAnswered = true,
  ): Promise<LogEntry[]> {
    const end = Date.now() + PATIENCE_MS;
    for (;;) {
      const entries = (await this.log(pathStart, method)).filter(({ status }) => status > 0 || !isAnswered);
      if (entries.length >= count) return entries;
      if (Date.now() > end) throw new Error(`${entries.length} instead of ${count} requests to ${pathStart}`);
      await sleep(50);
    }
  }

  async setOffline(isOffline: boolean): Promise<void> {
    if (isOffline) await this.waitForInstallation();
    if (isOffline) await this.context.addCookies([{ name: NO_SIGNAL, value: '1', url: this.address }]);
    else await this.context.clearCookies({ name: NO_SIGNAL });
    // A page that was loaded without a network is told that it is back only once it was told that it has gone.
    for (const state of isOffline ? [true] : [false, true, false]) await this.context.setOffline(state);
  }

  /** The topmost visible element with this text. */
  text(text: string | RegExp, exact = true) {
    return this.page.getByText(text, { exact }).filter({ visible: true }).last();
  }

  async tap(text: string | RegExp): Promise<void> {
    await this.text(text).click();
  }

  /** The two halves come at their times, however long the machine takes for each. */
  async doubleTap(target: Locator): Promise<void> {
    await target.click({ trial: true });
    const box = await target.boundingBox();
    if (!box) throw new Error('Nothing to tap');
    const place = { x: box.x + box.width / 2, y: box.y + box.height / 2, button: 'left' } as const;
    const session = await this.context.newCDPSession(this.page);
    const start = (performance.timeOrigin + performance.now()) / 1000;
    for (const clickCount of [1, 2])
      for (const type of ['mousePressed', 'mouseReleased'] as const)
        await session.send('Input.dispatchMouseEvent', {
          ...place,
          type,
          clickCount,
          timestamp: start + (clickCount - 1) / 10,
        });
    await session.detach();
  }

  /** From the first spots to the others, one finger each. */
  async drag(from: Spot[], to: Spot[], steps = 4): Promise<void> {
    const session = await this.context.newCDPSession(this.page);
    const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', spots: Spot[] = []) =>
      session.send('Input.dispatchTouchEvent', {
        type,
        touchPoints: spots.map((spot, id) => ({ ...spot, id })),
      });
    const between = (share: number) =>
      from.map(({ x, y }, index) => ({ x: x + (to[index].x - x) * share, y: y + (to[index].y - y) * share }));
    await touch('touchStart', from);
    for (let step = 1; step <= steps; step += 1) await touch('touchMove', between(step / steps));
    await touch('touchEnd');
    await session.detach();
  }

  /** On the screen, or in a notice since the last tap. */
  async see(text: string | RegExp, exact = true): Promise<void> {
    const notice = this.page.locator('head').getByTitle(text, { exact });
    await this.text(text, exact).or(notice).first().waitFor({ state: 'attached' });
  }

  async isGone(text: string | RegExp): Promise<void> {
    await this.text(text).waitFor({ state: 'hidden' });
  }

  /** The topmost visible button of this name. */
  button(name: string | RegExp) {
    return this.page.getByRole('button', { name, exact: true }).filter({ visible: true }).last();
  }

  input(name: string | RegExp) {
    return this.page.getByRole('textbox', { name, exact: true }).filter({ visible: true }).last();
  }

  /** Answers the sheet or question on top. What lies behind takes touches only when it has gone. */
  async answer(text: string | RegExp): Promise<void> {
    const dialog = this.page.getByRole('dialog');
    await dialog.getByText(text, { exact: true }).click();
    await dialog.waitFor({ state: 'detached' });
  }

  /** Opens the row with this title, and takes an entry from its sheet. */
  async choose(title: string, name: string): Promise<void> {
    await this.button(new RegExp(`^${title}`)).click();
    await this.answer(name);
  }

  /** Pictures for people, when SHOTS names a folder. */
  async shoot(name: string): Promise<void> {
    if (!process.env.SHOTS) return;
    const path = join(process.env.SHOTS, `${name}.png`);
    let last = await this.page.screenshot({ path });
    // Sheets slide in and charts grow: the picture is taken when nothing moves, or something turns without an end.
    for (let count = 0; count < 10; count += 1) {
      await sleep(100);
      const next = await this.page.screenshot({ path });
      if (next.equals(last)) return;
      last = next;
    }
  }
}

/** Starts a phone for a file of journeys and renews it before each of them. */
export const openPhone = (build?: Build): Phone => {
  const phone = new Phone(build);
  before(() => phone.start());
  beforeEach(() => phone.renew());
  after(() => phone.end());
  return phone;
};
