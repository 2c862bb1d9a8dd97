/*
 * Gives every segment of both tenants a list of plan tasks, and every building in it details and a
 * two-level tree of construction steps. All times are set relative to now by dates, so the mix of
 * finished, late and overdue work looks the same whenever the seed runs. Segments, buildings,
 * departments and roles are looked up in the records and have to be there first.
 */
import type { Building, Segment } from '../organisation';
import { DAY_MS } from '../period';
import type { BuildingNode, PlanTask } from '../plans';
import type { Fields, Records, Stored } from '../records';
import type { Department } from './departments';
import { PORTAL_TENANT, TENANT } from './people';

const TASKS = ['施工图审查', '总包招标', '样板间验收', '电梯采购', '园林方案评审', '竣工资料归档'];

const BUILDING_STEPS: [name: string, parts: string[]][] = [
  ['地基与基础', ['桩基施工', '基础底板浇筑']],
  ['主体结构', ['主体封顶', '砌体施工']],
  ['竣工验收', ['消防验收', '竣工备案']],
];

/** Planned every few days around today: early ones are done, some of them late, and some are overdue. */
const dates = (index: number, count: number, everyDays: number) => {
  // For the six tasks, seven days apart, index 0 is due 21 days ago and index 3 now. Indexes 0 and
  // 1 are done, one day early and two days late; index 2, due a week ago, stays open and is
  // overdue.
  const plannedEndDate = Date.now() + (index - count / 2) * everyDays * DAY_MS;
  const isDone = index < count / 2 - 1;
  const actualEndDate = isDone ? plannedEndDate + (index % 2 ? 2 : -1) * DAY_MS : undefined;
  // The newest changes are of today: a week that has just begun has some too.
  const updateTime = Date.now() - Math.max(count - index - 2, 0) * DAY_MS;
  return { plannedEndDate, actualEndDate, updateTime };
};

const seedTasks = (records: Records, tenantId: number, { id: segmentId }: Stored<Segment>) => {
  const departments = records
    .of<Department>('departments')
    .list({ tenantId })
    .filter(({ type }) => type === 'DEPARTMENT');
  // Roles are taken by position, the second for odd indexes and the fourth for even ones, so each
  // tenant needs at least four roles in a stable order. It also needs a department, since the
  // remainder by an empty list finds nothing and reading its id throws.
  const roles = records.of('roles').list({ tenantId });
  for (const [index, name] of TASKS.entries()) {
    const role = roles[index % 2 ? 1 : 3];
    records.of<PlanTask>('planTasks').insert(
      {
        name,
        segmentId,
        responsibleDeptId: departments[index % departments.length].id,
        roleId: role.id,
        responderTitle: role.name,
        responsibleUserName: '业主甲',
        ...dates(index, TASKS.length, 7),
      },
      { tenantId },
    );
  }
};

const seedNodes = (records: Records, tenantId: number, segmentId: number, buildingId: number) => {
  const nodes = records.of<BuildingNode>('buildingNodes');
  // Each step takes three places in the schedule, two for its parts and one for itself, so a third
  // part would collide with the step.
  const count = BUILDING_STEPS.length * 3;
  const add = (name: string, index: number, pid?: number) =>
    nodes.insert(
      { name, pid, buildingId, segmentId, responsibleUserName: '施工甲', ...dates(index, count, 20) },
      { tenantId },
    );
  for (const [step, [name, parts]] of BUILDING_STEPS.entries()) {
    // The step is inserted first because its parts need its id as pid, yet it is dated after them:
    // step 1 has place 5, its parts 3 and 4.
    const { id } = add(name, step * 3 + 2);
    for (const [part, partName] of parts.entries()) add(partName, step * 3 + part, id);
  }
};

const details = (): Fields => ({
  businessCode: 'Domvale_Building_High',
  deliveryStandardCode: 'Domvale_Delivery_Decorated',
  completionStandardCode: 'Domvale_Completion_Filed',
  basicTypeCode: 'Domvale_Foundation_Pile',
  milestones: {
    zhuangjikaigong: Date.now() - 300 * DAY_MS,
    zongbaokaigong: Date.now() - 240 * DAY_MS,
    shoucikaipan: Date.now() - 60 * DAY_MS,
    jungongbeian: Date.now() + 200 * DAY_MS,
    xiaoshouhetongruhuo: Date.now() + 260 * DAY_MS,
  },
});

export const seedPlan = (records: Records): void => {
  for (const tenantId of [TENANT, PORTAL_TENANT]) {
    for (const segment of records.of<Segment>('segments').list({ tenantId })) {
      seedTasks(records, tenantId, segment);
      // '6,7' becomes 6 and 7; an empty text would become building 0.
      for (const buildingId of segment.buildingIds.split(',').map(Number)) {
        records.of<Building>('buildings').update(buildingId, details());
        seedNodes(records, tenantId, segment.id, buildingId);
      }
    }
  }
};
