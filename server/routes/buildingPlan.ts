import { findAttachment } from '../attachments';
import { rightsOf } from '../auth';
import { type Building, segmentsOf, standardOf, unitOf } from '../organisation';
import { DAY_MS, periodOf, toTime } from '../period';
import { type BuildingNode, isDone, stateOf } from '../plans';
import type { Fields, Records, Stored } from '../records';
import { refuse } from '../refuse';
import { type Call, type Router, toPage } from '../routing';

const PLAN = '/halcyra-statistics/buildingPlan';

interface Place {
  project: Stored<Fields>;
  building: Stored<Building>;
}

const placesOf = ({ records, caller }: Call): Place[] =>
  caller.projectIds.flatMap(projectId => {
    const scope = { tenantId: caller.tenantId, projectId };
    const project = records.of('projects').get(projectId, { tenantId: caller.tenantId });
    if (!project) return [];
    return records
      .of<Building>('buildings')
      .list(scope)
      .map(building => ({ project, building }));
  });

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
  const parts = nodes.filter(({ pid }) => pid === id);
  if (parts.length === 0) return actualEndDate;
  return parts.every(isDone) ? Math.max(...parts.map(part => part.actualEndDate ?? 0)) : undefined;
};

export const buildingNodesOf = (call: Call) => {
  const places = placesOf(call);
  const nodes = call.records.of<BuildingNode>('buildingNodes').list({ tenantId: call.caller.tenantId });
  return nodes.flatMap(node => {
    const place = places.find(({ building }) => building.id === node.buildingId);
    return place ? [describe(call.records, { ...node, actualEndDate: endOf(nodes, node) }, place)] : [];
  });
};

const nodesOfBuilding = (call: Call) =>
  buildingNodesOf(call).filter(({ buildingId }) => buildingId === Number(call.params.building));

/** The building's contractor reports its progress. */
const requireContractor = (call: Call, node: BuildingNode) => {
  const { records, caller } = call;
  const segment = records.of('segments').get(node.segmentId);
  const isContractor = unitOf(records, caller)?.coperationCode === segment?.contractorCode;
  const mayChangeAll = rightsOf(caller, 'Domvale_Project_Build_Node').includes('ModifyAll');
  if (!isContractor && !mayChangeAll) refuse(403, '您没有操作权限');
};

const changeNode = (call: Call) => {
  const { records, scope, params, body } = call;
  const node =
    nodesOfBuilding(call).find(({ id }) => id === Number(params.node)) ?? refuse(404, '楼栋节点不存在');
  requireContractor(call, node);
  const objectId = body.files ? body.files[0]?.objectId : node.objectId;
  if (objectId && !findAttachment(records, { tenantId: scope.tenantId }, objectId)) refuse(400, '照片不存在');
  records.of<BuildingNode>('buildingNodes').update(node.id, {
    actualEndDate: toTime(body.actualEndDate) ?? node.actualEndDate,
    description: body.description ?? node.description,
    objectId,
    updateTime: Date.now(),
  });
  return nodesOfBuilding(call).find(({ id }) => id === node.id);
};

const addNodes = ({ get, put }: Router) => {
  get(`${PLAN}/undo/nodes`, call => {
    const isInPeriod = periodOf(call.query);
    const open = buildingNodesOf(call).filter(node => !isDone(node) && isInPeriod(node.plannedEndDate));
    return toPage(
      open.sort((one, other) => other.updateTime - one.updateTime),
      call.query,
    );
  });
  get(`${PLAN}/dept/:project/building/:building/complete/time`, call => {
    const end = Math.max(...nodesOfBuilding(call).map(({ plannedEndDate }) => plannedEndDate), 0);
    return { data: end ? Math.ceil((end - Date.now()) / DAY_MS) : 0 };
  });
  get(`${PLAN}/:project/buildings/:building/nodes`, nodesOfBuilding);
  put(`${PLAN}/:project/buildings/:building/nodes/:node`, changeNode);
  get('/halcyra-statistics/statistics/building/:building/current/nodes', call =>
    nodesOfBuilding(call).find(node => !isDone(node)),
  );
};

const isWithin = (value: number, range?: { minimum?: number | string; maximum?: number | string }) =>
  value >= Number(range?.minimum ?? Number.NEGATIVE_INFINITY) &&
  value <= Number(range?.maximum ?? Number.POSITIVE_INFINITY);

/** A condition that names nothing holds for every building. */
const isOneOf = (value: unknown, choices?: unknown[]) =>
  !choices?.length || choices.map(String).includes(String(value));

const fits = (records: Records, conditions: Fields) => (place: Place) => {
  const { project, building } = place;
  const standard = standardOf(building);
  const completion = (building.milestones as Fields | undefined)?.jungongbeian;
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
      isWithin(completion, { minimum: toTime(minimum), maximum: toTime(maximum) }))
  );
};

const addSearch = ({ post }: Router) => {
  post('/halcyra-statistics/statistics/building/multiconditions/query/buildings', call => {
    const { records, body } = call;
    const nodes = buildingNodesOf(call);
    return placesOf(call)
      .filter(fits(records, body))
      .map(place => {
        const segment = segmentOf(records, place);
        const current = nodes.find(node => node.buildingId === place.building.id && !isDone(node));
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
          extData: { ext_buildingBusinessCode: place.building.businessCode },
        };
      });
  });
};

export const buildingPlanRoutes = (router: Router): void => {
  addNodes(router);
  addSearch(router);
};
