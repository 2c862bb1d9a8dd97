/*
 * Checks the building plan, the building search, the project figures and the weekly reports
 * through requests to a test server. The clock stands still at 10:00 on 15 May 2026, so days left
 * and completion dates come out the same on any day the tests run. Most cases first reset the
 * server's data to a small plan of one building, then ask a route and compare what comes back.
 */
import { DAY_MS, toDay } from '../period';
import type { BuildingNode } from '../plans';
import type { Stored } from '../records';
import { freshServer } from '../testServer';

const server = freshServer();
const STATISTICS = '/halcyra-statistics';
const ask = (method: string, path: string, body?: object) =>
  server.ask('owner', method, STATISTICS + path, body);

const now = Date.parse('2026-05-15T10:00:00+08:00');
const day = (date: string) => Date.parse(`${date}T18:00:00+08:00`);

/** Steps of 1#楼 under one heading. */
const usePlan = (...steps: Partial<BuildingNode>[]) => {
  // The heading has id 1 and no pid; the steps get ids from 2 on and pid 1. A step's own fields
  // are spread last, so a case names just what differs, and a step without dates of its own is
  // planned to end today.
  const node = {
    tenantId: 9001,
    buildingId: 5,
    segmentId: 1,
    name: '',
    plannedEndDate: now,
    updateTime: now,
  };
  const heading = { ...node, id: 1, name: '主体工程' };
  const below = steps.map((step, index) => ({ ...node, id: index + 2, pid: 1, ...step }));
  return server.control('reset', { buildingNodes: [heading, ...below] });
};

beforeEach(() => void jest.spyOn(Date, 'now').mockImplementation(() => now));
afterEach(() => void jest.restoreAllMocks());

it('counts as work what is no heading', async () => {
  await usePlan(
    { name: '砌体', plannedEndDate: day('2026-05-20') },
    { name: '封顶', plannedEndDate: day('2026-05-18') },
  );
  const { content, totalElements } = await ask('GET', '/buildingPlan/undo/nodes');
  expect([totalElements, content.map(({ name }: Stored<BuildingNode>) => name).sort()]).toEqual([
    2,
    ['封顶', '砌体'],
  ]);
  // It is due on the 18th, before the other step on the 20th, though it comes second in the plan.
  expect((await ask('GET', '/statistics/building/5/current/nodes')).name).toBe('封顶');
  const changed = await ask(
    'GET',
    '/weekly/report/project/1001/segment/1/building/nodes?startTime=2026-05-11&endTime=2026-05-18',
  );
  expect(changed).toHaveLength(2);
});

it.each([
  ['2026-05-27', 12],
  ['2026-05-15', 0],
  ['2026-05-14', -1],
])('tells the calendar days left until %s', async (date, days) => {
  // With the heading's end today among the dates, the latest end can't lie in the past, so the
  // 14th gives 0 here.
  await usePlan({ plannedEndDate: day(date) });
  const heading = await ask('GET', '/buildingPlan/dept/1001/building/5/complete/time');
  // The heading ends today.
  expect(heading.data).toBe(Math.max(days, 0));
  // Without a heading the step's date stands alone, and the 14th gives -1.
  await server.control('reset', {
    buildingNodes: [{ id: 2, pid: 1, buildingId: 5, segmentId: 1, plannedEndDate: day(date) }],
  });
  expect((await ask('GET', '/buildingPlan/dept/1001/building/5/complete/time')).data).toBe(days);
});

it.each([
  ['2026-12-01', '2026-12-01', true],
  ['2026-12-02', '2026-12-31', false],
  ['2026-11-01', '2026-11-30', false],
])('finds buildings completed from %s to %s: %s', async (minimum, maximum, isFound) => {
  // The first data has them done 200 days from now.
  await server.control('reset', {});
  // 200 days after 15 May is 1 December. The first case has that day as both minimum and maximum,
  // so both ends have to count; the other two miss it by one day on either side.
  const search = '/statistics/building/multiconditions/query/buildings';
  const found = await ask('POST', search, { completionDate: { minimum, maximum } });
  expect(found.length > 0).toBe(isFound);
});

it('counts the area that was finished by the end of the period', async () => {
  // One step ends at 18:00 on the 10th and the other stays open. A period whose endTime is the
  // 10th stops short of that hour, so the area appears only with the 11th.
  await usePlan({ actualEndDate: day('2026-05-10') }, {});
  const areaAt = async (endTime: string) => {
    const [row] = await ask(
      'GET',
      `/statistics/project/1001/operation?startTime=2021-01-01&endTime=${endTime}`,
    );
    expect(row.projectState).toBe('在建');
    return row.completedArea;
  };
  expect(await areaAt('2026-05-10')).toBe(0);
  expect(await areaAt('2026-05-11')).toBeGreaterThan(0);
});

it('lists a filed report in every period that touches its week, and takes no second one', async () => {
  const inProject = '/weekly/report/project/1001';
  const report = { startTime: '2026-05-11', endTime: '2026-05-17', description: '按计划进行' };
  const file = () => ask('POST', `${inProject}/responsible/depts/11`, report);
  expect((await file()).refused).toBeUndefined();
  expect(await file()).toMatchObject({ refused: 400, message: expect.stringContaining('已填报') });
  const isListed = async (from: number, to: number) => {
    // The offsets are days from the 15th: -2 and 1 ask for 13 to 16 May, inside the report's week,
    // while 3 and 10 ask for 18 to 25 May, after it.
    const period = `startTime=${toDay(now + from * DAY_MS)}&endTime=${toDay(now + to * DAY_MS)}`;
    const entries = await ask('GET', `${inProject}/plan/task/responsible/depts?${period}`);
    // An entry may stand for a department that has filed nothing, so only one with an id counts.
    return entries.some(({ id }: { id?: number }) => id !== undefined);
  };
  // The 15th is a Friday.
  expect([
    await isListed(-2, 1),
    await isListed(2, 3),
    await isListed(3, 10),
    await isListed(-11, -4),
    // Its last day alone is followed by another week, and belongs to this one.
    await isListed(3, 4),
  ]).toEqual([true, true, false, false, true]);
});
