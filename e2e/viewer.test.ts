/*
 * Tests the viewers for models, plans, PDF files and Office files, which run in frames inside the
 * app or, for many PDF cases, as a page of their own. Models are opened through the app, tapped at
 * fixed places and judged by the words that appear. Drawings are put on a file by evaluating the
 * scripts from markPdf and markOffice in its page, and then measured against the sheet beneath
 * them. Functions handed to evaluate or waitForFunction run in the page and can't use this file's
 * variables.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { markOffice, markPdf } from '../src/viewer/preview/markupScripts';
import { openOfflineManage } from './offlineBill';
import { openModule } from './openModule';
import { openPhone } from './phone';
import { signIn } from './signIn';

const phone = openPhone();

/** The page inside the app that shows the file on top. */
const viewer = () => phone.page.frameLocator('iframe >> visible=true').last();
const viewerButton = (name: string) => viewer().getByRole('button', { name, exact: true });

const ask = async (path: string, init: RequestInit = {}) => (await fetch(phone.address + path, init)).json();

const askToken = async (): Promise<string> => {
  const body = JSON.stringify({ username: 'supervisor', password: 'abc123' });
  const headers = { 'Content-Type': 'application/json' };
  return (await ask('/account/token', { method: 'POST', headers, body })).access_token;
};

const openModel = async () => {
  await phone.tap('模型');
  await phone.tap('1#楼-结构.rvt');
};

/**
 * The places are pixels of the whole page, as parts of a model have no elements to look for. They
 * depend on the viewport and on the view the model opens with.
 */
const tapModel = (x: number, y: number) => phone.page.touchscreen.tap(x, y);

/**
 * Works only while a model is open and its panel closed. The button 全景 tells that the viewer is
 * ready; a tap before that would hit nothing.
 */
const readAttributes = async () => {
  await viewerButton('全景').waitFor();
  await tapModel(187, 400);
  await viewerButton('属性').click();
  await phone.tap('标识数据');
  await phone.see('构件编号');
  await phone.see('结构');
};

const closePanel = async () => {
  await phone.button('关闭').click();
  // Waits until the panel is really gone, since it could otherwise catch the next tap on the
  // model.
  await phone.page.getByRole('dialog').waitFor({ state: 'detached' });
};

test('a model tells what its parts are, how far they are apart, and shows its plans', async () => {
  await openModule(phone, 'supervisor', '质量检查');
  await phone.control('faults', { path: '/viewing/scenes', status: 500, times: 1 });
  await openModel();
  await viewerButton('刷新').waitFor();
  // Nothing can be added while the model hasn't come; the button has to appear only after the
  // refresh.
  assert.equal(await phone.button('添加').count(), 0);
  await viewerButton('刷新').click();
  await phone.button('添加').waitFor();
  await readAttributes();
  await phone.shoot('viewer-attributes');
  await closePanel();

  await viewerButton('测量').click();
  await phone.see('依次点击两点，测量它们的距离');
  await phone.shoot('viewer-guide');
  await phone.tap('知道了');
  await viewer().getByText('测量距离').waitFor();
  // As fast as the thumb allows: these are no double tap. Two storeys of a column meet at a corner.
  await tapModel(120, 506);
  await tapModel(119, 476);
  await tapModel(118, 439);
  await tapModel(119, 476);
  // The four taps make two measurements that share the corner at (119, 476), one for each storey.
  // nth(1) waits for the second, so a tap taken for part of a double tap would fail here.
  await viewer().getByText('3.60 m', { exact: true }).nth(1).waitFor();
  // Just beside the outer corners.
  await tapModel(121, 608);
  await tapModel(326, 533);
  // The taps were a little off the corners, so this exact length shows that they were drawn to
  // them.
  await viewer().getByText('24.60 m', { exact: true }).waitFor();
  await phone.shoot('viewer-measure');
  await viewerButton('测量').click();

  await viewerButton('模型树').click();
  await phone.tap('图纸');
  await phone.tap('2层平面图');
  await viewer().getByText('卧室').waitFor();
  await phone.shoot('viewer-plan');
});

const checkbox = (name: string) => phone.page.getByRole('checkbox', { name, exact: true });
/**
 * Waits for a state and returns nothing. The state mixed belongs to a box whose children are
 * partly checked.
 */
const isChecked = (name: string, state: boolean | 'mixed') =>
  phone.page.locator(`[aria-label="${name}"][aria-checked="${state}"]`).waitFor();

test('a model and its tree agree on what is shown', async () => {
  await openModule(phone, 'supervisor', '质量检查');
  await openModel();
  await viewerButton('单据').first().waitFor();
  // An element is chosen before everything is hidden, so that its button and the marks of the
  // bills can be seen to go with it.
  await tapModel(187, 400);
  await viewerButton('属性').waitFor();
  await viewerButton('模型树').click();
  await checkbox('显示楼层').click();
  await closePanel();
  await viewer().getByText('当前没有显示的构件').waitFor();
  await viewerButton('属性').waitFor({ state: 'hidden' });
  await viewerButton('单据').first().waitFor({ state: 'hidden' });
  await phone.shoot('viewer-empty');
  await viewerButton('显示全部').click();
  await viewerButton('单据').first().waitFor();

  await viewerButton('模型树').click();
  // What the viewer's own button has shown again must be checked in the tree as well.
  await isChecked('显示楼层', true);
  // Used twice: the room must be shown again from the same row after a tap on an element has left
  // it. The rows above it are opened only once, because the tree comes back as it was.
  const showRoom = async () => {
    await phone.tap('客厅');
    await viewer().getByText('房间', { exact: true }).waitFor();
  };
  await phone.tap('房间');
  await phone.tap('1层');
  await showRoom();
  await phone.shoot('viewer-room');
  // A tap on an element leaves the room.
  await tapModel(187, 400);
  await viewerButton('属性').waitFor();
  await viewer().getByText('房间', { exact: true }).waitFor({ state: 'hidden' });
  await viewerButton('模型树').click();
  await showRoom();
});

test('joined models hide files and floors apart, and ask for an element with its building', async () => {
  await openModule(phone, 'supervisor', '设计文档');
  await phone.tap('集成模型');
  await phone.button(/^施工图设计/).click();
  await phone.tap('1#楼');
  await viewerButton('模型树').click();
  await phone.tap('楼层');
  await checkbox('显示2层').click();
  await phone.tap('文件');
  await checkbox('显示结构').click();
  // With a floor and a file hidden at once, the message names neither of them.
  await viewer().getByText('部分构件已隐藏').waitFor();
  await checkbox('显示结构').click();
  // Showing the file again leaves the floor hidden, and now the message can name it. The two
  // choices are kept apart.
  await viewer().getByText('已隐藏2层').waitFor();
  await closePanel();
  await phone.shoot('viewer-joined');

  await tapModel(187, 400);
  await viewerButton('属性').click();
  const integration = '/tolvex/model/modelVersions/3102/integrations/3102-5';
  const [{ path }] = await phone.waitForLog(1, `${integration}/elements`);
  // The ampersand after the 5 keeps 51 and the like from matching.
  assert.match(path, /&buildingId=5&/);
});

/**
 * Gives a menu entry beneath the entry with id 1; the kind Model becomes
 * Domvale_Construction_Model_For_Mobile.
 */
const design = (id: number, kind: string) => ({
  id,
  parentId: 1,
  moduleCode: `Domvale_Construction_${kind}_For_Mobile`,
});

/**
 * A flat list whose parentId makes the tree: 7 lies in 6, 6 in 2 and 2 in 1, while the two design
 * entries hang directly beneath 1.
 */
const menus = [
  { id: 1, name: '项目门户' },
  { id: 2, parentId: 1, name: '首页', type: 'MainPage' },
  { id: 3, parentId: 1, name: '我的', type: 'MyPage' },
  { id: 6, parentId: 2, name: '现场管理' },
  {
    id: 7,
    parentId: 6,
    name: '质量检查',
    type: 'QualityModulePage',
    moduleCode: 'Domvale_Integration_Quality_Manage_For_Mobile',
  },
  design(4, 'Model'),
  design(5, 'Drawing'),
];

test('a model that was taken along opens without the server', async () => {
  await phone.renew({ menus });
  await signIn(phone, 'supervisor');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await openOfflineManage(phone);
  await phone.tap('基础数据缓存');
  await phone.tap('开始');
  await phone.see('缓存完成');
  await phone.tap('离线数据缓存');
  await phone.tap('单体模型');
  await phone.button(/^版本/).click();
  // Records are made on the newest released version.
  await phone.page.getByRole('dialog').getByText('施工图设计').click();
  await phone.tap('查看文档');
  await phone.see('1#楼-结构.rvt');
  // A locator is looked up anew at each use, so the second click finds the button even if the list
  // was drawn again.
  const download = phone.page.getByRole('button', { name: '下载' }).first();
  await download.click();
  // The server packs the model when it is first asked for.
  await phone.see(/^正在生成离线包/);
  await phone.isGone(/^正在生成离线包/);
  // The first click only had the package made; this one, after the message has gone, fetches it.
  await download.click();
  await phone.see(/已缓存/);
  await phone.shoot('viewer-download');
  for (let page = 0; page < 3; page += 1) {
    await phone.button('返回').click();
  }
  // The server goes away only after the model is on the device, so whatever opens from here on
  // comes from there.
  await phone.stopServer();
  await phone.tap('进入离线模式');
  await phone.see('当前网络不畅，已进入');
  await phone.tap('质量检查');
  await phone.tap('图纸');
  // Only the model was downloaded, and the app has to say so for drawings rather than fail.
  await phone.see('离线图纸未下载');
  await openModel();
  await readAttributes();
  await phone.shoot('viewer-offline');
});

/**
 * The rectangle is what the tests look for and measure. The onload would change the page's title
 * if it ran, which the PDF test checks at its end.
 */
const markup = {
  svgHTML: `<svg xmlns="http://www.w3.org/2000/svg" width="350" height="500" onload="document.title = 'run'">
    <g/><rect x="60" y="80" width="120" height="60" style="fill:none;stroke:red;stroke-width:4"/></svg>`,
  pagePosition: { scale: 0.45, scrollTop: 0, scrollLeft: 0 },
};

test('a PDF file that did not come can be asked for again, and shows what was drawn on it', async () => {
  const headers = { Authorization: `Bearer ${await askToken()}`, 'X-PERIX-TENANT': '9001' };
  // The viewer gets a signed address, asked for here with the headers that the app itself would
  // send.
  const { signedURL } = await ask('/tolvex/doc/containers/3001/files/signedURL?fileId=4003', { headers });
  await phone.control('faults', { path: '/storage', status: 500, times: 1 });
  // The signed address may have a query of its own, so it is encoded whole; otherwise its
  // parameters would be read as the viewer's.
  await phone.page.goto(
    `${phone.address}/ext/pdfviewer/web/viewer.html?file=${encodeURIComponent(signedURL)}`,
  );
  await phone.tap('刷新');
  await phone.see('1 / 1');
  await phone.page.locator('.page canvas').waitFor();
  await phone.page.evaluate(markPdf(JSON.stringify(markup)));
  // In one step: it is drawn anew whenever its page has been.
  const widthOf = () =>
    phone.page.evaluate(() => document.querySelector('#viewer > svg rect')!.getBoundingClientRect().width);
  await phone.page.locator('#viewer > svg rect').waitFor();
  await phone.shoot('viewer-pdf');
  const before = await widthOf();
  await phone.page.evaluate('PDFViewerApplication.pdfViewer.currentScale = 0.9');
  // The bound is loose on purpose: the drawing must have grown clearly along with the page,
  // whatever scale it began with.
  assert.ok((await widthOf()) > before * 1.5);
  // The title is unchanged, so the drawing's onload didn't run.
  assert.equal(await phone.page.title(), 'PDF');
});

/** Blank sheets of A4; the last but one lies on its side, or has another size. */
const openSheets = async (count: number, size = '842 595') => {
  // Objects 1 and 2 are the catalog and the page tree, so the sheets start at 3. For 30 sheets
  // they are 3 to 32, and the last but one is 31, that is count + 1. With a single sheet no id
  // matches, and it is plain A4.
  const ids = Array.from({ length: count }, (_, index) => index + 3);
  const body = `%PDF-1.4
1 0 obj <</Type /Catalog /Pages 2 0 R>> endobj
2 0 obj <</Type /Pages /MediaBox [0 0 595 842] /Count ${count} /Kids [${ids.map(id => `${id} 0 R`).join(' ')}]>> endobj
${ids.map(id => `${id} 0 obj <</Type /Page /Parent 2 0 R ${id === count + 1 ? `/MediaBox [0 0 ${size}]` : ''}>> endobj`).join('\n')}
trailer <</Root 1 0 R>>`;
  await phone.page.route('**/sheets.pdf', route => route.fulfill({ contentType: 'application/pdf', body }));
  await phone.page.goto(`${phone.address}/ext/pdfviewer/web/viewer.html?file=%2Fsheets.pdf`);
  await phone.see(`1 / ${count}`);
  await phone.page.locator('.page canvas').first().waitFor();
  // Waits for the views of all sheets, since the position of a late one depends on the sizes of
  // those before it.
  await phone.page.waitForFunction('PDFViewerApplication.pdfViewer.pageViewsReady');
};

/** A square near the right edge of the last sheet but one, as somebody draws it at a desk. */
const drawAtDesk = () => {
  const { pdfViewer } = (
    window as unknown as { PDFViewerApplication: { pdfViewer: { currentScale: number } } }
  ).PDFViewerApplication;
  pdfViewer.currentScale = 1.2;
  const sheets = [...document.querySelectorAll<HTMLElement>('.page')];
  const { clientWidth: width, clientHeight: height, offsetTop, offsetLeft } = sheets.at(-2)!;
  // Counted from the left edge of the first sheet, not of its own. Where both are centred, a sheet
  // 842 wide begins 123.5 to the left of one 595 wide, so 80% of its width lies at -123.5 + 673.6
  // = 550.1.
  const left = offsetLeft - sheets[0].offsetLeft + width * 0.8;
  const svgHTML = `<svg xmlns="http://www.w3.org/2000/svg" width="${sheets[0].clientWidth}" height="900">
    <g/><rect x="${left}" y="300" width="${width * 0.1}" height="${width * 0.1}"/></svg>`;
  // The drawing is tied to a scroll position: at y = 300 in a view that starts 300 above the
  // sheet's middle, the square's top lies exactly at half the sheet's height.
  return { svgHTML, pagePosition: { scale: 1.2, scrollTop: offsetTop + height / 2 - 300, scrollLeft: 0 } };
};

/**
 * True once the square is wholly in the window and lies at 80% of the sheet's width and 50% of its
 * height, the place where drawAtDesk put it.
 */
const isInPlace = () => {
  const sheet = [...document.querySelectorAll('.page')].at(-2)!.getBoundingClientRect();
  const drawn = document.querySelector('#viewer > svg rect')!.getBoundingClientRect();
  const isSeen =
    drawn.left >= 0 && drawn.right <= innerWidth && drawn.top >= 0 && drawn.bottom <= innerHeight;
  const beside = [
    (drawn.left - sheet.left) / sheet.width - 0.8,
    (drawn.top - sheet.top) / sheet.height - 0.5,
  ];
  // Half a percent of a sheet 375 pixels wide is less than 2 pixels.
  return isSeen && beside.every(share => Math.abs(share) < 0.005);
};

test('what was drawn far on in a PDF file is in sight and in its place, also when the phone is turned', async () => {
  const [landscape, plan] = ['842 595', '2384 1684'];
  for (const size of [landscape, plan]) {
    await phone.page.setViewportSize({ width: 1600, height: 900 });
    await openSheets(30, size);
    const drawing = await phone.page.evaluate(drawAtDesk);
    // The window shrinks before the drawing is put on, so that it meets a page with another scale
    // than the one it was made at.
    await phone.page.setViewportSize({ width: 375, height: 812 });
    await phone.page.evaluate(markPdf(JSON.stringify(drawing)));
    await phone.page.locator('#viewer > svg rect').waitFor();
    for (const [width, height] of [
      [375, 812],
      [812, 375],
    ]) {
      await phone.page.setViewportSize({ width, height });
      // Asks repeatedly, because the sheets are laid out again some time after the window has
      // changed.
      await phone.page.waitForFunction(isInPlace);
    }
  }
});

/**
 * True when the scrolled content ends with the first sheet, give or take 2 pixels, so that nobody
 * can scroll into emptiness beneath it.
 */
const hasNoRoomBelow = () => {
  const { offsetTop, offsetHeight } = document.querySelector<HTMLElement>('.page')!;
  return document.getElementById('viewerContainer')!.scrollHeight < offsetTop + offsetHeight + 2;
};

const measureSheet = () => {
  const { left, top, width } = document.querySelector('.page')!.getBoundingClientRect();
  return { left, top, width };
};

test('a PDF file follows two fingers, however slow they are', async () => {
  await openSheets(1);
  const before = await phone.page.evaluate(measureSheet);
  // The touchscreen helper can only tap, so moves of several fingers are sent through the
  // browser's debugging protocol.
  const session = await phone.page.context().newCDPSession(phone.page);
  // Each place is x, y and a finger's number. The number may be left out when the fingers are
  // listed from 0 on, but a finger that is alone in the list needs its own.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...places: number[][]) =>
    session.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: places.map(([x, y, id], index) => ({ x, y, id: id ?? index })),
    });
  await touch('touchStart', [130, 300], [230, 300]);
  // A hundred steps of one pixel: the fingers go from 100 to 200 apart, which doubles the sheet,
  // and move up by 100. Small errors in a step would add up to a visible one.
  for (let step = 1; step <= 100; step += 1) {
    await touch('touchMove', [130 - step, 300 - step], [230, 300 - step]);
  }
  const after = await phone.page.evaluate(measureSheet);
  await touch('touchEnd', [30, 200, 0]);
  await touch('touchMove', [230, 250, 1]);
  const { top } = await phone.page.evaluate(measureSheet);
  // The first finger is lifted, and the other goes from y = 200 to 250, so the sheet has to follow
  // by 50 without a jump.
  assert.ok(Math.abs(top - after.top - 50) < 2, `the finger that stays moves it by ${top - after.top}`);
  await touch('touchEnd');
  // At the top again, whatever room the gesture made beneath the sheet must disappear.
  await phone.page.evaluate(() => document.getElementById('viewerContainer')!.scrollTo(0, 0));
  await phone.page.waitForFunction(hasNoRoomBelow);
  assert.ok(Math.abs(after.width / before.width - 2) < 0.05, `${after.width / before.width} times as large`);
  // What lay between the fingers, at 180 and 300, is there still.
  const share = after.width / before.width;
  // The point midway between the fingers went from (180, 300) to (130, 200). Its distance from the
  // sheet's corner grows with the measured share, so each sum is 0 if the point stayed beneath the
  // fingers.
  const beside = [
    after.left + (180 - before.left) * share - 130,
    after.top + (300 - before.top) * share - 200,
  ];
  assert.ok(
    beside.every(way => Math.abs(way) < 2),
    `${beside} beside the fingers`,
  );
});

test('a short PDF file stays in sight when it is pinched from below', async () => {
  await phone.page.setViewportSize({ width: 375, height: 812 });
  await openSheets(1);
  const before = await phone.page.evaluate(measureSheet);
  const at = (x: number, y: number) => ({ x, y });
  // A third finger only rests there.
  const resting = at(180, 700);
  // The two moving fingers double their distance while their middle goes from y = 600 to 550. The
  // third has the same place in both lists.
  await phone.drag([at(130, 600), at(230, 600), resting], [at(80, 550), at(280, 550), resting], 50);
  const { top } = await phone.page.evaluate(measureSheet);
  // Scaling about the fingers alone would put the top at 550 - 2 × (600 - top), far out of sight
  // for a sheet near the top of the screen. It may only go up by the 50 that the fingers did.
  assert.ok(Math.abs(before.top - top - 50) < 2, `it went up by ${before.top - top}`);
});

test('a Word file grows with the width of the screen, and what was drawn on it with it', async () => {
  const paragraphs = Array.from({ length: 150 }, () => '混凝土');
  // Serves a text long enough to scroll in, and only once; later requests go to the server again.
  await phone.page.route('**/content', route => route.fulfill({ json: { kind: 'pages', paragraphs } }), {
    times: 1,
  });
  await openModule(phone, 'supervisor', '文档中心');
  await phone.tap('安全责任书.docx');
  const sheet = viewer().locator('.WACPageBorder');
  await sheet.waitFor();
  // Evaluating needs the frame itself, which a frame locator doesn't give. The one attached last
  // belongs to the file just opened.
  const frame = phone.page.frames().at(-1)!;
  // Drawn at a desk, where the page has its own size.
  const scrollTop = await frame.evaluate(() => {
    // The zoom is set to 1 for the measurement and put back afterwards, so that the place is the
    // one in the page's own size.
    const { style } = document.getElementById('MainApp')!;
    const { zoom } = style;
    style.zoom = '1';
    const { offsetTop } = document.querySelector<HTMLElement>('.WACPageBorder p:last-child')!;
    style.zoom = zoom;
    // The rectangle lies 80 below the top of its drawing, so this scroll position puts it level
    // with the last paragraph.
    return offsetTop - 80;
  });
  // Only the first 350 is replaced, the drawing's width, so that it spans the page at its own
  // size.
  const svgHTML = markup.svgHTML.replace('350', '584');
  await frame.evaluate(
    markOffice(JSON.stringify({ svgHTML, pagePosition: { scale: 1, scrollTop, scrollLeft: 0 } })),
  );
  const drawn = viewer().locator('#WACScroller > svg');
  await drawn.waitFor();
  // Pairs of screen and page width. The page takes the screen less 32 (375 gives 343, 390 gives
  // 358) but stops at its own size, so 812 gives 585 and not 780.
  for (const [width, shown] of [
    [375, 343],
    [812, 585],
    [390, 358],
  ]) {
    await phone.page.setViewportSize({ width, height: 600 });
    await frame.waitForFunction(expected => {
      const [page, drawing, words, drawn] = [
        '.WACPageBorder',
        '#WACScroller > svg',
        '.WACPageBorder p:last-child',
        '#WACScroller > svg rect',
      ].map(name => document.querySelector(name)!.getBoundingClientRect());
      // True when the two are apart: the left edges by more than 1 pixel, or the rectangle and its
      // paragraph by more than 8.
      const isBeside = Math.abs(page.left - drawing.left) > 1 || Math.abs(words.top - drawn.top) > 8;
      return Math.abs(page.width - expected) < 2 && !isBeside;
    }, shown);
  }
});

/**
 * One sheet whose link covers most of its upper part; PDF counts heights from the bottom, so 300
 * to 380 of 400 is near the top.
 */
const LINKED_PDF = `%PDF-1.4
1 0 obj <</Type /Catalog /Pages 2 0 R>> endobj
2 0 obj <</Type /Pages /Kids [3 0 R] /Count 1>> endobj
3 0 obj <</Type /Page /Parent 2 0 R /MediaBox [0 0 300 400] /Annots [
  <</Type /Annot /Subtype /Link /Rect [20 300 280 380] /A <</S /URI /URI (http://localhost/elsewhere)>>>>]>> endobj
trailer <</Root 1 0 R>>`;

/** A ticked field, drawn in red, and a note at the edge. */
const REVIEWED_PDF = `%PDF-1.4
1 0 obj <</Type /Catalog /Pages 2 0 R /AcroForm <</Fields [4 0 R]>>>> endobj
2 0 obj <</Type /Pages /Kids [3 0 R] /Count 1>> endobj
3 0 obj <</Type /Page /Parent 2 0 R /MediaBox [0 0 300 400] /Annots [4 0 R
  <</Type /Annot /Subtype /Text /Rect [270 20 290 40] /Contents (C30)>>]>> endobj
4 0 obj <</Type /Annot /Subtype /Widget /FT /Btn /T (ok) /F 4 /Rect [0 200 300 400] /V /Yes /AS /Yes
  /AP <</N <</Yes 5 0 R>>>>>> endobj
5 0 obj <</Type /XObject /Subtype /Form /BBox [0 0 300 200] /Length 24>> stream
1 0 0 rg 0 0 300 200 re f
endstream endobj
trailer <</Root 1 0 R>>`;

test('a PDF file shows fields as they were filled in, and the words of a note where they can be read', async () => {
  const { page } = phone;
  await page.route('**/reviewed.pdf', route =>
    route.fulfill({ contentType: 'application/pdf', body: REVIEWED_PDF }),
  );
  await page.goto(`${phone.address}/ext/pdfviewer/web/viewer.html?file=%2Freviewed.pdf`);
  // Waits until the note's icon has loaded, as an image without a natural width isn't there yet.
  await page.waitForFunction(
    () => document.querySelector<HTMLImageElement>('.annotationLayer img')?.naturalWidth,
  );
  const colour = await page.evaluate(() => {
    const canvas = document.querySelector<HTMLCanvasElement>('.page canvas')!;
    // The field fills the upper half of the sheet, so a quarter of the way down the middle is well
    // inside its red.
    return [...canvas.getContext('2d')!.getImageData(canvas.width / 2, canvas.height / 4, 1, 1).data];
  });
  assert.deepEqual(colour, [255, 0, 0, 255]);
  // The field is drawn as it was filled in, with nothing that could be changed.
  assert.equal(await page.locator('.annotationLayer input').count(), 0);
  await page.locator('.textAnnotation').click();
  const { x, width } = (await page.locator('.popup').boundingBox())!;
  // The note sits at 270 to 290 of 300, so a popup that opened to its right would stick out of the
  // screen.
  assert.ok(x >= 0 && x + width <= page.viewportSize()!.width);
});

/**
 * A script that runs betrays itself by the page's title.
 */
const RUN = `document.title = 'run'`;
/**
 * Each drawing tries to set the title or to load /stolen: through a frame, an image that fails, or
 * handlers, scripts, styles and foreign content in an SVG. The last one also holds a rectangle,
 * which has to come through.
 */
const hostileDrawings = [
  `<iframe xmlns="http://www.w3.org/1999/xhtml" srcdoc="&lt;script>parent.${RUN}&lt;/script>"/>`,
  `<img xmlns="http://www.w3.org/1999/xhtml" src="/stolen" onerror="${RUN}"/>`,
  `<svg xmlns="http://www.w3.org/2000/svg" width="350" height="500" onload="${RUN}" style="background: url(/stolen)">
    <script>${RUN}</script><g/><image href="/stolen"/><foreignObject><img xmlns="http://www.w3.org/1999/xhtml" src="/stolen"/></foreignObject>
    <rect x="60" y="80" width="120" height="60" fill="none" style="stroke: red; stroke-width: 4px; mask-image: url(/stolen)"/></svg>`,
];

test('neither links in a PDF file nor what others drew on it can do more than show', async () => {
  const { page } = phone;
  await page.route('**/linked.pdf', route =>
    route.fulfill({ contentType: 'application/pdf', body: LINKED_PDF }),
  );
  const stolen: string[] = [];
  // The listener is in place before the page opens, so no early request is missed.
  page.on('request', request => {
    if (request.url().endsWith('/stolen')) stolen.push(request.url());
  });
  await page.goto(`${phone.address}/ext/pdfviewer/web/viewer.html?file=%2Flinked.pdf`);
  // The link has to open a page of its own; the viewer must still show its file after that one is
  // closed.
  const tab = page.context().waitForEvent('page');
  await page.locator('.annotationLayer a').click();
  await (await tab).close();
  await phone.see('1 / 1');

  for (const svgHTML of hostileDrawings) await page.evaluate(markPdf(JSON.stringify({ ...markup, svgHTML })));
  const drawn = page.locator('#viewer > svg rect');
  await drawn.waitFor();
  // The stroke is kept, while the mask that would load an address is dropped.
  assert.equal(await drawn.getAttribute('style'), 'stroke: red; stroke-width: 4px;');
  // After three drawings there is one element beside the sheet: the last replaced what came
  // before.
  assert.equal(await page.locator('#viewer > :not(.page)').count(), 1);
  assert.deepEqual([await page.title(), stolen], ['PDF', []]);
});

test('a broken file is offered to other programs', async () => {
  await openModule(phone, 'supervisor', '文档中心');
  for (const name of ['坏.pdf', '坏.docx', '坏.png', '坏.dwg']) {
    await phone.button('添加').click();
    const chooser = phone.page.waitForEvent('filechooser');
    await phone.tap('全部');
    // The content fits none of the four endings, so each viewer has to find out for itself that it
    // can't show the file.
    await (await chooser).setFiles({ name, mimeType: 'text/plain', buffer: Buffer.from('half a file') });
    await phone.tap(name);
    await phone.see('当前文件无法预览,请下载后用其他应用打开');
    // Cuts off 坏 and the dot, leaving the ending as the picture's name.
    await phone.shoot(`viewer-broken-${name.slice(2)}`);
    await phone.button('返回').click();
  }
});

/** The app's pages in a web view that came with an older phone. */
const growOld = (lacks: string[]) => {
  // In the top window nothing is taken away, so only the pages in frames have to do without.
  if (window === window.top) return;
  // Says where each name in the list lives: Array.at is a method of instances and sits on the
  // prototype, while Object.hasOwn and URL.parse belong to the constructors themselves.
  const owners = {
    Array: Array.prototype,
    Blob: Blob.prototype,
    Element: Element.prototype,
    Object,
    URL,
    window,
  };
  for (const path of lacks) {
    const [owner, name] = path.split('.');
    delete (owners as unknown as Record<string, Record<string, unknown>>)[owner][name];
  }
};

test('older phones show models and PDF files, or say why they cannot', async () => {
  const openFile = async (lacks: string[]) => {
    // The script runs in pages loaded from now on, before their own code, so it has to be added
    // before the module is opened.
    await phone.page.addInitScript(growOld, lacks);
    await openModule(phone, 'supervisor', '文档中心');
    await phone.tap('施工方案');
    await phone.tap('塔吊布置图.pdf');
  };
  // Without these the files must still be shown, so the viewers need other ways to do the same.
  const lacks = ['Array.at', 'Array.flatMap', 'Element.replaceChildren', 'Object.hasOwn', 'URL.parse'];
  await openFile([...lacks, 'window.WeakRef', 'window.FinalizationRegistry']);
  await viewer().getByText('1 / 1').waitFor();
  await viewer().locator('.page canvas').waitFor();
  await openModule(phone, 'supervisor', '质量检查');
  await openModel();
  await readAttributes();
  await phone.shoot('viewer-old');

  await phone.renew();
  // Without this one the file can't be shown, and the app has to say so instead of staying empty.
  await openFile(['Blob.arrayBuffer']);
  await phone.see('当前文件无法预览,请下载后用其他应用打开');
});

test('of the files on the device only the pages of downloaded models may run', async () => {
  // Writes a small page into the browser's private storage, opens it under /device/ and returns
  // its title: run if its script was executed, still if not. It goes back to the app at the end,
  // so that the next call writes from the app's page again.
  const keep = async (path: string) => {
    const save = `(async () => {
      const names = ${JSON.stringify(path.split('/'))};
      let folder = await navigator.storage.getDirectory();
      for (const name of names.slice(0, -1)) folder = await folder.getDirectoryHandle(name, { create: true });
      const target = await (await folder.getFileHandle(names.at(-1), { create: true })).createWritable();
      await target.write("<title>still</title><script>${RUN.replaceAll("'", '`')}</script>");
      await target.close();
      await navigator.serviceWorker.ready;
    })()`;
    // The script is passed as text and waits for the service worker before it ends, since the page
    // opened next is to be answered from the device.
    await phone.page.evaluate(save);
    await phone.page.goto(`${phone.address}/device/${path}`);
    const title = await phone.page.title();
    await phone.page.goto(phone.address);
    return title;
  };
  const project = 'bimcache/supervisor_9001_1001';
  assert.equal(await keep(`${project}/bimModel/3102/2/package/index.html`), 'run');
  assert.equal(await keep(`${project}/document/4001.html`), 'still');
  // A folder called bimModel inside the documents doesn't count: the place in the path decides,
  // not the name alone.
  assert.equal(await keep(`${project}/document/bimModel/1/1/index.html`), 'still');
});
