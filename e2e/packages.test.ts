/*
 * Tests the device's file functions in a real browser, without going through the app's screens.
 * The modules are bundled in Node, handed to the page as text and imported there, while the server
 * prepares a package for download. One download is stopped and another completed, unpacked and
 * opened as a page of its own, which shows that the stored files can be used.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { setTimeout as wait } from 'node:timers/promises';
import { build } from 'esbuild';
import { openPhone } from './phone';

const phone = openPhone();

/** The device's files and archives, apart from the app's screens. */
const bundle = async () => {
  const contents = `
    export { files } from '@/platform/files';
    export { unzip } from '@/platform/unzip';
    export { downloadFile } from '@/offline/downloadFile';
  `;
  const { outputFiles } = await build({
    stdin: { contents, resolveDir: __dirname },
    bundle: true,
    format: 'esm',
    write: false,
  });
  return outputFiles[0].text;
};

/**
 * Signs in over HTTP, asks for the package with a PUT and polls every 200 ms until its status is
 * `success`. Only then is the version known that the last request needs to get the download's
 * address.
 */
const findPackage = async (): Promise<string> => {
  const ask = async (path: string, init: RequestInit = {}) =>
    (await fetch(phone.address + path, init)).json();
  const { access_token } = await ask('/account/token', {
    method: 'POST',
    headers: { 'Content-Type': 'application/json' },
    body: JSON.stringify({ username: 'supervisor', password: 'abc123' }),
  });
  const headers = { Authorization: `Bearer ${access_token}`, 'X-PERIX-TENANT': '9001' };
  const packages = '/tolvex/model/offline/data/3102/files';
  await ask(`${packages}/4101`, { method: 'PUT', headers });
  for (;;) {
    const { status, databagVersion } = (await ask(`${packages}/4101`, { headers })).data;
    if (status === 'success') {
      return (await ask(`${packages}?fileId=4101&databagVersion=${databagVersion}`, { headers })).data;
    }
    await wait(200);
  }
};

test('the device keeps and shows a downloaded package, and nothing of one that was stopped', async () => {
  const [code, url] = await Promise.all([bundle(), findPackage()]);
  await phone.page.evaluate(() => navigator.serviceWorker.ready);
  // The function runs in the page and sees no variables of this file, so `code` and `url` are
  // passed as arguments.
  const { page, listed } = await phone.page.evaluate(
    async ({ code, url }) => {
      const { files, unzip, downloadFile } = await import(
        URL.createObjectURL(new Blob([code], { type: 'text/javascript' }))
      );
      // The space, the # and the Chinese characters are part of the test: in an address, an
      // unescaped # would cut off the rest of the path.
      const folder = `${files.cacheRoot}/张 三#1_9001_1001/bimModel/3102/2`;
      const stopped = downloadFile({ url, to: `${folder}/stopped.zip`, everyPercent: 7 });
      files.stopDownload(stopped.jobId);
      // A stopped download may reject; that is expected here and must not end the journey.
      await stopped.promise.catch(() => undefined);

      const name = /pkg_\d+/.exec(url)?.[0];
      await downloadFile({ url, to: `${folder}/${name}.zip`, everyPercent: 7 }).promise;
      await unzip(`${folder}/${name}.zip`, folder, name);
      await files.unlink(`${folder}/${name}.zip`);
      const page = `${folder}/${name}/index.html`;
      await files.copy(`${location.origin}/pages/bimlib/index.html`, page);
      return { page: files.address(page), listed: await files.list(folder) };
    },
    { code, url },
  );
  // One folder and nothing else: neither `stopped.zip` nor the unpacked archive may be left.
  assert.deepEqual(listed, [{ name: /pkg_\d+/.exec(url)?.[0], isFolder: true }]);
  const response = await phone.page.goto(page);
  assert.equal(response?.status(), 200);
  await phone.page.evaluate("Object.assign(window, { env: 'offline' }).load('')");
  await phone.page.waitForFunction(() => document.title === '1#楼-结构.rvt');
});
