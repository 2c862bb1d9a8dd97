/*
 * Checks moveFloors and toFloorCounts with tables of cases: the order and numbering of floors
 * after a move by one place, and the counts made from typed text.
 */
import type { Floor } from '@/core/types';
import { toFloorCounts } from './FloorNumPage';
import { moveFloors } from './moveFloors';

/**
 * Numbers run from 1 in list order, the same rule that moveFloors restores after a move.
 */
const floors = [...'ABCDE'].map((id, index) => ({ id, orderNum: index + 1 }) as Floor);

it.each([
  ['BD', 'BADCE', 'ACBED'],
  ['BC', 'BCADE', 'ADBCE'],
  ['A', null, 'BACDE'],
  ['E', 'ABCED', null],
  ['', null, null],
  ['X', null, null],
])('of the floors A to E, %s go up to %s and down to %s', (chosen, up, down) => {
  const move = (step: 1 | -1) => moveFloors(floors, [...chosen], step);
  const order = (moved: Floor[] | null) => moved?.map(({ id }) => id).join('');
  // Step -1 is up: B and D go from indexes 1 and 3 to 0 and 2, and A, C, E fill the gaps, giving
  // BADCE. A null move has no text, hence undefined.
  expect([order(move(-1)), order(move(1))]).toEqual([up, down].map(text => text ?? undefined));
  expect(move(1)?.map(({ orderNum }) => orderNum) ?? [1, 2, 3, 4, 5]).toEqual([1, 2, 3, 4, 5]);
});

it.each([
  ['3', '2', [5, 2]],
  ['-3', '2', [5, 2]],
  ['3.5', '0', [3, 0]],
  ['三', '2', null],
  ['3', '', null],
])('%s floors above and "%s" below ground are sent as %j', (above, below, counts) => {
  const sent = toFloorCounts({ above, below });
  expect(sent && [sent.totalFloorNum, sent.undergroundFloorNum]).toEqual(counts);
});
