/*
 * Runs the model services against the test server, signed in as a supervisor. The cases cover the
 * order of versions, the encoding of a search, joined models and their packages, the numbering of
 * tree nodes, and what is answered or refused without a network.
 */
import { strFromU8, unzipSync } from 'fflate';
import { getModelVersions, searchModel } from '@/api/models';
import { getFloorsByBuilding } from '@/api/projectBasics';
import { storage } from '@/core/storage';
import { sharedServer } from '../../../server/testServer';
import { ModelPannelTreeData, type ModelTreeNode } from './ModelPannelTreeData';
import * as service from './modelService';

const server = sharedServer();

beforeAll(() => server.enter('supervisor'));
// True means online here, despite the name. The last case switches the network off, and this
// undoes it even if that case fails.
afterEach(() => storage.setOfflineState(true));

const countRequests = async () => (await server.control('log')).length;

it('lists the versions oldest first', async () => {
  const { data } = await getModelVersions(1001);
  expect(data.map(({ versionId }) => versionId)).toEqual([3101, 3102, 3103]);
});

it('sends a name with signs of its own as one value', async () => {
  await searchModel(1001, 3102, 'A&B#1 结构', 'rvt', true);
  // The search has to be the latest request in the log, so nothing may be sent between it and this
  // line.
  const { path } = (await server.control('log')).at(-1);
  // Unescaped, the "&" would end the name at "A", and the "#" would drop the rest, suffix and
  // isModel included.
  expect([...new URL(path, server.address).searchParams]).toEqual([
    ['name', 'A&B#1 结构'],
    ['suffix', 'rvt'],
    ['isModel', 'true'],
  ]);
});

it('joins the models of a building, whose floors are those of the project', async () => {
  const { data } = await service.buildingIdIntegrationsLastSuccess(1001, 3102);
  const integration = data.modelIntegrationDetailInfoList?.find(({ sourceId }) => sourceId === 5);
  const tree = await ModelPannelTreeData.getIntegrationsTreeData(3102, integration?.integrateId ?? '');
  expect(tree.fileList.map(({ fileName }) => fileName)).toEqual([
    '1#楼-结构.rvt',
    '1#楼-建筑.rvt',
    '1#楼-机电.rvt',
  ]);
  const mappings = (await service.floorMappingsJobsResult(1001, 3102, 5))?.data ?? [];
  const floors = (await getFloorsByBuilding(1001, 5)).data;
  for (const { projectFloorId, modelFloorId } of mappings) {
    const modelFloor = tree.floorList?.find(({ id }) => id === modelFloorId);
    // The two sides have different ids for a floor, so the pairs are compared by name.
    expect(floors.find(({ id }) => id === projectFloorId)?.name).toBe(modelFloor?.name);
  }
  // With equal counts, no floor of the joined tree goes without a mapping.
  expect(mappings).toHaveLength(tree.floorList?.length ?? 0);
});

it('has the joined models of a building packed', async () => {
  const findState = async () => (await service.getIntegrationOfflineStatus('3102-5')).data.data;
  let state = (await service.createIntegrationOfflineData('3102-5')).data.data;
  // Building takes time on the server, so the state is read every 100 ms until it is no longer
  // running. A package that is finished at once skips the loop.
  while (state?.status === 'running') {
    await new Promise(done => setTimeout(done, 100));
    state = await findState();
  }
  const { data } = await service.getIntegrationOfflineAddress('3102-5', state?.databagVersion ?? '');
  const archive = unzipSync(new Uint8Array(await (await fetch(data.data ?? '')).arrayBuffer()));
  // The archive has one numbered folder at its top, and the scene lies directly in it.
  const scene = Object.entries(archive).find(([path]) => /^pkg_\d+\/scene\.json$/.test(path))?.[1];
  expect(JSON.parse(strFromU8(scene ?? new Uint8Array())).name).toBe('1#楼');
});

it('numbers every node of a tree, parents first, and anew at each load', async () => {
  const flatten = (nodes: ModelTreeNode[]): string[] =>
    nodes.flatMap(node => [node.uId, ...flatten(node.items ?? [])]);
  const load = async () =>
    flatten((await ModelPannelTreeData.getModelTreeData(3102, 4101, 2)).treeBuildList ?? []);
  const [first, second] = [await load(), await load()];
  expect(first[0]).toMatch(/^modelTreebuild\d+$/);
  const numbers = [...first, ...second].map(uId => Number(uId.replace(/\D/g, '')));
  // Sorting the distinct numbers must change nothing: 1, 2, 3, 4 over two loads passes, while 1,
  // 2, 1, 2 fails because the second load repeats numbers.
  expect(numbers).toEqual([...new Set(numbers)].sort((one, other) => one - other));
  expect(first).toHaveLength(9);
});

it('answers the element picked last without a network, and refuses what only the server knows', async () => {
  expect((await service.getModelElementProperty(3102, 4101, 2001)).data.data?.name).toBe(
    '混凝土矩形柱 600 × 600',
  );
  storage.setOfflineState(false);
  // Counted after the online call above, so that the last line can show that none of the offline
  // calls reached the server.
  const before = await countRequests();
  storage.saveElementName({ name: '楼板' });
  // The ids play no part offline: the stored name is what comes back.
  expect(await service.getModelElementProperty(3102, 4101, 2001)).toEqual({
    data: { data: { name: '楼板' } },
  });
  expect(await service.getModelHistoryElementProperty(1001, 3102, 4101, 2001)).toBeNull();
  // Functions rather than promises, so that each call starts only when its rejection is awaited.
  for (const refused of [
    () => service.getIntegrationToken('3102-5', 3102),
    () => service.getModelBimFileToken(1001, 3102, 4101),
    () => service.getModelAttribute(1001, 3102, 4101, 2001),
    () => service.buildingIdIntegrationMapping(1001, 3102),
    () => service.createIntegrationOfflineData('3102-5'),
    () => service.getIntegrationOfflineStatus('3102-5'),
    () => service.getIntegrationOfflineAddress('3102-5', 1),
  ])
    await expect(refused()).rejects.toThrow('离线');
  expect(await countRequests()).toBe(before);
});
