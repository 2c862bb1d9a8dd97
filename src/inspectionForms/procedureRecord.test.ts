import type { CurrentProcedure } from '@/core/inspectionFormTypes';
import { getInspectionFormCurrentProcedure, getInspectionFormDetail } from '@/services/inspectionFormService';
import { freshServer } from '../../server/testServer';
import { findFault, type OpenCheck, sendCheck } from './procedureRecord';

const server = freshServer('supervisor');
const FORM = 9002;
const USER = { userId: 501, userName: '监理甲' };
const ITEM = { itemId: 1, itemName: '保护层厚度' };
const MORNING = new Date(2024, 2, 5, 8).getTime();
const NOON = new Date(2024, 2, 5, 12).getTime();
const THE_DAY_BEFORE = new Date(2024, 2, 4, 20).getTime();

const check = {
  checkedProcedureItems: [ITEM],
  description: '合格',
  checkUsers: [USER],
  checkDate: NOON,
};

it.each([
  [{}, ''],
  [{ checkDate: MORNING }, ''],
  [{ checkDate: THE_DAY_BEFORE }, '检查日期不能早于上一工序的关闭日期：2024-03-05'],
  [{ checkedProcedureItems: [], description: '' }, '请先填写 检查内容,检查记录'],
  [{ checkUsers: [] }, '请先填写 检查人'],
])('a check with %j is told "%s"', (changes, fault) => {
  const current = { lastCompletionDate: NOON } as CurrentProcedure;
  expect(findFault({ ...check, ...changes }, current)).toBe(fault);
});

it.each([
  ['合格', '合格'],
  ['不合格', '合格'],
])('a check whose answer got lost is recorded once, sent again as %s', async (description, recorded) => {
  const { data: current } = await getInspectionFormCurrentProcedure(1001, FORM);
  const checkDate = Date.now();
  const open: OpenCheck = {};
  const send = (text: string) =>
    sendCheck(
      FORM,
      { ...check, checkDate, checkedProcedureItems: current.procedureItems, description: text },
      current,
      open,
    );
  await server.control('faults', {
    method: 'POST',
    path: '/vk-business',
    drop: true,
    afterStore: true,
    times: 1,
  });
  await expect(send('合格')).rejects.toThrow();
  expect(await send(description)).toMatchObject({ isProcedureClosed: true, isFormClosed: false });

  const form = (await getInspectionFormDetail(1001, FORM)).data;
  const records = form?.procedures?.find(({ procedureId }) => procedureId === current.procedureId)?.records;
  expect(records?.slice(1).map(record => record.description)).toEqual([recorded]);
});
