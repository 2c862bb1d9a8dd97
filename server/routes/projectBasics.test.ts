import { freshServer } from '../testServer';

const server = freshServer();
const PROJECT = '/pmbasic/projects/1001';

const ask = (user: string, method: string, path: string, body?: object) =>
  server.ask(user, method, path, body);
const membersOf = (unit: number) => `${PROJECT}/coperationCorps/${unit}/coperationRoles`;
const isOpenTo = async (user: string) => {
  const { content } = await ask(user, 'GET', '/pmbasic/projects/available');
  const listed = content.some(({ id }: { id: number }) => id === 1001);
  expect((await ask(user, 'GET', '/quality/1001/qualityInventory/all')).refused).toBe(
    listed ? undefined : 403,
  );
  return listed;
};

it.each<[string, string, string, object?]>([
  ['leaves his unit', 'DELETE', `${membersOf(2)}?coperationRoleIds=503`],
  ['is disabled there', 'PUT', `${membersOf(2)}/503`, { active: false }],
  ['loses his unit', 'DELETE', `${PROJECT}/coperationCorps?ids=2`],
])('closes a project to who %s, but not while he works for another', async (_name, ...change) => {
  await ask('owner', 'POST', membersOf(3), { loginName: 'contractor', name: '施工甲' });
  await ask('owner', ...change);
  expect([await isOpenTo('viewer'), await isOpenTo('contractor')]).toEqual([false, true]);
  await ask('owner', 'POST', membersOf(1), { loginName: 'viewer', name: '施工乙' });
  expect(await isOpenTo('viewer')).toBe(true);
});

it('gives a new project what nobody could add in the app', async () => {
  const { id } = await ask('owner', 'POST', '/pmbasic/projects', { code: 'X', name: '新项目' });
  const [unit] = await ask('owner', 'GET', `/pmbasic/projects/${id}/coperationCorps/list?withMember=true`);
  expect(unit).toMatchObject({
    coperationAuthEnum: 'NBDW',
    coperationRoles: [{ userId: 504, name: '业主甲' }],
  });
  const building = await ask('owner', 'POST', `/pmbasic/projects/${id}/buildings`, {
    code: 'L1',
    name: '1#楼',
  });
  const segment = await ask('owner', 'POST', `/pmbasic/projects/${id}/segments`, {
    name: '一标段',
    simpleName: '一标',
    buildings: [building],
  });
  const form = { segmentId: segment.id, building: '1#楼', position: '底板' };
  expect(await ask('owner', 'POST', `/vk-business/${id}/inspectionForms`, form)).toMatchObject({
    inspectionFormIsClosed: false,
  });
});

it('keeps a segment that has check forms, and a building in one segment', async () => {
  const segments = `${PROJECT}/segments`;
  expect(await ask('owner', 'DELETE', `${segments}?segmentIds=1`)).toMatchObject({ refused: 400 });
  const segment = (id: number) => ({ name: '三标段', simpleName: '三标', buildings: [{ id }] });
  expect(await ask('owner', 'POST', segments, segment(5))).toMatchObject({ refused: 400 });
  expect(await ask('owner', 'PUT', `${segments}/1`, segment(6))).toMatchObject({ refused: 400 });
  expect(await ask('owner', 'PUT', `${segments}/1`, segment(5))).toMatchObject({ id: 1, buildingIds: '5' });
  expect((await ask('owner', 'GET', segments)).length).toBe(2);
});

it.each<[string, string, string, object?]>([
  ['remove himself', 'DELETE', `${membersOf(4)}?coperationRoleIds=504`],
  ['disable himself', 'PUT', `${membersOf(4)}/504`, { active: false }],
  ['remove his unit', 'DELETE', `${PROJECT}/coperationCorps?ids=2,4`],
])('does not let anybody %s: nobody might be left to bring him back', async (_name, ...change) => {
  expect(await ask('owner', ...change)).toMatchObject({ refused: 400 });
  expect([await isOpenTo('owner'), await isOpenTo('viewer')]).toEqual([true, true]);
  expect(await ask('owner', 'GET', membersOf(4))).toMatchObject([{ userId: 504, active: true }]);
});

it('gives a new member the unit and the rights of those he works with', async () => {
  const add = (unit: number, loginName: string) =>
    ask('owner', 'POST', membersOf(unit), { loginName, name: loginName, title: '施工员' });
  const { userId } = await add(2, 'builder');
  await add(1, 'inspector');
  const bill = {
    description: '裂缝',
    needRectification: true,
    constructionCompanyId: 2,
    responsibleUserId: 502,
  };
  const create = (user: string) =>
    ask(user, 'POST', '/quality/1001/qualityInspection/commit', {
      ...bill,
      lastRectificationDate: Date.now(),
    });
  expect(await create('builder')).toMatchObject({ refused: 403 });
  const { id } = await create('inspector');
  const assignment = { inspectionId: id, assignmentUsers: [{ userIdTo: userId }] };
  await ask('contractor', 'POST', '/quality/1001/qualityRectification/assignment', assignment);
  const step = { inspectionId: id, description: '已修补' };
  expect(await ask('builder', 'POST', '/quality/1001/qualityRectification/commit', step)).toMatchObject({
    id: expect.any(Number),
  });
});

it('refuses a delivery that names what is gone', async () => {
  const delivery = { segmentId: 1, facilityId: 1, quantity: 1, acceptanceUserId: 502, supervisorUserId: 501 };
  const apply = (changes: object) =>
    ask('contractor', 'POST', '/quality/1001/facilityAcceptances/commit', { ...delivery, ...changes });
  expect(await apply({ supervisorUserId: 506 })).toMatchObject({ message: '所选监理已不在项目中' });
  expect(await apply({ segmentId: 99 })).toMatchObject({ message: '所选标段已不存在' });
});
