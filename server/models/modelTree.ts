/*
 * Groups a model's elements into a nested tree along a list of level names. makeTree groups by the
 * first name and calls itself on each group with the remaining ones. The elements themselves never
 * become nodes, so the deepest nodes have empty items.
 */
import type { BuildingModel, ModelElement } from './buildingModel';

export interface TreeNode {
  id: string;
  name: string;
  type: string;
  items: TreeNode[];
}

/**
 * Elements are grouped by id, and the first element of a group supplies its name, so equal ids
 * must come with equal names.
 */
interface Level {
  type: string;
  read(element: ModelElement, model: BuildingModel): { id: string; name: string };
}

const named = (type: string, field: 'specialty' | 'category' | 'family' | 'familyType'): Level => ({
  type,
  read: element => ({ id: element[field], name: element[field] }),
});

const LEVELS: Record<string, Level> = {
  FLOOR: {
    type: 'floor',
    read: ({ floorId }, { floors }) => ({
      id: floorId,
      name: floors.find(floor => floor.id === floorId)?.name ?? '',
    }),
  },
  SPECIALTY: named('specialty', 'specialty'),
  CATEGORY: named('category', 'category'),
  FAMILY: named('family', 'family'),
  FAMILY_TYPE: named('familyType', 'familyType'),
  SYSTEM_TYPE: {
    type: 'systemType',
    // Elements without a system share the empty id and form one group under a readable name.
    read: ({ systemType }) => ({ id: systemType, name: systemType || '未设系统类型' }),
  },
};

/** The elements grouped level by level, such as by category and then by family. */
export const makeTree = (
  model: BuildingModel,
  [name, ...deeper]: string[],
  elements = model.elements,
): TreeNode[] => {
  // Ends the recursion when the names run out. An unknown name ends it as well, and the levels
  // after it are dropped.
  const level = LEVELS[name];
  if (!level) return [];
  // A Map keeps insertion order, so groups appear in the order of their first elements.
  const groups = new Map<string, { name: string; elements: ModelElement[] }>();
  for (const element of elements) {
    const { id, name } = level.read(element, model);
    const group = groups.get(id) ?? { name, elements: [] };
    group.elements.push(element);
    groups.set(id, group);
  }
  // With CATEGORY and then FAMILY, the 12 columns of a floor form one 结构柱 node that holds one
  // 混凝土矩形柱 node.
  return [...groups].map(([id, group]) => ({
    id,
    name: group.name,
    type: level.type,
    items: makeTree(model, deeper, group.elements),
  }));
};
