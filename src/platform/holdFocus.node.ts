/*
 * Leaves the focus alone: neither the call nor its answer does anything.
 */
import type { HoldFocus } from './holdFocus';

export const holdFocus: HoldFocus = () => () => undefined;
