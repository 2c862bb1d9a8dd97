import type { ModelTreeNode } from '@/services/models/ModelPannelTreeData';

/** The hidden nodes of each tree of a panel. */
export type SelectKey =
  | 'KEY_SELECT_FLOOR'
  | 'KEY_SELECT_BUILD'
  | 'KEY_SELECT_INTEGRATE_FLOOR'
  | 'KEY_SELECT_INTEGRATE_SPECIALTY'
  | 'KEY_SELECT_INTEGRATE_SYSTEM'
  | 'KEY_SELECT_FILE';

/** The open folders of each tree or list of a panel. */
export type OpenKey =
  | 'KEY_OPEN_FLOOR'
  | 'KEY_OPEN_BUILD'
  | 'KEY_OPEN_ROOM_FLOOR'
  | 'KEY_OPEN_SPACE_FLOOR'
  | 'KEY_OPEN_INTEGRATE_FLOOR'
  | 'KEY_OPEN_INTEGRATE_SPECIALTY'
  | 'KEY_OPEN_INTEGRATE_SYSTEM'
  | 'KEY_OPEN_DRAWING'
  | 'KEY_OPEN_FILE';

export type TreeNode = Pick<ModelTreeNode, 'uId' | 'name'> & {
  id?: string;
  type?: string;
  items?: TreeNode[];
};

interface TreeKeyEntry {
  type: SelectKey | OpenKey;
  id: string;
  /** Of hidden nodes; the root rows have none. */
  item?: TreeNode;
}

/** Everything starts shown and closed: an entry tells that a node is hidden, or that a folder is open. */
export type TreeKeyMap = ReadonlyMap<string, TreeKeyEntry>;

/** A row that can be hidden, with what goes with it. */
export interface TreePick {
  id: string;
  item?: TreeNode;
  childs?: TreeNode[];
}

/** Of the leaves below a folder: none, some or all are shown. */
export type Share = 0 | 1 | 2;

const keyOf = (type: SelectKey | OpenKey, id: string) => `${type}_${id}`;

export const getMapSelectStatus = (id: string, type: SelectKey, map: TreeKeyMap): boolean =>
  !map.has(keyOf(type, id));

export const getMapOpenStatus = (id: string, type: OpenKey, map: TreeKeyMap): boolean =>
  map.has(keyOf(type, id));

const entriesBelow = (nodes: TreeNode[], type: SelectKey): TreeKeyEntry[] =>
  nodes.flatMap(item => [{ type, id: item.uId, item }, ...entriesBelow(item.items ?? [], type)]);

const changed = (map: TreeKeyMap, entries: TreeKeyEntry[], isPresent: boolean): TreeKeyMap => {
  const next = new Map(map);
  for (const entry of entries) {
    const key = keyOf(entry.type, entry.id);
    if (isPresent) next.set(key, entry);
    else next.delete(key);
  }
  return next;
};

/** Shows or hides a node with everything below it. */
export const changeMapSelectStatus = (
  isShown: boolean,
  { id, item, childs = [] }: TreePick,
  type: SelectKey,
  map: TreeKeyMap,
): TreeKeyMap => changed(map, [{ type, id, item }, ...entriesBelow(childs, type)], !isShown);

export const changeMapOpenStatus = (
  isOpen: boolean,
  id: string,
  type: OpenKey,
  map: TreeKeyMap,
): TreeKeyMap => changed(map, [{ type, id }], isOpen);

/** The folders stay as they are. */
export const showEverything = (map: TreeKeyMap): TreeKeyMap =>
  new Map([...map].filter(([, { type }]) => !type.startsWith('KEY_SELECT')));

const leavesOf = (nodes: TreeNode[]): TreeNode[] =>
  nodes.flatMap(node => (node.items?.length ? leavesOf(node.items) : [node]));

/** By the leaves alone: a folder's own entry stays as it is when its children change one by one. */
export const isAll = (type: SelectKey, childs: TreeNode[], map: TreeKeyMap): Share => {
  const leaves = leavesOf(childs);
  const shown = leaves.filter(({ uId }) => getMapSelectStatus(uId, type, map)).length;
  if (shown === 0) return 0;
  return shown < leaves.length ? 1 : 2;
};
