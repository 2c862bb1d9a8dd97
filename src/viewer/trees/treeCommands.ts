import type { IntegrationFile, ModelFloor, ModelSpace } from '@/services/models/ModelPannelTreeData';
import { type FilterCondition, viewerCommands } from '../bridge/viewerCommands';
import { getMapSelectStatus, type SelectKey, type TreeKeyMap, type TreeNode } from './modelTreeKeyMap';

export type SceneFile = Pick<IntegrationFile, 'uId' | 'databagId' | 'linkedBy' | 'fileId'>;

export type AreaKind = 'room' | 'space';

/** A room or a space as its row tells of it; the viewer page gets it so. */
export interface AreaPick {
  id: string;
  type: `TYPE_CLICK_${'MODEL' | 'INTEGRATED'}_${'ROOM' | 'SPACE'}_ITEM`;
  item: ModelSpace;
}

const NO_SYSTEM = '未设系统类型';

const conditionOf = ({ type, id = '', name }: TreeNode): FilterCondition | undefined => {
  switch (type) {
    case 'floor':
      return { levelName: name };
    case 'category':
      return { categoryId: id };
    case 'specialty':
      return { specialty: name };
    case 'systemType':
      return { systemType: name === NO_SYSTEM ? '' : name };
    default:
      return undefined;
  }
};

/** A hidden specialty is told by its hidden categories: alone it would hide those that are shown again. */
const toConditions = (node: TreeNode): FilterCondition[] => {
  const condition = conditionOf(node);
  return condition && !node.items?.some(conditionOf) ? [condition] : [];
};

const filterNodes = (map: TreeKeyMap) => {
  const hidden = [...map.values()].flatMap(({ type, item }) =>
    item && type !== 'KEY_SELECT_FILE' ? [item] : [],
  );
  return hidden.length === 0
    ? viewerCommands.showAll()
    : viewerCommands.showAllExcept(hidden.flatMap(toConditions));
};

const filterFiles = (files: SceneFile[], map: TreeKeyMap) =>
  viewerCommands.showFiles(
    files
      .filter(({ uId }) => getMapSelectStatus(uId, 'KEY_SELECT_FILE', map))
      .map(({ databagId, linkedBy, fileId }) => ({ sceneId: `${databagId}.${linkedBy?.[0] ?? fileId}` })),
  );

/** What the viewer page has to do after a node was shown or hidden; a root row has no node. */
export const filterByConditions = (
  isShown: boolean,
  node: TreeNode | undefined,
  type: SelectKey,
  map: TreeKeyMap,
  files: SceneFile[] = [],
): string => {
  if (type === 'KEY_SELECT_FILE') return filterFiles(files, map);
  // Below the root of the systems lies only a part of the model.
  const isWholeModel = !node && type !== 'KEY_SELECT_INTEGRATE_SYSTEM';
  return isWholeModel && !isShown ? viewerCommands.hideAll() : filterNodes(map);
};

/** Shows a room or space at its floor's height; nothing when no floor has it. */
export const locateAreaOrRoom = ({ type, item }: AreaPick, floors: ModelFloor[]): string | undefined => {
  const locateType: AreaKind = type.endsWith('ROOM_ITEM') ? 'room' : 'space';
  const list = locateType === 'room' ? 'rooms' : 'areas';
  const floor = floors.find(candidate => candidate[list]?.some(({ id }) => id === item.id));
  if (!floor) return undefined;
  return viewerCommands.locateToArea({
    ...item,
    height: floor.height,
    elevation: floor.elevation,
    locateType,
  });
};
