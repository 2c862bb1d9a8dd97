/*
 * Sends quality and safety calls to a server from freshServer and compares what arrives there, or
 * what comes back, with fixed expectations. The tests of addresses first await the call and then
 * read the last entry of the server's log, so nothing else may be requested between the two. The
 * later tests look at the answers, one of them with a fault set up beforehand.
 */
import type { InventoryFilter } from '@/core/billTypes';
import { freshServer } from '../../server/testServer';
import { getQualityFacilityAcceptanceElements, getSafetyFacilityAcceptanceElements } from './equipment';
import { qualityCalls } from './quality';
import { getSafetyAddressList, getSafetyLurkingPerilTypeList, safetyCalls } from './safety';

const server = freshServer('supervisor');

const lastRequest = async () => (await server.control('log')).at(-1);
const START = '?sort=updateTime,desc&page=0&size=20';

// Each row pairs a filter with the text expected after START. An id of '0' counts as none, so the
// second row is asked for by name; with id 7 the name 'x' is dropped. Lists repeat their key, and
// empty texts vanish.
it.each<[InventoryFilter | undefined, string]>([
  [undefined, ''],
  [
    {
      qualityCheckpointId: '0',
      qualityCheckpointName: '地下 室',
      inspectionTypes: ['inspection', 'practice'],
      qcState: ['unrectified', 'delayed'],
      constructionCompanyId: '0',
    },
    '&qualityCheckpointName=%E5%9C%B0%E4%B8%8B%20%E5%AE%A4&inspectionTypes=inspection&inspectionTypes=practice&qcState=unrectified&qcState=delayed',
  ],
  [{ qcState: ['unrectified'] }, '&qcState=unrectified'],
  [{ qualityCheckpointId: 7, qualityCheckpointName: 'x', statsType: '' }, '&qualityCheckpointId=7'],
  [{ checkpointName: 'A&B#1', flawLevels: ['MAJOR'] }, '&qualityCheckpointName=A%26B%231&flawLevels=MAJOR'],
])('asks for quality bills by %j', async (filter, query) => {
  await qualityCalls.getAll('1001', 0, 20, filter);
  const { method, path, headers } = await lastRequest();
  expect([method, path]).toEqual(['GET', `/quality/1001/qualityInventory/all${START}${query}`]);
  expect(headers['x-perix-tenant']).toBe('9001');
});

// Safety sends id and name together in a list, where quality drops the name once there is a real
// id.
it('names both the id and the name of a hazard item', async () => {
  await safetyCalls.getAll(1001, 0, 20, {
    checkpointId: 7,
    checkpointName: '临边',
    lurkingPerilTypes: ['a'],
  });
  expect((await lastRequest()).path).toBe(
    `/safety/1001/safetyInventory/all${START}&safetyCheckpointId=7&safetyCheckpointName=%E4%B8%B4%E8%BE%B9&lurkingPerilTypes=a`,
  );
});

it.each([
  [
    () => qualityCalls.getInspectionAndPracticeSummary(1001, 0, 'A B'),
    'quality/1001/qualityInventory/inspectionAndPractice/summary?&qualityCheckpointName=A%20B',
  ],
  [
    () => safetyCalls.getSummary(1001, 3, 'x', 'inspection'),
    'safety/1001/safetyInventory/all/qcState/summary?&safetyCheckpointId=3&inspectionType=inspection',
  ],
  [
    () => qualityCalls.companyStatistic('flawTrend')(1001, '2024-03-01', '2024-03-07', '', '0'),
    'quality/1001/stats/flawTrend?startDate=2024-03-01&endDate=2024-03-07',
  ],
])('asks for counts (%#)', async (call, path) => {
  await call();
  expect((await lastRequest()).path).toBe(`/${path}`);
});

it('finds under the address of safety what the other modules know too', async () => {
  for (const load of [getSafetyAddressList, getSafetyLurkingPerilTypeList])
    expect((await load()).data?.[0]).toEqual(
      expect.objectContaining({ code: expect.any(String), name: expect.any(String) }),
    );
  const { data } = await getSafetyFacilityAcceptanceElements(1001, 4101);
  expect(data).toEqual((await getQualityFacilityAcceptanceElements(1001, 4101)).data);
  // Two empty lists would also be equal, so this line makes the comparison above it count.
  expect(data).not.toEqual([]);
});

it('makes one bill of a create that is tried again after its answer was lost', async () => {
  const create = () =>
    qualityCalls.createSubmitInspection(1001, 'practice', { description: '好做法' }, 'once');
  // The fault must be set before create() runs. It acts once, so the first call loses its answer
  // after the bill is stored and the second gets through.
  await server.control('faults', {
    path: '/quality/1001/qualityPractices',
    drop: true,
    afterStore: true,
    times: 1,
  });
  await expect(create()).rejects.toMatchObject({ OffNetWork: true });
  const { data } = await create();
  const { content } = (await qualityCalls.getAll(1001, 0, 2)).data;
  // Of the two bills updated last only the first has the text. A second stored bill would give
  // [true, true].
  expect(content.map(({ description }) => description === '好做法')).toEqual([true, false]);
  expect(content[0].id).toBe(data.id);
});
