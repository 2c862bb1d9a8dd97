import type { Id } from '@/core/types';
import { freshServer } from '../../server/testServer';
import type { AttachmentFile } from './attachment';
import * as facility from './facility';

const server = freshServer();
const PROJECT = 1001;
const FILES = [{ objectId: 'o1', name: 'a.png' }] as AttachmentFile[];

const findMaterial = async () => {
  const { data } = await facility.getFacilityTypes();
  const root = data.find(({ props }) => props.category === '材料类型');
  const ids = data.filter(({ props }) => props.parentId === root?.id).map(({ id }) => id);
  return (await facility.getFacilities(ids)).data[0].id;
};

const apply = async (ownerUserId?: number) => {
  await server.enter('contractor');
  const { data } = await facility.commitFacilityAcceptance(
    PROJECT,
    {
      segmentId: 1,
      facilityId: await findMaterial(),
      quantity: '30',
      acceptanceUserId: 502,
      supervisorUserId: 501,
      ownerUserId,
    },
    `key${ownerUserId}`,
  );
  return data.id;
};

type Step = (id: Id) => Promise<unknown>;

const accept =
  (qualified: boolean, needTest = false): Step =>
  id =>
    facility.facilitySupervisorConfirm(PROJECT, id, {
      acceptanceId: id,
      needTest,
      ...(needTest && { sendUserId: 501 }),
      qualified,
      certificationFiles: FILES,
      sceneFiles: FILES,
    });
const confirm =
  (qualified: boolean): Step =>
  id =>
    facility.facilityOwnerConfirm(PROJECT, id, { acceptanceId: id, qualified, files: FILES });
const sample =
  (sendOrder: 1 | 2): Step =>
  id =>
    facility.facilityTest(PROJECT, id, {
      acceptanceId: id,
      sendOrder,
      quantity: '3',
      sendDate: Date.now(),
      files: FILES,
    });
const report =
  (sendOrder: 1 | 2, qualified: boolean): Step =>
  id =>
    facility.facilityReport(PROJECT, id, { acceptanceId: id, sendOrder, qualified, files: FILES });

const stateOf = async (id: Id) =>
  (await facility.getFacilityDetail(PROJECT, id)).data?.acceptanceInfo.qcState;

it.each<[string, number | undefined, [login: string, step: Step, state: string][]]>([
  ['accepted at the gate', undefined, [['supervisor', accept(true), 'accepted']]],
  ['sent away', 504, [['supervisor', accept(false, true), 'exit']]],
  [
    'tested twice',
    504,
    [
      ['supervisor', accept(true, true), 'unconfirm'],
      ['owner', confirm(true), 'untest'],
      ['supervisor', sample(1), 'testing'],
      ['supervisor', report(1, false), 'unretest'],
      ['supervisor', sample(2), 'retesting'],
      ['supervisor', report(2, true), 'tested'],
    ],
  ],
])('leads a delivery that is %s through its states', async (_name, ownerUserId, steps) => {
  const id = await apply(ownerUserId);
  for (const [login, step, state] of steps) {
    await server.enter(login);
    await step(id);
    expect(await stateOf(id)).toBe(state);
  }
});

it('lets only the named person take a step, and only once', async () => {
  const id = await apply();
  await expect(accept(true)(id)).rejects.toMatchObject({ response: { status: 403 } });
  await server.enter('supervisor');
  await accept(true)(id);
  await expect(accept(true)(id)).rejects.toMatchObject({ response: { status: 400 } });
});

it('counts, filters and finds the deliveries', async () => {
  await server.enter('supervisor');
  const before = (await facility.getFacilityCount(PROJECT)).data;
  await apply();
  const idsOf = async (filter: facility.FacilityFilter) =>
    (await facility.getFacilityAcceptances(PROJECT, 0, 50, filter)).data.content.map(({ id }) => id);
  expect(await idsOf({ sources: ['MINE'], qcState: ['unaccept'], segments: [1] })).toHaveLength(2);
  await server.enter('supervisor');
  const after = (await facility.getFacilityCount(PROJECT)).data;
  expect(after.todoCount).toBe(before.todoCount + 1);
  expect(await idsOf({ sources: ['TODO'] })).toHaveLength(after.todoCount);
  expect(await idsOf({ startDate: '2020-1-1', endDate: '2020-2-1' })).toEqual([]);
  expect((await facility.searchFacilityData(PROJECT, '螺纹&钢', 0, 20)).data.content).toEqual([]);
  expect((await facility.searchFacilityData(PROJECT, '螺纹', 0, 20)).data.content.length).toBeGreaterThan(0);
});

it('makes one delivery of an application that was sent twice', async () => {
  expect(await apply(504)).toBe(await apply(504));
});
