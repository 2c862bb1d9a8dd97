import type { Id } from './types';

/** Whether the phone has made the id, for a record that the server doesn't know yet: "_1700000000000", or -3. */
export const isLocalId = (id: Id | null | undefined): boolean => /^[_-]/.test(String(id ?? ''));
