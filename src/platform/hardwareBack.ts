export type BackHandler = () => boolean;

export interface HardwareBack {
  /** The newest handler is asked first; one that answers true has consumed the press. */
  onBack(handler: BackHandler): () => void;
  exitApp(): void;
}

/** Longer than a busy browser needs to leave a page: an entry added meanwhile would keep it. */
const LEAVE_MS = 3000;

const handlers: BackHandler[] = [];
let isHeld = false;
let isLeaving = false;

// The browser's back button plays the phone's: an entry of our own on top of the history catches
// each press, or the first one would leave the app with everything typed into it.
const holdPage = () => {
  isHeld = true;
  window.history.pushState(null, '');
};

const pressBack = () => {
  // Each reload has left an entry behind.
  if (isLeaving) return window.history.back();
  const isConsumed = [...handlers].reverse().some(handler => handler());
  if (isConsumed) holdPage();
  else hardwareBack.exitApp();
};

export const hardwareBack: HardwareBack = {
  onBack(handler) {
    if (handlers.length === 0) {
      // Also after a reload: one that comes while the page starts takes the entry away.
      if (!isHeld) holdPage();
      window.addEventListener('popstate', pressBack);
    }
    handlers.push(handler);
    return () => {
      const index = handlers.lastIndexOf(handler);
      if (index >= 0) handlers.splice(index, 1);
      if (handlers.length === 0) window.removeEventListener('popstate', pressBack);
    };
  },
  exitApp() {
    isLeaving = true;
    window.history.back();
    // With nothing behind it the page stays, and must go on answering the button.
    setTimeout(() => {
      isLeaving = false;
      holdPage();
    }, LEAVE_MS);
  },
};
