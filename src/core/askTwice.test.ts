/*
 * Checks that askTwice repeats a request after a server error but not after a refusal, by counting
 * requests in the server's log.
 */
import { freshServer } from '../../server/testServer';
import { askTwice } from './askTwice';
import { requestJSON } from './http';

const server = freshServer('supervisor');
const PATH = '/pmbasic/projects/1001/buildings';

it.each([
  ['an error of the server', 500, 2],
  ['a gateway without a server', 502, 2],
  ['a missing right', 403, 1],
])('after %s (%i) asks %i times', async (_, status, times) => {
  // The fault strikes once, so a second request gets the real list; after 403 the answer stays
  // null.
  await server.control('faults', { path: PATH, status, times: 1 });
  const answer = await askTwice(() => requestJSON(PATH)).catch(() => null);
  expect(answer?.data?.length > 0).toBe(times > 1);
  const log: { path: string }[] = await server.control('log');
  expect(log.filter(({ path }) => path === PATH)).toHaveLength(times);
});
