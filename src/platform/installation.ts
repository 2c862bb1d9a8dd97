import { platform } from './platform';

/**
 * Makes the browser keep the app as a phone keeps an installed one: it starts without a network,
 * and the pages of downloaded packages and stored photos have addresses.
 */
export const install = async (): Promise<void> => {
  if (platform.os === 'web' || !navigator.serviceWorker) return;
  await navigator.serviceWorker.register('/sw.js');
  navigator.storage.persist?.().catch(() => false);
};
