import { type Page, type PageEntry, storage } from './storage';

const find = (
  registry: Record<string, PageEntry>,
  key: string | undefined,
  fallback?: Page,
): Page | undefined => {
  const entry = key && Object.hasOwn(registry, key) ? registry[key] : undefined;
  if (!entry) return fallback;
  return typeof entry === 'object' && 'screen' in entry ? entry.screen : entry;
};

/** The page behind a key of the server's menu, or the fallback. */
export const findPageByKey = (key?: string, fallback?: Page) => find(storage.screens, key, fallback);

/** The same for the sections of the enterprise portal. */
export const findViewByKey = (key?: string, fallback?: Page) => find(storage.views, key, fallback);
