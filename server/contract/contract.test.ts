/*
 * Holds the contract against the routes, the shapes and a running server. The first test compares
 * the two lists of calls, the second feeds shapes with small answers and compares the resulting
 * text, and the last two send real requests to see status, headers and body as an app would. They
 * use plain fetch, because what matters is what goes over the line.
 */
import { isOwnAddress } from '../manner';
import { routes } from '../routes';
import type { Router } from '../routing';
import { sharedServer } from '../testServer';
import { contract } from '.';
import { mapOf, NOTHING, NUMBER, OPEN, page, record } from './shapes';

const server = sharedServer();

/**
 * Collects the calls without starting anything: the route functions get a router that merely
 * writes down method and path, so no handler runs.
 */
const listCalls = (): string[] => {
  const calls: string[] = [];
  // Takes the method first, so that one function can make get, post and the rest. Handlers passed
  // after the path are ignored.
  const add = (method: string) => (path: string) => void calls.push(`${method} ${path}`);
  const names = ['get', 'post', 'put', 'patch', 'delete'];
  const router = {
    ...Object.fromEntries(names.map(name => [name, add(name.toUpperCase())])),
    // For routes that give the method as an argument.
    add: (method: string, path: string) => add(method)(path),
  };
  for (const addRoutes of routes) addRoutes(router as unknown as Router);
  // The server's own addresses are no part of the contract, and would otherwise be reported as
  // calls without a promise.
  return calls.filter(call => !isOwnAddress(call.split(' ')[1]));
};

it('says of every call what it promises', () => {
  // Comparing with an empty list, and not a count, makes a failure name the calls. The next line
  // asks the reverse: promises without a route.
  expect(listCalls().filter(call => !contract[call])).toEqual([]);
  expect(Object.keys(contract).filter(call => !listCalls().includes(call))).toEqual([]);
});

const BILL = record('id title files', { creator: record('id name') });
const OWN = record('id');
/** Ten in the morning in China, and the midnight before. */
const TIME = Date.UTC(2024, 2, 5, 2);
/**
 * Months count from 0, so this is 4 March, 16:00 UTC, which is 00:00 on 5 March at UTC+8.
 */
const DAY = Date.UTC(2024, 2, 4, 16);

// The expected answers are texts, so the order of fields counts too: they come out in reverse of
// how they are named. The rows also show that ids become text unless NUMBER is asked for, that
// empty lists, empty texts and missing fields become null while a count of 0 stays, and that
// approachDate is cut to its day but handleDate keeps its time.
it.each([
  [
    'a record',
    BILL,
    { title: 'a', id: 1, own: 2, files: [{ id: 3 }], creator: { id: 7, name: 'b', login: 'c' } },
    '{"creator":{"name":"b","id":"7"},"files":[{"id":"3"}],"title":"a","id":"1"}',
  ],
  [
    'what says nothing',
    BILL,
    { id: 1, files: [], title: '' },
    '{"creator":null,"files":null,"title":null,"id":"1"}',
  ],
  [
    'days and names',
    record('handleDate approachDate inspectionCompanyName procedureName'),
    { handleDate: TIME, approachDate: TIME, inspectionCompanyName: '甲', procedureName: '工序10 基层处理' },
    `{"procedureName":"基层处理","inspectionCompanyName":"甲有限公司","approachDate":${DAY},"handleDate":${TIME}}`,
  ],
  ['a list', OWN, [{ id: 1, own: 2 }], '[{"id":"1"}]'],
  [
    'a page',
    page(OWN),
    { content: [], last: true, first: true, totalElements: 0, own: 1 },
    '{"content":null,"numberOfElements":null,"size":null,"first":true,"last":true,"totalPages":null,"totalElements":0}',
  ],
  ['a map', mapOf(OWN), { a: { id: 1, own: 2 } }, '{"a":{"id":"1"}}'],
  ['a number', record('', { id: NUMBER }), { id: 1 }, '{"id":1}'],
  [
    'what is left open',
    OPEN,
    { a: [{ userIds: [1], b: null }], id: 2 },
    '{"id":"2","a":[{"b":null,"userIds":["1"]}]}',
  ],
  ['nothing', NOTHING, { id: 1 }, undefined],
])('says only what it promises of %s', (_, shape, answer, said) => {
  // For NOTHING, stringify returns undefined itself and no text, hence the last row.
  expect(JSON.stringify(shape(answer))).toBe(said);
});

/**
 * Reads the body as text, since neither of the refusals below is JSON.
 */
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
  // Sent without any headers, so it counts as not signed in.
  expect(await ask('/account/info')).toEqual([401, 'text/html', '<h1>Unauthorized</h1>']);
});

it('has habits of its own: short pages, drawings elsewhere, and a clock ahead of its records', async () => {
  const headers = { Authorization: `Bearer ${await server.signIn('supervisor')}`, 'X-PERIX-TENANT': '9001' };
  const get = async (path: string) => {
    const response = await fetch(server.address + path, { headers });
    return { status: response.status, date: response.headers.get('date'), body: await response.json() };
  };
  const { body: config, date } = await get('/basis/sysconfig/configs/any');
  // The server's clock, read from the Date header, must run more than five seconds ahead of the
  // test's.
  expect(Date.parse(date ?? '') - Date.now()).toBeGreaterThan(5000);
  const { drawingBaseUrl } = config.data;
  // Follows the address that the config gives, as an app has to; the fixed one below finds
  // nothing.
  expect((await get(`${drawingBaseUrl}/1001/docs/versions`)).body).toContainEqual(
    expect.objectContaining({ released: true }),
  );
  expect((await get('/drawing/1001/docs/versions')).status).toBe(404);
  const { body: bills } = await get('/quality/1001/qualityInventory/all?page=0&size=500');
  // 500 were asked for, but a page is held to 50.
  expect(bills.size).toBe(50);
});
