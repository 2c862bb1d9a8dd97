/*
 * Runs two tables through the sorting rules: which order follows when a key is chosen, and what
 * the menu shows for a given order. In both, the expected values stand beside the starting order.
 */
import { changeOrder, defaultOrder, orderMenu, type SortOrder } from './sortOrder';

const order = (orderType: SortOrder['orderType'], orderDirection: SortOrder['orderDirection']) => ({
  orderType,
  orderDirection,
});

// The rows for the name key start from both time directions, since a new key has to begin
// descending whatever the old direction was.
it.each([
  [defaultOrder, 'time', 'desc'],
  [order('time', 'desc'), 'time', 'asc'],
  [order('time', 'asc'), 'NAME_CHN', 'desc'],
  [order('time', 'desc'), 'NAME_CHN', 'desc'],
  [order('NAME_CHN', 'desc'), 'NAME_CHN', 'asc'],
] as const)('sorts from %j by %s: %s', (from, orderType, orderDirection) => {
  expect(changeOrder(from, orderType)).toEqual({ orderType, orderDirection });
});

it.each([
  [defaultOrder, ['文件时间 asc active', '文件名称 desc']],
  [order('NAME_CHN', 'desc'), ['文件时间 desc', '文件名称 desc active']],
])('shows %j in the menu', (current, expected) => {
  // Both icon names are cut to four characters, giving "_asc" or "desc"; removing the underscore
  // leaves the bare direction.
  const entries = orderMenu(current, () => undefined).map(
    ({ text, icon, isActive }) => `${text} ${icon?.slice(-4).replace('_', '')}${isActive ? ' active' : ''}`,
  );
  expect(entries).toEqual(expected);
});
