/*
 * Checks which entry of a timeline carries a deadline, reading the entries from the newest step
 * down to the inspection.
 */
import type { ProgressInfo } from '@/core/billTypes';
import { toTimeline } from './timeline';

const repair = { billType: '整改' };
const returned = (lastRectificationDate: number) => ({
  billType: '复查',
  status: 'notAccepted',
  lastRectificationDate,
});

it.each<[string, object[], (number | null | undefined)[]]>([
  ['until it is sent back', [repair], [undefined, 4]],
  [
    'not when it was sent back',
    [repair, returned(3), repair, returned(4)],
    [4, undefined, 3, undefined, null],
  ],
  ['and a closed one none', [repair, { ...returned(9), status: 'closed' }], [null, undefined, 4]],
])('shows the deadline of the bill with its first step: %s', (_name, steps, deadlines) => {
  // The bill's own deadline is 4. After two returns the reversed steps give 4, undefined, 3,
  // undefined, and the inspection gets null because a return took its deadline over.
  const info = { lastRectificationDate: 4 };
  const timeline = toTimeline({ firstEntry: () => ({ billType: '检查' }) }, info, steps as ProgressInfo[]);
  expect(timeline.map(({ lastRectificationDate }) => lastRectificationDate)).toEqual(deadlines);
});
