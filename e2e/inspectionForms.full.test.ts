/*
 * Takes one form from creation through editing to deletion on a single phone page, where each step
 * relies on what the step before left. Missing and duplicate input are refused first, then a
 * colleague's change and a lost answer are put in between.
 */
import { test } from 'node:test';
import { openModule } from './openModule';
import { openPhone } from './phone';
import { askElsewhere } from './signIn';

const phone = openPhone('full');
const FORMS = '/vk-business/1001/inspectionForms';

/** As a colleague does while the form is open here. */
const renameElsewhere = async (position: string, building: string) => {
  // A position that no form in segment 1 has leaves the id undefined, and the PUT then goes to a
  // path ending in /undefined.
  const forms: { id: number; position: string }[] = await askElsewhere(phone, 'GET', `${FORMS}?segmentId=1`);
  const { id } = forms.find(form => form.position === position) ?? {};
  await askElsewhere(phone, 'PUT', `${FORMS}/${id}`, { building });
};

test('check positions are made, renamed and deleted', async () => {
  await openModule(phone, 'supervisor', '停止点见证点');
  await phone.tap(/^地下室防水层/);
  await phone.tap('+添加检查部位');
  await phone.tap('保存');
  await phone.see('请先填写单体信息及部位信息');
  await phone.shoot('forms-new');
  await phone.input('单体').fill('1#楼');
  await phone.input('部位').fill('地下室外墙');
  await phone.tap('保存');
  await phone.see('同一标段的同一单体和部位的表单已存在！');
  await phone.input('部位').fill('集水坑');
  await phone.tap('保存并继续新建');
  // Empty inputs show that the saved form has made way for a new one. Text filled in sooner could
  // be wiped by that change.
  await phone.page.waitForFunction(() =>
    [...document.querySelectorAll('input')].every(({ value }) => !value),
  );
  await phone.input('单体').fill('2');
  await phone.button('返回').click();
  await phone.see('是否确认退出当前页面？');
  await phone.tap('退出');
  await phone.see('1#楼_集水坑');
  await phone.button('编辑1#楼_集水坑').click();
  await phone.see('编辑检查部位');
  await phone.shoot('forms-edit');
  // The open form still holds 1#楼. The later save must send the new position without putting the
  // old building back, so the row reads 1号楼_1#集水坑.
  await renameElsewhere('集水坑', '1号楼');
  await phone.input('部位').fill('1#集水坑');
  await phone.tap('保存');
  await phone.button('编辑1号楼_1#集水坑').click();
  await phone.see('编辑检查部位');
  // The form is deleted but the answer is a 502, so the second deletion asks for something already
  // gone and must still end well.
  await phone.control('faults', { method: 'DELETE', path: FORMS, afterStore: true, status: 502, times: 1 });
  await phone.tap('删除');
  await phone.answer('删除');
  await phone.see('服务器错误');
  await phone.tap('删除');
  await phone.answer('删除');
  await phone.isGone('编辑检查部位');
  await phone.isGone('1号楼_1#集水坑');
});
