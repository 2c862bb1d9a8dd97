import { requestHTML } from '@/core/http';
import { storage } from '@/core/storage';

type PolicyVersion = string | number | undefined;

/** Reads the server's settings page, which anybody may read. Without an answer nothing is called. */
const PrivateConfigFetcher = {
  async getConfig(): Promise<Record<string, PolicyVersion>> {
    return JSON.parse(await (await requestHTML('/app/config.html')).text());
  },
  async download(callback: (version: PolicyVersion) => void): Promise<void> {
    const config = await PrivateConfigFetcher.getConfig().catch(() => null);
    if (config) callback(config['private-version']);
  },
};

/** Null until the page is read. It may name none. */
let currentVersion: PolicyVersion | null = null;
let hasPolicyChanged = false;
let hasJustAgreed = false;

/** Whether the user agrees to the privacy policy, in the version that the server shows now. */
export const privacyConsent = {
  isMissing: (): boolean => storage.isPrivateDisabled() !== false || hasPolicyChanged,

  save(isGiven: boolean): void {
    storage.setPrivateDisabled(!isGiven);
    hasJustAgreed = isGiven;
    if (!isGiven) return;
    hasPolicyChanged = false;
    // Only what was agreed to counts as known, or a version merely seen would never be asked about again.
    if (currentVersion !== null) storage.setPrivateVersion(currentVersion);
  },

  followPolicy: (onAnswer: () => void): Promise<void> =>
    PrivateConfigFetcher.download(version => {
      currentVersion = version;
      // A quick user agrees before the version is known; it is the one that the policy page shows.
      if (hasJustAgreed) storage.setPrivateVersion(version);
      hasPolicyChanged = version !== storage.getPrivateVersion();
      onAnswer();
    }),
};
