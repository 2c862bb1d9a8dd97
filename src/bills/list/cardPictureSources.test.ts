/*
 * Checks against a test server that a picture still gets its address while two earlier lookups
 * hang.
 */
import { freshServer } from '../../../server/testServer';
import { cardPictureSources } from './cardPictureSources';

const server = freshServer('supervisor');

it('pictures whose addresses get no answer keep no other one waiting', async () => {
  const path = '/tolvex/attachment/attachment/url';
  const address = 'https://example.com/3.jpg';
  // The first two requests hang for ten minutes. Lookups alternate between two lines, so the third
  // queues behind the first.
  await server.control('faults', [
    { path, delayMs: 600_000, times: 2 },
    { path, status: 200, body: { data: address } },
  ]);
  let isWanted = true;
  const [first, second, third] = ['1', '2', '3'].map(objectId => {
    const lookUp = cardPictureSources([{ objectId }]).at(-1);
    return typeof lookUp === 'function' ? lookUp(() => isWanted) : null;
  });
  expect(await third).toBe(address);
  // Keeps the hanging lookups from starting another attempt.
  isWanted = false;
  await server.control('faults', []);
  await Promise.all([first, second]);
});
