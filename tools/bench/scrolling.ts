import { SCREEN, withBrowser } from './browser';
import { compare } from './compare';

const ROWS = 5000;
const ROUNDS = 3;

/** Runs in the page: goes down by steps of two screens, a frame each, until the list ends. */
const scrollThrough = async () => {
  const list = [...document.querySelectorAll('div')].findLast(
    ({ clientHeight, scrollHeight }) => clientHeight > 0 && scrollHeight > 10 * clientHeight,
  );
  if (!list) throw new Error('No list to scroll');
  for (let stops = 0; stops < 5; ) {
    const before = list.scrollTop;
    list.scrollBy(0, 1600);
    await new Promise(done => requestAnimationFrame(done));
    stops = list.scrollTop === before ? stops + 1 : 0;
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
  const scroll = async () => {
    await page.evaluate(scrollThrough);
    await page.getByText(`第 ${ROWS} 条`, { exact: true }).waitFor();
  };

  await compare(`Scrolling through ${ROWS} rows, against a plain list`, ROUNDS, scroll, scroll, [
    () => openList(false),
    () => openList(true),
  ]);
});
