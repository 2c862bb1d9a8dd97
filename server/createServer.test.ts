/*
 * Checks the server from outside over HTTP, and some of its parts by direct calls on temporary
 * data folders. The HTTP tests share the one `server`: `send` and `upload` give back the bare
 * response or status, while `server.ask` gives the answer's content, with the status under
 * `refused` when a call is turned down. The later tests build a data folder by hand, spoil or age
 * its records, run the renewal and read the records again. Where codes or removals matter, the
 * order inside a test counts: codes are fetched first, and only then the clock or the membership
 * changes.
 */
import { mkdirSync, mkdtempSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { strToU8, zipSync } from 'fflate';
import { findAttachment, renameNumbered } from './attachments';
import type { Membership } from './auth';
import { renewWork } from './createPerson';
import { createServer } from './createServer';
import { requireReader } from './documents/readContent';
import { Records } from './records';
import type { Call } from './routing';
import { seed } from './seed';
import { freshServer } from './testServer';

const server = freshServer();
const DAY_MS = 24 * 60 * 60 * 1000;

/**
 * Signs the user in anew for each call. Without a user neither the token nor the tenant header is
 * sent, which is how the table below plays a stranger. To give a type without a user, pass
 * `undefined` in the user's place.
 */
const send = async (
  method: string,
  path: string,
  body?: string,
  user?: string,
  type = 'application/json',
) => {
  const token = user && (await server.signIn(user));
  return fetch(server.address + path, {
    method,
    headers: {
      'Content-Type': type,
      ...(token && { Authorization: `Bearer ${token}`, 'X-PERIX-TENANT': '9001' }),
    },
    body,
  });
};

const FLOORS = '/pmbasic/projects/1001/buildings/5/floors/batchSave';
const PHOTO = '/tolvex/attachment/attachment/url';
const SEARCH = '/halcyra-statistics/statistics/building/multiconditions/query/buildings';
const TEMPERATURES = '/health/1001/antiepidemic/body/temperature';
const BILL = '/quality/1001/qualityInspection';
const FILE_CODE = '/doc/1001/docs/versions/3001/files/upload/operateCode';
const FILE = 'multipart/form-data; boundary=x';

// Each row holds a name, the expected status and then the arguments of `send` in order. Sizes are
// chosen around the default limit of 64 KiB, 65,536 bytes: 100,000 letters exceed it, while the
// 50,000 letters, or the 5000 nested lists with their 10,006 characters, stay below it and must be
// refused for their content. The same 100,000 letters get 401 at `/account/feedbacks`, so there
// the missing login decides and not the size.
it.each<[name: string, status: number, ...request: Parameters<typeof send>]>([
  ['a large body of a stranger', 413, 'POST', '/account/token', `"${'x'.repeat(100_000)}"`],
  ['a large file of a stranger', 413, 'POST', '/account/token', 'x'.repeat(100_000), undefined, FILE],
  ['a large body for no address', 413, 'POST', '/nowhere', `"${'x'.repeat(100_000)}"`],
  ['a body without a login', 401, 'POST', '/account/feedbacks', `"${'x'.repeat(100_000)}"`],
  ['a body that is too large', 413, 'POST', '/account/feedbacks', `"${'x'.repeat(1_100_000)}"`, 'owner'],
  ['a body of countless values', 413, 'POST', BILL, `{"x":[${'{},'.repeat(30_000)}0]}`, 'owner'],
  ['a text that no list can show', 413, 'POST', BILL, `{"description":"${'x'.repeat(50_000)}"}`, 'owner'],
  ['a body of endless depth', 413, 'POST', BILL, `{"x":${'['.repeat(5000)}${']'.repeat(5000)}}`, 'owner'],
  ['a file in place of a record', 400, 'POST', BILL, 'x', 'owner', 'application/octet-stream'],
  ['a record in place of a file', 415, 'POST', '/trell/v1/insecure/objects?operationCode=x', '{}'],
  [
    'an upload with a wrong code',
    403,
    'POST',
    '/trell/v1/insecure/objects?operationCode=x',
    'x',
    undefined,
    FILE,
  ],
  [
    'a document with a wrong code',
    403,
    'POST',
    '/strova/v4/insecure/operationCode/files?operationCode=x',
    'x',
    undefined,
    FILE,
  ],
  ['a file with a long name, without its signature', 403, 'GET', `/storage/x/${'a'.repeat(255)}`],
  ['a file that is too large, before it is sent', 413, 'POST', FILE_CODE, '{"size":1e9}', 'owner'],
  ['a broken path', 404, 'GET', '/assets/%25'],
  ['a path that no file can have', 404, 'GET', '/pages/bimlib/index.html/%00'],
  ['a list with nothing in it', 400, 'POST', FLOORS, '[null]', 'owner'],
  ['a number in place of a record', 400, 'PUT', '/pmbasic/projects/1001', '5', 'owner'],
  ['a text in place of a list', 400, 'POST', SEARCH, '{"buildingIds":"5"}', 'owner'],
  [
    'a record in place of a name',
    400,
    'POST',
    '/quality/1001/facilityAcceptance',
    '{"facilityName":{}}',
    'owner',
  ],
  ['a record in place of a temperature', 400, 'POST', TEMPERATURES, '{"temperature":{}}', 'owner'],
  ['a sign-in that names nobody', 401, 'POST', '/account/token', '{"password":"abc123"}'],
  ['a photo asked for by a number', 404, 'GET', `${PHOTO}?objectId=o9001`, undefined, 'owner'],
])('refuses %s', async (_name, status, ...request) => {
  // Only the status is compared, so the wording of a refusal can change without touching the
  // table.
  expect((await send(...request)).status).toBe(status);
});

// Two people who both lack a phone number must not count as duplicates of each other, and an empty
// user name must not match what they lack.
it('takes several people without a phone number, none of whom is signed in by nothing', async () => {
  const add = (loginName: string) =>
    server.ask('owner', 'POST', '/pmbasic/projects/1001/coperationCorps/1/coperationRoles', {
      loginName,
      name: loginName,
    });
  expect([(await add('a')).refused, (await add('b')).refused]).toEqual([undefined, undefined]);
  // `JSON.stringify` drops an undefined field, so the second round sends a body without any
  // `username`, while the first sends an empty one.
  for (const username of ['', undefined])
    expect(
      (await send('POST', '/account/token', JSON.stringify({ username, password: 'abc123' }))).status,
    ).toBe(401);
});

it('finds materials beside one whose name is a number', async () => {
  // The search has to compare its keyword, a text from the address, with a number and a null. Code
  // that calls text methods on the names directly would throw here instead of finding the one
  // record.
  const record = { facilityName: 42, elementName: null };
  expect(
    (await server.ask('supervisor', 'POST', '/quality/1001/facilityAcceptance', record)).refused,
  ).toBeUndefined();
  const search = '/quality/1001/facilityAcceptance/fuzzyMatchResults?keywords=42';
  expect((await server.ask('supervisor', 'GET', search)).totalElements).toBe(1);
});

const PHOTO_CODE = '/tolvex/attachment/operationCode';
const PHOTOS = '/trell/v1/insecure/objects';
const DOCUMENTS = '/strova/v4/insecure/operationCode/files';

/**
 * Sends a one-byte file with the code in the address and, unless `headers` adds one, no login. The
 * form field is named differently for photos and for documents. `fetch` sets the content type with
 * its boundary by itself, so `headers` must not bring one along.
 */
const upload = async (path: string, { data: code }: { data: string }, headers: HeadersInit = {}) => {
  const body = new FormData();
  body.append(path === PHOTOS ? 'uploaded_file' : 'filepond', new Blob(['a']), 'a.txt');
  const address = `${server.address}${path}?operationCode=${code}`;
  return (await fetch(address, { method: 'POST', body, headers })).status;
};

// A code is used up by its first upload: the same one gives 200 and then 403. Membership is looked
// at again at the upload, not just when the code is handed out.
it('takes one document for a code, and none from who has left the project', async () => {
  const members = '/pmbasic/projects/1001/coperationCorps/1/coperationRoles';
  const { id } = await server.ask('owner', 'POST', members, { loginName: 'a', name: '甲' });
  const createCode = () => server.ask('a', 'POST', FILE_CODE, { parentId: 4000, fileName: 'a.txt', size: 1 });
  // Both codes have to exist before the person is removed below, or the last refusal would prove
  // nothing about a code that was once valid.
  const [first, second] = [await createCode(), await createCode()];
  expect([await upload(DOCUMENTS, first), await upload(DOCUMENTS, first)]).toEqual([200, 403]);
  await server.ask('owner', 'DELETE', `${members}?coperationRoleIds=${id}`);
  expect(await upload(DOCUMENTS, second)).toBe(403);
});

it('never unfolds the body of an upload, whatever comes with it', async () => {
  const code = await server.ask('owner', 'POST', FILE_CODE, { parentId: 4000, fileName: 'a.txt', size: 1 });
  const headers = { Authorization: `Bearer ${await server.signIn('owner')}`, 'X-Repeat-Key': 'upload' };
  // `JSON.stringify` calls `toJSON` on a Buffer and turns each byte into a number in a list, which
  // is ruinous for large files. The spy notices this even with a file of one byte, and the login
  // and repeat key are sent because they could lead to the body being written out.
  const unfold = jest.spyOn(Buffer.prototype, 'toJSON');
  expect(await upload(DOCUMENTS, code, headers)).toBe(200);
  expect(unfold).not.toHaveBeenCalled();
  unfold.mockRestore();
});

it('keeps folders from being put into each other without an end', async () => {
  const files = '/tolvex/doc/containers/3001/files';
  const ask = (path: string) => server.ask('owner', 'POST', files + path);
  const { fileId: top } = await ask('?fileName=1&parentId=4000');
  // The loop makes 58 more folders below `top`, a chain of 59. The copy puts that chain into 4001,
  // which then has at least 60 levels with itself. `deepest` lies at least 60 levels down,
  // counting 4000, so the move would make 120 or more and passes the 100 that `DocumentTree`
  // allows.
  let [levels, deepest] = [2, top];
  for (; levels < 60; levels += 1) deepest = (await ask(`?fileName=1&parentId=${deepest}`)).fileId;
  expect(await ask(`/copy?fileId=${top}&targetParentId=4001`)).toBeNull();
  expect(await ask(`/move?fileId=4001&targetParentId=${deepest}`)).toMatchObject({ refused: 400 });
});

// The codes are fetched by the real clock, and only then is `Date.now` replaced, so their age is
// known when time jumps.
it('ends what stands in an address after an hour, and a sign-in after a month without use', async () => {
  const token = await server.signIn('supervisor');
  const ask = async (path: string) =>
    fetch(server.address + path, { headers: { Authorization: `Bearer ${token}`, 'X-PERIX-TENANT': '9001' } });
  const { data: code } = await (await ask('/model/1001/3102/bim/view/token?fileId=4101')).json();
  const open = async () => (await fetch(`${server.address}/viewing/scenes/${code}`)).status;
  const [photoCode, fileCode] = [
    await server.ask('supervisor', 'POST', PHOTO_CODE, { name: 'a', length: 1, digest: 'x' }),
    await server.ask('supervisor', 'POST', FILE_CODE, { parentId: 4000, fileName: 'a.txt', size: 1 }),
  ];
  const start = Date.now();
  const clock = jest.spyOn(Date, 'now');
  // Times count from `start`, not from the previous jump.
  const after = (time: number) => void clock.mockImplementation(() => start + time);
  // A 25th of a day is 57.6 minutes and a 23rd about 62.6, so the two calls lie just before and
  // just after the hour.
  after(DAY_MS / 25);
  expect(await open()).toBe(200);
  after(DAY_MS / 23);
  expect(await open()).toBe(403);
  expect([await upload(PHOTOS, photoCode), await upload(DOCUMENTS, fileCode)]).toEqual([403, 403]);
  // Each use starts the month again: day 58 is long after the sign-in but 29 days after the last
  // use, so it passes. Day 89 comes 31 days after the last use and is refused.
  for (const [day, status] of [
    [29, 200],
    [58, 200],
    [89, 401],
  ]) {
    after(day * DAY_MS);
    // The day is compared along with the status so that a failure shows which round it was.
    expect([day, (await ask('/account/info')).status]).toEqual([day, status]);
  }
  clock.mockRestore();
});

it('shows its pages in its own frames only, and sends them compressed', async () => {
  const { headers } = await send('GET', '/pages/bimlib/index.html');
  expect(headers.get('x-content-type-options')).toBe('nosniff');
  expect(headers.get('content-security-policy')).toBe("frame-ancestors 'self'");
  const list = await send('GET', '/quality/1001/qualityInventory/all', undefined, 'owner');
  // `fetch` asks for compression on its own and unpacks the body, but leaves the
  // `content-encoding` header in place, so it can be checked here and the list still be read as
  // JSON below.
  expect([headers, list.headers].map(one => one.get('content-encoding'))).toEqual(['gzip', 'gzip']);
  expect((await list.json()).totalElements).toBe(9);
});

it('reads the words of a broken document in one go', () => {
  const folder = mkdtempSync(join(tmpdir(), 'domvale-word-'));
  mkdirSync(join(folder, 'objects'));
  // One whole paragraph is followed by 300,000 openings that never close, 1.5 million characters.
  // A reader that searched from each opening to the end of the text for its close would take far
  // too long.
  const text = `<w:p><w:t>甲 &amp; 乙</w:t></w:p>${'<w:p '.repeat(300_000)}`;
  writeFileSync(join(folder, 'objects', 'word'), zipSync({ 'word/document.xml': strToU8(text) }));
  const call = { records: { folder } } as unknown as Call;
  // Reads the object `word` anew at each call, so the test can overwrite that file and read again.
  const read = () => requireReader('a.docx')(call, { name: 'a.docx', object: 'word' });
  expect(read()).toEqual({ kind: 'pages', paragraphs: ['甲 & 乙'] });
  // Its list can name the same file thousands of times; only the first one is unpacked.
  const [first, second] = ['甲', '乙'].map(word => strToU8(`<w:p><w:t>${word}</w:t></w:p>`));
  // `zipSync` takes an object, which cannot hold the same name twice. The second name therefore
  // differs in one letter and is changed in the finished bytes. Both spellings are equally long,
  // so no offset in the archive moves, and latin1 maps each byte to one character and back without
  // loss.
  const twice = Buffer.from(zipSync({ 'word/document.xml': first, 'word/document.xmL': second }));
  writeFileSync(join(folder, 'objects', 'word'), twice.toString('latin1').replaceAll('xmL', 'xml'), 'latin1');
  expect(read()).toEqual({ kind: 'pages', paragraphs: ['甲'] });
  // Level 0 stores the 21 MiB of zeros unpacked, so the archive itself is as large as its content.
  writeFileSync(
    join(folder, 'objects', 'word'),
    zipSync({ 'word/document.xml': new Uint8Array(21 * 1024 * 1024) }, { level: 0 }),
  );
  expect(read).toThrow('文件太大');
});

it('opens a folder of the last version, with what it lacks', async () => {
  const dataFolder = mkdtempSync(join(tmpdir(), 'domvale-old-'));
  // `old` stays open while the servers start and stop on the same folder, and afterwards shows
  // what they wrote.
  const old = new Records(dataFolder);
  seed(old);
  const scope = {
    tenantId: 9001,
    projectId: old.of('projects').insert({ name: '江湾' }, { tenantId: 9001 }).id,
  };
  // The trailing space has to go, while the capital letter stays.
  const { id: accountId } = old.of('accounts').insert({ login: 'Shigong2 ' });
  // The member has a period but no `since` to count it from. The renewal must add one that lies
  // within the last day.
  const { id: unitId } = old.of('units').insert({ coperationRoles: [{ id: 1, authPeriod: '3' }] }, scope);
  for (const { id } of old.of('roles').list().slice(5)) old.of('roles').remove(id);
  const portal = { tenantId: 9002 };
  old.of('departments').insert({ ...old.of('departments').get(20), id: 22 }, portal);
  old.of('departments').remove(20);
  // A function, because it is read again after the start. The ids are noted before the tasks are
  // moved to department 22, as the filter on 20 would find none of them afterwards.
  const tasks = () =>
    old
      .of('planTasks')
      .list(portal)
      .filter(({ responsibleDeptId }) => responsibleDeptId === 20);
  const ofDepartment = tasks().map(({ id }) => id);
  for (const id of ofDepartment) old.of('planTasks').update(id, { responsibleDeptId: 22 });

  // The data is not empty, so both starts renew it. The second must leave alone what the first has
  // put right.
  for (const _start of [1, 2]) await (await createServer({ dataFolder })).close();
  // The project was inserted without any version, and must now have one with a root folder.
  // `toMatchObject` also compares the length of a list, so a second version from the second start
  // would fail.
  expect(old.of('docVersions').list(scope)).toMatchObject([{ kind: 'doc' }]);
  expect(old.of('docEntries').list(scope)).toMatchObject([{ parentId: null, folder: true }]);
  expect(old.of('accounts').get(accountId)?.login).toBe('Shigong2');
  expect(old.of('units').get(unitId)?.coperationRoles[0].since).toBeGreaterThan(Date.now() - DAY_MS);
  expect(
    old
      .of('roles')
      .list({ tenantId: 9001 })
      .map(({ name }) => name),
  ).toContain('安全员');
  expect(old.of('departments').get(20)).toMatchObject({ name: '工程管理部', memberIds: [604] });
  expect(tasks().map(({ id }) => id)).toEqual(ofDepartment);
  old.close();
});

it('finds the photos of older data under new names', () => {
  const records = new Records(mkdtempSync(join(tmpdir(), 'domvale-old-')));
  const { id } = records.of('attachments').insert({ name: 'a.png' });
  // The second name begins with the first: with id 7 they are `o7` and `o71`. A plain replacement
  // of text would damage the longer one, which belongs to no attachment and must stay as it is.
  records.of('bills').insert({ files: [{ objectId: `o${id}` }, { objectId: `o${id}1` }] });
  renameNumbered(records);
  const [renamed, other] = records.of('bills').list()[0].files;
  expect(findAttachment(records, {}, renamed.objectId)?.name).toBe('a.png');
  expect([findAttachment(records, {}, `o${id}`), other.objectId]).toEqual([undefined, `o${id}1`]);
  records.close();
});

it('renews the rights of older data, but for those of the first people', () => {
  const records = new Records(mkdtempSync(join(tmpdir(), 'domvale-old-')));
  seed(records);
  const memberships = records.of<Membership>('memberships');
  const listRights = () => memberships.list().map(({ rights }) => rights);
  // Taken before anything changes. The new membership starts with the rights of 504 and is listed
  // last, so the result must be `first` unchanged, followed by the rights of 502.
  const [first, everything] = [listRights(), memberships.get(504)?.rights ?? {}];
  // He was put into one company, and later into another.
  const moved = { accountId: 1, tenantId: 9001, unitId: 4, projectIds: [1001], rights: everything };
  const { id: userId } = memberships.insert(moved);
  // The membership names unit 4, but unit 2 lists him as an active member as well.
  const members = records.of('units').get(2)?.coperationRoles;
  records.of('units').update(2, { coperationRoles: [...members, { userId, active: true }] });
  for (const { id } of memberships.list()) memberships.update(id, { unitType: undefined });
  renewWork(records);
  expect(listRights()).toEqual([...first, memberships.get(502)?.rights]);
  records.close();
});
