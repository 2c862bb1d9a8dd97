/*
 * Times scrolling to the end of a list of 5,000 rows in the app's sample page, once with the app's
 * list and once with a plain one. Before each run openList loads the app afresh and opens the
 * sample, so that scrolling starts at the top.
 */
import { SCREEN, withBrowser } from './browser';
import { compare } from './compare';

const ROWS = 5000;
const ROUNDS = 1;

/** Runs in the page: goes down by steps of two screens, a frame each, until the last row is there. */
const scrollTo = async (lastRow: string) => {
  // The last box that scrolls and fills more than half the height, which passes over small
  // scrolling parts and pages further down.
  const list = [...document.querySelectorAll('div')].findLast(
    box => box.clientHeight > innerHeight / 2 && getComputedStyle(box).overflowY === 'auto',
  );
  if (!list) throw new Error('No list to scroll');
  for (;;) {
    const before = list.scrollTop;
    list.scrollBy(0, 1600);
    await new Promise(done => requestAnimationFrame(done));
    // Neither sign is enough alone: a list also stands still while further rows are being made.
    if (list.scrollTop === before && list.textContent.includes(lastRow)) return;
  }
};

withBrowser(process.argv.slice(2), async (browser, [address]) => {
  const page = await browser.newPage({ viewport: SCREEN });

  const openList = async (isPlain: boolean) => {
    await page.goto(address);
    await page.getByText('组件', { exact: true }).first().waitFor();
    await page.evaluate(
      params => {
        const { storage } = globalThis as unknown as {
          storage: { pushNext(navigation: null, route: string, params: object): void };
        };
        storage.pushNext(null, 'ListSample', params);
      },
      { isPlain, pageSize: ROWS },
    );
    await page.getByText('第 1 条', { exact: true }).waitFor();
  };
  const scroll = () => page.evaluate(scrollTo, `第 ${ROWS} 条`);

  await compare(`Scrolling through ${ROWS} rows, against a plain list`, ROUNDS, scroll, scroll, [
    () => openList(false),
    () => openList(true),
  ]);
});
