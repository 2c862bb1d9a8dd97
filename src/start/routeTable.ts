import type { accountPackage } from '@/account';
import { type PageEntry, storage } from '@/core/storage';
import type { homePackage } from '@/home';
import type { uiPackage } from '@/ui';
import { collectPages } from './FeaturePackage';
import { firstPackages } from './firstPackages';
import { openLaterPage } from './laterFeatures';
import { laterNames } from './laterNames';
import { lazyPage } from './lazyPage';

declare global {
  /** Each page that can be opened. Every floor knows the names without an import. */
  type RouteName =
    | keyof (typeof accountPackage.pages & typeof homePackage.pages & typeof uiPackage.pages)
    | (typeof laterNames.pages)[number]
    | `${string}Sample`;
}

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
