import { storage } from '@/core/storage';
import { BasicDataCache } from '@/offline/BasicDataCache';

const flagKey = (projectId: string) => `${projectId}___key_cacheBasicData`;

export const setBasicDataFlag = (projectId: string): void => storage.setItem(flagKey(projectId), '1');

/** When the basic data of the current project were last cached. The flag counts for everyone on this phone, but each user has data of his own. */
export const findCachedTime = async (): Promise<string | null> =>
  storage.getItem(flagKey(storage.loadProject())) === '1' ? new BasicDataCache().getDownloadedTime() : null;

export const hasBasicData = async (): Promise<boolean> => !!(await findCachedTime());
