/*
 * Checks how evaluateMenus prunes a menu tree: one large tree with all three results, a table of
 * small trees that each isolate one rule, and a test that the input stays unchanged.
 */
import type { MenuNode } from '@/core/types';
import { evaluateMenus } from './evaluateMenus';

const Q = { moduleCode: 'Q' };
const S = { moduleCode: 'S' };

/**
 * The remaining keys show which menus survived, the values which children they kept.
 */
const childrenOf = (menus: Record<string, MenuNode>) =>
  Object.fromEntries(Object.entries(menus).map(([id, { children }]) => [id, children]));

it('evaluates a whole tree', () => {
  // 5 and 13 lack their module and go, and 12 goes with its only child. 10 lacks its module too,
  // but showType 1 keeps it, though without its child 11. 8 stays through ignoreAuth.
  const nodes: MenuNode[] = [
    { id: 1 },
    { id: 2, parentId: 1 },
    { id: 3, parentId: 2 },
    { id: 4, parentId: 3, moduleCode: 'Q' },
    { id: 5, parentId: 3, moduleCode: 'S' },
    { id: 6, parentId: 2 },
    { id: 7, parentId: 6, moduleCode: 'D', code: 'Domvale_Document_For_Mobile' },
    { id: 8, parentId: 6, moduleCode: 'X', ignoreAuth: true },
    { id: 9, parentId: 2 },
    { id: 10, parentId: 9, moduleCode: 'T', showType: 1 },
    { id: 11, parentId: 10 },
    { id: 12, parentId: 2 },
    { id: 13, parentId: 12, moduleCode: 'Z' },
  ];
  const { menus, onlineOnlyMenus, moduleCodes } = evaluateMenus(nodes, ['D', 'Q', 'N']);
  expect(childrenOf(menus)).toEqual({
    1: [2],
    2: [3, 6, 9],
    3: [4],
    4: [],
    6: [7, 8],
    7: [],
    8: [],
    9: [10],
    10: [],
    root: [2],
  });
  expect(onlineOnlyMenus).toEqual({ 7: '文档中心' });
  // "N" drops out because no menu names it.
  expect(moduleCodes).toEqual(['D', 'Q']);
});

it.each<[string, MenuNode[], string[]]>([
  ['hides a leaf without its module', [{ id: 1 }, { id: 2, parentId: 1, ...S }], ['root']],
  ['shows a leaf with its module', [{ id: 1 }, { id: 2, parentId: 1, ...Q }], ['1', '2', 'root']],
  [
    'lets a menu ignore its module',
    [{ id: 1 }, { id: 2, parentId: 1, ...S, ignoreAuth: true }],
    ['1', '2', 'root'],
  ],
  [
    'but not the entry of a module',
    [{ id: 1 }, { id: 2, parentId: 1, ...S, ignoreAuth: true, isModule: true }],
    ['root'],
  ],
  ['takes the last of several roots', [{ id: 1 }, { id: 2, showType: 2 }], ['1', 'root']],
  [
    'without a root removes only what the server hides',
    [
      { id: 2, parentId: 1, ...S },
      { id: 3, parentId: 1, showType: 2 },
    ],
    ['2'],
  ],
])('%s', (_, nodes, ids) => {
  // Integer-like keys come first in Object.keys, so "root" is last. It remains even when the root
  // is hidden, since only the entry under its id is deleted.
  expect(Object.keys(evaluateMenus(nodes, ['Q']).menus)).toEqual(ids);
});

// Without any module both menus get hidden, so marks written to the given nodes instead of copies
// would show up here.
it('leaves the given nodes alone', () => {
  const nodes: MenuNode[] = [{ id: 1 }, { id: 2, parentId: 1, ...S }];
  evaluateMenus(nodes, []);
  expect(nodes).toEqual([{ id: 1 }, { id: 2, parentId: 1, ...S }]);
});
