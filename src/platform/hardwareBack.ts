export type BackHandler = () => boolean;

export interface HardwareBack {
  /** The newest handler is asked first; one that answers true has consumed the press. */
  onBack(handler: BackHandler): () => void;
  exitApp(): void;
}

const handlers: BackHandler[] = [];
let isLeaving = false;

// The browser's back button plays the phone's: an entry of our own on top of the history catches
// each press, or the first one would leave the app with everything typed into it.
const holdPage = () => window.history.pushState({ domvale: true }, '');

const pressBack = () => {
  if (isLeaving) return;
  const isConsumed = [...handlers].reverse().some(handler => handler());
  if (isConsumed) holdPage();
  else hardwareBack.exitApp();
};

export const hardwareBack: HardwareBack = {
  onBack(handler) {
    if (handlers.length === 0) {
      if (!window.history.state?.domvale) holdPage();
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
    // The entry of our own is still there, unless a press of the button has just taken it.
    window.history.go(window.history.state?.domvale ? -2 : -1);
    // With nothing behind it the page stays, and must go on answering the button.
    setTimeout(() => {
      isLeaving = false;
      holdPage();
    }, 300);
  },
};
