import { OfflineManagePage } from './OfflineManagePage';

export const syncPackage = { pages: { OfflineManagePage } };
