import { freshServer } from './testServer';

const server = freshServer();

const PATH = '/pmbasic/partners';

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

it.each([
  ['lost', { drop: true, afterStore: true }, 'lost'],
  ['replaced by a failure', { status: 502, afterStore: true }, [502, undefined]],
  ['cut before the work was done', { drop: true }, 'lost'],
  ['refused', { status: 500 }, [500, undefined]],
  ['made up', { body: {} }, [200, undefined]],
  ['received', { path: '/elsewhere' }, [200, 9001]],
])('makes one record when the first answer was %s', async (_name, fault, first) => {
  await server.control('faults', { path: PATH, method: 'POST', times: 1, ...fault });
  expect(await create('a')).toEqual(first);
  expect(await create('a')).toEqual([200, 9001]);
  expect(await create('b')).toEqual([200, 9002]);
});

it('lets a second request wait for the first', async () => {
  await server.control('faults', { path: PATH, method: 'POST', times: 1, delayMs: 100 });
  expect(await Promise.all([create('a'), create('a')])).toEqual([
    [200, 9001],
    [200, 9001],
  ]);
});
