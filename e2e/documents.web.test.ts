/*
 * Checks the web form of the app where a browser tab differs from an installed app: unfinished
 * uploads, closing the tab, and an engine with fewer means to write and copy. `closeTab` tells by
 * the browser's question whether the app still has something to lose. `actAsSafari` takes
 * abilities from the page before the app is loaded.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone('web');

const openProject = async (from: string, to: string) => {
  await phone.button(from).click();
  await phone.tap(to);
  await phone.see('文档中心');
};

/** Closes the tab, and answers whether the browser asks first. Its user then stays. */
const closeTab = async () => {
  const { page } = phone;
  // Set up before the close, so that neither outcome is missed. Dismissing the question keeps the
  // page, and the test goes on with it.
  const question = page.waitForEvent('dialog').then(async dialog => {
    await dialog.dismiss();
    return true;
  });
  const closed = page.waitForEvent('close').then(() => false);
  // The one that doesn't come ends with the page.
  for (const event of [question, closed]) event.catch(() => undefined);
  // Lets the page's own handlers ask. The call doesn't wait for the close, so the first of the two
  // events decides.
  await page.close({ runBeforeUnload: true });
  return Promise.race([question, closed]);
};

test('a file is still on its way while its user is in another project', async () => {
  const upload = '/strova/v4/insecure';
  await openModule(phone, 'owner', '文档中心');
  // No `times`, so both files are held up until the faults are cleared from the other project.
  await phone.control('faults', { path: upload, delayMs: 120_000 });
  await phone.button('添加').click();
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.tap('全部');
  const files = ['一层.txt', '二层.txt'].map(name => ({
    name,
    mimeType: 'text/plain',
    buffer: Buffer.from(name),
  }));
  await (await chooser).setFiles(files);
  await phone.waitForLog(1, upload, 'POST', false);
  assert.equal(await closeTab(), true);
  await phone.button('返回').click();
  await openProject('滨江一期', '滨江二期');
  await phone.control('faults', []);
  await phone.waitForLog(2, upload, 'POST');
  await openProject('滨江二期', '滨江一期');
  await phone.tap('文档中心');
  for (const { name } of files) await phone.see(name);
  // With both uploads done there is nothing to ask about, and the tab closes at once.
  assert.equal(await closeTab(), false);
});

/** Older Safaris: a page writes no files, and copies only within a tap. */
const actAsSafari = (): void => {
  Reflect.deleteProperty(FileSystemFileHandle.prototype, 'createWritable');
  // Kept from before the replacement, as the new `write` still needs it for real taps.
  const { write } = Clipboard.prototype;
  Object.assign(Clipboard.prototype, {
    write(items: ClipboardItems) {
      // `window.event` is set just while an event is handled. A copy made after waiting for the
      // server finds none and is rejected, as is a scripted click.
      return window.event?.isTrusted ? write.call(this, items) : Promise.reject(new Error('NotAllowedError'));
    },
    writeText: () => Promise.reject(new Error('NotAllowedError')),
  });
};

test('a document leaves an older Safari as a file and as a link', async () => {
  const name = '安全责任书.docx';
  await phone.page.context().addInitScript(actAsSafari);
  await phone.page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await openModule(phone, 'owner', '文档中心');
  await phone.button(`更多操作 ${name}`).click();
  await phone.tap('分享');
  await phone.tap('链接');
  await phone.see('已复制到剪切板');
  assert.match(await phone.page.evaluate(() => navigator.clipboard.readText()), /提取密码：\w/);

  await phone.control('faults', { path: '/tolvex/doc/viewing', status: 500 });
  await phone.tap(name);
  // This engine can't write through a file handle, so the document has to leave as an ordinary
  // browser download.
  const download = phone.page.waitForEvent('download');
  await phone.tap('下载');
  assert.equal((await download).suggestedFilename(), name);
});
