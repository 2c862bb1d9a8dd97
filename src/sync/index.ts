/*
 * Bundles a start function with the pages of the package; the two pages named here are given as
 * functions returning the component.
 */
import { followWifi } from '@/services/models/packagesOnWifi';
import { downloadPages } from './downloads/downloadPages';
import { OfflineAsyncPage } from './log/OfflineAsyncPage';
import { OfflineManagePage } from './OfflineManagePage';

export const syncPackage = {
  begin: followWifi,
  pages: {
    ...downloadPages,
    OfflineAsyncPage: () => OfflineAsyncPage,
    OfflineManagePage: () => OfflineManagePage,
  },
};
