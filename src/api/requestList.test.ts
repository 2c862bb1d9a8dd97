/*
 * Runs the list helpers against a test server: null answers have to arrive as empty lists, and
 * `readWhole` has to fill a long first page from several short ones.
 */
import { freshServer } from '../../server/testServer';
import * as basics from './projectBasics';
import { qualityCalls } from './quality';
import { readWhole } from './requestList';

const server = freshServer();

/**
 * Six pages of 20, so page 5 is exactly the last one.
 */
const COUNT = 120;
const partners = Array.from({ length: COUNT }, (_, index) => ({ name: `单位${index}`, code: `${index}` }));
const bills = Array.from({ length: COUNT }, (_, index) => ({ updateTime: index + 1 }));

// The reset comes first, so each test starts from the same rows whatever the one before did.
beforeEach(async () => {
  await server.control('reset', { partners, bills, buildings: [], segments: [] });
  await server.enter('owner');
  await server.control('settings', { isPlain: true });
});

it('takes null for a list without an entry', async () => {
  const lists = await Promise.all([basics.getPmbasicBuildings(1001), basics.getMaximumSegments(1001)]);
  expect(lists.map(({ data }) => data)).toEqual([[], []]);
  const search = await basics.getProjectsAvailable(0, 16, '没有的项目');
  expect(search.data.content).toEqual([]);
});

// The set of ids shows that no row is read twice. 80 of 120 rows leave more to come, so `last` is
// false; asking for 200 yields all 120 and true.
it('reads on where a server puts fewer rows on a page than were asked for', async () => {
  expect((await basics.getPartners()).data.content).toHaveLength(COUNT);
  const read = async (page: number, size: number) => {
    const load = (from: number, rows: number) => qualityCalls.getAll(1001, from, rows);
    const { content, last } = (await readWhole(load, page, size)).data;
    return [content.length, new Set(content.map(({ id }) => id)).size, last];
  };
  expect(await read(0, 20)).toEqual([20, 20, false]);
  expect(await read(0, 80)).toEqual([80, 80, false]);
  expect(await read(5, 20)).toEqual([20, 20, true]);
  expect(await read(0, 200)).toEqual([COUNT, COUNT, true]);
});
