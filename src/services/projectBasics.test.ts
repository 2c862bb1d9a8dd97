/*
 * Runs the project lookups against a test server, online and then offline, and the calls that make
 * a project with its picture, floors and units. The offline tests first ask online, put that
 * answer into the device's store and switch the mode, so that both answers can be compared. The
 * server's request log shows that nothing was asked for offline.
 */
import * as api from '@/api/projectBasics';
import { storage } from '@/core/storage';
import { BasicDataCache } from '@/offline/BasicDataCache';
import { freshServer } from '../../server/testServer';
import { getPmbasicSpecialty } from './dictionaries';
import * as basis from './projectBasics';
import { getMaximumSegments } from './segments';
import { UserProjectStore } from './UserProjectStore';

const server = freshServer('supervisor');
const PROJECT = 1001;

const requests = async () => (await server.control('log')).length;

// Each row holds a name, the call and the cache key of its offline answer. The keys are written
// out in full, so a lookup that starts to use another key fails here. For several unit types the
// key joins them without a separator, as in NBDWJLDW, followed by the member flag.
it.each<[string, () => Promise<unknown>, string]>([
  ['buildings', () => basis.getPmbasicBuildings(PROJECT), '/pmbasic/projects/1001/buildings'],
  ['floors', () => basis.getFloorsByBuilding(5), '/pmbasic/projects/1001/buildings/5/floors'],
  [
    'construction units',
    () => basis.getCompaniesList(PROJECT, 'SGDW'),
    '/pmbasic/projects/1001/supporters/SGDW',
  ],
  [
    'units with members',
    () => basis.getCoperationCorpsList(PROJECT, ['NBDW', 'JLDW'], true),
    '/pmbasic/projects/1001/NBDWJLDW/true',
  ],
  [
    'members',
    () => basis.getPersonList(PROJECT, 2),
    '/pmbasic/projects/1001/coperationCorps/2/coperationRoles',
  ],
  ['segments', () => getMaximumSegments(PROJECT), '/maximum/1001/segments'],
  ['specialties', () => getPmbasicSpecialty(), 'SpecialtyDict'],
])('answers the %s offline as online', async (_name, ask, key) => {
  const online = (await ask()) as { data: unknown[] };
  expect(online.data.length).toBeGreaterThan(0);
  await new BasicDataCache().updateJson(key, online);
  // The setter takes whether the device is online, so false switches to offline.
  storage.setOfflineState(false);
  const before = await requests();
  expect(await ask()).toEqual(online);
  // With the entry gone the answer has to be null, without an error and without turning to the
  // server.
  await new BasicDataCache().delete(key);
  expect(await ask()).toBeNull();
  expect(await requests()).toBe(before);
});

it('answers the stored page of projects offline, whatever the keyword', async () => {
  const online = await api.getProjects(0, 20, 9001);
  // Stored for tenant 9001 and page 0. The call below differs in size and keyword and still gets
  // this page, while the default tenant '0' has nothing stored and gets null.
  new UserProjectStore().saveProjectList(9001, 0, online);
  storage.setOfflineState(false);
  expect(await basis.getProjectsAvailable(0, 35, '二期', 9001)).toEqual(online);
  expect(await basis.getProjectsAvailable()).toBeNull();
});

it('finds projects by a name with characters that mean something in an address', async () => {
  const names = async (keyword: string) =>
    (await basis.getProjectsAvailable(0, 16, keyword))?.data.content.map(({ name }) => name);
  expect(await names('')).toEqual(['滨江一期', '滨江二期']);
  expect(await names('二期')).toEqual(['滨江二期']);
  // Sent without encoding, the keyword would end at the ampersand and the rest would count as a
  // second parameter. Encoded, it is one odd name that no project bears.
  expect(await names('一期&nameKeyword=')).toEqual([]);
});

it('makes a project with its picture, its floors and its units', async () => {
  await server.enter('owner');
  const project = await basis.createProject({ code: 'X', name: '新项目' });
  const id = project?.id ?? 0;
  expect(project).toMatchObject({ projectId: id, url: '', objectId: '' });
  const picture = { name: 'a.png', length: 3, file: new Blob(['abc']) };
  const { objectId } = await basis.uploadProjectsPeffectPicture(id, [picture]);
  const { url } = (await basis.getProjectInfo(id)) ?? {};
  expect(await (await fetch(url ?? '')).text()).toBe('abc');
  expect((await basis.getProjectInfoWithDicts(id))?.objectId).toBe(objectId);
  // No file means no uploaded picture, which ends in this message before the project itself is
  // changed.
  await expect(basis.uploadProjectsPeffectPicture(id, [])).rejects.toThrow('设置图片失败：1');

  const building = (await api.createBuild(id, { code: 'L1', name: '1#楼' })).data;
  // Four floors in all, two of them underground, leave two above ground. They are listed from the
  // lowest upwards.
  await api.createBetchFloor('0', id, building.id, { totalFloorNum: 4, undergroundFloorNum: 2 });
  const floors = (await api.getFloorList('0', id, building.id)).data;
  expect(floors.map(({ name }) => name)).toEqual(['地下2层', '地下1层', '1层', '2层']);
  // The position in the list that is sent decides orderNum, so reversing it makes the top floor
  // number 1.
  const turned = (await api.batchSaveFloor('0', id, building.id, [...floors].reverse())).data;
  expect(turned.map(({ name, orderNum }) => name + orderNum)).toEqual([
    '2层1',
    '1层2',
    '地下1层3',
    '地下2层4',
  ]);

  // The new unit has an id of its own. The role and the deletion take unit.id, while the people
  // are asked for with the coperationId 2.
  const unit = (await basis.createCoperationCorps(id, 'SGDW', 2)).data;
  await api.createCoperationRole(id, unit.id, { loginName: 'viewer', name: '施工乙' });
  expect((await api.getPersonList(id, 2)).data).toMatchObject([{ userId: 503, active: true }]);
  await api.deleteCoperationCorps(id, [unit.id]);
  expect((await api.getCompaniesList(id, 'SGDW')).data).toEqual([]);
});

it('asks under the tenant that is being edited', async () => {
  await server.enter('owner');
  expect((await api.getPartners(9002)).data.content.map(({ id }) => id)).toEqual([21, 22, 24]);
  // The same project is refused under the default tenant and answered once 9002 is passed, so the
  // tenant id must not get lost on the way.
  await expect(api.getProjectInfo(2001)).rejects.toMatchObject({ response: { status: 403 } });
  expect((await api.getProjectInfo(2001, 9002)).data.name).toBe('示范广场');
});
