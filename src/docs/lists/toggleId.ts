import type { Id } from '@/core/types';

/** Takes a file into the selection, or out of it. */
export const toggleId = (ids: Id[], id: Id): Id[] =>
  ids.includes(id) ? ids.filter(other => other !== id) : [...ids, id];
