/*
 * Answers true at once and never calls the listener.
 */
import type { IsFirstWindow } from './firstWindow';

export const isFirstWindow: IsFirstWindow = async () => true;
