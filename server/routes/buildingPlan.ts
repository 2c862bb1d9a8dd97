/*
 * Shows how far the buildings of the caller's projects have come, lets a contractor report a step
 * as done, and searches buildings by many conditions. Reading starts at placesOf, which pairs each
 * building with its project; buildingNodesOf keeps the plan nodes that belong to such a building
 * and adds names and state. The lists, the days left, the current step and the change of a node
 * all build on that result, so none of them reaches a building outside the caller's projects. End
 * dates of headings are worked out on each reading from their parts.
 */
import { findAttachment } from '../attachments';
import {
  type Building,
  buildingsOf,
  describeBuilding,
  segmentsOf,
  standardOf,
  unitsOf,
} from '../organisation';
import { DAY_MS, noonOf, periodOf, startOfDay, toTime } from '../period';
import { type BuildingNode, isDone, stateOf } from '../plans';
import type { Fields, Records, Stored } from '../records';
import { refuse } from '../refuse';
import { requireRight } from '../rights';
import { type Call, type Router, toPage } from '../routing';

const PLAN = '/halcyra-statistics/buildingPlan';

interface Place {
  project: Stored<Fields>;
  building: Stored<Building>;
}

/**
 * A project id of the caller that leads to no project in the tenant is passed over, so one stale
 * id doesn't spoil the whole list.
 */
const placesOf = ({ records, caller }: Call): Place[] =>
  caller.projectIds.flatMap(projectId => {
    const scope = { tenantId: caller.tenantId, projectId };
    const project = records.of('projects').get(projectId, { tenantId: caller.tenantId });
    if (!project) return [];
    return buildingsOf(records, scope).map(building => ({ project, building }));
  });

/**
 * The ids are split and compared whole, because a plain text search for building 1 would also hit
 * '11,12'.
 */
const segmentOf = (records: Records, { project, building }: Place) =>
  segmentsOf(records, { projectId: project.id }).find(({ buildingIds }) =>
    buildingIds.split(',').includes(String(building.id)),
  );

const describe = (records: Records, node: Stored<BuildingNode>, place: Place) => {
  const { project, building } = place;
  return {
    ...node,
    state: stateOf(node),
    pname: node.pid ? records.of<BuildingNode>('buildingNodes').get(node.pid)?.name : undefined,
    projectId: project.id,
    projectName: project.projectName,
    projectStageName: project.name,
    segmentName: segmentOf(records, place)?.name,
    buildingName: building.name,
  };
};

/** A step with parts ends with the last of them. */
const endOf = (nodes: Stored<BuildingNode>[], { id, actualEndDate }: Stored<BuildingNode>) => {
  // Parts are the direct children only. Once there are any, the step's own date no longer counts:
  // parts done on the 10th and the 12th give the 12th, and one open part gives undefined, so the
  // heading counts as open too.
  const parts = nodes.filter(({ pid }) => pid === id);
  if (parts.length === 0) return actualEndDate;
  return parts.every(isDone) ? Math.max(...parts.map(part => part.actualEndDate ?? 0)) : undefined;
};

export const buildingNodesOf = (call: Call) => {
  const places = placesOf(call);
  const nodes = call.records.of<BuildingNode>('buildingNodes').list({ tenantId: call.caller.tenantId });
  // endOf gets the full list of nodes to find the parts in, and its date replaces the stored one
  // before describe works out the state.
  return nodes.flatMap(node => {
    const place = places.find(({ building }) => building.id === node.buildingId);
    return place ? [describe(call.records, { ...node, actualEndDate: endOf(nodes, node) }, place)] : [];
  });
};

/** Steps that only head others are no work of their own. */
export const workOf = <Node extends BuildingNode>(nodes: Node[]): Node[] => nodes.filter(({ pid }) => pid);

/** What is due next. */
const currentOf = <Node extends BuildingNode>(nodes: Node[]): Node | undefined =>
  workOf(nodes)
    .filter(node => !isDone(node))
    .sort((one, other) => one.plannedEndDate - other.plannedEndDate)[0];

/**
 * A building id that is no number becomes NaN, equals nothing and gives an empty list.
 */
const nodesOfBuilding = (call: Call) =>
  buildingNodesOf(call).filter(({ buildingId }) => buildingId === Number(call.params.building));

/** The building's contractor reports its progress: whoever the unit names among its people in the project. */
const requireContractor = ({ records, caller, scope }: Call, { segmentId }: BuildingNode) => {
  const contractorCode = segmentsOf(records, scope).find(({ id }) => id === segmentId)?.contractorCode;
  // A segment or a unit may have no code. Without the first half of the condition two missing
  // codes would be equal, and members of such a unit would pass as the contractor.
  const isOwn = unitsOf(records, scope, ['SGDW'])
    .filter(({ coperationCode }) => coperationCode && coperationCode === contractorCode)
    .some(({ coperationRoles }) => coperationRoles.some(({ userId }) => userId === caller.id));
  const otherwise = '只有施工单位成员可以操作';
  requireRight(caller, 'Domvale_Project_Build_Node', 'step', { isOwn, otherwise });
};

const changeNode = (call: Call) => {
  const { records, scope, params, body } = call;
  const { files } = body;
  const node =
    nodesOfBuilding(call).find(({ id }) => id === Number(params.node)) ?? refuse(404, '楼栋节点不存在');
  requireContractor(call, node);
  // Somebody with an older list may say so once more, days later.
  if (isDone(node) && !files) return node;
  // Only the first file is used; any others are ignored.
  const objectId = files?.[0]?.objectId;
  if (objectId && !findAttachment(records, { tenantId: scope.tenantId }, objectId)) refuse(400, '照片不存在');
  // The step comes as the phone has listed it: what the user didn't change in it may be long out of date.
  const changes = {
    actualEndDate: node.actualEndDate ?? noonOf(body.actualEndDate),
    ...(files && { description: body.description, objectId }),
  };
  // A date that is already set stays: a step finished on the 10th and sent again with a photo on
  // the 14th keeps the 10th. Description and photo are written only when files came along.
  records.of<BuildingNode>('buildingNodes').update(node.id, { ...changes, updateTime: Date.now() });
  // Read again, so that the answer carries the new state as well as the stored fields.
  return nodesOfBuilding(call).find(({ id }) => id === node.id);
};

const addNodes = ({ get, put }: Router) => {
  get(`${PLAN}/undo/nodes`, call => {
    const isInPeriod = periodOf(call.query);
    // Headings are left out, and the period is compared with the planned end, while the page below
    // is sorted by the latest update.
    const open = workOf(buildingNodesOf(call)).filter(
      node => !isDone(node) && isInPeriod(node.plannedEndDate),
    );
    return toPage(
      open.sort((one, other) => other.updateTime - one.updateTime),
      call.query,
    );
  });
  get(`${PLAN}/dept/:project/building/:building/complete/time`, call => {
    // The 0 covers a building without nodes, for which Math.max would give -Infinity. It then also
    // serves as the sign that there is no end to count to.
    const end = Math.max(...nodesOfBuilding(call).map(({ plannedEndDate }) => plannedEndDate), 0);
    // Both times are cut to the start of their day, so the result is in calendar days: from 10:00
    // on the 15th to 18:00 on the 27th is 12. A planned end in the past gives a negative number.
    return { data: end ? (startOfDay(end) - startOfDay(Date.now())) / DAY_MS : 0 };
  });
  get(`${PLAN}/:project/buildings/:building/nodes`, nodesOfBuilding);
  put(`${PLAN}/:project/buildings/:building/nodes/:node`, changeNode);
  get('/halcyra-statistics/statistics/building/:building/current/nodes', call =>
    currentOf(nodesOfBuilding(call)),
  );
};

/**
 * Both ends are included, and a missing end is open. The value has to be a number, as NaN fails
 * even without a range.
 */
const isWithin = (value: number, range?: { minimum?: number | string; maximum?: number | string }) =>
  value >= Number(range?.minimum ?? Number.NEGATIVE_INFINITY) &&
  value <= Number(range?.maximum ?? Number.POSITIVE_INFINITY);

/** A condition that names nothing holds for every building. */
const isOneOf = (value: unknown, choices: unknown) => {
  // Choices are compared as text, so 5 and '5' match. A single value in place of a list is
  // refused.
  if (!choices) return true;
  if (!Array.isArray(choices)) return refuse(400, '查询条件应为列表');
  return choices.length === 0 || choices.map(String).includes(String(value));
};

/**
 * Takes the conditions once and returns the test for one place. All conditions have to hold
 * together.
 */
const fits = (records: Records, conditions: Fields) => (place: Place) => {
  const { project, building } = place;
  const standard = standardOf(building);
  const completion = (building.milestones as Fields | undefined)?.jungongbeian;
  // The completion is cut to the start of its day before the comparison, so a building completed
  // in the afternoon of the maximum day is still found. Without completionDate the building's
  // completion plays no part at all.
  const { minimum, maximum } = conditions.completionDate ?? {};
  return (
    isOneOf(building.id, conditions.buildingIds) &&
    isOneOf(segmentOf(records, place)?.coperationCorpId, conditions.constructionDeptIds) &&
    isOneOf(project.projectTypeCode, conditions.projectTypes) &&
    isOneOf(building.deliveryStandardCode, conditions.deliveryStandards) &&
    isOneOf(building.completionStandardCode, conditions.completionStandards) &&
    isOneOf(building.basicTypeCode, conditions.buildingBasicTypes) &&
    isWithin(standard.overgroundNumber, conditions.overgroundRange) &&
    isWithin(standard.undergroundNumber, conditions.undergroundRange) &&
    isWithin(standard.unit, conditions.numberOfUnits) &&
    isWithin(standard.houseNumber, conditions.numberOfHouses) &&
    isWithin(standard.totalArea, conditions.area) &&
    (!conditions.completionDate ||
      isWithin(startOfDay(completion), { minimum: toTime(minimum), maximum: toTime(maximum) }))
  );
};

const addSearch = ({ post }: Router) => {
  post('/halcyra-statistics/statistics/building/multiconditions/query/buildings', call => {
    const { records, body } = call;
    // Worked out once for all places, since it goes through the whole plan of the tenant.
    const nodes = buildingNodesOf(call);
    return placesOf(call)
      .filter(fits(records, body))
      .map(place => {
        const segment = segmentOf(records, place);
        // Stays undefined when the building has no open step, and the answer then has no current
        // node.
        const current = currentOf(nodes.filter(({ buildingId }) => buildingId === place.building.id));
        return {
          id: place.building.id,
          name: place.building.name,
          projectId: place.project.id,
          projectName: place.project.projectName,
          projectStageName: place.project.name,
          segmentName: segment?.name,
          contractorCode: segment?.contractorCode,
          contractorName: segment?.contractorName,
          coperationCorpId: segment?.coperationCorpId,
          currentBuildingPlanNodeInfo: current && { name: current.name },
          extData: describeBuilding(place.building).extData,
        };
      });
  });
};

export const buildingPlanRoutes = (router: Router): void => {
  addNodes(router);
  addSearch(router);
};
