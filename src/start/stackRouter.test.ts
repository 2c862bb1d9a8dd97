/*
 * Checks the stack arithmetic on small stacks whose route keys carry the starting position, such
 * as `C-2`, so a kept page can be told from a renumbered one.
 */
import { countPop, removeRoutes } from './stackRouter';

const stack = (...names: string[]) => ({
  key: 'stack',
  index: names.length - 1,
  routes: names.map((name, index) => ({ key: `${name}-${index}`, name })),
});

// The top of A, B, C is index 2. A lies 2 - 0 = 2 pages down, C itself gives 0 and is raised to 1,
// and the unknown X gives all 3.
it.each([
  ['the page below', 'B', 1],
  ['the top page itself', 'C', 1],
  ['the first page of that name', 'A', 2],
  ['an unknown page', 'X', 3],
])('counts the pages to pop back to %s', (_, name, count) => {
  expect(countPop(stack('A', 'B', 'C'), name)).toBe(count);
});

// By depth, the cut starts at 5 + 1 - 3 = 3, so D goes and `fromIndex` is not used.
it.each([
  ['from a position', { fromIndex: 2, count: 2 }, ['A', 'B', 'E']],
  ['more than there are', { fromIndex: 3, count: 9 }, ['A', 'B', 'C']],
  ['by depth', { fromIndex: 0, count: 1, currentDeep: 3 }, ['A', 'B', 'C', 'E']],
  ['in another stack', { fromIndex: 0, count: 2, key: 'other' }, ['A', 'B', 'C', 'D', 'E']],
])('removes pages %s', (_, action, names) => {
  const next = removeRoutes(stack('A', 'B', 'C', 'D', 'E'), { type: 'removeActions', ...action });
  expect(next.routes.map(route => route.name)).toEqual(names);
  expect(next.index).toBe(names.length - 1);
});

// C moves up to `deep` 2 but remains `C-2`.
it('numbers the remaining pages and keeps their keys', () => {
  const next = removeRoutes(stack('A', 'B', 'C'), { type: 'removeActions', fromIndex: 1, count: 1 });
  expect(next.routes).toEqual([
    { key: 'A-0', name: 'A', params: { deep: 1 } },
    { key: 'C-2', name: 'C', params: { deep: 2 } },
  ]);
});
