/** The address and window of a page; phones have neither. */
export interface Page {
  search(): string;
  path(): string;
  replaceAddress(path: string): void;
  onResize(listener: () => void): () => void;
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
  askBeforeClosing(wouldLose) {
    window.addEventListener('beforeunload', event => {
      if (!wouldLose()) return;
      event.preventDefault();
      // Older browsers ask only for this.
      event.returnValue = true;
    });
  },
};
