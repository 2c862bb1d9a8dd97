import type { BoardQuery } from '@/api/boards';
import { formatUnixtimestampSimple } from '@/framework/formatTime';
import type { DesignFilter } from './DesignFilterHeader';

/** A list that begins with "all" narrows nothing. */
const unlessAll = (codes: string[], all: string) => (codes[0] && codes[0] !== all ? codes : undefined);

/** For one load: the next one may cover other days. */
export const toBoardQuery = (filter: DesignFilter): BoardQuery => ({
  startDate: formatUnixtimestampSimple(filter.range.start),
  endDate: formatUnixtimestampSimple(filter.range.end),
  designPhaseCodes: unlessAll(filter.designPhaseCodes, 'phaseAll'),
  versionSources: unlessAll(filter.versionSources, 'versionAll'),
});
