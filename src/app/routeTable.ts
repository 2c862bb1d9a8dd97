import { type PageEntry, storage } from '@/core/storage';
import { featurePackages } from './featurePackages';

const collect = (kind: 'pages' | 'views'): Record<string, PageEntry> =>
  Object.assign({}, ...featurePackages.map(feature => feature[kind]));

/** Every page of the app by its route name; any of them can be opened from anywhere. */
export const routeTable = collect('pages');

storage.screens = routeTable;
storage.views = collect('views');
