import { sleep } from '@/core/sleep';
import type { Page } from '@/core/storage';
import { collectPages, type FeaturePackage, type PageLoaders } from './FeaturePackage';
import { addFeatures } from './store';

const RETRY_MS = 2000;

const fetchPackages = async (): Promise<FeaturePackage[]> => {
  try {
    return (await import('./laterPackages')).laterPackages;
  } catch (error) {
    console.warn(error);
    // A browser fetches the code at this moment, and the signal may be gone for a while.
    await sleep(RETRY_MS);
    return fetchPackages();
  }
};

let pages: PageLoaders | undefined;
let arrival: Promise<PageLoaders> | undefined;

const take = (packages: FeaturePackage[]): PageLoaders => {
  addFeatures(packages);
  for (const { begin } of packages) begin?.();
  pages = { ...collectPages(packages, 'views'), ...collectPages(packages, 'pages') };
  return pages;
};

/** Brings everything behind the first screens, which show sooner without it. */
export const loadLaterFeatures = (): Promise<PageLoaders> => {
  arrival ??= fetchPackages().then(take);
  return arrival;
};

/** The page itself once its feature is there, a promise of it until then. */
export const openLaterPage = (name: string): Page | Promise<Page> =>
  pages ? pages[name]() : loadLaterFeatures().then(loaded => loaded[name]());
