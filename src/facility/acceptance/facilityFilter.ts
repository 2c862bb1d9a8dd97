import type { FacilityFilter } from '@/api/facility';
import type { Segment } from '@/core/types';
import { formatShortDay } from '@/framework/formatTime';
import { type FilterGroup, type FilterInfo, type FilterItem, flipItem } from '@/ui/filters/filterGroups';
import { FACILITY_STATES } from './facilityStates';

const DATES = '进场时间';

/** The last days up to today, by the name of the choice. */
const DAYS: Record<string, number | undefined> = { 近三天: 3, 近一周: 7, 近一个月: 30 };

/** A pane in which nothing is chosen; without segments it does not ask for one. */
export const makeFilterInfo = (segments: Segment[] = []): Required<FilterInfo> => ({
  hasChange: false,
  groups: [
    {
      name: '标段',
      hide: segments.length === 0,
      items: segments.map(({ id, name }) => ({ name, value: id })),
    },
    {
      name: '单据状态',
      items: Object.values(FACILITY_STATES).map(state => ({ name: state?.name ?? '', value: state?.code })),
    },
    { name: DATES, items: [{ name: '时间范围', period: {} }, ...Object.keys(DAYS).map(name => ({ name }))] },
  ],
});

const isFilled = ({ period }: FilterItem) => !!period && !!(period.start || period.end);

/** An entry came at one time: of the dates one choice counts. */
export const chooseFilterItem = (group: FilterGroup, item: FilterItem): FilterGroup => {
  if (group.name !== DATES) return flipItem(group, item);
  const items = group.items.map(known => {
    if (known === item) return { ...item, selected: item.period ? isFilled(item) : !item.selected };
    return { ...known, selected: false, ...(known.period && { period: {} }) };
  });
  return { ...group, items };
};

const midnight = (daysFromToday: number): number => {
  const today = new Date();
  return new Date(today.getFullYear(), today.getMonth(), today.getDate() + daysFromToday).getTime();
};

const toPeriod = ({ name, period }: FilterItem) =>
  period ?? { start: midnight(1 - (DAYS[name] ?? 0)), end: midnight(1) };

const chosen = ({ items }: FilterGroup) => items.filter(({ selected }) => selected);

/** What the pane's choices ask the server for. */
export const convertFilterData = ({ groups = [] }: FilterInfo): FacilityFilter => {
  const [segments, states, dates] = groups.map(chosen);
  const { start, end } = dates[0] ? toPeriod(dates[0]) : {};
  return {
    segments: segments.map(({ value = '' }) => value),
    qcState: states.map(({ value = '' }) => String(value)),
    startDate: formatShortDay(start),
    endDate: formatShortDay(end),
  };
};
