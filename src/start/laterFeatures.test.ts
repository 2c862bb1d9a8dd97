import { collectPages } from './FeaturePackage';
import { laterNames } from './laterNames';
import { laterPackages } from './laterPackages';

it.each(['pages', 'views'] as const)('lists all %s that come after the first screens', kind => {
  expect(laterNames[kind]).toEqual(Object.keys(collectPages(laterPackages, kind)).sort());
});
