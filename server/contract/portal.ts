import { type Contract, mapOf, NOTHING, page, record, type Shape } from './shapes';

const FILES = record('objectId name extension length digest targetId targetType uploadId uploadTime');

/** Something that isn't empty; nobody reads more of it. */
const DONE: Shape = () => true;

const upper = (name: string) => name[0].toUpperCase() + name.slice(1);

/** The contract says nothing about the form, so it is another one than ours. */
const OTHER_NAMES: Shape = answer => {
  if (Array.isArray(answer)) return answer.map(OTHER_NAMES);
  if (typeof answer !== 'object' || answer === null) return answer;
  return Object.fromEntries(
    Object.entries(answer).map(([name, value]) => [`item${upper(name)}`, OTHER_NAMES(value)]),
  );
};

const COUNTS = 'taskNumber finishedNumber delayFinishedNumber';

const DEPARTMENT = record(
  `responsibleDeptId responsibleDeptName deptFinishRate upsteamDeptReasonNumber ${COUNTS}`,
);

const TASK = record(
  'id name state actualScore responsibleDeptId responsibleUserName projectName projectStageName segmentName ' +
    'projectId segmentId plannedEndDate actualEndDate attachmentDescription',
  { files: FILES, uncompletedFeedback: record('reason reasonDescription predictFinishDate') },
);

const BUILDING_NODE = record(
  'id pid pname name projectId projectName projectStageName segmentId segmentName buildingId buildingName ' +
    'responsibleUserName plannedEndDate actualEndDate state objectId description',
);

const internalPlan: Contract = {
  'GET /plan/statistic/planTasks/filter': OTHER_NAMES,
  'GET /plan/statistic/planTasks/responsibleDepts': OTHER_NAMES,
  'GET /plan/statistic/planTasks/deptStatistics': record('projectName projectId projectFinishedRate', {
    segments: record('projectStageName segmentName segmentId segmentFinishedRate', { depts: DEPARTMENT }),
  }),
  'GET /plan/statistic/planTasks/titleStatistics': record(
    `responderTitle roleId responderFinishedRate ${COUNTS}`,
  ),
  'GET /plan/statistic/planTasks/taskNodeInfo': page(TASK),
  'POST /plan/:project/plans/tasks/:task': DONE,
  'PUT /plan/:project/plans/tasks/completed/:task': DONE,
  'PUT /plan/:project/plans/uncompleted/feedback/:task': DONE,
  'GET /plan/:project/building/:building/milestones': record(
    'zhuangjikaigong zongbaokaigong shoucikaipan jungongbeian xiaoshouhetongruhuo',
  ),
};

const PLAN = '/halcyra-statistics/buildingPlan';
const BUILDINGS = '/halcyra-statistics/statistics/building';

const buildings: Contract = {
  [`GET ${PLAN}/undo/nodes`]: page(BUILDING_NODE),
  [`GET ${PLAN}/dept/:project/building/:building/complete/time`]: record('data'),
  [`GET ${PLAN}/:project/buildings/:building/nodes`]: BUILDING_NODE,
  [`PUT ${PLAN}/:project/buildings/:building/nodes/:node`]: BUILDING_NODE,
  [`GET ${BUILDINGS}/:building/current/nodes`]: record('name'),
  [`POST ${BUILDINGS}/multiconditions/query/buildings`]: record(
    'id name projectId projectName projectStageName segmentName contractorCode contractorName coperationCorpId',
    { currentBuildingPlanNodeInfo: record('name'), extData: record('ext_buildingBusinessCode') },
  ),
};

const WEEKLY = '/halcyra-statistics/weekly/report';
const IN_PROJECT = `${WEEKLY}/project/:project`;
const PICTURES = `${WEEKLY}/segment/:segment/building/plan/present/pictures`;
const PROJECT = '/halcyra-statistics/statistics/project/:project';
const SEGMENT = record('id name contractorName');

const reports: Contract = {
  [`GET ${IN_PROJECT}/plan/task/updated/segments`]: SEGMENT,
  [`GET ${IN_PROJECT}/segment/:segment/plan/tasks`]: TASK,
  [`GET ${IN_PROJECT}/building/node/update/segments`]: SEGMENT,
  [`GET ${IN_PROJECT}/segment/:segment/building/nodes`]: record('name buildingName'),
  [`GET ${PICTURES}`]: record('', { files: FILES }),
  [`POST ${PICTURES}`]: DONE,
  [`GET ${IN_PROJECT}/plan/task/responsible/depts`]: record(
    'id responsibleDeptId responsibleDeptName description fillInTime startTime',
  ),
  [`POST ${IN_PROJECT}/responsible/depts/:department`]: DONE,
  [`GET ${PROJECT}/garages`]: record('id', {
    files: FILES,
    constructionProcess: record('name description'),
  }),
  [`POST ${PROJECT}/garages`]: NOTHING,
  [`PUT ${PROJECT}/garages/:garage`]: NOTHING,
  [`GET ${PROJECT}/operation`]: record('projectState plannedArea completedArea completedRatio', {
    data: record('buildingName plannedArea completedArea'),
  }),
};

const CHARTS = {
  quality: ['flawTrend', 'flawStatusDistribution', 'flawLevelDistribution'],
  safety: ['lurkingPerilTrend', 'lurkingPerilStatusDistribution', 'lurkingPerilTypeDistribution'],
};
const COMPANY_CHARTS = ['constructionCompanyDistribution', 'timelyCompletionRateDistribution'];

const charts: Contract = Object.fromEntries(
  Object.entries(CHARTS).flatMap(([kind, own]) =>
    [...own, ...COMPANY_CHARTS].map(chart => [`GET /${kind}/:project/stats/${chart}`, OTHER_NAMES]),
  ),
);

const STATISTICS = '/model/:project/boards/statistics';
const ITEMS = record('', { items: record('code count') });

/** Promised as a record; its entries have these fields. */
const RATIOS: Shape = answer =>
  mapOf(record('specialCode finishRatio'))(
    Object.fromEntries((answer as { specialCode: string }[]).map(entry => [entry.specialCode, entry])),
  );

const designBoard: Contract = {
  [`POST ${STATISTICS}/files`]: ITEMS,
  [`POST ${STATISTICS}/markups`]: ITEMS,
  [`POST ${STATISTICS}/changes`]: ITEMS,
  [`POST ${STATISTICS}/questions`]: ITEMS,
  [`POST ${STATISTICS}/questions/custom`]: record('code name count ratio', {
    subStatistics: record('code count'),
  }),
  [`POST ${STATISTICS}/questions/finishRatios`]: RATIOS,
  [`POST ${STATISTICS}/questions/efficiencies`]: OTHER_NAMES,
  'GET /model/:project/boards/versions': OTHER_NAMES,
};

export const portal: Contract = {
  ...internalPlan,
  ...buildings,
  ...reports,
  ...charts,
  ...designBoard,
};
