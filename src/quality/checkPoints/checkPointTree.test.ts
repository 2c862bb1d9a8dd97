/*
 * Lists one small tree with different folders open. The last node names an unknown parent and
 * shows in no case. A row is its name after one dash per level, so '--露筋' stands at level 2.
 */
import { CheckPointTree, listTreeRows } from './checkPointTree';

const tree = new CheckPointTree([
  { id: 1, name: '混凝土工程', parentId: null },
  { id: 2, name: '裂缝', parentId: 1 },
  { id: 3, name: '梁', parentId: 1 },
  { id: 4, name: '露筋', parentId: 3 },
  { id: 5, name: '资料' },
  { id: 6, name: '无主', parentId: 99 },
]);

it.each<[string, number[], string[]]>([
  ['closed', [], ['混凝土工程', '资料']],
  ['with an open folder', [1], ['混凝土工程', '-裂缝', '-梁', '资料']],
  ['with a folder in it', [1, 3], ['混凝土工程', '-裂缝', '-梁', '--露筋', '资料']],
  ['with a folder open in a closed one', [3], ['混凝土工程', '资料']],
])('lists the tree %s', (_, open, rows) => {
  const listed = listTreeRows(tree, new Set(open));
  expect(listed.map(({ node, level }) => '-'.repeat(level) + node.name)).toEqual(rows);
});
