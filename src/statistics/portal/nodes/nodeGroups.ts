import type { BuildingPlanNode, PlanNode } from '@/api/plan';
import { isSameId } from '@/core/isSameId';
import { groupRows } from '@/ui/lists/paging';

type Place = Pick<PlanNode, 'projectName' | 'projectStageName' | 'segmentName'>;

const join = ({ projectName }: Place, ...places: (string | undefined)[]) =>
  [...(projectName ? [projectName] : []), ...places.map(place => place ?? '')].join('_');

/** Steps of one segment stand together. */
export const nameSegment = (place: Place): string => join(place, place.projectStageName, place.segmentName);

export const nameBuilding = (node: BuildingPlanNode): string =>
  join(node, node.projectStageName, node.segmentName, node.buildingName);

const isPart = ({ pid }: BuildingPlanNode) => pid !== undefined && pid !== null;

/** Each step and then its parts. A step that is not among the nodes is known by name from its parts. */
const listSteps = (nodes: BuildingPlanNode[]): BuildingPlanNode[] =>
  groupRows(nodes, ({ id, pid }) => String(pid ?? id)).flatMap(({ key, data }) => {
    const step = nodes.find(({ id }) => isSameId(id, key));
    // A step that is itself a part of another one is listed twice, and a list needs each id once.
    const title = { ...data[0], id: `step${key}`, pid: null, name: step?.name ?? data[0].pname ?? '' };
    return [title, ...data.filter(isPart)];
  });

/** The buildings one after the other, each with its steps. */
export const listByBuilding = (nodes: BuildingPlanNode[]): BuildingPlanNode[] =>
  groupRows(nodes, nameBuilding).flatMap(({ data }) => listSteps(data));
