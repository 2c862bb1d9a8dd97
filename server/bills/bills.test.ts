/*
 * Sends calls for quality and safety bills to one shared server, each request going out as one of
 * four named users. The first block runs the same tests for both kinds and resets the records once
 * per kind, so its tests leave bills behind for each other and compare differences or use ids of
 * their own. The tests after it reset for themselves, because they compare whole lists and totals
 * or need a known start. A refusal comes back as an ordinary answer with refused and message, so
 * nothing has to be caught.
 */
import { DAY_MS } from '../period';
import { sharedServer } from '../testServer';

const server = sharedServer();

const startAfresh = () => server.control('reset', {});

type User = 'supervisor' | 'contractor' | 'viewer' | 'owner';
const ask = (user: User, method: string, path: string, body?: object) => server.ask(user, method, path, body);

const tomorrow = () => Date.now() + DAY_MS;
/**
 * Changes are spread last, so a change to undefined takes a default away instead of keeping it, as
 * the Practices row does with needRectification. User 502 is the contractor, which is why repair
 * works for him by default.
 */
const bill = (changes = {}) => ({
  id: '_1600000000000',
  inspectId: '_1600000000000',
  description: '裂缝',
  qualityCheckpointId: 2,
  qualityCheckpointName: '裂缝',
  lurkingPerilItems: [{ id: 1, name: '临边未设防护栏杆' }],
  flawLevel: 'GENERAL',
  constructionCompanyId: 2,
  constructionCompanyName: '施工公司甲',
  responsibleUserId: 502,
  needRectification: true,
  lastRectificationDate: tomorrow(),
  strovaFileId: 77,
  elementId: '1001',
  drawingStrovaFileId: 78,
  drawingPositionX: 1,
  drawingPositionY: 2,
  ...changes,
});

describe.each(['quality', 'safety'])('%s bills', kind => {
  // Runs once per kind and not between tests, so bills pile up inside the block and no test here
  // may rely on an absolute total of all bills.
  beforeAll(startAfresh);
  // The kind stands in the path twice: for quality, Inspection/commit becomes
  // /quality/1001/qualityInspection/commit.
  const path = (rest: string) => `/${kind}/1001/${kind}${rest}`;
  const create = async (changes = {}, word = 'Inspection/commit', user: User = 'supervisor') =>
    (await ask(user, 'POST', path(word), bill(changes))).id;
  const detail = (id: number, user: User = 'supervisor') =>
    ask(user, 'GET', path(`Inventory/${id}/detail?fileId=${id}`));
  const stateOf = async (id: number) => (await detail(id)).inspectionInfo.qcState;
  const repair = (inspectionId: number, user: User = 'contractor') =>
    ask(user, 'POST', path('Rectification/commit'), { inspectionId, description: '已修补', files: [] });
  const review = (inspectionId: number, status: string, lastRectificationDate?: number) =>
    ask('supervisor', 'POST', path('Reviews/commit'), {
      inspectionId,
      status,
      lastRectificationDate,
      files: [],
    });

  // Without /commit the bill stays staged. A committed one waits for rectification, except an
  // acceptance that needs none, which is accepted at once, and a good practice, which counts as
  // reviewed from the start.
  it.each([
    ['Inspection', {}, 'staged'],
    ['Inspection/commit', {}, 'unrectified'],
    ['Acceptance/commit', {}, 'unrectified'],
    ['Acceptance/commit', { needRectification: false }, 'accepted'],
    ['Practices/commit', { needRectification: undefined }, 'reviewed'],
  ])('begin as %s %j in the state %s', async (word, changes, state) => {
    expect(await stateOf(await create(changes, word))).toBe(state);
  });

  it('go through rectification and review until they are closed', async () => {
    const id = await create();
    const states = [];
    await repair(id);
    states.push(await stateOf(id));
    await review(id, 'notAccepted', tomorrow() + DAY_MS);
    states.push(await stateOf(id));
    await repair(id);
    await review(id, 'closed');
    states.push(await stateOf(id));
    expect(states).toEqual(['unreviewed', 'unrectified', 'reviewed']);
    const { progressInfos } = await detail(id);
    expect(progressInfos.map(({ billType }: { billType: string }) => billType)).toEqual([
      '整改',
      '复查',
      '整改',
      '复查',
    ]);
    // Steps of the same type must not share an id, so four steps have to give four different ones.
    expect(new Set(progressInfos.map((step: { id: number }) => step.id)).size).toBe(4);
  });

  it('show everywhere, and leave every list when they are deleted', async () => {
    const counted = async () => {
      const states = await ask('supervisor', 'GET', path('Inventory/all/qcState/summary?'));
      return states.find(({ qcState }: { qcState: string }) => qcState === 'staged').count;
    };
    // Read before the bill exists, so the last entry of find is a difference: 1 while the staged
    // bill is there, 0 once it is gone.
    const before = await counted();
    // Files 770 and 780 are used by no other test here, so the model and the drawing can be
    // expected to hold exactly this one bill.
    const id = await create({ strovaFileId: 770, drawingStrovaFileId: 780 }, 'Inspection');
    const find = async () => {
      // One entry per page is enough to see that the newest bill comes first. After the deletion
      // another bill must still be in the list, or reading its id would throw.
      const all = await ask('supervisor', 'GET', path('Inventory/all?page=0&size=1'));
      const found = await ask(
        'supervisor',
        'GET',
        path(`Inventory/fuzzyMatchResults?keywords=${kind === 'quality' ? 'ZJ' : 'AQ'}-${id}`),
      );
      const elements = await ask('supervisor', 'GET', path('Inventory/all/model/770/elements'));
      const dots = await ask('supervisor', 'GET', path('Inventory/all/drawings/780/drawingPositions'));
      return [
        all.content[0].id === id,
        found.totalElements,
        elements.length,
        dots.length,
        (await counted()) - before,
      ];
    };
    expect(await find()).toEqual([true, 1, 1, 1, 1]);
    expect((await ask('supervisor', 'DELETE', path(`Inspection/${id}`))).id).toBe(id);
    expect(await find()).toEqual([false, 0, 0, 0, 0]);
  });

  it('forget what an edit has cleared, and keep who made them', async () => {
    const id = await create({}, 'Inspection');
    // An edit replaces the whole form: elementId is absent from this body and so disappears. The
    // creator is the exception, as the 1 sent here does not displace 501, the supervisor.
    await ask('supervisor', 'PUT', path(`Inspection/${id}`), { description: '新', creatorId: 1 });
    const { inspectionInfo } = await detail(id);
    expect(inspectionInfo).toMatchObject({ id, description: '新', creatorId: 501, qcState: 'staged' });
    expect(inspectionInfo.elementId).toBeUndefined();
  });

  it('are handed to a colleague, who alone sees them as his', async () => {
    const id = await create();
    const assignment = (userIdTo: number) => ({
      inspectionId: id,
      assignmentUsers: [{ userIdTo, userNameTo: 'x' }],
    });
    const assign = (userId: number) =>
      ask('contractor', 'POST', path('Rectification/assignment'), assignment(userId));
    expect((await assign(501)).refused).toBe(400);
    await assign(503);
    // The flag depends on who asks: true for the viewer, 503, who received the bill, and false for
    // the contractor who passed it on.
    const flags = async (user: User) => (await detail(id, user)).inspectionInfo.isRectificationAssignment;
    expect([await flags('viewer'), await flags('contractor')]).toEqual([true, false]);
  });

  // Each attempt gets the id of a bill freshly committed by the supervisor and still unrectified;
  // rows that need no such bill ignore it. That state is what makes the review, the edit and the
  // deletion of the given bill fail.
  it.each<[string, number, string, (id: number) => Promise<{ refused?: number; message?: string }>]>([
    ['a viewer creates', 403, '操作权限', () => ask('viewer', 'POST', path('Inspection'), bill())],
    ['the wrong person rectifies', 403, '责任人', id => repair(id, 'owner')],
    ['there is nothing to review', 400, '复查单已存在', id => review(id, 'closed')],
    [
      'a submitted bill is edited',
      400,
      '不允许编辑',
      id => ask('supervisor', 'PUT', path(`Inspection/${id}`), {}),
    ],
    [
      'a submitted bill is deleted',
      400,
      '只能删除待提交',
      id => ask('supervisor', 'DELETE', path(`Inspection/${id}`)),
    ],
    ['a deleted bill is deleted', 400, '非法请求', () => ask('owner', 'DELETE', path('Inspection/1'))],
    ['an unknown bill is read', 404, '不存在', () => detail(1)],
    [
      'a deadline has passed',
      400,
      '不能早于当天',
      () =>
        ask(
          'supervisor',
          'POST',
          path('Inspection/commit'),
          bill({ lastRectificationDate: Date.now() - DAY_MS }),
        ),
    ],
    [
      'nobody is responsible',
      400,
      'responsibleUserId',
      () => ask('supervisor', 'POST', path('Inspection/commit'), bill({ responsibleUserId: '' })),
    ],
  ])('refuse when %s', async (_, status, message, attempt) => {
    expect(await attempt(await create())).toEqual({
      refused: status,
      message: expect.stringContaining(message),
    });
  });

  it('refuse a second rectification', async () => {
    const id = await create();
    await repair(id);
    expect((await repair(id)).message).toBe('整改单已存在，请勿重复提交！');
  });

  it('count in charts as their lists show them', async () => {
    // Days are counted at UTC+8: adding 8 hours before cutting the ISO text turns 18:00 UTC on the
    // 1st into the 2nd. The 32 hours below are those 8 plus 24, which gives the following day.
    const today = new Date(Date.now() + 8 * 3_600_000).toISOString().slice(0, 10);
    const next = new Date(Date.now() + 32 * 3_600_000).toISOString().slice(0, 10);
    await create();
    const trend = kind === 'quality' ? 'flawTrend' : 'lurkingPerilTrend';
    const [day] = await ask(
      'supervisor',
      'GET',
      `/${kind}/1001/stats/${trend}?startDate=${today}&endDate=${today}`,
    );
    // The filters narrow the list to inspections and acceptances in three states, so the staged
    // bills that earlier tests left behind stay out of the comparison.
    const list = await ask(
      'supervisor',
      'GET',
      path(
        `Inventory/all?inspectionTypes=inspection&inspectionTypes=acceptance&startDate=${today}&endDate=${next}&qcState=unrectified&qcState=unreviewed&qcState=reviewed&statsType=${trend}`,
      ),
    );
    // Without this, two zeros would pass the comparison below.
    expect(day.count).toBeGreaterThan(0);
    expect(day.count).toBe(list.totalElements);
  });
});

it('keeps the draft of a rectification for its author only, and none for quality', async () => {
  await startAfresh();
  const steps = (kind: string) => `/${kind}/1001/${kind}Rectification`;
  const create = async (kind: string) =>
    (await ask('supervisor', 'POST', `/${kind}/1001/${kind}Inspection/commit`, bill())).id;
  const quality = { inspectionId: await create('quality'), description: '草稿' };
  // Quality has no call for saving a rectification without committing it, hence the 404.
  expect((await ask('contractor', 'POST', steps('quality'), quality)).refused).toBe(404);

  const inspectionId = await create('safety');
  const path = steps('safety');
  const step = await ask('contractor', 'POST', path, { inspectionId, description: '草稿' });
  const staged = (user: User) => ask(user, 'GET', `${path}/staged?inspectionId=${inspectionId}`);
  expect(await staged('contractor')).toMatchObject({ id: step.id, description: '草稿', projectId: 1001 });
  expect(await staged('supervisor')).toBeNull();
  const shown = async () =>
    (await ask('supervisor', 'GET', `/safety/1001/safetyInventory/${inspectionId}/detail`)).progressInfos;
  expect(await shown()).toEqual([]);
  // Committing turns the same record into a step: the id stays, the new text replaces the draft's,
  // and from then on deletion is refused.
  await ask('contractor', 'PUT', `${path}/${step.id}/commit`, { inspectionId, description: '完成' });
  expect(await shown()).toMatchObject([{ id: step.id, description: '完成' }]);
  expect((await ask('contractor', 'DELETE', `${path}/${step.id}`)).message).toBe('只能删除待提交的整改单');
});

it('tells whoever is copied of each step once, and nobody of his own', async () => {
  await startAfresh();
  const clear = { messages: [] };
  // Replaces the starting messages by none, because the lists below are compared whole.
  await server.control('reset', clear);
  const copies = [504, 502, 501].map(userId => ({ userId }));
  const { id: inspectionId } = await ask(
    'supervisor',
    'POST',
    '/quality/1001/qualityInspection/commit',
    bill({ notificationUsers: copies }),
  );
  const step = (user: User, word: string, body: object) =>
    ask(user, 'POST', `/quality/1001/quality${word}/commit`, { inspectionId, ...body });
  await ask('contractor', 'POST', '/quality/1001/qualityRectification/assignment', {
    inspectionId,
    assignmentUsers: [{ userIdTo: 503, userNameTo: '施工乙' }],
  });
  await step('contractor', 'Rectification', {});
  await step('supervisor', 'Reviews', { status: 'notAccepted', lastRectificationDate: tomorrow() });
  await step('contractor', 'Rectification', {});
  await step('supervisor', 'Reviews', { status: 'closed' });
  const newsOf = async (user: User) => {
    const { content } = await ask(user, 'GET', '/message/messages?page=0&size=20');
    // The list comes newest first and is turned round to follow the events; the type sits inside
    // content, which is JSON text.
    return content.map((message: { content: string }) => JSON.parse(message.content).messageType).reverse();
  };
  // One copy for each of five commits: the bill, two rectifications and two reviews. The
  // assignment brings him none.
  expect(await newsOf('owner')).toEqual(Array(5).fill('抄送通知'));
  // He is responsible at the first commit and again at the rejection, where that notice takes the
  // place of the copy. Only the closing reaches him as a copy, and his own two rectifications
  // bring nothing.
  expect(await newsOf('contractor')).toEqual(['整改通知', '整改通知', '抄送通知']);
  // Given to him, and sent back.
  expect(await newsOf('viewer')).toEqual(['整改通知', '整改通知']);
  // One for each rectification he has to review; his own commits stay silent although he is on the
  // copy list.
  expect(await newsOf('supervisor')).toEqual(['复查通知', '复查通知']);
});

it.each(['quality', 'safety'])('tells every construction unit of a good practice in %s', async kind => {
  await startAfresh();
  const readCount = async (user: User) =>
    (await ask(user, 'GET', '/message/messages?page=0&size=1')).totalElements;
  const users: User[] = ['contractor', 'viewer', 'owner'];
  const count = () => Promise.all(users.map(readCount));
  const before = await count();
  const praise = { description: '样板间', notifyAllConstructionDept: true };
  await ask('supervisor', 'POST', `/${kind}/1001/${kind}Practices/commit`, praise);
  // Follows the order of users. The messages are not emptied here, so each count is compared with
  // its own start.
  const [contractor, viewer, owner] = before;
  expect(await count()).toEqual([contractor + 1, viewer + 1, owner]);
});

it('lists bills for the asking user', async () => {
  await startAfresh();
  const totals = async (user: User, query: string) =>
    (await ask(user, 'GET', `/quality/1001/qualityInventory/all?${query}`)).totalElements;
  const all = await totals('supervisor', '');
  const mine = await totals('supervisor', 'sources=MINE');
  const copied = await totals('supervisor', 'sources=CC');
  // Own and copied bills add up to the whole, 7 + 2 = 9. The totals in this test rest on the
  // records that a reset restores and have to change with them.
  expect([mine, copied, all]).toEqual([7, 2, 9]);
  expect(await totals('contractor', 'sources=OTHER')).toBe(8);
  expect(await totals('supervisor', 'qcState=unrectified')).toBe(2);
  expect(await totals('supervisor', 'qcState=delayed')).toBe(1);
  expect(await totals('supervisor', 'qcState=reviewed&practiceQcStates=practiceReviewed')).toBe(2);
  expect(await totals('supervisor', 'qualityCheckpointId=2')).toBe(2);
});
