import { GlobalStorage } from './GlobalStorage';

const shared = globalThis as { storage?: GlobalStorage };
shared.storage ??= new GlobalStorage();

/** The one object that keeps the app's state across starts; it is never replaced. */
export const storage: GlobalStorage = shared.storage;

export const loadStorageData = (): Promise<object> => storage._loadStorageData();

export type { PasswordVerifier } from './AccountStorage';
export type { Page, PageEntry } from './AppStorage';
export { AuthorityList } from './ProjectStorage';
