/*
 * Runs the plan calls against a test server and checks what they wrote by reading it back through
 * other calls. The tests share one server, entered as the owner; the building test enters it as
 * other users on the way, because the right to report depends on who asks.
 */
import { freshServer } from '../../server/testServer';
import { upLoadFiles } from './attachment';
import * as plan from './plan';

const server = freshServer('owner');
const PROJECT = 1001;

/**
 * Reads only the first page, so the tests compare totalElements and not the length of content.
 */
const openTasks = async () =>
  (await plan.getInternalNodes({ projectIds: [PROJECT], status: ['IN_PROGRESS', 'UNFINISHED'] })).data;

it('takes a completed task off the open ones and into the rates', async () => {
  const before = await openTasks();
  // The cast hides a possible undefined; without a task of department 11 the test stops at the
  // next call.
  const task = before.content.find(({ responsibleDeptId }) => responsibleDeptId === 11) as plan.InternalNode;
  await plan.nodeFeedback(PROJECT, task.id, {
    reason: 'UPSTREAM_DEPT_UNFINISHED',
    reasonDescription: '等待图纸',
    predictFinishDate: '2030-01-01',
  });
  // The feedback given before has to survive the completion.
  expect((await plan.commitInternalNode(PROJECT, task.id)).data).toMatchObject({
    id: task.id,
    uncompletedFeedback: { reasonDescription: '等待图纸' },
  });
  expect((await openTasks()).totalElements).toBe((before.totalElements ?? 0) - 1);
  const filter = { projects: ['滨江花园'], stages: [PROJECT] };
  const [{ projectFinishedRate, segments }] = (await plan.statisticPlanTasksStatistics('dept', filter)).data;
  // 5 of 12 is 41.67 percent, rounded to 42.
  expect(projectFinishedRate).toBe(Math.round((5 / 12) * 100));
  expect(segments).toHaveLength(2);
});

it('includes the last day of a period', async () => {
  // Months count from 0, so 4 is May, and the last day, 31 May, has to go out as 2024-06-01.
  await plan.statisticPlanTasksStatistics('title', {
    startDate: new Date(2024, 4, 1).getTime(),
    endDate: new Date(2024, 4, 31).getTime(),
    projects: ['A&B 花园', '二期'],
  });
  // The latest entry of the log is the request just made. The & inside a name is encoded while the
  // comma between names stays bare, and lists not given leave no parameter.
  expect((await server.control('log')).at(-1).path).toBe(
    `/plan/statistic/planTasks/titleStatistics?startTime=2024-05-01&endTime=2024-06-01&projectNames=A%26B%20${encodeURIComponent('花园')},${encodeURIComponent('二期')}`,
  );
});

it('takes the report on a building from the people of its contractor once', async () => {
  const find = async () => (await plan.getBuildNodes()).data.content[0] as plan.BuildingPlanNode;
  let node = await find();
  // Reads node when called, so a later report uses the node fetched after the change of user.
  const report = async () => {
    const [photo] = await upLoadFiles([{ name: 'a.png', length: 3, file: new Blob(['abc']) }]);
    const props = { ...node, files: [photo], description: '已封顶', actualEndDate: '2026-01-02' };
    const { projectId, buildingId, id: nodeId } = node;
    return (await plan.updateBuildNode({ projectId, buildingId, nodeId, props })).data;
  };
  await expect(report()).rejects.toMatchObject({ response: { status: 403 } });
  await server.enter('supervisor');
  await expect(report()).rejects.toMatchObject({ response: { status: 403 } });
  // In the portal he also works for the contractor.
  await server.enter('owner', 2001, 9002);
  node = await find();
  const done = await report();
  expect(done).toMatchObject({ description: '已封顶', state: 'FINISHED', objectId: expect.any(String) });
  const { projectId, buildingId, id: nodeId } = node;
  const props = { ...node, actualEndDate: '2030-01-01' };
  // A second report is not refused: it answers with the first one, and the new date has no effect.
  expect((await plan.updateBuildNode({ projectId, buildingId, nodeId, props })).data).toEqual(done);
});

it('files the weekly report of a department once for its week', async () => {
  // The end is the day after the last: 2 to 9 March covers seven days.
  const week = { projectId: PROJECT, startTime: '2026-03-02', endTime: '2026-03-09' };
  await plan.reportCommit({ ...week, responsibleDeptId: 11, description: '按计划进行' });
  const reports = async (period: object) =>
    (await plan.getDeptsList({ projectId: PROJECT, ...period })).data.map(
      ({ description }: { description?: string }) => description,
    );
  // The second department hasn't filed, so its description is undefined.
  expect(await reports(week)).toEqual(['按计划进行', undefined]);
  // Starts on the day the first week ends, and the report must not show up here as well.
  expect(await reports({ startTime: '2026-03-09', endTime: '2026-03-16' })).toEqual([undefined, undefined]);
  await expect(plan.reportCommit({ ...week, responsibleDeptId: 12, description: '' })).rejects.toMatchObject({
    response: { status: 400 },
  });
});
