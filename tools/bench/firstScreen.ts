import type { Browser, Page } from 'playwright-core';
import { SCREEN, withBrowser } from './browser';
import { printRatio } from './compare';

const ROUNDS = 9;

/** Runs in the page: notes when the frame with the first text has been painted. */
const watchForText = () =>
  new MutationObserver((_changes, observer) => {
    // Until the app comes, the page itself says that it is loading.
    if (!document.querySelector('#root:not(:has(#start))')?.textContent.trim()) return;
    observer.disconnect();
    requestAnimationFrame(() => setTimeout(() => Object.assign(window, { firstText: performance.now() })));
  }).observe(document, { childList: true, subtree: true });

/** Runs in the page: the app keeps its files on the device, which is over long before a later start. */
const finishInstallation = async () => {
  if (await navigator.serviceWorker.getRegistration()) await navigator.serviceWorker.ready;
};

const open = async (page: Page, address: string): Promise<number> => {
  await page.goto(address);
  const time = await page.waitForFunction(() => (window as { firstText?: number }).firstText);
  return (await time.jsonValue()) as number;
};

/** The first visit, and a later one that finds the files on the device. */
const visit = async (browser: Browser, address: string): Promise<[number, number]> => {
  const context = await browser.newContext({ viewport: SCREEN });
  await context.addInitScript(watchForText);
  const page = await context.newPage();
  const first = await open(page, address);
  await page.waitForLoadState('networkidle');
  await page.evaluate(finishInstallation);
  const later = await open(page, address);
  await context.close();
  return [first, later];
};

withBrowser(process.argv.slice(2), async (browser, addresses) => {
  const visits: [number, number][][] = addresses.map(() => []);
  for (let round = 0; round < ROUNDS; round += 1) {
    for (const [index, address] of addresses.entries()) visits[index].push(await visit(browser, address));
  }
  for (const [index, name] of ['First screen', 'First screen of a later start'].entries()) {
    const [ours, bare] = visits.map(times => times.map(time => time[index]));
    printRatio(`${name}, against a one-line app`, ours, bare);
  }
});
