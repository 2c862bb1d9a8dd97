/*
 * Tests two pages that are reached from a menu made for them, one that sends feedback and one that
 * shows a web address. Both tests begin with open, which sets the menu, signs in and goes through
 * the project to the tile. The first follows one feedback through two failed attempts, and the
 * second tries addresses of different kinds in turn.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openPhone } from './phone';
import { signIn } from './signIn';

const phone = openPhone();

const menus = [
  { id: 1 },
  { id: 2, parentId: 1, type: 'MainPage', name: '首页' },
  { id: 3, parentId: 2, name: '开发' },
  { id: 4, parentId: 3, name: '网页', path: 'H5Page' },
  { id: 5, parentId: 3, name: '反馈', path: 'FeedbackPage' },
  { id: 6, parentId: 3, name: '关于', path: 'AboutPage' },
].map(menu => ({ ...menu, portalType: 'project' }));

/**
 * The menu is set before the sign-in, so that the app finds it on entering the project.
 */
const open = async (tile: string) => {
  await phone.renew({ menus });
  await signIn(phone, 'supervisor');
  await phone.tap('测试地产');
  await phone.tap('滨江一期');
  await phone.tap(tile);
};

test('sends a feedback, and keeps what was typed until the server has it', async () => {
  await open('反馈');
  await phone.tap('提交');
  await phone.see('请输入名称');
  await phone.input('姓名：').fill('监理甲');
  await phone.input('邮箱：').fill('jianli.jia@example.com');
  await phone.input('标题：').fill('离线模式');
  await phone.input('留言内容').fill('地下室也能用，很好。');
  await phone.shoot('feedback');
  await phone.control('faults', { path: '/account/feedbacks', status: 502, afterStore: true, times: 1 });
  await phone.tap('提交');
  await phone.see('服务正在维护中，请使用其他联系方式');
  // An expired sign-in is one, also where a page says so.
  const body = '<html><body>Unauthorized</body></html>';
  await phone.control('faults', { path: '/account/feedbacks', status: 401, body, times: 1 });
  await phone.tap('提交');
  await phone.page.getByLabel('密码', { exact: true }).fill('abc123');
  await phone.tap('登 录');
  await phone.tap('反馈');
  // Nothing is typed after the new sign-in, so this sends what the page has kept.
  await phone.tap('提交');
  await phone.see('提交成功');
  await phone.see('开发');
  // The three attempts are the 502, the 401 and the one that succeeded; the gap skips the 401.
  const [first, , second] = await phone.log('/account/feedbacks');
  assert.equal(second.body.content, '地下室也能用，很好。');
  // The answer got lost: by its key the server knows the feedback again.
  assert.ok(first.headers['x-repeat-key']);
  assert.equal(second.headers['x-repeat-key'], first.headers['x-repeat-key']);
  await phone.tap('关于');
  await phone.see(/Domvale \d/);
});

test('opens web addresses only', async () => {
  await open('网页');
  await phone.see('没有可以打开的网页');
  const enter = async (address: string) => {
    await phone.button('更多').click();
    await phone.tap('设置H5页面地址');
    await phone.page.getByRole('textbox').filter({ visible: true }).last().fill(address);
    await phone.tap('确定');
  };
  await enter('javascript:alert(1)');
  await phone.see('请输入以http://或https://开头的地址');
  await enter(`${phone.address}/app/private36.html`);
  await phone.see('信息保护及隐私政策');
  const otherServer = 'http://elsewhere.test/';
  // The browser's requests to this address are answered by the test itself, so no such server has
  // to exist. The link's target _top asks to replace the whole page, not just the frame.
  await phone.page.route(`${otherServer}**`, route =>
    route.fulfill({ contentType: 'text/html', body: '<a href="/login" target="_top">Login</a>' }),
  );
  await enter(otherServer);
  await phone.see(otherServer);
  // The page could else put a copy of the login in the place of the app.
  await phone.page.frameLocator('iframe').getByText('Login').click();
  await phone.shoot('web-page');
  await phone.button('返回').click();
  await phone.see('反馈');
  // Had the link worked, the host would now be elsewhere.test.
  assert.equal(new URL(phone.page.url()).hostname, 'localhost');
});
