import { downloadPages } from './downloads/downloadPages';
import { OfflineManagePage } from './OfflineManagePage';

export const syncPackage = { pages: { ...downloadPages, OfflineManagePage } };
