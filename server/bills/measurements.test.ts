/*
 * Tests the measurement calls: a draft is made from baseInfo, gathers results item by item, is
 * committed into a state that follows from its result, and may then go through rectification and
 * review. States are read back through the detail call and not taken from the answer to a commit.
 * Records are not reset between tests, so the one test that counts bills in lists starts with a
 * reset. Refusals arrive as plain answers with refused and message.
 */
import { DAY_MS } from '../period';
import { sharedServer } from '../testServer';

const server = sharedServer();

type User = 'supervisor' | 'contractor' | 'viewer' | 'owner';
const ask = (user: User, method: string, path: string, body?: object) =>
  server.ask(user, method, `/measurement/1001/measurement${path}`, body);

/**
 * The items come without isOk, so a new bill has a place and a list to fill but no result yet.
 */
const baseInfo = {
  buildingName: 'B1',
  floorName: 'F05',
  partialId: 1,
  strovaFileId: 77,
  elementId: '11',
  drawingStrovaFileId: 78,
  items: [
    { itemId: 1, itemName: '截面尺寸' },
    { itemId: 2, itemName: '表面平整度' },
  ],
};
/**
 * The value tells rounds apart: it is 1 unless given, and the review that is saved twice sends 9
 * and then 3.
 */
const measured = (itemId: number, isOk: boolean, value = 1) => ({
  itemId,
  isOk,
  measurementRecords: [{ isOk, measureValues: [{ index: 0, value }] }],
});
const repairable = () => ({
  isOk: false,
  needRectification: true,
  lastRectificationDate: Date.now() + DAY_MS,
  responsibleUserId: 502,
  constructionCompanyId: 2,
});

const create = async () => (await ask('supervisor', 'POST', 'Inspection', { baseInfo })).id;
/**
 * The records travel inside stateInfo here, whereas drafts send them beside it; recordsOf accepts
 * both and prefers those beside.
 */
const submit = (id: number, stateInfo: object, records: object[] = []) =>
  ask('supervisor', 'PATCH', `Inspection/${id}/commit`, { stateInfo: { ...stateInfo, records } });
const info = async (id: number, user: User = 'supervisor') =>
  (await ask(user, 'GET', `Inventory/${id}/detail?fileId=${id}`)).inspectionInfo;
const repair = (inspectionId: number) =>
  ask('contractor', 'POST', 'Rectification/commit', { inspectionId, description: '已打磨', files: [] });

it.each<[string, object, string]>([
  ['all passes', { isOk: true }, 'qualified'],
  ['something fails', { isOk: false, needRectification: false }, 'unqualified'],
  ['something has to be rectified', repairable(), 'unrectified'],
])('ends as measured when %s', async (_name, stateInfo, state) => {
  const id = await create();
  expect((await info(id)).qcState).toBe('staged');
  await submit(id, stateInfo);
  expect((await info(id)).qcState).toBe(state);
});

it('gathers the items one after the other, and keeps the place', async () => {
  const id = await create();
  await ask('supervisor', 'PATCH', `Inspection/${id}`, { records: [measured(1, true)] });
  // This body names neither the place nor item 1. toFields merges by itemId into what is stored,
  // so both survive.
  await ask('supervisor', 'PATCH', `Inspection/${id}`, {
    records: [measured(2, false)],
    stateInfo: { isOk: false },
  });
  const { items, buildingName, isOk } = await info(id);
  expect([buildingName, isOk]).toEqual(['B1', false]);
  expect(items).toMatchObject([
    { ...measured(1, true), itemName: '截面尺寸', standard: { unit: 'mm' } },
    { ...measured(2, false), itemName: '表面平整度' },
  ]);
});

it('makes one bill of what a phone has gathered offline', async () => {
  // The phone's own negative inspectionId is left out by toFields, so the bill gets its id from
  // the server, and the code is built on that one.
  const { id, code } = await ask('supervisor', 'POST', 'Inspection/commit', {
    baseInfo,
    stateInfo: { inspectionId: -1_600_000_000_000, isOk: true },
    records: [measured(1, true), measured(2, true)],
  });
  expect(code).toBe(`SC-${id}`);
  expect(await info(id)).toMatchObject({
    qcState: 'qualified',
    items: [measured(1, true), measured(2, true)],
  });
});

describe('the review of a rectified bill', () => {
  const rectified = async () => {
    const id = await create();
    await submit(id, repairable(), [measured(1, false), measured(2, true)]);
    await repair(id);
    return id;
  };
  // Names the bill's first step, its rectification, by the bill's id times 1000 plus 1: 12001 for
  // bill 12.
  const review = (id: number) => ({ baseInfo: { inspectionId: id, rectificationId: id * 1000 + 1 } });

  it('is kept for later, goes on and closes the bill', async () => {
    const id = await rectified();
    const records = [measured(1, false, 9)];
    const step = await ask('supervisor', 'POST', 'Reviews', { ...review(id), records });
    const again = [measured(1, true, 3)];
    // The second save replaces the kept item that has the same itemId, which is why 3 and not 9 is
    // read back.
    await ask('supervisor', 'PATCH', `Reviews/${step.id}`, { ...review(id), records: again });
    const staged = await ask('supervisor', 'GET', `Reviews/staged?inspectionId=${id}`);
    expect(staged).toMatchObject({ id: step.id, inspectionId: id, items: again });
    // A saved review is only a draft and leaves the state of the bill alone.
    expect((await info(id)).qcState).toBe('unreviewed');
    const stateInfo = { inspectionId: id, isOk: true, status: 'closed', description: '合格' };
    await ask('supervisor', 'PATCH', `Reviews/${step.id}/commit`, { stateInfo, records: again });
    const qualified = await ask('owner', 'POST', `Inspection/${id}/qualified`);
    expect(qualified).toEqual({ refused: 400, message: '该单据已复查关闭' });
    const bill = await info(id);
    // takeResults puts the reviewed isOk on item 1 and leaves item 2, which was not in the review,
    // at true. Now every item passes, so the bill's own isOk turns true.
    expect(bill).toMatchObject({ qcState: 'reviewed', isOk: true });
    // What was measured first stays to be seen.
    expect(bill.items[0]).toMatchObject({
      isOk: true,
      measurementRecords: measured(1, false).measurementRecords,
    });
  });

  it('belongs to its own bill, whichever the body names', async () => {
    const [id, other] = [await rectified(), await create()];
    await submit(other, { isOk: true }, [measured(1, true)]);
    const step = await ask('supervisor', 'POST', 'Reviews', { ...review(id), records: [measured(1, true)] });
    const stateInfo = { inspectionId: other, isOk: false, status: 'notAccepted', needRectification: false };
    // Both baseInfo and stateInfo point at the other bill. takeResults goes by the bill that the
    // step belongs to, so the failed item lands on the first one and the other must still read
    // true.
    await ask('supervisor', 'PATCH', `Reviews/${step.id}/commit`, {
      baseInfo: { inspectionId: other },
      stateInfo,
      records: [measured(1, false)],
    });
    expect([(await info(id)).isOk, (await info(other)).isOk]).toEqual([false, true]);
  });

  it.each<[string, object, string]>([
    ['sends it back', { needRectification: true, lastRectificationDate: Date.now() + DAY_MS }, 'unrectified'],
    ['leaves it at that', { needRectification: false }, 'unqualified'],
  ])('%s when an item fails again', async (_name, result, state) => {
    const id = await rectified();
    const draft = { ...review(id), records: [measured(1, false)] };
    // A draft is saved first, although the commit below does not name it, to see that none is left
    // afterwards.
    await ask('supervisor', 'POST', 'Reviews', draft);
    const stateInfo = { inspectionId: id, isOk: false, status: 'notAccepted', ...result };
    await ask('supervisor', 'POST', 'Reviews/commit', { stateInfo, records: [measured(1, false)] });
    expect((await info(id)).qcState).toBe(state);
    expect(await ask('supervisor', 'GET', `Reviews/staged?inspectionId=${id}`)).toBeNull();
  });
});

it('shows a bill everywhere, and nowhere once it is deleted', async () => {
  // The totals below include the starting records, so bills from the tests above have to go first:
  // 4 are staged or qualified with the new one, 3 without it.
  await server.control('reset', {});
  const id = await create();
  const find = async () => [
    (await ask('supervisor', 'GET', 'Inventory/all?page=0&size=1&qcState=')).content[0].id === id,
    (await ask('supervisor', 'GET', 'Inventory/all?qcState=staged,qualified')).totalElements,
    (await ask('supervisor', 'GET', 'Inventory/fuzzyMatchResults?keywords=F05')).totalElements,
    (await ask('supervisor', 'GET', 'Inventory/all/drawings/78/drawingPositions')).length,
    await ask('supervisor', 'GET', 'Inventory/all/model/77/elements?partialId=1'),
    (
      await ask(
        'supervisor',
        'GET',
        'Inventory/all/model/77/elements/Inspections?partialId=1&elementIds=11,12',
      )
    ).map(({ elementId }: { elementId: string }) => elementId),
  ];
  // Elements 11 and 12 are both asked for at the end, but only 11 carries a bill, so one entry
  // comes back.
  expect(await find()).toEqual([true, 4, 1, 1, ['11'], ['11']]);
  await ask('supervisor', 'DELETE', `Inspection/${id}`);
  expect(await find()).toEqual([false, 3, 0, 0, [], []]);
});

// Each attempt receives the id of a fresh draft, not of a committed bill; rows that need a later
// state bring the draft there themselves.
it.each<[string, number, string, (id: number) => Promise<{ refused?: number; message?: string }>]>([
  ['a viewer measures', 403, '操作权限', () => ask('viewer', 'POST', 'Inspection', { baseInfo })],
  ['items have no result', 400, 'isOk', id => submit(id, { isOk: null })],
  [
    'nobody is responsible',
    400,
    'responsibleUserId',
    id => submit(id, { ...repairable(), responsibleUserId: null }),
  ],
  [
    'the supervisor accepts by hand',
    403,
    '操作权限',
    id => ask('supervisor', 'POST', `Inspection/${id}/qualified`),
  ],
  ['a draft is accepted by hand', 400, '尚未提交', id => ask('owner', 'POST', `Inspection/${id}/qualified`)],
  [
    'there is nothing to review',
    400,
    '复查单已存在',
    id => ask('supervisor', 'POST', 'Reviews', { baseInfo: { inspectionId: id } }),
  ],
  [
    'a bill that has passed is accepted by hand',
    400,
    '已合格',
    async id => {
      await submit(id, { isOk: true });
      return ask('owner', 'POST', `Inspection/${id}/qualified`);
    },
  ],
  [
    'a bill was accepted by hand before its rectification came',
    400,
    '已被设为合格',
    async id => {
      // The owner's decision falls between the commit and the repair, so a rectification that the
      // bill was waiting for is now refused.
      await submit(id, repairable());
      await ask('owner', 'POST', `Inspection/${id}/qualified`);
      return repair(id);
    },
  ],
  ['a deleted bill is changed', 404, '不存在', () => ask('supervisor', 'PATCH', 'Inspection/1', {})],
])('refuses when %s', async (_name, status, message, attempt) => {
  expect(await attempt(await create())).toEqual({
    refused: status,
    message: expect.stringContaining(message),
  });
});

it('lets the owner accept a bill by hand', async () => {
  const id = await create();
  await submit(id, { isOk: false });
  await ask('owner', 'POST', `Inspection/${id}/qualified`);
  expect(await info(id)).toMatchObject({
    qcState: 'qualified',
    isOk: true,
    isManualSet: true,
    manualSetUserId: 504,
  });
});

it('is not accepted by hand through what its author sends', async () => {
  const claim = { isManualSet: true, manualSetUserId: 504, manualSetUserName: '业主甲', manualSetTime: 1 };
  // The claim takes both ways into toFields: in baseInfo at the creation and in stateInfo at the
  // commit.
  const { id } = await ask('supervisor', 'POST', 'Inspection', { baseInfo: { ...baseInfo, ...claim } });
  await submit(id, { ...repairable(), ...claim });
  // Looks for the names and not the values: none of the four may appear in the bill at all.
  expect(Object.keys(await info(id)).filter(name => name in claim)).toEqual([]);
});
