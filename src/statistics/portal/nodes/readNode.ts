import {
  type BuildingPlanNode,
  getAllBuildNotes,
  getInternalNodes,
  type InternalNode,
  type PlanNode,
} from '@/api/plan';
import { readWhole } from '@/api/requestList';
import { isSameId } from '@/core/isSameId';

/** More than any department has in one segment. */
const ALL = 10_000;

const find = <Node extends PlanNode>(nodes: Node[] | null | undefined, { id }: Node): Node => {
  const found = nodes?.find(node => isSameId(node.id, id));
  if (!found) throw new Error('该节点已不存在');
  return found;
};

/** A step of the internal plan as the server has it by now. There are only lists of them. */
export const readInternalNode = async (node: InternalNode): Promise<InternalNode> => {
  const { projectId, segmentId, responsibleDeptId } = node;
  const filter = { projectIds: [projectId], segmentIds: [segmentId], responsibleDepts: [responsibleDeptId] };
  const { data } = await readWhole((page, size) => getInternalNodes({ ...filter, page, size }), 0, ALL);
  return find(data.content, node);
};

export const readBuildNode = async (node: BuildingPlanNode): Promise<BuildingPlanNode> =>
  find((await getAllBuildNotes(node.projectId, node.buildingId)).data, node);
