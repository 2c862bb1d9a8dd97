import type { Id } from './types';

/** The same id can be a number in one record and a text in another. */
export const isSameId = (one?: Id | null, other?: Id | null): boolean => String(one) === String(other);
