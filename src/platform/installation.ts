import { platform } from './platform';

const QUIET_MS = 5000;

/** Waits until nothing has arrived for a while. */
const untilLineIsQuiet = () =>
  new Promise<void>(resolve => {
    const finish = () => {
      arrivals.disconnect();
      resolve();
    };
    let quiet = setTimeout(finish, QUIET_MS);
    const arrivals = new PerformanceObserver(() => {
      clearTimeout(quiet);
      quiet = setTimeout(finish, QUIET_MS);
    });
    arrivals.observe({ type: 'resource' });
  });

/**
 * Makes the browser keep the app as a phone keeps an installed one: it starts without a network,
 * and the pages of downloaded packages and stored photos have addresses.
 */
export const install = async (): Promise<void> => {
  if (platform.os === 'web' || !navigator.serviceWorker) return;
  await navigator.serviceWorker.register('/sw.js');
  navigator.storage.persist?.().catch(() => false);
  const { active } = await navigator.serviceWorker.ready;
  // What the first screens don't need would slow down the sign-in.
  await untilLineIsQuiet();
  active?.postMessage('keepAll');
};
