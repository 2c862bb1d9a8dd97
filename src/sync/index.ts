import { downloadPages } from './downloads/downloadPages';
import { OfflineAsyncPage } from './log/OfflineAsyncPage';
import { OfflineManagePage } from './OfflineManagePage';

export const syncPackage = {
  pages: {
    ...downloadPages,
    OfflineAsyncPage: () => OfflineAsyncPage,
    OfflineManagePage: () => OfflineManagePage,
  },
};
