/** The address and window of a page; phones have neither. */
export interface Page {
  search(): string;
  path(): string;
  replaceAddress(path: string): void;
  onResize(listener: () => void): () => void;
  /** Whether no other window of the browser has the app open. If one has, this is told when they have gone. */
  isFirstWindow(onOthersGone: () => void): Promise<boolean>;
  /** The browser asks its user whether he really wants to leave, as long as something would be lost. */
  askBeforeClosing(wouldLose: () => boolean): void;
}

export const page: Page = {
  search: () => window.location.search,
  path: () => window.location.pathname,
  replaceAddress: path => window.history.replaceState(window.history.state, '', path),
  onResize(listener) {
    window.addEventListener('resize', listener);
    return () => window.removeEventListener('resize', listener);
  },
  isFirstWindow: onOthersGone =>
    new Promise(resolve => {
      // Browsers have them only under a safe address.
      const { locks } = navigator;
      if (!locks) return resolve(true);
      const untilClosed = () => new Promise(() => undefined);
      // Only while its user looks at this one: a first window that is loaded anew stays the first.
      const waitForOthers = (): void => {
        const turned = new AbortController();
        const isHidden = document.visibilityState === 'hidden';
        const onTurn = isHidden ? waitForOthers : () => turned.abort();
        document.addEventListener('visibilitychange', onTurn, { once: true });
        if (isHidden) return;
        const takeOver = () => {
          onOthersGone();
          return untilClosed();
        };
        locks.request('domvale', { signal: turned.signal }, takeOver).catch(waitForOthers);
      };
      locks.request('domvale', { ifAvailable: true }, lock => {
        resolve(!!lock);
        return lock ? untilClosed() : waitForOthers();
      });
    }),
  askBeforeClosing(wouldLose) {
    window.addEventListener('beforeunload', event => {
      if (!wouldLose()) return;
      event.preventDefault();
      // Older browsers ask only for this.
      event.returnValue = true;
    });
  },
};
