/*
 * Checks which script archives the manager fetches and unpacks, with a local HTTP server playing
 * the platform. Spies on the file and HTTP layers rewrite each address just before the request
 * leaves, so the manager judges the original address while the bytes come from this machine.
 * Server and spies are set up once and shared by the tests.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { strToU8, zipSync } from 'fflate';
import { DirManager } from '@/offline/DirManager';
import { freshProject } from '@/offline/testDevice';
import { files } from '@/platform/files';
import { http } from '@/platform/http';
import { JsSdkManager } from './JsSdkManager';

const PLATFORM = 'https://viewer.test';
const SDK = `${PLATFORM}/sdk/viewer.zip?sign=a/b`;

/** Whatever is asked of any address comes here, so that no test needs a certificate. */
const server = createServer(({ url = '' }, answer) => {
  if (url.startsWith('/sdk/')) answer.end(zipSync({ 'viewer.js': strToU8('draw()') }));
  else if (url === '/api/console/offlineJsSDK/latest') answer.end(JSON.stringify({ data: { url: SDK } }));
  else answer.writeHead(404).end();
});
/**
 * Swaps scheme and host and keeps path and query. The port is read at each call, since it is known
 * only once the server listens.
 */
const toServer = (url: string) =>
  url.replace(/^https?:\/\/[^/]+/, `http://127.0.0.1:${(server.address() as AddressInfo).port}`);

freshProject();
beforeAll(async () => {
  await new Promise<void>(done => server.listen(0, '127.0.0.1', done));
  // The originals must be taken before the spies are set, or each mock would call itself.
  const { download } = files;
  const { request } = http;
  jest
    .spyOn(files, 'download')
    .mockImplementation(options => download({ ...options, url: toServer(options.url) }));
  jest.spyOn(http, 'request').mockImplementation((url, description) => request(toServer(url), description));
});
afterAll(() => {
  jest.restoreAllMocks();
  server.close();
});

// The signature holds a slash, so the name has to be cut at the question mark first. In the fourth
// case "viewer.test" is only a user name and the host is "other.test".
it.each([
  [SDK, true],
  [SDK.replace('https', 'http'), false],
  [SDK.replace('viewer.test', 'viewer.test.other.test'), false],
  [SDK.replace('viewer.test', 'viewer.test@other.test'), false],
  [SDK.replace('/sdk/', '/missing/'), false],
  [`${PLATFORM}/sdk/`, false],
  ['/sdk/viewer.zip', false],
])('unpacks scripts from %s: %s', async (address, isUnpacked) => {
  const manager = new JsSdkManager(PLATFORM);
  const folder = `${new DirManager().getProjectPath()}/scripts`;
  const done = jest.fn();
  await manager.download(address, done);
  expect(done.mock.calls).toEqual(isUnpacked ? [[manager.getDownloadDest(address)]] : []);
  await manager.unzipJssdk(manager.getDownloadDest(address), folder);
  expect(await files.exists(`${folder}/viewer.js`)).toBe(isUnpacked);
});

it('unpacks no archive that came another way', async () => {
  const manager = new JsSdkManager(PLATFORM);
  const folder = `${new DirManager().getProjectPath()}/scripts`;
  // A second manager puts the archive at the same path, yet the first has no record of having
  // fetched it.
  await new JsSdkManager(PLATFORM).download(SDK, () => undefined);
  await manager.unzipJssdk(manager.getDownloadDest(SDK), folder);
  expect(await files.exists(folder)).toBe(false);
});

it('hands on what the platform says of its newest package, and nothing of a failure', async () => {
  const manager = new JsSdkManager(PLATFORM);
  const callback = jest.fn();
  jest.mocked(http.request).mockRejectedValueOnce(new Error());
  await manager.getJssdkVersion(callback);
  expect(callback).not.toHaveBeenCalled();
  await manager.getJssdkVersion(callback);
  expect(callback.mock.calls).toEqual([[{ url: SDK }]]);
});
