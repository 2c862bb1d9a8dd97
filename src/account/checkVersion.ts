import * as adminApi from '@/api/admin';
import { storage } from '@/core/storage';
import { OfflineStateUtil } from '@/offline/OfflineStateUtil';
import { platform } from '@/platform/platform';
import { CheckVersionManager } from './CheckVersionManager';

/** Only Android takes packages from elsewhere than a shop. A failure is no news for the user. */
export const checkVersion = async (type: string): Promise<void> => {
  if (platform.os !== 'android' || !OfflineStateUtil.isOnLine()) return;
  const answer = await adminApi.checkVersion().catch(() => null);
  if (!answer?.data) return;
  const autoDownload = storage.loadAutoDownload() ?? true;
  CheckVersionManager.setVersionInfo({ type, sysValue: answer.data.sysValue, autoDownload });
};
