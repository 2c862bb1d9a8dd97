import type { BoardQuery } from '@/api/boards';
import type { DesignFilter } from './DesignFilterHeader';

/** A list that begins with "all" narrows nothing. */
const unlessAll = (codes: string[], all: string) => (codes[0] && codes[0] !== all ? codes : undefined);

export const toBoardQuery = (filter: DesignFilter): BoardQuery => ({
  startDate: filter.startDate,
  endDate: filter.endDate,
  designPhaseCodes: unlessAll(filter.designPhaseCodes, 'phaseAll'),
  versionSources: unlessAll(filter.versionSources, 'versionAll'),
});
