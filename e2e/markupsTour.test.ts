/*
 * Visits the pages around markups, documents and models and takes a picture at each stop, without
 * comparing the contents. A test fails only when something it taps or waits for does not appear.
 * The helpers first let the page settle, then act, and each tour runs inside a step that records
 * where it broke off.
 */
import { test } from 'node:test';
import { buttonOf, settle } from './offlineBill';
import { openModule } from './openModule';
import { openPhone } from './phone';

const phone = openPhone();
const tap = async (text: string | RegExp) => { await settle(phone); await phone.tap(text); };
const press = async (name: string | RegExp) => { await settle(phone); await buttonOf(phone, name).click(); };
/**
 * Waits a fixed time because a picture may be taken before a page has finished moving or drawing.
 * Menus get 700 ms, viewers up to 5000 ms.
 */
const shoot = async (name: string, ms = 700) => { await phone.page.waitForTimeout(ms); await phone.shoot(name); };
const step = async (name: string, action: () => Promise<unknown>) => {
  // The picture shows the page as it was at the failure, for example fail-int. The error is thrown
  // again, as the test would otherwise pass.
  try { await action(); } catch (error) { await phone.shoot(`fail-${name}`); console.log('FAILED', name, String(error).slice(0, 300)); throw error; }
};

test('integration', async () => {
  await openModule(phone, 'owner', '设计文档');
  await step('int', async () => {
    await tap('集成模型');
    await phone.see('施工图设计');
    await press(/施工图设计/);
    await shoot('t-int', 1500);
    await tap('1#楼');
    await shoot('t-int-model', 4000);
    await press(/^1#楼/);
    await shoot('t-int-drop');
    await tap('2#楼');
    await shoot('t-int-2', 3500);
    await press('更多');
    await tap('查看批注');
    await shoot('t-int-markups', 1500);
  });
});

test('documents', async () => {
  await openModule(phone, 'supervisor', '文档中心');
  await step('doc', async () => {
    await tap('施工方案');
    await tap('塔吊布置图.pdf');
    await shoot('t-pdf', 4000);
    await press('更多');
    await tap('查看批注');
    await shoot('t-pdf-markups', 1500);
    await press('查看位置');
    await shoot('t-pdf-overlay', 5000);
    await press('返回');
    await tap(/^塔吊回转/);
    await press('更多');
    await shoot('t-detail-menu');
    await tap('关闭批注');
    await shoot('t-detail-closed', 500);
    await press('更多');
    await tap('删除批注');
    await shoot('t-detail-delete');
    // Deleting asks once more, and this confirms it. The markup was closed before, so the pictures
    // show both states.
    await phone.text('删除').click();
    await shoot('t-detail-deleted', 500);
  });
});

test('download', async () => {
  await openModule(phone, 'supervisor', '文档中心');
  await step('down', async () => {
    await phone.control('faults', { path: '/viewing', status: 500 });
    await phone.control('faults', { path: '/tolvex/doc/containers/3001/viewing', status: 500 });
    await tap('会议纪要');
    await tap('监理例会纪要第12期.txt');
    await shoot('t-txt', 2500);
  });
});

test('drawing pin and units', async () => {
  await openModule(phone, 'supervisor', '设计文档');
  await step('pin', async () => {
    await tap('图纸');
    await tap('施工图设计');
    await press(/^1#楼一层平面图.dwg/);
    await press('更多');
    await tap('查看批注');
    await press('查看位置');
    await shoot('t-drawing-pin', 3500);
    await press('返回');
    // The list has to be back from the viewer before the reply is opened, so the page is awaited
    // and then left to settle.
    await phone.see('批注');
    await settle(phone);
    await phone.text('发表评论').click();
    await shoot('t-reply-open', 1500);
    await press('提醒他人');
    await shoot('t-search');
    await tap('按单位选择');
    await shoot('t-units', 1500);
    await tap('施工公司甲');
    await shoot('t-members', 1500);
    await tap('全选');
    await shoot('t-members-all', 300);
    // Matches the beginning only, so the label may go on after 确定.
    await phone.text(/^确定/).click();
    await shoot('t-mentioned', 1500);
    await press('全屏编辑');
    await shoot('t-editor', 1000);
  });
});
