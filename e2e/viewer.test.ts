import assert from 'node:assert/strict';
import { test } from 'node:test';
import { markPdf } from '../src/viewer/preview/markupScripts';
import { buttonOf, openOfflineManage, settle } from './offlineBill';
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
  await settle(phone);
  await phone.tap('模型');
  await settle(phone);
  await phone.tap('1#楼-结构.rvt');
};

/** Far apart, so that two taps are not taken for a double tap. */
const tapModel = async (x: number, y: number) => {
  await phone.page.waitForTimeout(450);
  await phone.page.touchscreen.tap(x, y);
};

const readAttributes = async () => {
  await viewerButton('全景').waitFor();
  await tapModel(187, 400);
  await viewerButton('属性').click();
  await phone.tap('标识数据');
  await phone.see('构件编号');
  await phone.see('结构');
};

const closePanel = async () => {
  await settle(phone);
  await buttonOf(phone, '关闭').click();
  await phone.page.getByRole('dialog').waitFor({ state: 'detached' });
};

test('a model tells what its parts are, how far they are apart, and shows its plans', async () => {
  await openModule(phone, 'supervisor', '质量检查');
  await phone.control('faults', { path: '/viewing/scenes', status: 500, times: 1 });
  await openModel();
  await viewerButton('重试').click();
  await readAttributes();
  await phone.shoot('viewer-attributes');
  await closePanel();

  await viewerButton('测量').click();
  await phone.see('依次点击两点，测量它们的距离');
  await settle(phone);
  await phone.shoot('viewer-guide');
  await phone.tap('知道了');
  await viewer().getByText('测量距离').waitFor();
  await tapModel(130, 360);
  await tapModel(230, 400);
  await viewer()
    .getByText(/^\d+\.\d\d m$/)
    .waitFor();
  await phone.shoot('viewer-measure');
  await viewerButton('测量').click();

  await viewerButton('模型树').click();
  await settle(phone);
  await phone.tap('图纸');
  await phone.tap('2层平面图');
  await viewer().getByText('卧室').waitFor();
  await settle(phone);
  await phone.shoot('viewer-plan');
});

const design = (id: number, kind: string) => ({
  id,
  parentId: 1,
  moduleCode: `Domvale_Construction_${kind}_For_Mobile`,
});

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
  await settle(phone);
  await phone.tap('离线数据缓存');
  await settle(phone);
  await phone.tap('单体模型');
  await buttonOf(phone, /^版本/).click();
  // Records are made on the newest released version.
  await phone.page.getByRole('dialog').getByText('施工图设计').click();
  await settle(phone);
  await phone.tap('查看文档');
  await phone.see('1#楼-结构.rvt');
  const download = phone.page.getByRole('button', { name: '下载' }).first();
  await download.click();
  // The server packs the model when it is first asked for.
  await phone.see(/^正在生成离线包/);
  await phone.page.waitForTimeout(2000);
  await download.click();
  await phone.see(/已缓存/);
  await phone.shoot('viewer-download');
  for (let page = 0; page < 3; page += 1) {
    await settle(phone);
    await buttonOf(phone, '返回').click();
  }
  await phone.stopServer();
  await phone.tap('进入离线模式');
  await phone.see('当前网络不畅，已进入');
  await settle(phone);
  await phone.tap('质量检查');
  await openModel();
  await readAttributes();
  await phone.shoot('viewer-offline');
});

const markup = {
  svgHTML: `<svg xmlns="http://www.w3.org/2000/svg" width="350" height="500" onload="document.title = 'run'">
    <g/><rect x="60" y="80" width="120" height="60" style="fill:none;stroke:red;stroke-width:4"/></svg>`,
  pagePosition: { scale: 0.45, scrollTop: 0, scrollLeft: 0 },
};

test('a PDF file that did not come can be asked for again, and shows what was drawn on it', async () => {
  const headers = { Authorization: `Bearer ${await askToken()}`, 'X-PERIX-TENANT': '9001' };
  const { signedURL } = await ask('/tolvex/doc/containers/3001/files/signedURL?fileId=4003', { headers });
  await phone.control('faults', { path: '/storage', status: 500, times: 1 });
  await phone.page.goto(
    `${phone.address}/ext/pdfviewer/web/viewer.html?file=${encodeURIComponent(signedURL)}`,
  );
  await phone.tap('重试');
  await phone.see('1 / 1');
  await phone.page.locator('.page canvas').waitFor();
  await phone.page.evaluate(markPdf(JSON.stringify(markup)));
  const drawn = phone.page.locator('#viewer > svg rect');
  const widthOf = async () => (await drawn.boundingBox())?.width ?? 0;
  await drawn.waitFor();
  await phone.shoot('viewer-pdf');
  const before = await widthOf();
  await phone.page.evaluate('PDFViewerApplication.pdfViewer.currentScale = 0.9');
  assert.ok((await widthOf()) > before * 1.5);
  assert.equal(await phone.page.title(), 'PDF');
});
