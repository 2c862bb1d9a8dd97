import { isOwnAddress } from '../manner';
import { routes } from '../routes';
import type { Router } from '../routing';
import { sharedServer } from '../testServer';
import { contract } from '.';
import { mapOf, NOTHING, NUMBER, OPEN, page, record } from './shapes';

const server = sharedServer();

const listCalls = (): string[] => {
  const calls: string[] = [];
  const add = (method: string) => (path: string) => void calls.push(`${method} ${path}`);
  const names = ['get', 'post', 'put', 'patch', 'delete'];
  const router = {
    ...Object.fromEntries(names.map(name => [name, add(name.toUpperCase())])),
    add: (method: string, path: string) => add(method)(path),
  };
  for (const addRoutes of routes) addRoutes(router as unknown as Router);
  return calls.filter(call => !isOwnAddress(call.split(' ')[1]));
};

it('says of every call what it promises', () => {
  expect(listCalls().filter(call => !contract[call])).toEqual([]);
  expect(Object.keys(contract).filter(call => !listCalls().includes(call))).toEqual([]);
});

const BILL = record('id title note files', { creator: record('id name'), count: NUMBER });

it.each([
  [
    'a record',
    BILL,
    { title: 'a', id: 1, own: 2, creator: { id: 7, name: 'b', login: 'c' } },
    '{"creator":{"name":"b","id":"7"},"title":"a","id":"1"}',
  ],
  [
    'what says nothing',
    BILL,
    { id: 1, note: null, files: [], title: '' },
    '{"files":null,"title":"","id":"1"}',
  ],
  ['a list', BILL, [{ id: 1, own: 2 }], '[{"id":"1"}]'],
  [
    'a page',
    page(BILL),
    { content: [{ id: 1, own: 2 }], last: true, own: 1 },
    '{"content":[{"id":"1"}],"last":true}',
  ],
  ['a map', mapOf(record('id')), { a: { id: 1, own: 2 } }, '{"a":{"id":"1"}}'],
  ['a number', record('', { id: NUMBER }), { id: 1 }, '{"id":1}'],
  [
    'what is left open',
    OPEN,
    { a: [{ userIds: [1], b: null }], id: 2 },
    '{"id":"2","a":[{"userIds":["1"]}]}',
  ],
  ['nothing', NOTHING, { id: 1 }, undefined],
])('says only what it promises of %s', (_, shape, answer, said) => {
  expect(JSON.stringify(shape(answer))).toBe(said);
});

const ask = async (path: string, init?: RequestInit) => {
  const response = await fetch(server.address + path, init);
  return [response.status, response.headers.get('content-type'), await response.text()];
};

it('refuses in plain words, and an expired sign-in with a page', async () => {
  await server.control('settings', { isPlain: true });
  const headers = { Authorization: `Bearer ${await server.signIn('supervisor')}`, 'X-PERIX-TENANT': '9001' };
  expect(await ask('/quality/1001/qualityPractices/99999', { method: 'DELETE', headers })).toEqual([
    400,
    'text/plain; charset=utf-8',
    '非法请求',
  ]);
  expect(await ask('/account/info')).toEqual([401, 'text/html', '<h1>Unauthorized</h1>']);
});
