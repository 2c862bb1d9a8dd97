import assert from 'node:assert/strict';
import { test } from 'node:test';
import { buttonOf, settle } from './offlineBill';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();

const tap = async (text: string | RegExp) => {
  await settle(phone);
  await phone.tap(text);
};

const press = async (name: string | RegExp) => {
  await settle(phone);
  await buttonOf(phone, name).click();
};

/** Without what is still sliding in. */
const shoot = async (name: string) => {
  if (process.env.SHOTS) await settle(phone);
  await phone.shoot(name);
};

const openMarkups = async () => {
  await press('更多');
  await tap('查看批注');
};

const write = (text: string) => phone.page.getByLabel('写评论').last().pressSequentially(text);

const viewer = () => phone.page.frameLocator('iframe >> visible=true').last();

test('whom a comment mentions finds it among his messages and answers', async () => {
  await openModule(phone, 'owner', '设计文档');
  await tap('图纸');
  await tap('施工图设计');
  await press(/^1#楼一层平面图/);
  await openMarkups();
  await phone.see(/^入口门宽/);
  await shoot('markups-list');
  await tap('@我的');
  await tap(/^卫生间墙体/);
  await phone.see('已核对，以建筑图为准。');
  await shoot('markups-detail');

  await press('评论');
  await write('请复核 ');
  await press('提醒他人');
  await phone.page.getByLabel('请输入用户名称').fill('施工');
  await phone.page.keyboard.press('Enter');
  await phone.tap('施工甲');
  await shoot('markups-users');
  await phone.tap('确定');
  await phone.see('@施工甲');
  await shoot('markups-mention');
  await phone.tap('发送');
  await phone.see('请复核 @施工甲 ');
  const [{ body }] = await phone.log('/tolvex/doc/containers/3202/files/4201/markups/9001/comments', 'POST');
  assert.deepEqual(
    [body.receiverIds, body.sourceSubtype, body.moduleCode],
    [[502], 'drawn', 'Domvale_Model_Drawing'],
  );

  await openModule(phone, 'contractor', '首页');
  await press(/^消息/);
  await tap(/沟通消息/);
  await phone.see(/^请复核/);
  await settle(phone);
  await phone.text('回复').first().click();
  await write('明天上午完成');
  await shoot('markups-reply');
  await phone.tap('发送');
  await tap(/^请复核/);
  await phone.see('明天上午完成');
});

test('a markup leads to its place on the joined models until its author closes it', async () => {
  await openModule(phone, 'supervisor', '设计文档');
  await tap('集成模型');
  await press(/^施工图设计/);
  await shoot('markups-versions');
  await tap('2#楼');
  await viewer().getByRole('button', { name: '全景' }).waitFor();
  await press('2#楼');
  await tap('1#楼');
  await shoot('markups-building');
  await openMarkups();
  await press('查看位置');
  await viewer().getByRole('button', { name: '全景' }).waitFor();
  await shoot('markups-place');
  await press('返回');
  await tap(/^屋面设备基础/);
  await press('更多');
  await phone.tap('关闭批注');
  await phone.see('批注已关闭');
  await buttonOf(phone, '评论').waitFor({ state: 'detached' });
  await press('返回');
  await phone.see('批注已关闭');
  await shoot('markups-closed');
});

test('a document that cannot be shown is opened by another program', async () => {
  await openModule(phone, 'supervisor', '文档中心');
  await phone.control('faults', { path: '/tolvex/doc/viewing', status: 500 });
  await tap('会议纪要');
  await tap('监理例会纪要第12期.txt');
  await phone.see('当前文件无法预览,请下载后用其他应用打开');
  await shoot('markups-download');
  const download = phone.page.waitForEvent('download');
  await phone.tap('下载');
  assert.equal((await download).suggestedFilename(), '监理例会纪要第12期.txt');
  await phone.see('打开文件');
});
