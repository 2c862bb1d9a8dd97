/*
 * Answers without a window: empty addresses, and listeners that are never called.
 */
import type { Page } from './page';

export const page: Page = {
  search: () => '',
  path: () => '',
  replaceAddress: () => undefined,
  onResize: () => () => undefined,
  askBeforeClosing: () => undefined,
};
