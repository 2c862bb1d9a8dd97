export interface AppInfo {
  name: string | null;
  version: string | null;
}

/** What the phone knows of the installed app; a browser knows nothing. */
export const appInfo: AppInfo = { name: null, version: null };
