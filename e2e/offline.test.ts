import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openPhone } from './phone';
import { signIn } from './signIn';

const phone = openPhone();
const PHOTO = Buffer.from(
  'iVBORw0KGgoAAAANSUhEUgAAAAoAAAAKCAIAAAACUFjqAAAAEklEQVR4nGP4z8CAB+GTG8HSALfKY52fTcuYAAAAAElFTkSuQmCC',
  'base64',
);

const button = (name: string | RegExp) =>
  phone.page.getByRole('button', { name }).filter({ visible: true }).last();
const input = (name: string) => phone.page.getByRole('textbox', { name }).filter({ visible: true });
const isGone = (text: string) => phone.text(text).waitFor({ state: 'detached' });

const openOfflineManage = async () => {
  await signIn(phone, 'supervisor');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await phone.tap('我的');
  await phone.tap('离线管理');
  await phone.see('进入离线模式');
};

const cacheBasicData = async () => {
  await phone.tap('基础数据缓存');
  await phone.see('是否开始缓存？');
  await phone.tap('开始');
  await phone.see('缓存中');
};

const goOffline = async () => {
  await phone.tap('进入离线模式');
  await phone.see('当前网络不畅，已进入');
};

/** Two pages never open within 600 ms, so that a double tap opens one. */
const settle = () => phone.page.waitForTimeout(600);

const openNewBill = async () => {
  await settle();
  await button('新建').click();
  await phone.tap('质检单');
  await phone.see('下一步');
};

const choose = async (title: string, name: string) => {
  await button(new RegExp(`^${title}`)).click();
  await phone.page.getByRole('dialog').getByText(name, { exact: true }).click();
  await phone.page.getByRole('dialog').waitFor({ state: 'detached' });
};

const addPhoto = async () => {
  const chooser = phone.page.waitForEvent('filechooser');
  await button('添加图片').click();
  await phone.tap('相册');
  await (await chooser).setFiles({ name: '裂缝.png', mimeType: 'image/png', buffer: PHOTO });
  await button('图片1').waitFor();
};

const fillFirstStep = async (description: string) => {
  await choose('标段', '二标段');
  await choose('标段', '一标段');
  await phone.see('1#楼');
  await input('现场情况描述').fill(description);
  await addPhoto();
  await phone.tap('质检项目');
  await phone.tap('混凝土工程');
  await phone.tap('裂缝');
  await phone.see('下一步');
  await settle();
  await phone.tap('下一步');
  await phone.see('提交');
};

test('offline mode waits for the basic data, and then has every choice without the server', async () => {
  await openOfflineManage();
  await phone.shoot('offline-manage');
  await phone.tap('进入离线模式');
  await phone.see('您需要先缓存基础数据');
  await cacheBasicData();
  await phone.shoot('offline-caching');
  await phone.see('缓存完成');
  await phone.shoot('offline-cached');

  await phone.control('faults', { path: '/quality/1001/checkpoints', status: 500 });
  await cacheBasicData();
  await phone.see(/^缓存失败，请稍后重试/);
  await phone.shoot('offline-failed');

  await phone.stopServer();
  await goOffline();
  await phone.setOffline(true);
  await phone.page.reload();
  await phone.see('当前网络不畅，已进入');
  await phone.shoot('offline-home');
  await openNewBill();
  await phone.tap('知道了');
  await phone.shoot('offline-step1');
  await fillFirstStep('离线');
  for (const text of ['监理公司甲', '施工公司甲']) await phone.see(text);
  await choose('责任人', '施工乙');
  await choose('责任单位', '施工公司乙');
  await phone.see('您需要去PC端添加责任人数据');
  await phone.tap('抄送');
  await phone.see('建设单位甲');
  await phone.shoot('offline-copied');
});

const MENUS = [
  { id: 1, name: '项目门户' },
  { id: 2, parentId: 1, name: '首页', type: 'MainPage' },
  { id: 3, parentId: 1, type: 'Shortcut', moduleCode: 'Domvale_Shortcut_For_Mobile', ignoreAuth: false },
  { id: 4, parentId: 2, name: '现场管理' },
  {
    id: 5,
    parentId: 4,
    name: '质量检查',
    path: 'QualityModulePage',
    moduleCode: 'Domvale_Integration_Quality_Manage_For_Mobile',
  },
  { id: 6, parentId: 2, name: '资料' },
  { id: 7, parentId: 6, name: '文档中心', path: 'SearchPage', code: 'Domvale_Document_For_Mobile' },
];

test('a bill made offline is there after a restart, and waits', async () => {
  await phone.renew({ menus: MENUS });
  await openOfflineManage();
  await cacheBasicData();
  await phone.see('缓存完成');
  await goOffline();
  assert.equal(await phone.page.getByText('资料', { exact: true }).count(), 0);
  assert.equal(await phone.page.getByRole('button', { name: /^消息/ }).count(), 0);

  await openNewBill();
  await phone.see('提示信息');
  await phone.tap('知道了');
  await isGone('提示信息');
  await button('返回').click();
  await isGone('下一步');
  await openNewBill();
  await settle();
  assert.equal(await phone.page.getByText('提示信息').count(), 0);

  const writes = async () => (await phone.log()).filter(({ method }) => method !== 'GET').length;
  const before = await writes();
  await fillFirstStep('地下室外墙渗水');
  await choose('责任人', '施工甲');
  await phone.tap('整改期限');
  await phone.tap('确定');
  await phone.tap('提交');
  await phone.see('提交成功');
  await isGone('下一步');
  await settle();
  await phone.tap('质量检查');
  await phone.see('地下室外墙渗水');
  await phone.shoot('offline-listed');
  assert.equal(await writes(), before);

  await phone.stopServer();
  await phone.setOffline(true);
  await phone.page.reload();
  await phone.tap('质量检查');
  await phone.see('地下室外墙渗水');
  await phone.see('待同步');
  await phone.shoot('offline-restarted');
  await phone.tap('质检项目');
  await phone.tap('混凝土工程');
  await phone.see('裂缝');
  await phone.shoot('offline-checkpoints');
});
