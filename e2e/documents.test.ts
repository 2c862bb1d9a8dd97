/*
 * Takes the document center through uploads, name clashes, moves, the trash, downloads, shared
 * links and design versions. `openDocuments` brings most tests to the root folder, and `press`,
 * `act` and `openFromMenu` reach the buttons and menus from there. Faults on single paths stand
 * for colleagues who delete files, slow servers and broken uploads, while the request log tells
 * what really went out. Several checks that something is absent come right after a text of the
 * same view was seen, as they would otherwise pass before it is drawn.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();

const press = async (name: string) => {
  await phone.button(name).click();
};

/** Does something with one file. */
const act = async (name: string, action: string) => {
  await press(`更多操作 ${name}`);
  await phone.tap(action);
};

const openFromMenu = async (entry: string) => {
  await press('更多');
  await phone.tap(entry);
};

/**
 * Picks a file made up from a name and a text; for 拍照 just the type says that it is a picture. It
 * doesn't wait for an upload, because some callers expect a question or a refusal instead.
 */
const choose = async (kind: string, name: string, text: string) => {
  await press('添加');
  await phone.shoot('docs-add');
  // Waited for before the tap, as the event could otherwise be over before anyone listens.
  const chooser = phone.page.waitForEvent('filechooser');
  await phone.tap(kind);
  const mimeType = kind === '拍照' ? 'image/jpeg' : 'text/plain';
  await (await chooser).setFiles({ name, mimeType, buffer: Buffer.from(text) });
};

const chooseUpload = async (name: string, text: string) => {
  await choose('全部', name, text);
  await phone.see('已添加到上传队列');
};

const openDocuments = async () => {
  await openModule(phone, 'supervisor', '文档中心');
  await phone.see('施工方案');
};

test('a file is uploaded, named, moved, marked, deleted and brought back', async () => {
  await openDocuments();
  await phone.shoot('docs-root');
  await chooseUpload('记录.txt', '第一次巡检');
  await phone.see('记录.txt');

  await act('记录.txt', '重命名');
  // A locator looks its field up at every use, so it also serves for the second name after the
  // first was refused.
  const name = phone.input('重命名');
  // Another file of this folder has that name, so the dialog must refuse it and stay open.
  await name.fill('现场全景.png');
  await phone.tap('确定');
  await phone.see('该文件夹中已有同名文件');
  await phone.shoot('docs-rename');
  await name.fill('巡检记录.txt');
  await phone.tap('确定');
  await phone.see('巡检记录.txt');

  await act('巡检记录.txt', '移动到');
  await phone.see('选择移动位置');
  // The search for a place goes on when a colleague has deleted a folder.
  const path = '/doc/1001/docs/versions/3001/files';
  await phone.control('faults', { path, status: 404, body: { message: '文件不存在' }, times: 1 });
  await phone.tap('施工方案');
  await phone.see('文件不存在');
  await press('返回');
  await phone.tap('会议纪要');
  await phone.see('监理例会纪要第12期.txt');
  await phone.shoot('docs-move');
  await phone.tap('移动到此处');
  await phone.see('移动完成');
  await phone.see('巡检记录.txt');

  await act('巡检记录.txt', '收藏');
  // The beginning is enough, as the message may go on after these words.
  await phone.see(/^收藏成功/);
  await act('巡检记录.txt', '删除');
  await phone.shoot('docs-delete');
  await phone.tap('删除');
  await phone.see('删除成功');
  await phone.isGone('巡检记录.txt');

  // The folders of the search lead back to the root.
  await press('返回');
  await phone.see('安全责任书.docx');
  await openFromMenu('回收站');
  await act('巡检记录.txt', '还原');
  await phone.see('还原成功');
  await phone.isGone('巡检记录.txt');
  await phone.shoot('docs-trash');
  // What a colleague has deleted since is not destroyed unseen.
  const newest = { items: [{ fileId: 1, name: '误删.txt', createTime: Date.now() }] };
  const trash = '/tolvex/doc/containers/3001/files/trash';
  // Counts the reads of the trash so far, so that the two caused by 清空 can be told from them.
  const { length } = await phone.log(trash, 'GET');
  // One read answers with 误删.txt, which the list on screen doesn't have. Clearing now would
  // destroy a file that the user never saw.
  await phone.control('faults', { path: trash, method: 'GET', body: newest, times: 1 });
  await press('清空');
  await phone.answer('清空');
  // It looks, and then reads the list again.
  await phone.waitForLog(length + 2, trash, 'GET');
  // Nothing was cleared although the user had confirmed it.
  assert.equal((await phone.log(`${trash}/clear`)).length, 0);
  await press('返回');
  await openFromMenu('收藏列表');
  await phone.see('巡检记录.txt');
  await phone.shoot('docs-favorites');
  await phone.tap('选择');
  await phone.tap('巡检记录.txt');
  await phone.tap('取消收藏');
  await phone.isGone('巡检记录.txt');
});

test('nothing in a folder is replaced without a word', async () => {
  await openDocuments();
  await choose('拍照', 'image.jpg', 'first');
  // Photos are named by their time, such as "2026-09-16 12.00.00", not by the `image.jpg` of the
  // camera. Two shots with the same file name thus stay two files.
  const photos = phone.page.getByRole('button', { name: /^更多操作 \d{4}-\d\d-\d\d \d\d\.\d\d\.\d\d/ });
  // The first photo must be listed before the second is taken, since the next wait counts the
  // buttons.
  await photos.first().waitFor();
  await choose('拍照', 'image.jpg', 'second');
  await photos.nth(1).waitFor();

  await choose('全部', '现场全景.png', 'another');
  await phone.see('文件同名将直接被覆盖，继续操作吗？');
  await phone.shoot('docs-same-name');
  // The newcomer gives way: it becomes 现场全景(1).png.
  await phone.tap('保留两者');
  await phone.see('现场全景(1).png');

  // The owner's file is not for others to replace.
  await choose('全部', '安全责任书.docx', 'another');
  await phone.see('文件夹中已有同名文件，是否保留两者？');
  // The question is on screen by now, so a missing 覆盖 means that it isn't offered.
  assert.equal(await phone.text('覆盖').count(), 0);
  await phone.tap('取消');
  await choose('全部', '空.txt', '');
  await phone.see('空文件无法上传：空.txt');
  const uploads = await phone.log('/strova/v4/insecure', 'POST');
  // Two photos and the copy that was kept beside its namesake make three. The cancelled file and
  // the empty one never reached the server.
  assert.equal(uploads.length, 3);
});

test('the phone offers the newest revision of a document, and tells when it is gone', async () => {
  const name = '监理例会纪要第12期.txt';
  await openDocuments();
  // With the viewer refused, the document can be opened by downloading it first, which leaves a
  // copy on the phone.
  await phone.control('faults', { path: '/tolvex/doc/viewing', status: 500 });
  await phone.tap('会议纪要');
  await phone.tap(name);
  await phone.tap('下载');
  await phone.see('打开文件');
  await press('返回');
  await choose('全部', name, 'the next week');
  // The upload replaces the document on the server while the phone still holds the copy fetched
  // before. That is why the older one is offered next to the download.
  await phone.tap('覆盖');
  await phone.see(`上传完成 ${name}`);
  await phone.tap(name);
  await phone.see('打开手机上的旧版本');
  await phone.shoot('docs-older');
  await phone.tap('下载');
  await phone.see('打开文件');
  await press('返回');

  const gone = { message: '文件不存在或已被删除' };
  // This fault has no `times`. The page must show the server's message and no retry, which
  // couldn't bring the folder back.
  await phone.control('faults', { path: '/doc/1001/docs/versions/3001/files', status: 404, body: gone });
  await press('返回');
  await phone.tap('施工方案');
  await phone.see(gone.message);
  assert.equal(await phone.text('点击重试').count(), 0);
});

test('an upload that failed goes on with the next start of the app', async () => {
  await openDocuments();
  // One failure, so the attempt after the reload succeeds.
  await phone.control('faults', { path: '/strova/v4/insecure', method: 'POST', status: 500, times: 1 });
  await chooseUpload('记录.txt', '第一次巡检');
  await phone.see('上传失败 记录.txt');
  await openFromMenu('传输列表');
  // A failed upload still counts as under way rather than finished.
  await phone.see('进行中 (1)');
  await phone.page.reload();
  await phone.tap('文档中心');
  await phone.see('记录.txt');
});

test('an upload that was left in one project goes on after a restart in another', async () => {
  const upload = '/strova/v4/insecure';
  await openDocuments();
  // Holds the answer for ten minutes, far longer than the test runs, so the upload is still open
  // when the project changes.
  await phone.control('faults', { path: upload, delayMs: 600_000, times: 1 });
  await chooseUpload('记录.txt', '第一次巡检');
  await phone.waitForLog(1, upload, 'POST', false);
  await press('返回');
  await press('滨江一期');
  await phone.tap('滨江二期');
  // The list must have closed before the reload, or the new project might not be stored yet.
  await phone.isGone('项目列表');
  await phone.page.reload();
  await phone.waitForLog(1, upload, 'POST');
  // The upload of the first project is finished without taking the user back there.
  await phone.button('滨江二期').waitFor();
});

test('a list shows long names whole, and an open folder how its name ends', async () => {
  const name = '滨江一期地下室防水工程专项施工方案（第三次修订版）';
  await openDocuments();
  await press('添加');
  await phone.tap('新建');
  await phone.input('新建文件夹').fill(name);
  await phone.tap('确定');
  const row = phone.page.getByRole('button').getByText(name, { exact: true });
  // Signs reach a little beyond their lines.
  const isCut = (text: Element) =>
    text.scrollWidth > text.clientWidth || text.scrollHeight > text.clientHeight + 10;
  // The check runs in the page and can use nothing but the element it is given. The name must fit
  // in both width and height.
  assert.equal(await row.evaluate(isCut), false);
  await phone.tap(name);
  // The heading has the end of the name as a text of its own, so it can be matched exactly.
  await phone.page.getByRole('heading').getByText('（第三次修订版）', { exact: true }).waitFor();
});

test('a folder that takes the server long is copied all the same', async () => {
  const { page } = phone;
  const copy = '/tolvex/doc/containers/3001/files/copy';
  await openDocuments();
  await act('施工方案', '复制到');
  await phone.tap('会议纪要');
  await phone.see('监理例会纪要第12期.txt');
  await phone.control('faults', { path: copy, delayMs: 600_000, times: 1 });
  // From here the page's timers are in the test's hands. It comes before the copy is started, so
  // that a time limit set for that request is under control too.
  await page.clock.install();
  await phone.tap('复制到此处');
  await phone.waitForLog(1, copy, 'POST', false);
  // Ninety seconds pass for the page at once. If it gave up within that time, 复制完成 would not
  // follow.
  await page.clock.runFor(90_000);
  await phone.control('faults', []);
  await phone.see('复制完成');
});

test('a downloaded file opens without a network', async () => {
  await openDocuments();
  await phone.tap('会议纪要');
  await act('监理例会纪要第12期.txt', '下载');
  await phone.see('已添加到下载队列');
  await openFromMenu('传输列表');
  await phone.see(/^已完成/);
  await phone.shoot('docs-transfers');
  // Back through the transfer list, the folder and the document center.
  for (let page = 0; page < 3; page += 1) await press('返回');
  await phone.tap('我的');
  await phone.tap('离线管理');
  await phone.tap('已下载文档');
  // The server is stopped as well as the network cut, so the file can come from nowhere but the
  // phone.
  await phone.stopServer();
  await phone.setOffline(true);
  const download = phone.page.waitForEvent('download');
  await phone.tap('监理例会纪要第12期.txt');
  assert.equal((await download).suggestedFilename(), '监理例会纪要第12期.txt');
  await phone.setOffline(false);
});

test('a link to a file opens for people without an account, with its password', async () => {
  await openDocuments();
  // Without these the test couldn't read back what the app has copied.
  await phone.page.context().grantPermissions(['clipboard-read', 'clipboard-write']);
  await act('安全责任书.docx', '分享');
  await phone.shoot('docs-share');
  await phone.tap('链接');
  await phone.see('已复制到剪切板');
  const text = await phone.page.evaluate(() => navigator.clipboard.readText());
  // The copied text has a line each for the title, the password and the address. The first is not
  // needed.
  const [, password, address] = text.split('\n');
  const browser = phone.page.context().browser();
  // A page opened from the browser itself gets a context of its own, without the session or
  // storage of the phone, so the guest is truly signed out.
  const guest = await browser!.newPage({ viewport: { width: 375, height: 812 } });
  await guest.goto(address);
  await guest.getByLabel('请输入提取密码').fill('wrong');
  await guest.getByText('提取文件').click();
  await guest.getByText('提取码错误').waitFor();
  if (process.env.SHOTS) await guest.screenshot({ path: `${process.env.SHOTS}/share-locked.png` });
  // The line carries its label, 提取密码：, which is no part of the password.
  await guest.getByLabel('请输入提取密码').fill(password.replace('提取密码：', ''));
  await guest.getByText('提取文件').click();
  await guest.getByText('安全责任书.docx').waitFor();
  if (process.env.SHOTS) await guest.screenshot({ path: `${process.env.SHOTS}/share-open.png` });
  const download = guest.waitForEvent('download');
  await guest.getByText('下载').click();
  assert.equal((await download).suggestedFilename(), '安全责任书.docx');
  // The phone's handle has never heard of this page, so the test closes it here.
  await guest.close();
});

test('the versions of the design, the sealed ones for looking only', async () => {
  await openModule(phone, 'owner', '设计文档');
  await phone.see('深化设计');
  await phone.shoot('docs-design');
  await phone.tap('深化设计');
  await phone.see('1#楼-结构.rvt');
  await phone.shoot('docs-models');
  await press('更多操作 1#楼-结构.rvt');
  await phone.see('重命名');
  // A click on a bare point of the page puts the menu away, so that the title below it can be
  // tapped.
  await phone.page.mouse.click(187, 100);
  await phone.tap('深化设计');
  await phone.shoot('docs-versions');
  await phone.tap('施工图设计(封版)');
  await phone.tap('机电');
  await phone.see('1#楼-机电.rvt');
  await press('返回');
  await press('更多操作 1#楼-结构.rvt');
  await phone.see('下载');
  // The menu is open, as 下载 was seen. The same file offered 重命名 in the version before; the sealed
  // one must not.
  assert.equal(await phone.text('重命名').count(), 0);
});
