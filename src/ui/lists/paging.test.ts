/*
 * Drives `Paging` without a screen and checks which pages it asks for and which rows remain. In
 * the table of cases the test decides when each request is answered, so answers can come late, in
 * the wrong order or as errors. The tests after it use servers that answer at once, for repeated
 * pages, reloading several pages in one and rows without a key. `groupRows` is checked by itself.
 */
import { groupRows, type PageContent, Paging } from './paging';

type Answer = PageContent<string> | undefined | Error;

/** A server whose answers a test gives when it likes; requests are told by their number and page. */
const openList = () => {
  // The page of each request in the order of asking; its place here is the number that `answer`
  // takes.
  const asked: number[] = [];
  const answers: ((answer: Answer) => void)[] = [];
  const list = new Paging<string>({
    keyOf: row => row,
    fetchData: page =>
      new Promise((resolve, reject) => {
        asked.push(page);
        // An error rejects the request; all else, also undefined, is an answer.
        answers.push(answer => (answer instanceof Error ? reject(answer) : resolve(answer)));
      }),
  });
  const answer = async (request: number, content: Answer) => {
    answers[request](content);
    // A timer runs after the waiting promise callbacks, so the list has dealt with the answer
    // before the next step.
    await new Promise(done => setTimeout(done, 0));
  };
  return { list, asked, answer };
};

type List = ReturnType<typeof openList>;
/**
 * `page('ab')` holds the rows "a" and "b" and says that more follow.
 */
const page = (text: string, last = false): PageContent<string> => ({ content: [...text], last });

// Each case has its name, its steps, the rows left at the end as one text and the pages asked for.
it.each<[string, (list: List) => Promise<unknown>, string, number[]]>([
  [
    'a next page follows the first',
    async ({ list, answer }) => {
      list.start();
      await answer(0, page('ab'));
      list.loadNext();
      await answer(1, page('cd', true));
      // The last page is there, so this call sends no third request.
      list.loadNext();
    },
    'abcd',
    [0, 1],
  ],
  [
    'two calls ask once',
    async ({ list, answer }) => {
      list.start();
      // Ignored, as the first page is still on its way.
      list.loadNext();
      await answer(0, page('ab'));
      list.loadNext();
      list.loadNext();
      await answer(1, page('c', true));
    },
    'abc',
    [0, 1],
  ],
  [
    'the late answer of another filter is dropped',
    async ({ list, answer }) => {
      list.start();
      list.start();
      // The second request is answered first; the older answer then comes too late and must not
      // replace "xy".
      await answer(1, page('xy', true));
      await answer(0, page('ab'));
    },
    'xy',
    [0, 0],
  ],
  [
    'a late next page does not join the refreshed list',
    async ({ list, answer }) => {
      list.start();
      await answer(0, page('ab'));
      list.loadNext();
      list.refresh();
      // The refresh was asked for after this page, so "cd" belongs to a list that is given up.
      await answer(1, page('cd'));
      await answer(2, page('za'));
    },
    'za',
    [0, 1, 0],
  ],
  [
    'a failed page is asked for again on retry only, and the rows stay',
    async ({ list, answer }) => {
      list.start();
      await answer(0, page('ab'));
      list.loadNext();
      await answer(1, new Error('数据获取失败'));
      // Sends nothing after the failure. The second 1 among the pages comes from `retry`.
      list.loadNext();
      list.retry();
      await answer(2, page('c', true));
    },
    'abc',
    [0, 1, 1],
  ],
  [
    'a record that moved to the next page is listed once',
    async ({ list, answer }) => {
      list.start();
      await answer(0, page('ab'));
      list.loadNext();
      // "b" comes again under the same key and is left out, while "c" is added.
      await answer(1, page('bc', true));
    },
    'abc',
    [0, 1],
  ],
  [
    'a page without new rows leads to the next',
    async ({ list, answer }) => {
      list.start();
      // Empty but not the last: the list asks for page 1 by itself, without `loadNext`.
      await answer(0, page(''));
      await answer(1, page('a'));
    },
    'a',
    [0, 1],
  ],
  [
    'without "last" an empty page ends the list',
    async ({ list, answer }) => {
      list.start();
      // One row without `last` does not end the list; only the empty page after it does.
      await answer(0, { content: ['a'] });
      list.loadNext();
      await answer(1, { content: [] });
      list.loadNext();
    },
    'a',
    [0, 1],
  ],
  [
    'an answer of nothing leaves the list as it is',
    async ({ list, answer }) => {
      list.start();
      await answer(0, page('ab'));
      list.refresh();
      // The rows stay, and the loading is over all the same.
      await answer(1, undefined);
    },
    'ab',
    [0, 0],
  ],
  [
    'a closed list takes no answer',
    async ({ list, answer }) => {
      list.start();
      list.stop();
      await answer(0, page('ab'));
    },
    '',
    [0],
  ],
])('%s', async (_, use, rows, asked) => {
  const opened = openList();
  await use(opened);
  expect(opened.list.state.rows.join('')).toBe(rows);
  expect(opened.asked).toEqual(asked);
  // Holds for each case: whether an answer was used, dropped or failed, no loading may be left
  // hanging.
  expect(opened.list.state.loading).toBeNull();
});

it('does not ask for ever when a server repeats its page', async () => {
  let requests = 0;
  const list = new Paging<string>({
    keyOf: row => row,
    fetchData: async () => {
      requests += 1;
      return page('ab');
    },
  });
  await list.start();
  await list.loadNext();
  // Pages without new rows are followed by further requests, so there must be a limit; its exact
  // number is left open.
  expect(requests).toBeLessThan(10);
  expect(list.state).toMatchObject({ rows: ['a', 'b'], loading: null });
});

it('keeps its length when it is loaded anew, and begins with the rows that are known', async () => {
  const asked: [number, number][] = [];
  const options = {
    maxPages: 2,
    keyOf: (row: string) => row,
    fetchData: async (page: number, pages: number) => {
      asked.push([page, pages]);
      // Two rows make a page: page 0 with two pages in one gives "abcd".
      return { content: [...'abcdefgh'].slice(page * 2, (page + pages) * 2), last: false };
    },
  };
  const list = new Paging<string>(options, ['x']);
  const loading = list.refresh();
  // The known row shows while the request is under way and is gone with its answer.
  expect(list.state.rows).toEqual(['x']);
  await loading;
  await list.loadNext();
  await list.refresh();
  expect(list.state.rows.join('')).toBe('abcd');
  // Now three pages are there, but `maxPages` is 2: the refresh asks for `[0, 2]`, and the list
  // shrinks from "abcdef" to "abcd".
  await list.loadNext();
  await list.refresh();
  expect(list.state.rows.join('')).toBe('abcd');
  expect(asked).toEqual([
    [0, 1],
    [1, 1],
    [0, 2],
    [2, 1],
    [0, 2],
  ]);
});

it('puts rows of one day under one header, also over pages', () => {
  // "a3" joins the first header although "b1" lies between, and the headers keep the order in
  // which they first appear.
  expect(groupRows(['a1', 'a2', 'b1', 'a3'], row => row[0])).toEqual([
    { key: 'a', data: ['a1', 'a2', 'a3'] },
    { key: 'b', data: ['b1'] },
  ]);
});

// Without keys equal rows cannot be told apart, so all three "a" stay. With `last` missing,
// `totalPages` tells that page 1 is the end.
it.each([undefined, null])('lists all rows that have no key (%s), up to the last page', async nothing => {
  const pages = ['aa', 'ab'];
  const list = new Paging<string>({
    keyOf: () => nothing as undefined,
    fetchData: async page => ({
      content: [...pages[page]],
      last: nothing as undefined,
      totalPages: pages.length,
    }),
  });
  await list.start();
  await list.loadNext();
  expect([list.state.rows.join(''), list.state.hasMore]).toEqual(['aaab', false]);
});
