import { platform } from '@/platform/platform';
import { UserProjectStore } from '@/services/UserProjectStore';

/**
 * For the offline login, which the web build doesn't have. A browser makes no digest on an insecure page; there one
 * just cannot sign in offline.
 */
export const rememberPassword = async (userName: string, password: string): Promise<void> => {
  if (platform.os === 'web') return;
  await new UserProjectStore().saveAccountInfo(userName, password).catch(() => undefined);
};
