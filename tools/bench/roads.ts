/*
 * Walks through the web app as a supervisor does in a day, in a browser slowed down to a cheap
 * phone, and prints how long each stretch took beside the least that its requests would need. A
 * photo is made first, in a page at full speed, and saved as a file. Then a new context is opened
 * and slowed, and drive goes from the first start to a submitted bill. Each stretch begins on the
 * page where the one before ended, so none can be left out or moved alone.
 */
import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, Page } from 'playwright-core';
import { SCREEN, withBrowser } from './browser';
import { type Needs, Roads, slowDown } from './slowPhone';

/**
 * For a single wait: on the slowed page one step can take longer than Playwright's usual 30
 * seconds.
 */
const PATIENCE_MS = 120_000;

/** Runs in the page: a picture as large as a camera makes it. */
const drawPhoto = async () => {
  const canvas = new OffscreenCanvas(4000, 3000);
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D;
  // Many small patches give the JPEG detail to store, where an even area would shrink to almost
  // nothing. Fixed factors in place of chance make the same picture on each run: patch 1 has hue
  // 37 and lightness 31% and lies at 3919, 2729.
  for (let index = 0; index < 20_000; index += 1) {
    context.fillStyle = `hsl(${(index * 37) % 360} 40% ${30 + (index % 50)}%)`;
    context.fillRect((index * 7919) % 4000, (index * 104_729) % 3000, 90, 60);
  }
  const photo = await canvas.convertToBlob({ type: 'image/jpeg' });
  // What evaluate returns is serialised on its way to Node, so the bytes go as plain numbers and
  // become a Buffer there.
  return Array.from(new Uint8Array(await photo.arrayBuffer()));
};

/** A file, as a phone has it: handed over in any other way, its bytes would take the slow phone's time. */
const takePhoto = async (browser: Browser, address: string, folder: string): Promise<string> => {
  const page = await browser.newPage();
  await page.goto(`${address}/app-files.json`);
  const path = join(folder, '裂缝.jpg');
  writeFileSync(path, Buffer.from(await page.evaluate(drawPhoto)));
  await page.close();
  return path;
};

type Text = string | RegExp;

/**
 * Paths in one inner list can be asked for at the same time and count as one round trip.
 */
const RIGHTS = ['/basis/sysconfig', '/app/portals/menus', '/account/modules'];
const PROJECT = '/pmbasic/projects/1001';
/**
 * Two lists, so two round trips: the upload has to wait for its operation code.
 */
const PHOTO: Needs = [['/tolvex/attachment/operationCode'], ['/trell/v1/insecure/objects']];

/** The daily way: in, to a bill, and a new one with a photo. */
const drive = async (page: Page, address: string, photo: string) => {
  const roads = new Roads(page.context());
  // Pages opened earlier can still be in the document. The last visible match belongs to the one
  // on top.
  const text = (name: Text) => page.getByText(name, { exact: true }).filter({ visible: true }).last();
  const button = (name: Text) => page.getByRole('button', { name }).filter({ visible: true }).last();
  const field = (name: string) => page.getByRole('textbox', { name }).filter({ visible: true });
  const see = (name: Text) => text(name).waitFor();
  // A sheet that is still closing could take the next tap.
  const untilSheetHasGone = () => page.getByRole('dialog').waitFor({ state: 'detached' });
  // The time runs from the tap until the expected text is visible, not until the network is quiet.
  const tap = (name: string, needs: Needs, tapped: Text, seen: Text) =>
    roads.go(name, needs, async () => {
      await text(tapped).click();
      await see(seen);
    });
  const openPicker = (row: string, needs: Needs, choice: Text) =>
    roads.go(`New bill to ${row}`, needs, async () => {
      // Only the start is compared, as the button's name may go on after the title of the row.
      await button(new RegExp(`^${row}`)).click();
      await see(choice);
    });
  const choose = async (row: string, needs: Needs, choice: string) => {
    await openPicker(row, needs, choice);
    await text(choice).click();
    await untilSheetHasGone();
  };

  await roads.go('First start to something to see', [['/']], async () => {
    // Returns as soon as the answer begins to arrive, so that the wait for the first text decides
    // the time and not the loading of the whole page.
    await page.goto(address, { waitUntil: 'commit' });
    await text('加载中').or(text('用户登录')).first().waitFor();
  });
  // Goes on where the first stretch ended. Requests still under way at that moment count for both.
  await roads.go('First start to the login page', [['/_expo/static/js/web/index']], () => see('用户登录'));
  await field('账户名').fill('supervisor');
  await page.getByLabel('密码', { exact: true }).fill('abc123');
  await text('登 录').click();
  await text('已阅读并同意').click();

  await tap('Sign-in to tenants', [['/account/token'], ['/account/info']], '开始访问', '选择租户');
  await tap('Tenant to projects', [RIGHTS, ['/pmbasic/projects/available']], '测试地产', '滨江一期');
  await tap('Project to home', [RIGHTS, ['/app/modules']], '滨江一期', '质量检查');
  await tap('Home to list', [['/quality/1001/qualityInventory/all']], '质量检查', /^楼梯间梁底/);
  await tap('List to detail', [['/quality/1001/qualityInventory/9001']], /^地下室顶板/, '施工公司甲');
  // Steps outside roads.go, such as going back or filling in a field, are not timed.
  await button('返回').click();

  await roads.go('List to new bill', [[`${PROJECT}/segments`, `${PROJECT}/buildings`]], async () => {
    await button('新建').click();
    await see('下一步');
  });
  await choose('标段', [], '一标段');
  await choose('单体', [], '1#楼');
  await openPicker('关联图纸', [['/drawing/1001/docs/versions/3202/files']], /平面图/);
  await button('返回').click();
  await openPicker('关联模型', [['/model/1001/docs/versions/3102/files']], /建筑/);
  await button('返回').click();
  await openPicker('质检项目', [['/quality/1001/checkpoints']], '混凝土工程');
  await text('混凝土工程').click();
  await text('裂缝').click();
  await field('现场情况描述').fill('楼梯间墙面裂缝，长约40厘米');
  await button('添加图片').click();
  // Waiting has to begin before the tap that opens the chooser, or the event could pass unheard.
  const chooser = page.waitForEvent('filechooser');
  await text('相册').click();
  // Without needs the floor is 0 s: whatever time this takes is the app's own.
  await roads.go('Photo chosen to photo shown', [], async () => {
    await (await chooser).setFiles(photo);
    await button('图片1').waitFor();
  });
  await tap('First step to second step', [], '下一步', '提交');
  await choose('责任人', [[`${PROJECT}/coperationCorps`]], '施工甲');
  await text('整改期限').click();
  await text('确定').click();
  await see(/^\d{4}-\d\d-\d\d$/);
  // Three round trips at least: the code, the photo, then the bill that refers to it. At 300 ms
  // each that is 0.9 s, and every 187.5 kB sent or received adds another second.
  await tap(
    '提交 with a photo to its answer',
    [...PHOTO, ['/quality/1001/qualityInspection']],
    '提交',
    '提交成功',
  );
  await roads.print();
};

withBrowser(process.argv.slice(2), async (browser, [address]) => {
  const folder = mkdtempSync(join(tmpdir(), 'domvale-photo-'));
  try {
    const photo = await takePhoto(browser, address, folder);
    const context = await browser.newContext({
      viewport: SCREEN,
      locale: 'zh-CN',
      timezoneId: 'Asia/Shanghai',
      hasTouch: true,
    });
    const page = await context.newPage();
    page.setDefaultTimeout(PATIENCE_MS);
    // Before the first address is opened, so that the first start is slow as well.
    await slowDown(page);
    await drive(page, address, photo);
  } finally {
    rmSync(folder, { recursive: true });
  }
});
