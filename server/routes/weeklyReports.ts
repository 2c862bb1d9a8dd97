/*
 * Serves the weekly report of a project: segments whose tasks or building nodes changed in a
 * period, pictures for a segment, reports of departments, garages, and the area finished so far.
 * The period comes from each request's query, and the calls for changes share inPeriod, which
 * filters by project and update time. Pictures, department reports and garages are stored here;
 * the changes and the area figures are worked out anew on each request.
 */
import { groupBy } from '../groupBy';
import { type Building, segmentsOf, standardOf } from '../organisation';
import { DAY_MS, noonOf, periodOf, startOfDay, toTime } from '../period';
import type { BuildingNode } from '../plans';
import type { Fields } from '../records';
import { refuse } from '../refuse';
import { requireRight } from '../rights';
import { type Call, type Router, requireFields } from '../routing';
import { buildingNodesOf, workOf } from './buildingPlan';
import { isMemberOf, planTasksOf } from './plan';

const WEEKLY = '/halcyra-statistics/weekly/report';
const IN_PROJECT = `${WEEKLY}/project/:project`;
const PICTURES = `${WEEKLY}/segment/:segment/building/plan/present/pictures`;
const PROJECT = '/halcyra-statistics/statistics/project/:project';

type Dated = { projectId: number; segmentId: number; updateTime: number };

/**
 * Generic so that the items come back with their full type, though only the fields of Dated are
 * read.
 */
const inPeriod = <Item extends Dated>(call: Call, items: Item[]): Item[] => {
  const isInPeriod = periodOf(call.query);
  return items.filter(
    ({ projectId, updateTime }) => projectId === Number(call.params.project) && isInPeriod(updateTime),
  );
};

/**
 * Goes through the segments and not the items, so a segment appears once however many of its items
 * changed.
 */
const segmentsWith = (call: Call, items: Dated[]) => {
  const ids = inPeriod(call, items).map(({ segmentId }) => segmentId);
  return segmentsOf(call.records, call.scope).filter(({ id }) => ids.includes(id));
};

const ofSegment = <Item extends Dated>(call: Call, items: Item[]) =>
  inPeriod(call, items).filter(({ segmentId }) => segmentId === Number(call.params.segment));

const addPlanChanges = ({ get }: Router) => {
  get(`${IN_PROJECT}/plan/task/updated/segments`, call => segmentsWith(call, planTasksOf(call)));
  get(`${IN_PROJECT}/segment/:segment/plan/tasks`, call => ofSegment(call, planTasksOf(call)));
  get(`${IN_PROJECT}/building/node/update/segments`, call =>
    segmentsWith(call, workOf(buildingNodesOf(call))),
  );
  get(`${IN_PROJECT}/segment/:segment/building/nodes`, call =>
    ofSegment(call, workOf(buildingNodesOf(call))),
  );
};

/**
 * The path names no project, so the segment is looked up in each of the caller's projects; one
 * found in none of them is answered with a 404. Start and end are compared as text, so pictures
 * are found again only when both are sent exactly as they were saved.
 */
const findPictures = (call: Call) => {
  const { records, caller, params, query } = call;
  const { tenantId } = caller;
  const isOwn = caller.projectIds.some(projectId =>
    records.of('segments').get(params.segment, { tenantId, projectId }),
  );
  if (!isOwn) refuse(404, '标段不存在');
  const period = { startTime: query.get('startTime') ?? '', endTime: query.get('endTime') ?? '' };
  const segmentId = Number(params.segment);
  const known = records
    .of('segmentPictures')
    .list({ tenantId })
    .find(
      one =>
        one.segmentId === segmentId && one.startTime === period.startTime && one.endTime === period.endTime,
    );
  return { known, place: { segmentId, ...period } };
};

const addPictures = ({ get, post }: Router) => {
  get(PICTURES, call => ({ files: findPictures(call).known?.files ?? [] }));
  post(PICTURES, call => {
    // The body itself is the list of files, not an object holding one.
    const files = Array.isArray(call.body) ? call.body : refuse(400, '缺少参数：files');
    const { known, place } = findPictures(call);
    const pictures = call.records.of('segmentPictures');
    // One record is kept for a segment and period: a second post replaces its whole list of files
    // instead of adding to it.
    return known ? pictures.update(known.id, { files }) : pictures.insert({ ...place, files }, call.scope);
  });
};

/**
 * Whether any day of the report's week lies in the period that was asked for. A period that ends on a Saturday
 * belongs to the week before that day.
 */
const overlaps = ({ query }: Call) => {
  // A missing bound becomes infinite, so the period is open on that side.
  const from = toTime(query.get('startTime')) ?? Number.NEGATIVE_INFINITY;
  const to = toTime(query.get('endTime')) ?? Number.POSITIVE_INFINITY;
  return ({ startTime }: Fields) => {
    const weekEnd = startOfDay(startTime) + 7 * DAY_MS;
    // Take a report that starts on day 0, so weekEnd is the start of day 7. A period from day 1 to
    // day 8 matches because 7 > 1. From day 7 to day 14 fails both tests, but from day 7 to day 8
    // matches by the second one, as 8 less one day is 7.
    return startTime < to && (weekEnd > from || weekEnd === to - DAY_MS);
  };
};

/** Every department with tasks in the project; one that has not reported yet comes without an id. */
const addReports = ({ get, post }: Router) => {
  get(`${IN_PROJECT}/plan/task/responsible/depts`, call => {
    const reports = call.records.of('departmentReports').list(call.scope);
    const tasks = planTasksOf(call).filter(({ projectId }) => projectId === call.scope.projectId);
    // Departments come from the tasks, so one without tasks in the project is not listed even if
    // it has reported. A department with two matching reports gives two rows.
    return groupBy(tasks, task => task.responsibleDeptId).flatMap(([responsibleDeptId, ofDept]): Fields[] => {
      const department = { responsibleDeptId, responsibleDeptName: ofDept[0].responsibleDeptName };
      const filed = reports.filter(
        report => report.responsibleDeptId === responsibleDeptId && overlaps(call)(report),
      );
      return filed.length > 0 ? filed.map(report => ({ ...department, ...report })) : [department];
    });
  });
  post(`${IN_PROJECT}/responsible/depts/:department`, call => {
    const { records, scope, body, params } = call;
    requireFields(body, 'startTime', 'endTime', 'description');
    const responsibleDeptId = Number(params.department);
    if (!isMemberOf(call, responsibleDeptId)) refuse(403, '只有本部门成员可以填报');
    // Both sides of the comparison below pass through noonOf, so the hour at which a start was
    // sent does not let a second report through.
    const [startTime, endTime] = [noonOf(body.startTime), noonOf(body.endTime)];
    const isOfWeek = (report: Fields) =>
      report.responsibleDeptId === responsibleDeptId && noonOf(report.startTime) === startTime;
    // Only department and start decide: a different endTime does not allow another report for the
    // same week.
    if (records.of('departmentReports').list(scope).some(isOfWeek)) refuse(400, '本部门已填报本周周报');
    return records.of('departmentReports').insert(
      {
        responsibleDeptId,
        description: body.description,
        startTime,
        endTime,
        fillInTime: Date.now(),
      },
      scope,
    );
  });
};

const addGarages = ({ get, post, put }: Router) => {
  const requireGarages = ({ caller }: Call, action: 'browse' | 'create' | 'edit') =>
    requireRight(caller, 'Domvale_Project_Build_Node', action);
  // Just these two fields are taken from the body, so whatever else it carries is not stored.
  const fieldsOf = ({ body }: Call) => {
    requireFields(body, 'files', 'constructionProcess');
    return { files: body.files, constructionProcess: body.constructionProcess };
  };
  get(`${PROJECT}/garages`, call => {
    requireGarages(call, 'browse');
    // The post below refuses a second record, so the first entry is the project's only one; before
    // it is created the answer is undefined.
    return call.records.of('garages').list(call.scope)[0];
  });
  post(`${PROJECT}/garages`, call => {
    const { records, scope } = call;
    requireGarages(call, 'create');
    if (records.of('garages').list(scope).length > 0) refuse(400, '车库信息已存在，请刷新后重试');
    return records.of('garages').insert(fieldsOf(call), scope);
  });
  put(`${PROJECT}/garages/:garage`, call => {
    const garages = call.records.of('garages');
    requireGarages(call, 'edit');
    const { id } = garages.get(call.params.garage, call.scope) ?? refuse(404, '车库信息不存在');
    return garages.update(id, fieldsOf(call));
  });
};

/** How much area is planned, and how much of it was finished by the end of the period, by the steps done. */
const addOperation = ({ get }: Router) => {
  get(`${PROJECT}/operation`, call => {
    const end = toTime(call.query.get('endTime')) ?? Number.POSITIVE_INFINITY;
    // A node without an end date counts as ending at infinity. The strict comparison keeps it
    // unfinished even when the period is open, as infinity is not less than itself.
    const isFinished = ({ actualEndDate = Number.POSITIVE_INFINITY }: BuildingNode) => actualEndDate < end;
    const project = call.records
      .of('projects')
      .get(Number(call.scope.projectId), { tenantId: call.caller.tenantId });
    const nodes = workOf(buildingNodesOf(call));
    const data = call.records
      .of<Building>('buildings')
      .list(call.scope)
      .map(building => {
        const own = nodes.filter(({ buildingId }) => buildingId === building.id);
        const plannedArea = standardOf(building).totalArea;
        // A building without nodes counts as 0 done, which avoids dividing by zero. With 3 of 4
        // nodes finished and 1000 planned, the share is 0.75 and the completed area 750.
        const share = own.length > 0 ? own.filter(isFinished).length / own.length : 0;
        return { buildingName: building.name, plannedArea, completedArea: Math.round(plannedArea * share) };
      });
    // Adds up the rows after rounding, so the totals agree with the figures shown for each
    // building.
    const sum = (field: 'plannedArea' | 'completedArea') =>
      data.reduce((total, row) => total + row[field], 0);
    const plannedArea = sum('plannedArea');
    const completedArea = sum('completedArea');
    // Taken from the totals, so large buildings weigh more: 750 of 1000 and 0 of 3000 give 750 /
    // 4000, which is 18.75 and rounds to 19 percent.
    const completedRatio = plannedArea > 0 ? Math.round((completedArea / plannedArea) * 100) : 0;
    return data.length > 0
      ? [{ projectState: project?.projectStatusName ?? '', plannedArea, completedArea, completedRatio, data }]
      : [];
  });
};

export const weeklyReportRoutes = (router: Router): void => {
  addPlanChanges(router);
  addPictures(router);
  addReports(router);
  addGarages(router);
  addOperation(router);
};
