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

const shoot = async (name: string) => {
  await phone.page.waitForTimeout(500);
  await phone.shoot(name);
};

const openMarkups = async () => {
  await tap('图纸');
  await tap('施工图设计');
  await press(/^1#楼一层平面图.dwg/);
  await phone.page.frameLocator('iframe >> visible=true').last().getByRole('button').first().waitFor();
  await shoot('markups-file');
  await press('更多');
  await shoot('markups-menu');
  await phone.tap('查看批注');
  await phone.see(/^卫生间墙体位置/);
};

const write = (text: string) => phone.page.getByLabel('写评论').last().pressSequentially(text);

test('whom a comment mentions finds it among his messages and answers', async () => {
  await openModule(phone, 'owner', '设计文档');
  await openMarkups();
  await shoot('markups-list');
  await tap('我的批注');
  await phone.see(/^入口门宽/);
  await tap('@我的');
  await tap(/^卫生间墙体位置/);
  await phone.see('已核对，以建筑图为准。');
  await shoot('markups-detail');

  await press('评论');
  await write('请现场复核 ');
  await shoot('markups-input');
  await press('提醒他人');
  await phone.page.getByLabel('请输入用户名称').fill('施工');
  await phone.page.keyboard.press('Enter');
  await phone.tap('施工甲');
  await shoot('markups-users');
  await phone.tap('确定');
  await phone.see('@施工甲');
  await shoot('markups-mention');
  await phone.tap('发送');
  await phone.see('请现场复核 @施工甲 ');
  await shoot('markups-sent');
  const [{ body }] = await phone.log('/tolvex/doc/containers/3202/files/4201/markups/9001/comments', 'POST');
  assert.deepEqual([body.receiverIds, body.sourceSubtype, body.moduleCode], [[502], 'drawn', 'Domvale_Model_Drawing']);

  await openModule(phone, 'contractor', '首页');
  await press(/^消息/);
  await tap(/沟通消息/);
  await phone.see(/^请现场复核/);
  await settle(phone);
  await phone.text('回复').first().click();
  await phone.see('写评论');
  await write('明天上午完成');
  await shoot('markups-reply');
  await phone.tap('发送');
  await settle(phone);
  await phone.tap(/^请现场复核/);
  await phone.see('明天上午完成');
  await shoot('markups-answered');
});
