/*
 * Checks that a request repeated with the same `X-Repeat-Key` makes one record and gets the same
 * id, whatever became of the first answer. Faults and settings go in through `server.control`, and
 * the ids show how many records were made: each test counts on the first being 9001.
 */
import { connect } from 'node:net';
import { freshServer } from './testServer';

const server = freshServer();

const PATH = '/pmbasic/partners';

/**
 * Gives status and id, or 'lost' when no readable answer came. The code is both the key and the
 * content, so the same code means a true repeat.
 */
const create = async (code: string) =>
  fetch(server.address + PATH, {
    method: 'POST',
    headers: {
      'Content-Type': 'application/json',
      Authorization: `Bearer ${await server.signIn('owner')}`,
      'X-PERIX-TENANT': '9001',
      'X-Repeat-Key': code,
    },
    body: JSON.stringify({ code, name: code }),
  })
    .then(async response => [response.status, (await response.json()).id])
    .catch(() => 'lost');

// Each row has a fault and what the first request then sees. The last one overrides the path, so
// its fault doesn't touch this request.
it.each([
  ['lost', { drop: true, afterStore: true }, 'lost'],
  ['replaced by a failure', { status: 502, afterStore: true }, [502, undefined]],
  ['cut before the work was done', { drop: true }, 'lost'],
  ['refused', { status: 500 }, [500, undefined]],
  ['made up', { body: {} }, [200, undefined]],
  ['received', { path: '/elsewhere' }, [200, 9001]],
])('makes one record when the first answer was %s', async (_name, fault, first) => {
  // Once only: the repeat must get through.
  await server.control('faults', { path: PATH, method: 'POST', times: 1, ...fault });
  expect(await create('a')).toEqual(first);
  expect(await create('a')).toEqual([200, 9001]);
  // A second record for 'a' would have taken 9002.
  expect(await create('b')).toEqual([200, 9002]);
});

it('lets a second request wait for the first', async () => {
  // The delay keeps the first request open while the second arrives.
  await server.control('faults', { path: PATH, method: 'POST', times: 1, delayMs: 100 });
  expect(await Promise.all([create('a'), create('a')])).toEqual([
    [200, 9001],
    [200, 9001],
  ]);
});

it('makes a record for each request when it does not know the key', async () => {
  await server.control('settings', { ignoresRepeatKeys: true });
  expect([await create('a'), await create('a')]).toEqual([
    [200, 9001],
    [200, 9002],
  ]);
  // After the reset keys count again, and ids begin anew at 9001.
  await server.control('reset', {});
  expect([await create('a'), await create('a')]).toEqual([
    [200, 9001],
    [200, 9001],
  ]);
});

it('makes one record of requests that come in one packet', async () => {
  const token = await server.signIn('owner');
  const { hostname, port } = new URL(server.address);
  const body = JSON.stringify({ code: 'a', name: 'a' });
  const request = [
    `POST ${PATH} HTTP/1.1`,
    'Host: x',
    'Content-Type: application/json',
    `Content-Length: ${body.length}`,
    `Authorization: Bearer ${token}`,
    'X-PERIX-TENANT: 9001',
    'X-Repeat-Key: a',
    '',
    body,
  ].join('\r\n');
  const phone = connect(Number(port), hostname);
  // The body ends without a line break, so `Content-Length` alone tells where the next request
  // begins.
  phone.write(request.repeat(3));
  let answers = '';
  await new Promise<void>(done =>
    phone.on('data', data => {
      // Answers may come split or joined, so they are gathered before counting.
      answers += data;
      if ((answers.match(/HTTP\/1.1 200/g) ?? []).length === 3) done();
    }),
  );
  phone.destroy();
  expect(await create('b')).toEqual([200, 9002]);
});
