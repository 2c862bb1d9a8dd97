import { type PageEntry, storage } from '@/core/storage';
import { collectPages } from './FeaturePackage';
import { firstPackages } from './firstPackages';
import { openLaterPage } from './laterFeatures';
import { laterNames } from './laterNames';
import { lazyPage } from './lazyPage';

const collect = (kind: 'pages' | 'views'): Record<string, PageEntry> => {
  const first = Object.entries(collectPages(firstPackages, kind));
  return Object.fromEntries([
    ...laterNames[kind].map(name => [name, lazyPage(() => openLaterPage(name))]),
    ...first.map(([name, load]) => [name, lazyPage(load)]),
  ]);
};

/** Every page of the app by its route name; any of them can be opened from anywhere. */
export const routeTable = collect('pages');

storage.screens = routeTable;
storage.views = collect('views');
