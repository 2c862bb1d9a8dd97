/*
 * Tests findFault on plain objects and sendCheck against a test server, which can drop answers and
 * switch between users. The server tests open a form with openCheck, disturb the sending, and
 * compare the descriptions recorded before and after, so that a lost or doubled check shows up.
 */
import type { CurrentProcedure } from '@/core/inspectionFormTypes';
import { serverNow } from '@/core/serverFacts';
import { Attempt } from '@/forms/Attempt';
import { getInspectionFormCurrentProcedure, getInspectionFormDetail } from '@/services/inspectionFormService';
import { freshServer } from '../../server/testServer';
import { findFault, sendCheck } from './procedureRecord';

const server = freshServer('supervisor');
const FORM = 9002;
const USER = { userId: 501, userName: '监理甲' };
const ITEM = { itemId: 1, itemName: '保护层厚度' };
/**
 * Months count from 0, so these lie on 5 March and the last one on the 4th. MORNING is four hours
 * before NOON but on the same day, which is why it still passes as a date.
 */
const MORNING = new Date(2024, 2, 5, 8).getTime();
const NOON = new Date(2024, 2, 5, 12).getTime();
const THE_DAY_BEFORE = new Date(2024, 2, 4, 20).getTime();

/**
 * Complete by itself; each row below changes only what it tests.
 */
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

it('lets a check follow another that was dated in the future', () => {
  const now = serverNow();
  // Three days ahead. findFault takes the earlier of this and the present, so a check dated today
  // is not refused.
  const current = { lastCompletionDate: now + 3 * 86_400_000 } as CurrentProcedure;
  expect(findFault({ ...check, checkDate: now }, current)).toBe('');
});

/** A form as it was opened; answers what sends it. */
const openCheck = async () => {
  const { data: current } = await getInspectionFormCurrentProcedure(1001, FORM);
  const filled = { ...check, checkDate: Date.now(), checkedProcedureItems: current.procedureItems };
  // One attempt serves all calls of the returned function, so a second call counts as another try
  // of the same check and not as a new one.
  const attempt = new Attempt();
  return (description: string) => sendCheck(FORM, { ...filled, description }, current, attempt);
};

const listDescriptions = async () =>
  (await getInspectionFormDetail(1001, FORM)).data?.procedures?.flatMap(({ records = [] }) =>
    records.map(({ description }) => description),
  ) ?? [];

// The columns after the fault are the text of the second try, the text that must end up recorded,
// and whether the user has to be told that his change came too late. If the first try was stored,
// its text stays; if it never came, the changed text is recorded.
it.each([
  ['got lost', { afterStore: true }, '合格', '合格', false],
  ['got lost before it was changed', { afterStore: true }, '不合格', '合格', true],
  ['never came, while somebody else has recorded one', {}, '不合格', '不合格', false],
])('a check whose answer %s is recorded once', async (_name, fault, description, recorded, hasOldContent) => {
  const submit = await openCheck();
  // The fault strikes once, so the first submit fails and the second gets through. It concerns
  // only POST, which leaves the reading below alone.
  await server.control('faults', { method: 'POST', path: '/vk-business', drop: true, times: 1, ...fault });
  const before = await listDescriptions();
  await expect(submit('合格')).rejects.toThrow();
  const others = 'afterStore' in fault ? [] : ['业主已查'];
  if (others.length > 0) {
    await server.enter('owner');
    await (await openCheck())(others[0]);
    await server.enter('supervisor');
  }
  // In the last row a colleague's check lies between the two tries, yet no warning comes, because
  // sendCheck skips it while a try is open.
  expect(await submit(description)).toMatchObject({ hasOldContent });
  expect(await listDescriptions()).toEqual([...before, ...others, recorded]);
});

it('says once that a colleague was quicker', async () => {
  const submit = await openCheck();
  await server.enter('owner');
  await (await openCheck())('业主已查');
  await server.enter('supervisor');
  const before = await listDescriptions();
  // The refusal comes before anything is sent, so the list must be unchanged. The second submit
  // passes because sendCheck remembers the opened procedure as warned.
  await expect(submit('合格')).rejects.toThrow('刚被检查过');
  expect(await listDescriptions()).toEqual(before);
  await submit('合格');
  expect(await listDescriptions()).toHaveLength(before.length + 1);
});

it('offers only what is open, where the server still lists what was ticked before', async () => {
  const listItems = async () =>
    (await getInspectionFormCurrentProcedure(1001, FORM)).data.procedureItems.map(({ itemName }) => itemName);
  // Read before the setting changes, so the same names in the same order are expected under both.
  const open = await listItems();
  await server.control('settings', { isPlain: true });
  expect(await listItems()).toEqual(open);
});
