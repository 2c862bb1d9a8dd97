/*
 * Tests the reasons given for unfinished plan steps: when the statistics count them, and that a
 * repeated report is accepted while a different one is refused.
 */
import { DAY_MS } from '../period';
import type { PlanTask } from '../plans';
import { freshServer } from '../testServer';

const server = freshServer();
const ask = (method: string, path: string, body?: object) =>
  server.ask('owner', method, `/plan${path}`, body);

const REASON = {
  reason: 'UPSTREAM_DEPT_UNFINISHED',
  reasonDescription: '等待图纸',
  predictFinishDate: '2026-05-20',
};

/**
 * Resets the server to a single task, number 1, which is due now unless the case says otherwise.
 */
const useTask = (task: Partial<PlanTask>) =>
  server.control('reset', {
    planTasks: [{ id: 1, segmentId: 1, responsibleDeptId: 11, plannedEndDate: Date.now(), ...task }],
  });

// The same reason is stored in both cases; it counts for the step three days overdue and not for
// the one finished by its date.
it.each([
  ['is late', { plannedEndDate: Date.now() - 3 * DAY_MS }, 1],
  ['was done in time', { actualEndDate: Date.now() }, 0],
])('counts what a department waits for when the step %s', async (_name, task, count) => {
  await useTask({ ...task, uncompletedFeedback: REASON });
  const [project] = await ask('GET', '/statistic/planTasks/deptStatistics');
  expect(project.segments[0].depts[0].upsteamDeptReasonNumber).toBe(count);
});

it.each([
  ['open', {}],
  ['done late', { plannedEndDate: Date.now() - 3 * DAY_MS, actualEndDate: Date.now() }],
])('takes one reason for a step that is %s, however often it arrives', async (_name, task) => {
  const tell = (reasonDescription: string) =>
    ask('PUT', '/1001/plans/uncompleted/feedback/1', { ...REASON, reasonDescription });
  await useTask(task);
  // The second round sends the same body again and must get the same answer, not a refusal.
  for (const _try of [1, 2]) {
    expect((await tell('等待图纸')).uncompletedFeedback.reasonDescription).toBe('等待图纸');
  }
  expect((await tell('人手不足')).message).toBe('该节点已反馈未完成原因');
});
