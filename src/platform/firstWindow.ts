/** Whether no other window of the browser has the app open. If one has, this is told when they have gone. */
export type IsFirstWindow = (onOthersGone: () => void) => Promise<boolean>;

/** A first window that is only loaded anew is back by then. */
const RELOAD_MS = 5000;
/** The whole start waits for it. */
const ANSWER_MS = 300;

/**
 * Browsers have locks only under a safe address. Elsewhere the first window answers those that come later, also while it
 * waits itself: a browser that was ended opens several at once.
 */
const askOthers = (resolve: (isFirst: boolean) => void): void => {
  if (!window.BroadcastChannel) return resolve(true);
  const others = new BroadcastChannel('domvale');
  let isDecided = false;
  others.onmessage = ({ data }) => {
    if (data === 'whoIsFirst') return others.postMessage('isFirst');
    if (isDecided) return;
    others.close();
    resolve(false);
  };
  others.postMessage('whoIsFirst');
  setTimeout(() => {
    isDecided = true;
    resolve(true);
  }, ANSWER_MS);
};

export const isFirstWindow: IsFirstWindow = onOthersGone =>
  new Promise(resolve => {
    const { locks } = navigator;
    if (!locks) return askOthers(resolve);
    const untilClosed = () => new Promise(() => undefined);
    const take = (tell: (isFirst: boolean) => void) =>
      locks.request('domvale', { ifAvailable: true }, lock => {
        tell(!!lock);
        return lock ? untilClosed() : waitForOthers();
      });
    const takeOver = () => take(isFirst => isFirst && onOthersGone());
    // Only while its user looks at this one: a first window that is loaded anew stays the first.
    const waitForOthers = (): void => {
      const turned = new AbortController();
      const isHidden = document.visibilityState === 'hidden';
      const onTurn = isHidden ? waitForOthers : () => turned.abort();
      document.addEventListener('visibilitychange', onTurn, { once: true });
      if (isHidden) return;
      // It may stand beside this one.
      const takeOverLater = () => void setTimeout(takeOver, RELOAD_MS);
      locks.request('domvale', { signal: turned.signal }, takeOverLater).catch(waitForOthers);
    };
    take(resolve);
  });
