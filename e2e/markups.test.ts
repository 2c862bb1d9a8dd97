/*
 * Follows comments on drawings and models between the people they concern, and ends with a
 * document that cannot be shown. The first test writes as one user and answers as another, so its
 * second half depends on the message sent in the first. Apart from the pages themselves, the
 * logged request shows who was really addressed.
 */
import assert from 'node:assert/strict';
import { test } from 'node:test';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();

const press = async (name: string | RegExp) => {
  await phone.button(name).click();
};

const openMarkups = async () => {
  await press('更多');
  await phone.tap('查看批注');
};

/**
 * Types at the cursor, where fill would replace what is there, the mention included. The last
 * field is taken because the large page brings another one.
 */
const write = (text: string) => phone.page.getByLabel('写评论').last().pressSequentially(text);

/**
 * Takes the last visible frame, since an earlier viewer may remain in the page.
 */
const viewer = () => phone.page.frameLocator('iframe >> visible=true').last();

test('whom a comment mentions finds it among his messages and answers', async () => {
  await openModule(phone, 'owner', '设计文档');
  await phone.tap('图纸');
  // The phase above the versions has the name of one of them.
  await phone.see('方案设计');
  await phone.tap('施工图设计');
  await press(/^1#楼一层平面图/);
  await openMarkups();
  await phone.see(/^入口门宽/);
  await phone.page.locator('img[src*="markup.png"]').first().waitFor();
  await phone.shoot('markups-list');
  await phone.tap('@我的');
  await phone.tap(/^卫生间墙体/);
  await phone.see('已核对，以建筑图为准。');
  await phone.shoot('markups-detail');

  await press('评论');
  await write('请复核 ');
  await press('提醒他人');
  await phone.page.getByLabel('请输入用户名称').fill('施工');
  await phone.page.keyboard.press('Enter');
  await phone.tap('施工甲');
  await phone.shoot('markups-users');
  await phone.tap('确定');
  await phone.see('@施工甲');
  await phone.shoot('markups-mention');
  await write('墙体');
  await press('全屏编辑');
  await write('位置');
  // What was written on the large page is not lost with it.
  await phone.tap('取消');
  await press('评论');
  await phone.tap('发送');
  // The text grew in four pieces: 请复核, the mention, 墙体, and 位置 from the large page. All of them
  // have to arrive, in this order.
  await phone.see('请复核 @施工甲 墙体位置');
  const comments = '/tolvex/doc/containers/3202/files/4201/markups/9001/comments';
  const [{ body }] = await phone.waitForLog(1, comments, 'POST');
  // The mention must be sent as the user's id and not only as text, as the receiver finds the
  // message by it. Number makes 502 and "502" equal.
  assert.deepEqual(
    [body.receiverIds.map(Number), body.sourceSubtype, body.moduleCode],
    [[502], 'drawn', 'Domvale_Model_Drawing'],
  );

  await openModule(phone, 'contractor', '首页');
  await press(/^消息/);
  await phone.tap(/沟通消息/);
  await phone.see(/^请复核/);
  await phone.text('回复').first().click();
  // An empty reply must not be sent, so the button is looked at before anything is written.
  assert.equal(await phone.button('发送').isDisabled(), true);
  await write('明天上午完成');
  await phone.shoot('markups-reply');
  await phone.tap('发送');
  await phone.tap(/^请复核/);
  await phone.see('明天上午完成');
});

test('a markup leads to its place on the joined models until its author closes it', async () => {
  await openModule(phone, 'supervisor', '设计文档');
  await phone.tap('集成模型');
  await press(/^施工图设计/);
  await phone.shoot('markups-versions');
  await phone.tap('2#楼');
  await viewer().getByRole('button', { name: '全景' }).waitFor();
  // The button with the name of the building shown opens the choice of the others.
  await press('2#楼');
  await phone.tap('1#楼');
  await phone.shoot('markups-building');
  await openMarkups();
  await press('查看位置');
  await viewer().getByRole('button', { name: '全景' }).waitFor();
  await phone.shoot('markups-place');
  await press('返回');
  await phone.tap(/^屋面设备基础/);
  await press('更多');
  await phone.tap('关闭批注');
  await phone.see('批注已关闭');
  // A closed markup takes no more comments. Waiting for the button to go shows that the page has
  // followed, not only the message.
  await phone.button('评论').waitFor({ state: 'detached' });
  await press('返回');
  await phone.see('批注已关闭');
  await phone.shoot('markups-closed');
});

test('a document that cannot be shown is opened by another program', async () => {
  await openModule(phone, 'supervisor', '文档中心');
  await phone.control('faults', { path: '/tolvex/doc/viewing', status: 500 });
  await phone.tap('会议纪要');
  await phone.tap('监理例会纪要第12期.txt');
  await phone.see('当前文件无法预览,请下载后用其他应用打开');
  await phone.shoot('markups-download');
  // The wait begins before the tap, because a download that starts at once would otherwise be
  // missed.
  const download = phone.page.waitForEvent('download');
  await phone.tap('下载');
  assert.equal((await download).suggestedFilename(), '监理例会纪要第12期.txt');
  await phone.see('打开文件');
});
