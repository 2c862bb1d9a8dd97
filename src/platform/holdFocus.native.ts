import type { HoldFocus } from './holdFocus';

/** Phones keep their reader inside a view that is marked as modal. */
export const holdFocus: HoldFocus = () => () => undefined;
