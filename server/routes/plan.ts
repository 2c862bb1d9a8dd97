/*
 * Serves plan tasks and the statistics drawn from them. Stored tasks first go through planTasksOf,
 * which keeps those in segments the caller may see and adds state, score and names. chosenTasks
 * then applies the filters of the query, and the statistics group what is left. The writes find
 * their task through the same list, so they reach no more than the reads do, and they answer with
 * the task read anew.
 */
import { isDeepStrictEqual } from 'node:util';
import { groupBy } from '../groupBy';
import { type Segment, segmentsOf } from '../organisation';
import { periodOf } from '../period';
import { completionRate, isDone, type NodeState, type PlanTask, stateOf } from '../plans';
import type { Fields, Stored } from '../records';
import { refuse } from '../refuse';
import { requireRight } from '../rights';
import { type Call, type Router, requireFields, toPage } from '../routing';
import type { Department } from '../seed/departments';

const STATISTICS = '/plan/statistic/planTasks';

/**
 * Ties a segment to its project, so that a task, which knows only its segmentId, can be given both
 * names.
 */
interface Place {
  project: Stored<Fields>;
  segment: Stored<Segment>;
}

/** Every segment that the caller may see, with its project. */
const placesOf = ({ records, caller }: Call): Place[] =>
  records
    .of('projects')
    .list({ tenantId: caller.tenantId })
    .filter(({ id }) => caller.projectIds.includes(id))
    .flatMap(project =>
      segmentsOf(records, { tenantId: caller.tenantId, projectId: project.id }).map(segment => ({
        project,
        segment,
      })),
    );

/**
 * A state that is not listed here has no score: actualScore is then undefined, which is not the
 * same as the 0 of an unfinished task.
 */
const SCORES: Partial<Record<NodeState, number>> = { FINISHED: 100, DELAY_FINISHED: 60, UNFINISHED: 0 };

/**
 * State and score are worked out at each reading and not stored, so they follow the task's dates.
 * A department that is gone leaves its name undefined.
 */
const describe = (call: Call, task: Stored<PlanTask>, { project, segment }: Place) => ({
  ...task,
  state: stateOf(task),
  actualScore: SCORES[stateOf(task)],
  responsibleDeptName: call.records.of<Department>('departments').get(task.responsibleDeptId)?.name,
  projectId: project.id,
  projectName: project.projectName,
  projectStageName: project.name,
  segmentName: segment.name,
});

type ShownTask = ReturnType<typeof describe>;

export const planTasksOf = (call: Call): ShownTask[] => {
  const places = placesOf(call);
  return call.records
    .of<PlanTask>('planTasks')
    .list({ tenantId: call.caller.tenantId })
    .flatMap(task => {
      // This is where access is decided: a task whose segment is not among the caller's places
      // falls out of the list.
      const place = places.find(({ segment }) => segment.id === task.segmentId);
      return place ? [describe(call, task, place)] : [];
    });
};

/**
 * Builds a test for one field. The values may be repeated or joined by commas:
 * status=FINISHED,UNFINISHED&status=DELAY_FINISHED allows three states. A name that is not in the
 * query lets everything pass.
 */
const wanted = (query: URLSearchParams, name: string) => {
  const values = query.getAll(name).flatMap(text => text.split(','));
  return (value: unknown) => values.length === 0 || values.includes(String(value));
};

const chosenTasks = (call: Call): ShownTask[] => {
  const { query } = call;
  // The keys must be field names of a shown task, since the filter below reads the task by them;
  // the names in the query differ. A task has to pass all of these tests.
  const isIn = {
    projectName: wanted(query, 'projectNames'),
    projectId: wanted(query, 'projectIds'),
    segmentId: wanted(query, 'segmentIds'),
    responsibleDeptId: wanted(query, 'responsibleDepts'),
    state: wanted(query, 'status'),
    roleId: wanted(query, 'roleId'),
  };
  const isInPeriod = periodOf(query);
  return planTasksOf(call)
    .filter(task => Object.entries(isIn).every(([field, test]) => test(task[field as keyof ShownTask])))
    .filter(({ plannedEndDate }) => isInPeriod(plannedEndDate));
};

const LATE: NodeState[] = ['DELAY_FINISHED', 'UNFINISHED'];

const countsOf = (tasks: ShownTask[]) => ({
  taskNumber: tasks.length,
  finishedNumber: tasks.filter(({ state }) => state === 'FINISHED').length,
  delayFinishedNumber: tasks.filter(({ state }) => state === 'DELAY_FINISHED').length,
  // A reason can be given ahead of time, for a step that is done in time after all.
  upsteamDeptReasonNumber: tasks.filter(
    ({ state, uncompletedFeedback }) =>
      LATE.includes(state) && uncompletedFeedback?.reason === 'UPSTREAM_DEPT_UNFINISHED',
  ).length,
});

/**
 * Expects at least one task, as the names are taken from the first. A group made by groupBy has
 * one.
 */
const segmentCompletion = (tasks: ShownTask[]) => ({
  projectStageName: tasks[0].projectStageName,
  segmentName: tasks[0].segmentName,
  segmentId: tasks[0].segmentId,
  segmentFinishedRate: completionRate(tasks),
  depts: groupBy(tasks, task => task.responsibleDeptId).map(([responsibleDeptId, ofDept]) => ({
    responsibleDeptId,
    responsibleDeptName: ofDept[0].responsibleDeptName,
    deptFinishRate: completionRate(ofDept),
    ...countsOf(ofDept),
  })),
});

const addStatistics = ({ get }: Router) => {
  // Segments are grouped by project name and then by the project object itself, which placesOf
  // shares among the segments of one project. A project without segments does not appear.
  get(`${STATISTICS}/filter`, call =>
    groupBy(placesOf(call), ({ project }) => project.projectName).map(([projectName, places]) => ({
      projectName,
      stages: groupBy(places, ({ project }) => project).map(([{ id, name }, inStage]) => ({
        id,
        name,
        segments: inStage.map(({ segment }) => ({ id: segment.id, name: segment.name })),
      })),
    })),
  );
  // Uses all visible tasks and not the chosen ones, so that the list of departments to choose from
  // does not shrink with the filters.
  get(`${STATISTICS}/responsibleDepts`, call =>
    groupBy(planTasksOf(call), task => task.responsibleDeptId).map(([id, tasks]) => ({
      id,
      name: tasks[0].responsibleDeptName,
    })),
  );
  // Projects of the same name count as one, with their ids joined: 1001 and 1002 give '1001,1002'.
  // The projectIds filter splits such a text again.
  get(`${STATISTICS}/deptStatistics`, call =>
    groupBy(chosenTasks(call), task => task.projectName).map(([projectName, tasks]) => ({
      projectName,
      // What has an id are its stages.
      projectId: groupBy(tasks, task => task.projectId)
        .map(([id]) => id)
        .join(','),
      projectFinishedRate: completionRate(tasks),
      segments: groupBy(tasks, task => task.segmentId).map(([, inSegment]) => segmentCompletion(inSegment)),
    })),
  );
  get(`${STATISTICS}/titleStatistics`, call =>
    groupBy(chosenTasks(call), task => task.roleId).map(([roleId, tasks]) => ({
      roleId,
      responderTitle: tasks[0].responderTitle,
      responderFinishedRate: completionRate(tasks),
      ...countsOf(tasks),
    })),
  );
  // The latest planned end comes first. The sort changes its list in place, which is harmless as
  // chosenTasks has just built it.
  get(`${STATISTICS}/taskNodeInfo`, call =>
    toPage(
      chosenTasks(call).sort((one, other) => other.plannedEndDate - one.plannedEndDate),
      call.query,
    ),
  );
};

/**
 * False also for a department that does not exist.
 */
export const isMemberOf = ({ records, caller }: Call, departmentId: number): boolean =>
  !!records.of<Department>('departments').get(departmentId)?.memberIds.includes(caller.id);

const findTask = (call: Call): ShownTask => {
  const { params, caller } = call;
  const task =
    planTasksOf(call).find(
      ({ id, projectId }) => id === Number(params.task) && projectId === Number(params.project),
    ) ?? refuse(404, '计划节点不存在');
  requireRight(caller, 'Domvale_Project_Internal_Node', 'step', {
    isOwn: isMemberOf(call, task.responsibleDeptId),
    otherwise: '只有责任部门成员可以操作',
  });
  return task;
};

/**
 * Reads the task again after the write, so that the answer carries the state and score that follow
 * from the change.
 */
const changeTask = (call: Call, { id }: ShownTask, changes: Partial<PlanTask>) => {
  call.records.of<PlanTask>('planTasks').update(id, { ...changes, updateTime: Date.now() });
  return planTasksOf(call).find(task => task.id === id);
};

const addTasks = ({ post, put, get }: Router) => {
  post('/plan/:project/plans/tasks/:task', call => {
    const { attachmentDescription, files } = call.body;
    return changeTask(call, findTask(call), { attachmentDescription, files });
  });
  // The first end date stands. A later one could turn a step finished in time into a late one.
  put('/plan/:project/plans/tasks/completed/:task', call => {
    const task = findTask(call);
    // Somebody with an older list may say so once more, days later.
    return isDone(task) ? task : changeTask(call, task, { actualEndDate: Date.now() });
  });
  put('/plan/:project/plans/uncompleted/feedback/:task', call => {
    // The description may be missing and then becomes ''. The default is stored as well, so a
    // repeated call without it still equals what was kept.
    requireFields(call.body, 'reason', 'predictFinishDate');
    const { reason, reasonDescription = '', predictFinishDate } = call.body;
    const uncompletedFeedback = { reason, reasonDescription, predictFinishDate };
    const task = findTask(call);
    // A phone that has lost the answer says the same again.
    if (isDeepStrictEqual(task.uncompletedFeedback, uncompletedFeedback)) return task;
    // Reached only when the reason differs from the stored one: the first reason given stays.
    if (task.uncompletedFeedback) refuse(400, '该节点已反馈未完成原因');
    return changeTask(call, task, { uncompletedFeedback });
  });
  get('/plan/:project/building/:building/milestones', ({ records, scope, params }) => {
    const building = records.of('buildings').get(params.building, scope) ?? refuse(404, '楼栋不存在');
    return building.milestones ?? {};
  });
};

export const planRoutes = (router: Router): void => {
  addStatistics(router);
  addTasks(router);
};
