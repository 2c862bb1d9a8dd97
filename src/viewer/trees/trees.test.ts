/*
 * Checks the key map by itself and then the commands that a `TreeBuilder` sends after taps. Small
 * hand-made trees stand for floors, specialties, systems and files. Taps are written as data and
 * run in order, either straight on a map with `tapAll` or through a builder whose page records
 * each script.
 */
import type { ModelFloor } from '@/services/models/ModelPannelTreeData';
import {
  changeMapOpenStatus,
  changeMapSelectStatus,
  getMapOpenStatus,
  getMapSelectStatus,
  isAll,
  type SelectKey,
  type TreeKeyMap,
  type TreeNode,
} from './modelTreeKeyMap';
import { TreeBuilder } from './TreeBuilder';

const node = (uId: string, type: string, items: TreeNode[] = []): TreeNode => ({
  uId,
  id: `id-${uId}`,
  name: uId,
  type,
  items,
});

const floors = [node('一层', 'floor'), node('二层', 'floor'), node('三层', 'floor')];
const walls = node('墙', 'category', [node('基本墙', 'family'), node('幕墙', 'family')]);
const pipes = node('管道', 'category', [node('钢管', 'family')]);
const specialties = [node('建筑', 'specialty', [walls]), node('机电', 'specialty', [pipes])];
const systems = [node('消防系统', 'systemType'), node('未设系统类型', 'systemType')];
/**
 * Only B has a link, which takes the place of its file id: the scene ids become 31.bim0, 31.link
 * and 31.bim2.
 */
const files = ['A', 'B', 'C'].map((name, index) => ({
  uId: name,
  fileId: `bim${index}`,
  databagId: '31',
  linkedBy: index === 1 ? ['link'] : [],
}));
const fileNodes = files.map(({ uId }) => ({ uId, name: uId }));
/**
 * Its height of 1 differs from the floor's 3.6, so the test can tell which of them is sent. The
 * space on 二层 has the same id, so a search in the wrong list would find the wrong floor.
 */
const room = { id: 'R1', name: '客厅', height: 1 };
const floorList: ModelFloor[] = [
  { id: '101', name: '一层', height: 3.6, elevation: 0, rooms: [room], areas: [] },
  { id: '102', name: '二层', height: 3.6, elevation: 3.6, rooms: [], areas: [{ id: 'R1', name: '大厅' }] },
];

const FLOOR = 'KEY_SELECT_INTEGRATE_FLOOR';
const SPECIALTY = 'KEY_SELECT_INTEGRATE_SPECIALTY';
const SYSTEM = 'KEY_SELECT_INTEGRATE_SYSTEM';
const FILE = 'KEY_SELECT_FILE';

/** A tap on a node's mark, or on that of the row above all nodes. */
type Tap = [isShown: boolean, target: TreeNode | TreeNode[], tree: SelectKey];

/**
 * A list stands for the root row, which has children but no item of its own, just as `SelectTree`
 * passes it.
 */
const toPick = (target: TreeNode | TreeNode[]) =>
  Array.isArray(target)
    ? { id: 'root', childs: target }
    : { id: target.uId, item: target, childs: target.items };

/**
 * Each tap works on the map that the one before it returned, so the order of the taps counts.
 */
const tapAll = (taps: Tap[], start: TreeKeyMap = new Map()) =>
  taps.reduce(
    (map, [isShown, target, tree]) => changeMapSelectStatus(isShown, toPick(target), tree, map),
    start,
  );

// 墙 has two leaves: with one hidden, 1 of 2 is shown and the share is 1. Hiding 建筑 also writes
// entries for both leaves, which gives 0. An entry in the floor tree has another key and leaves 2.
it.each<[string, Tap[], 0 | 1 | 2]>([
  ['nothing was touched', [], 2],
  ['one leaf is hidden', [[false, walls.items?.[0] as TreeNode, SPECIALTY]], 1],
  ['every leaf is hidden', (walls.items ?? []).map((leaf): Tap => [false, leaf, SPECIALTY]), 0],
  ['the folder above is hidden', [[false, specialties[0], SPECIALTY]], 0],
  [
    'the folder above is hidden and shown again',
    [
      [false, specialties[0], SPECIALTY],
      [true, specialties[0], SPECIALTY],
    ],
    2,
  ],
  ['the same node is hidden in another tree', [[false, walls, FLOOR]], 2],
])('tells how much of a folder is shown when %s', (_case, taps, share) => {
  expect(isAll(SPECIALTY, walls.items ?? [], tapAll(taps))).toBe(share);
});

it('keeps open and hidden apart, and leaves the map that it is given', () => {
  const before = tapAll([[false, walls, SPECIALTY]]);
  // The same id is now both hidden and open; the type in the key keeps the two entries apart.
  const after = changeMapOpenStatus(true, walls.uId, 'KEY_OPEN_INTEGRATE_SPECIALTY', before);
  expect(getMapOpenStatus(walls.uId, 'KEY_OPEN_INTEGRATE_SPECIALTY', before)).toBe(false);
  expect(getMapOpenStatus(walls.uId, 'KEY_OPEN_INTEGRATE_SPECIALTY', after)).toBe(true);
  expect(getMapSelectStatus(walls.uId, SPECIALTY, after)).toBe(false);
});

const makeBuilder = async () => {
  const sent: string[] = [];
  const builder = new TreeBuilder('1#楼', Promise.resolve({ floorList, fileList: files }));
  // Until this resolves `treeData` is null, and the builder would know no floors or files.
  await builder.loaded;
  // Strips the bridge's prefix and the closing semicolon, so that the expected commands can be
  // written as plain calls.
  builder.setRefWebView({ inject: script => sent.push(script.replace(/^javascript:AppJSBridge\.|;$/g, '')) });
  return { builder, sent };
};

const HIDE_ALL = "filterByConditions('FILTER_ACTION_HIDE_ALL')";
const SHOW_ALL = "filterByConditions('FILTER_ACTION_SHOW_ALL')";
const except = (...conditions: object[]) =>
  `filterByConditions('FILTER_ACTION_SHOW_ALL_WITH_CONDITION',${JSON.stringify(conditions)})`;
const only = (...sceneIds: string[]) =>
  `filterByConditions('FILTER_ACTION_SHOW_BY_FILE_CONDITIONS',${JSON.stringify(sceneIds.map(sceneId => ({ sceneId })))})`;

// When 二层 is shown again, the entries of the root, 一层 and 三层 stay. The root has no item and is
// skipped, which leaves two conditions. A hidden 建筑 is left out because its child 墙 has a
// condition, and the families have none, so only id-墙 is sent.
it.each<[string, Tap[], string]>([
  ['hides all floors', [[false, floors, FLOOR]], HIDE_ALL],
  [
    'shows one floor of a hidden building',
    [
      [false, floors, FLOOR],
      [true, floors[1], FLOOR],
    ],
    except({ levelName: '一层' }, { levelName: '三层' }),
  ],
  [
    'shows all floors again',
    [
      [false, floors, FLOOR],
      [true, floors, FLOOR],
    ],
    SHOW_ALL,
  ],
  [
    'names a hidden specialty by its categories',
    [[false, specialties[0], SPECIALTY]],
    except({ categoryId: 'id-墙' }),
  ],
  [
    'hides only systems with their root',
    [[false, systems, SYSTEM]],
    except({ systemType: '消防系统' }, { systemType: '' }),
  ],
  [
    'keeps a hidden floor when all specialties are shown',
    [
      [false, floors[0], FLOOR],
      [false, specialties, SPECIALTY],
      [true, specialties, SPECIALTY],
    ],
    except({ levelName: '一层' }),
  ],
  ['leaves out a member file', [[false, fileNodes[0], FILE]], only('31.link', '31.bim2')],
  ['leaves out all member files', fileNodes.map((file): Tap => [false, file, FILE]), only()],
])('%s in the viewer', async (_case, taps, command) => {
  const { builder, sent } = await makeBuilder();
  for (const [isShown, target, tree] of taps) builder.select(isShown, toPick(target), tree);
  // Each tap sends a command that tells the whole state, so the last one is enough.
  expect(sent.at(-1)).toBe(command);
});

it('locates a room at the height of its floor, and leaves it with the second tap', async () => {
  const { builder, sent } = await makeBuilder();
  const pick = { id: JSON.stringify(room), type: 'TYPE_CLICK_MODEL_ROOM_ITEM' as const, item: room };
  builder.clickRoom(pick);
  expect(sent).toEqual([
    `locateToArea(${JSON.stringify({ ...room, height: 3.6, elevation: 0, locateType: 'room' })})`,
  ]);
  expect(builder.isClicked(pick.id)).toBe(true);
  builder.clickRoom(pick);
  // Leaving sends the pick as it came, without the floor's height and elevation.
  expect(sent[1]).toBe(`locateToArea(${JSON.stringify(pick)},false)`);
  expect(builder.isClicked(pick.id)).toBe(false);
});

it('shows all parts and files again, and leaves folders open', async () => {
  const { builder, sent } = await makeBuilder();
  builder.open(true, walls.uId, 'KEY_OPEN_INTEGRATE_SPECIALTY');
  builder.select(false, toPick(floors), FLOOR);
  builder.select(false, toPick(fileNodes[0]), FILE);
  builder.showAll();
  // Two commands go out, first for the parts and then for the files, as files are filtered by a
  // command of their own.
  expect(sent.slice(-2)).toEqual([SHOW_ALL, only('31.bim0', '31.link', '31.bim2')]);
  expect([isAll(FLOOR, floors, builder.keyMap), isAll(FILE, fileNodes, builder.keyMap)]).toEqual([2, 2]);
  expect(getMapOpenStatus(walls.uId, 'KEY_OPEN_INTEGRATE_SPECIALTY', builder.keyMap)).toBe(true);
});

it('hides nothing in the tree that the viewer cannot hide', async () => {
  const { builder } = await makeBuilder();
  // Without a page `select` returns before it touches the map, so all floors still count as shown.
  builder.setRefWebView(null);
  builder.select(false, toPick(floors), FLOOR);
  expect(isAll(FLOOR, floors, builder.keyMap)).toBe(2);
});
