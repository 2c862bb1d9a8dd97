import { Linking } from 'react-native';
import { BASE_CONFIG } from '@/core/config';
import { ActionModal } from '@/ui/overlays/ActionModal';

interface VersionInfo {
  /** What caused the check. */
  type: string;
  /** The server's record as JSON text: `{version, url}`. */
  sysValue?: string;
  autoDownload: boolean;
}

const toNumbers = (version: string) => version.split('.').map(Number);

const isNewer = (published: string, installed: string): boolean => {
  const [left, right] = [toNumbers(published), toNumbers(installed)];
  const place = left.findIndex((part, index) => part !== (right[index] ?? 0));
  return place >= 0 && left[place] > (right[place] ?? 0);
};

const readRecord = (text = ''): { version?: string; url?: string } => {
  try {
    return JSON.parse(text) ?? {};
  } catch {
    return {};
  }
};

/**
 * Offers a newer version, unless the user has switched that off. The phone's own browser fetches the package
 * and its installer checks the signature, so nothing is downloaded unasked.
 */
export const CheckVersionManager = {
  setVersionInfo({ sysValue, autoDownload }: VersionInfo): void {
    if (!autoDownload) return;
    const { version, url } = readRecord(sysValue);
    if (!version || !url?.startsWith('https://') || !isNewer(version, BASE_CONFIG.APP_VERSION)) return;
    ActionModal.alertConfirm(
      '发现新版本',
      `新版本 ${version} 已发布，是否现在更新？`,
      { text: '以后再说' },
      { text: '更新', onPress: () => Linking.openURL(url) },
    );
  },
};
