/*
 * Taps choices in the filter by name and compares the resulting filter with the expected one. The
 * clock stands at the afternoon of 10 March 2024, from which the dates are reckoned. The cases
 * cover several choices in one group, a single choice among the dates, a choice taken back and a
 * period with an open end.
 */
import type { FilterInfo } from '@/ui/filters/filterGroups';
import { chooseFilterItem, convertFilterData, makeFilterInfo } from './facilityFilter';

const SEGMENTS = [
  { id: 1, name: '一标段' },
  { id: 2, name: '二标段' },
];

/** Taps choices one after the other, as the pane does. */
const tap = (...names: string[]): Required<FilterInfo> => {
  // Each tap works on the groups that the one before has left, so tapping a name twice takes the
  // choice back.
  let { groups } = makeFilterInfo(SEGMENTS);
  for (const name of names) {
    groups = groups.map(group => {
      const item = group.items.find(known => known.name === name);
      return item ? chooseFilterItem(group, item) : group;
    });
  }
  return { hasChange: true, groups };
};

const NOTHING = { segments: [], qcState: [], startDate: '', endDate: '' };

// With 10 March as today, 近一周 begins six days earlier, on 2024-3-4, and ends at the midnight after
// today, 2024-3-11. 近一个月 counts 30 days including today and so begins on 2024-2-10.
beforeEach(() => jest.useFakeTimers({ now: new Date(2024, 2, 10, 15) }));
afterEach(() => jest.useRealTimers());

it.each([
  [[], NOTHING],
  [
    ['一标段', '二标段', '待验收', '近一周'],
    { segments: [1, 2], qcState: ['unaccept'], startDate: '2024-3-4', endDate: '2024-3-11' },
  ],
  [['近一个月', '近三天'], { ...NOTHING, startDate: '2024-3-8', endDate: '2024-3-11' }],
  [['近一个月'], { ...NOTHING, startDate: '2024-2-10', endDate: '2024-3-11' }],
  [['退场', '退场', '近三天', '近三天'], NOTHING],
])('asks for %j', (names, filter) => {
  expect(convertFilterData(tap(...names))).toEqual(filter);
});

it('takes a period with an open end in place of the last days', () => {
  const info = tap('近三天');
  const dates = info.groups[2];
  const range = { ...dates.items[0], period: { start: new Date(2024, 0, 5).getTime() } };
  // The item with the period has to stand in the group itself, because chooseFilterItem finds the
  // chosen item by identity and not by name.
  const chosen = chooseFilterItem({ ...dates, items: [range, ...dates.items.slice(1)] }, range);
  const filter = convertFilterData({ groups: [info.groups[0], info.groups[1], chosen] });
  expect(filter).toEqual({ ...NOTHING, startDate: '2024-1-5' });
});
