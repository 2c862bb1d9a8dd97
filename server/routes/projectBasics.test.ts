/*
 * Tests what follows when projects, units, members and segments change, above all who may enter a
 * project and what he may do there. Most tests let the owner change the members and then act as
 * the person concerned, to see the effect in the answers of other routes. The fixed ids belong to
 * seeded users: 501 is the supervisor, 502 the contractor, 503 the viewer, 504 the owner and 506
 * the newcomer. Refused calls show up as a `refused` number in the answer.
 */
import type { Fields } from '../records';
import { freshServer } from '../testServer';

const server = freshServer();
const PROJECT = '/pmbasic/projects/1001';

const ask = (user: string, method: string, path: string, body?: object) =>
  server.ask(user, method, path, body);
/**
 * The unit is the number in the path; a member in it is addressed by his user id.
 */
const membersOf = (unit: number) => `${PROJECT}/coperationCorps/${unit}/coperationRoles`;
/**
 * Asks in two ways and expects them to agree: a project in the list must also answer a call for
 * its bills, and one that is not listed must refuse it with 403.
 */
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
  // The contractor gets a second unit before the change. All three changes touch unit 2, where the
  // viewer has his only place, so the viewer loses the project; the contractor keeps it in every
  // case.
  await ask('owner', 'POST', membersOf(3), { loginName: 'contractor', name: '施工甲' });
  await ask('owner', ...change);
  expect([await isOpenTo('viewer'), await isOpenTo('contractor')]).toEqual([false, true]);
  // Joining another unit opens the project again, so the loss is not lasting.
  await ask('owner', 'POST', membersOf(1), { loginName: 'viewer', name: '施工乙' });
  expect(await isOpenTo('viewer')).toBe(true);
});

/**
 * Looks for the right to change repairs among the targets of the module, as a client would before
 * it shows the button.
 */
const mayRepair = async (user: string, project: number) => {
  const module = 'Domvale_Integration_Quality_Manage_For_Mobile';
  const targets = await ask(user, 'GET', `/account/authTargets?scope=${project}&moduleCode=${module}`);
  return targets
    .find((target: Fields) => target.authTargetCode === 'Domvale_Integration_Quality_Rectification')
    .actionRights.includes('ModifyGrant');
};

it('gives back to who was away what he had, and no more', async () => {
  // Both go away and come back in the same manner. The contractor could repair before and can
  // again; the viewer could not, and his return must not give him more.
  for (const id of [502, 503]) {
    await ask('owner', 'PUT', `${membersOf(2)}/${id}`, { active: false });
    await ask('owner', 'PUT', `${membersOf(2)}/${id}`, { active: true });
  }
  expect([await mayRepair('contractor', 1001), await mayRepair('viewer', 1001)]).toEqual([true, false]);
});

it('lets somebody supervise in one project and construct in another', async () => {
  const join = (project: number, unit: number) =>
    ask('owner', 'POST', `/pmbasic/projects/${project}/coperationCorps/${unit}/coperationRoles`, {
      loginName: 'both',
      name: '两头',
    });
  // The same person joins unit 1 in project 1001 and unit 12 in project 1002. He is also named as
  // the one responsible for the defects below.
  const { userId: responsibleUserId } = await join(1001, 1);
  await join(1002, 12);
  expect([await mayRepair('both', 1001), await mayRepair('both', 1002)]).toEqual([false, true]);
  const bill = { description: '裂缝', needRectification: true, responsibleUserId };
  const create = (user: string, project: number) =>
    ask(user, 'POST', `/quality/${project}/qualityInspection/commit`, {
      ...bill,
      lastRectificationDate: Date.now(),
    });
  // The rights follow the project of the call: he may write up a defect in the first project and
  // not in the second, where the supervisor has to do it and he repairs it.
  expect(await create('both', 1001)).toMatchObject({ id: expect.any(Number) });
  expect(await create('both', 1002)).toMatchObject({ refused: 403 });
  const { id: inspectionId } = await create('supervisor', 1002);
  const step = { inspectionId, description: '已修补' };
  expect(await ask('both', 'POST', '/quality/1002/qualityRectification/commit', step)).toMatchObject({
    id: expect.any(Number),
  });
});

it('gives a new project what nobody could add in the app', async () => {
  // The steps build on one another: the building goes into the segment, and the form names both.
  // If the new project lacked its first unit or its document root, the later calls would have
  // nothing to work with.
  const { id } = await ask('owner', 'POST', '/pmbasic/projects', { code: 'X', name: '新项目' });
  const [unit] = await ask('owner', 'GET', `/pmbasic/projects/${id}/coperationCorps/list?withMember=true`);
  // Whoever creates the project is already a member of its first unit, so there is somebody who
  // can add the others.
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
  const [{ versionId }] = await ask('owner', 'GET', `/doc/${id}/docs/versions`);
  expect(await ask('owner', 'GET', `/doc/${id}/docs/versions/${versionId}/root`)).toMatchObject({
    folder: true,
    userPrivilege: { create: true },
  });
});

it('keeps a segment that has check forms, and a building in one segment', async () => {
  const segments = `${PROJECT}/segments`;
  expect(await ask('owner', 'DELETE', `${segments}?segmentIds=1`)).toMatchObject({ refused: 400 });
  // Building 5 belongs to segment 1 and building 6 to another segment. So a new segment may not
  // take 5 and segment 1 may not take 6, but segment 1 may be saved with its own 5.
  const segment = (id: number) => ({ name: '三标段', simpleName: '三标', buildings: [{ id }] });
  expect(await ask('owner', 'POST', segments, segment(5))).toMatchObject({ refused: 400 });
  expect(await ask('owner', 'PUT', `${segments}/1`, segment(6))).toMatchObject({ refused: 400 });
  expect(await ask('owner', 'PUT', `${segments}/1`, segment(5))).toMatchObject({ id: 1, buildingIds: '5' });
  // Still two segments: neither the refused deletion nor the refused new segment has left a trace.
  expect((await ask('owner', 'GET', segments)).length).toBe(2);
});

// In the last case unit 4 is the owner's and unit 2 is not. The call must fail as a whole: the
// viewer, who is in unit 2, still has the project afterwards.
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
  // The builder joins the contractor's unit and the inspector joins unit 1. Neither is given
  // rights by the test, so what they can do below comes from their units.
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
  // A builder may not write up a defect, while an inspector may. The contractor, who is
  // responsible for it, passes it on to the builder, who can then repair it.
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
  // Each call spoils one field of a delivery that is otherwise the same, so the message shows
  // which check has refused it. User 506 exists but is not in the project.
  expect(await apply({ supervisorUserId: 506 })).toMatchObject({ message: '所选监理已不在项目中' });
  expect(await apply({ segmentId: 99 })).toMatchObject({ message: '所选标段已不存在' });
});

it('refuses a defect for somebody who has left: nobody could repair it', async () => {
  const bill = { description: '裂缝', needRectification: true, lastRectificationDate: Date.now() };
  const create = (responsibleUserId: number) =>
    ask('supervisor', 'POST', '/quality/1001/qualityInspection/commit', { ...bill, responsibleUserId });
  // The viewer cannot repair, yet he may be named while the contractor is there. Once the
  // contractor is disabled, the same call is refused, and so is naming the contractor himself.
  expect(await create(503)).toMatchObject({ id: expect.any(Number) });
  await ask('owner', 'PUT', `${membersOf(2)}/502`, { active: false });
  expect(await create(502)).toMatchObject({ message: '所选责任人已不在项目中' });
  // He may only look, and has no colleague left who may do more.
  expect(await create(503)).toMatchObject({ message: '该人员没有整改权限' });
});

it('tells the people of a company by its id, which is also the id of another unit', async () => {
  const { id: project } = await ask('owner', 'POST', '/pmbasic/projects', { code: 'X', name: '新项目' });
  const units = `/pmbasic/projects/${project}/coperationCorps`;
  // Makes a company, a unit for it in the project and one member, whose name is built from the
  // company's so that the lists below can be told apart.
  const join = async (name: string, coperationAuthEnum: string) => {
    const { id: coperationId } = await ask('owner', 'POST', '/pmbasic/partners', { code: name, name });
    const unit = await ask('owner', 'POST', units, { coperationAuthEnum, coperationId });
    await ask('owner', 'POST', `${units}/${unit.id}/coperationRoles`, {
      loginName: name,
      name: `${name}的人`,
    });
    return unit;
  };
  const [supervisors, builders] = [await join('监理公司丙', 'JLDW'), await join('施工公司丙', 'SGDW')];
  // Makes sure that the clash is really there: the unit of the first company has the same number
  // as the second company. Without it the loop below would prove nothing.
  expect(supervisors.id).toBe(builders.coperationId);
  const peopleOf = async (path: string) =>
    (await ask('owner', 'GET', path)).map(({ name }: { name: string }) => name);
  // Asks by company id and by department id. With the clash, a lookup that tried unit ids first
  // would give the first company's people for the second company.
  for (const { coperationId, deptId, coperationName } of [supervisors, builders]) {
    const people = [`${coperationName}的人`];
    expect(await peopleOf(`${units}/${coperationId}/coperationRoles?active=true`)).toEqual(people);
    expect(await peopleOf(`/admin/depts/memberslist?deptId=${deptId}`)).toEqual(people);
  }

  // A page may still show a unit that is gone.
  await ask('owner', 'DELETE', `${units}?ids=${supervisors.id}`);
  // This number now fits no unit but is still the id of the second company. A write that fell back
  // to company ids would change the wrong unit, so both calls must give 404, and the last line
  // checks that the other unit has kept its kind.
  const gone = `${units}/${supervisors.id}`;
  expect(await ask('owner', 'PUT', gone, { coperationAuthEnum: 'SJDW' })).toMatchObject({ refused: 404 });
  const member = { loginName: 'viewer', name: '施工乙' };
  expect(await ask('owner', 'POST', `${gone}/coperationRoles`, member)).toMatchObject({ refused: 404 });
  expect((await ask('owner', 'GET', `${units}/list`)).at(-1)).toMatchObject({ coperationAuthEnum: 'SGDW' });
});

const NEWCOMER = { loginName: 'newcomer', name: '新账户', title: '监理员' };

// Each row is a series of changes that ends with the newcomer able to repair. The rights are
// expected to stay the lesser ones until the last change: in the second row, being in both units
// is not enough, and he has to be disabled in unit 1 first.
it.each<[string, [method: string, path: string, body?: object][]]>([
  [
    'moved',
    [
      ['POST', membersOf(1), NEWCOMER],
      ['DELETE', `${membersOf(1)}?coperationRoleIds=506`],
      ['POST', membersOf(2), NEWCOMER],
    ],
  ],
  [
    'first added to the right company',
    [
      ['POST', membersOf(1), NEWCOMER],
      ['POST', membersOf(2), NEWCOMER],
      ['PUT', `${membersOf(1)}/506`, { active: false }],
    ],
  ],
  [
    'in a company that was taken for another kind',
    [
      ['POST', membersOf(1), NEWCOMER],
      ['PUT', `${PROJECT}/coperationCorps/1`, { coperationAuthEnum: 'SGDW' }],
    ],
  ],
])('lets somebody repair who is %s', async (_name, changes) => {
  const rights = async () => {
    const repair = '/admin/auths/authTargetRights/Domvale_Integration_Quality_Rectification';
    return (await ask('newcomer', 'GET', repair)).actionRights;
  };
  // The rights are read before each change and once after the last, so a right that comes too
  // early fails the test as well.
  for (const change of changes) {
    expect(await rights()).toEqual(['BrowseAll']);
    await ask('owner', ...change);
  }
  expect(await rights()).toEqual(['BrowseAll', 'ModifyGrant']);
});

it.each([
  [1001, '专业监理工程师'],
  [1002, '总监理工程师'],
])('names the post that somebody has in project %i in new bills', async (project, inspectionUserTitle) => {
  // The title is changed in project 1001 only. The bill there takes the new one, while a bill in
  // 1002 still carries the other title.
  await ask('owner', 'PUT', `${membersOf(1)}/501`, { title: '专业监理工程师' });
  const practices = `/quality/${project}/qualityPractices`;
  const { id } = await ask('supervisor', 'POST', practices, { description: '样板' });
  expect(await ask('supervisor', 'GET', `${practices}/${id}`)).toMatchObject({ inspectionUserTitle });
});

it('leaves deleting a project to those who manage the tenant, whatever they do in it', async () => {
  // Unit 4 lets the newcomer manage members, as the next calls show, but not delete a project.
  await ask('owner', 'POST', membersOf(4), NEWCOMER);
  expect(await ask('newcomer', 'DELETE', '/pmbasic/projects/1002')).toMatchObject({ refused: 403 });
  // The owner gets a place in unit 2 before he is taken out of unit 4, so he stays in the project.
  // That he can still create and delete a project afterwards shows that this right does not hang
  // on his place in unit 4.
  expect(await ask('newcomer', 'POST', membersOf(2), { loginName: 'owner', name: '业主甲' })).toMatchObject({
    userId: 504,
  });
  await ask('newcomer', 'DELETE', `${membersOf(4)}?coperationRoleIds=504`);
  const { id } = await ask('owner', 'POST', '/pmbasic/projects', { code: 'X', name: '新项目' });
  await ask('owner', 'DELETE', `/pmbasic/projects/${id}`);
  expect(await ask('owner', 'GET', `/pmbasic/projects/${id}`)).toMatchObject({ refused: expect.any(Number) });
});
