/*
 * Plays out what happens to a step when the person it waits for can't take it, because he has left
 * his unit or may only look. A bill is raised, somebody tries the step too early and is refused, a
 * member leaves, and the same call is tried again. Details, lists and messages are read in
 * between, as they must change together with the permission. The numbers 501, 502 and 503 serve
 * both as the user a bill waits for and as the member who leaves, so they have to fit the server's
 * sample data.
 */
import { DAY_MS } from './period';
import { freshServer } from './testServer';

const server = freshServer();

/**
 * One address serves three ends here: POST adds a member, GET lists them, and DELETE with ids in
 * the query takes them out.
 */
const membersOf = (unit: number) => `/pmbasic/projects/1001/coperationCorps/${unit}/coperationRoles`;
const leave = (unit: number, id: number) =>
  server.ask('owner', 'DELETE', `${membersOf(unit)}?coperationRoleIds=${id}`);

// Gives units 1 and 2 a second person, so that somebody is there to stand in once 501 or 502 has
// gone. Without "as const" the pairs would widen to string or number, and the unit would no longer
// fit membersOf.
beforeEach(async () => {
  for (const [unit, loginName] of [
    [1, 'inspector'],
    [2, 'builder'],
  ] as const)
    await server.ask('owner', 'POST', membersOf(unit), { loginName, name: loginName });
});

describe.each(['quality', 'safety', 'measurement'])('in %s', kind => {
  // The kind comes twice: for quality, 'Inspection/commit' becomes
  // /quality/1001/qualityInspection/commit.
  const path = (rest: string) => `/${kind}/1001/${kind}${rest}`;
  const create = async (responsibleUserId: number) => {
    const defect = {
      description: '裂缝',
      isOk: false,
      needRectification: true,
      constructionCompanyId: 2,
      responsibleUserId,
      lastRectificationDate: Date.now() + DAY_MS,
    };
    // Measurement alone takes the defect wrapped as stateInfo beside a baseInfo; the other two
    // kinds take it bare.
    const body = kind === 'measurement' ? { baseInfo: {}, stateInfo: defect } : defect;
    return (await server.ask('supervisor', 'POST', path('Inspection/commit'), body)).id;
  };
  // A refusal comes back as an object with its status under "refused" and doesn't throw, so
  // success and refusal are compared in the same way.
  const repair = (user: string, inspectionId: number) =>
    server.ask(user, 'POST', path('Rectification/commit'), { inspectionId, description: '已修补' });
  const close = (user: string, inspectionId: number) =>
    server.ask(user, 'POST', path('Reviews/commit'), { inspectionId, status: 'closed' });
  const detail = async (user: string, id: number) =>
    (await server.ask(user, 'GET', path(`Inventory/${id}/detail`))).inspectionInfo;
  const listAssigned = async (user: string) =>
    (await server.ask(user, 'GET', path('Inventory/all?sources=MINE'))).content.map(
      (bill: { id: number }) => bill.id,
    );

  // Two handovers in one life of a bill: the repair waits for 502 of unit 2, then the review for
  // 501 of unit 1. The checks before either leaves matter as much as those after, since they show
  // that a colleague gets nothing while the person is still there.
  it('lets colleagues go on with what waits for somebody who has left, and nobody else', async () => {
    const id = await create(502);
    expect(await repair('builder', id)).toMatchObject({ refused: 403 });
    expect(await detail('builder', id)).toMatchObject({ isRectificationAssignment: false });
    await leave(2, 502);
    // The inspector belongs to unit 1, so the absence of 502 gives him nothing; withAbsent
    // compares the units.
    expect(await detail('inspector', id)).toMatchObject({ isRectificationAssignment: false });
    expect(await detail('builder', id)).toMatchObject({ isRectificationAssignment: true });
    expect(await listAssigned('builder')).toContain(id);
    expect(await repair('builder', id)).toMatchObject({ id: expect.any(Number) });
    expect(await listAssigned('builder')).not.toContain(id);

    // The repair has moved the bill on to its review, but 501 is still there, so his colleague has
    // to wait.
    expect(await close('inspector', id)).toMatchObject({ refused: 403 });
    expect(await detail('inspector', id)).toMatchObject({ isCc: false });
    await leave(1, 501);
    expect(await detail('inspector', id)).toMatchObject({ isCc: true });
    // Neither the right to remove members nor having done the repair is enough: the review goes to
    // unit 1.
    expect([await close('owner', id), await close('builder', id)]).toMatchObject([
      { refused: 403 },
      { refused: 403 },
    ]);
    expect(await close('inspector', id)).toMatchObject({ id: expect.any(Number) });
    expect(await detail('inspector', id)).toMatchObject({ qcState: 'reviewed', isCc: false });
    // A second colleague learns why he comes too late.
    expect(await close('inspector', id)).toMatchObject({ message: '复查单已存在，请勿重复提交！' });
  });

  // Nobody leaves here. Rights that all begin with Browse make 503 unable in the same sense as
  // having left, yet he is still told about the bill.
  it('lets colleagues repair what somebody was given who may only look, and asks them', async () => {
    const id = await create(503);
    expect(await repair('viewer', id)).toMatchObject({ refused: 403 });
    // Reads just the first message of the first page, so it counts on the newest standing first.
    const newest = async (user: string) =>
      (await server.ask(user, 'GET', '/message/messages?page=0&size=20')).content[0];
    // The bracket right after 待处理 tells the two texts apart: in the viewer's a comma and the hint
    // about his colleagues come first, so neither pattern fits the other text.
    const [asked, told] = [
      expect.stringMatching(/待处理（/),
      expect.stringMatching(/待处理，须由有权限的同事提交（/),
    ];
    expect(await newest('builder')).toMatchObject({ targetId: id, content: asked });
    expect(await newest('viewer')).toMatchObject({ targetId: id, content: told });
    expect(await repair('builder', id)).toMatchObject({ id: expect.any(Number) });
  });
});

it('lets colleagues accept a delivery that waits for somebody who has left', async () => {
  const bills = '/quality/1001/facilityAcceptances';
  const { content: waiting } = await server.ask('supervisor', 'GET', `${bills}?source=TODO&qcState=unaccept`);
  // Needs a delivery among the sample data that waits for the supervisor; with an empty list this
  // line throws.
  const [{ id }] = waiting;
  const result = { certificationFiles: [{}], sceneFiles: [{}], qualified: true };
  const accept = (user: string) => server.ask(user, 'POST', `${bills}/${id}/supervisorConfirm`, result);
  expect(await accept('inspector')).toMatchObject({ refused: 403 });
  await leave(1, 501);
  expect(await accept('builder')).toMatchObject({ refused: 403 });
  const { content } = await server.ask('inspector', 'GET', `${bills}?source=TODO`);
  const { acceptanceInfo } = await server.ask('inspector', 'GET', `${bills}/${id}/detail`);
  // Asked after 501 has left, so the first member still listed in unit 1 is taken as the one whom
  // list and detail must name.
  const [{ userId }] = await server.ask('owner', 'GET', membersOf(1));
  // The app offers the step to whom the bill names.
  expect([content.find((bill: { id: number }) => bill.id === id), acceptanceInfo]).toMatchObject([
    { supervisorUserId: userId },
    { supervisorUserId: userId },
  ]);
  const { supervisorConfirmInfo } = await accept('inspector');
  expect(supervisorConfirmInfo).toMatchObject({ qualified: true });
});
