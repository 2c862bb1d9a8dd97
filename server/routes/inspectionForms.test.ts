/*
 * Tests the inspection form endpoints through a shared server, asking as named users. The first
 * test sends a batch as a phone would after working offline and reads the stored form back; the
 * table then goes through the refusals. Several rows rely on data that the server already holds,
 * such as form 9003.
 */
import type { InspectionFormBatch } from '@/core/inspectionFormTypes';
import { sharedServer } from '../testServer';

const server = sharedServer();

const FORMS = '/vk-business/1001/inspectionForms';
/**
 * The first test stores a form at this place. Later rows that reuse it are refused for another
 * reason before the check for duplicates is reached.
 */
const PLACE = { segmentId: 1, segmentName: '一标段', building: '1#楼', position: '屋面' };
/**
 * Both ids are null, as for a record that the server hasn't numbered yet.
 */
const record = (procedureId: number, itemId: number, checkDate: number) => ({
  lastRecordId: null,
  recordId: null,
  procedureId,
  procedureName: '',
  checkedProcedureItems: [{ itemId, itemName: '' }],
  checkDate,
  checkUsers: [{ userId: 501, userName: '监理甲' }],
});

it('makes a form of a phone’s batch, with the procedures that the phone knew', async () => {
  const batch: InspectionFormBatch = {
    ...PLACE,
    id: null,
    state: 'done',
    records: [record(1, 11, 7), record(1, 12, 5), record(2, 21, 6)],
    initProcedures: [
      { id: 1, name: '基层', orderNum: 1, procedureItems: [11, 12].map(id => ({ id, name: '' })) },
      { id: 2, name: '涂料', orderNum: 2, procedureItems: [{ id: 21, name: '' }] },
    ],
  };
  const answer = await server.ask('supervisor', 'POST', `${FORMS}/inBatch`, batch);
  expect(answer).toEqual({ id: expect.any(Number), inspectionFormIsClosed: true });
  const form = await server.ask('supervisor', 'GET', `${FORMS}/${answer.id}`);
  expect(form).toMatchObject({ ...PLACE, state: 'done', completionDate: 6 });
  // Records are numbered across the whole form in the order sent, so procedure 1 gets 1 and 2, and
  // procedure 2 gets 3.
  expect(form.procedures[0].records.map(({ id }: { id: number }) => id)).toEqual([1, 2]);
});

/**
 * Called without an argument it leaves procedureItems undefined, which is not an array and so is
 * refused.
 */
const withItems = (procedureItems?: unknown[]) => ({
  ...PLACE,
  initProcedures: [{ id: 1, name: '基层', orderNum: 1, procedureItems }],
});

// Each row gives the name, user, method, path after FORMS, body, expected status and a part of the
// expected message.
it.each<[string, string, string, string, object | undefined, number, string]>([
  ['the same place', 'supervisor', 'POST', '', { ...PLACE, position: '地下室底板' }, 500, '表单已存在'],
  ['no position', 'supervisor', 'POST', '', { ...PLACE, position: '' }, 400, 'position'],
  ['an unknown segment', 'supervisor', 'POST', '', { ...PLACE, segmentId: 11 }, 400, '标段不存在'],
  ['a form without the right', 'contractor', 'POST', '', PLACE, 403, '权限'],
  ['a batch without the right', 'contractor', 'POST', '/inBatch', { ...PLACE, id: 9003 }, 403, '权限'],
  ['a deletion without the right', 'contractor', 'DELETE', '/9003', undefined, 403, '权限'],
  ['an unknown form', 'supervisor', 'GET', '/7', undefined, 404, '不存在'],
  ['an unknown procedure', 'supervisor', 'POST', '/9003/records', record(7, 1, 1), 400, '工序不存在'],
  ['a procedure without items', 'supervisor', 'POST', '/inBatch', withItems(), 400, '缺少检查项'],
  ['an item that says nothing', 'supervisor', 'POST', '/inBatch', withItems([null]), 400, 'procedureItems'],
  ['no date', 'supervisor', 'POST', '/9003/records', record(10011, 1, Number.NaN), 400, 'checkDate'],
])('refuses %s', async (_name, user, method, path, body, status, message) => {
  // The test server answers a refusal as a value with its status, so there is no rejection to
  // catch.
  expect(await server.ask(user, method, FORMS + path, body)).toEqual({
    refused: status,
    message: expect.stringContaining(message),
  });
});
