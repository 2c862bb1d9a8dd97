import { UserProjectStore } from '@/services/UserProjectStore';

/** For the offline login. A browser makes no digest on an insecure page; there one just cannot sign in offline. */
export const rememberPassword = (userName: string, password: string): Promise<void> =>
  new UserProjectStore().saveAccountInfo(userName, password).catch(() => undefined);
