/*
 * Reads the browser's network state afresh for each request and event; subscribers hear of it only
 * when the type or the connection differs from before.
 */
import { onlyChanges } from './onlyChanges';

export interface NetworkState {
  type: string;
  isConnected: boolean;
}

export interface Network {
  fetch(): Promise<NetworkState>;
  subscribe(onChange: (state: NetworkState) => void): () => void;
}

interface Connection extends EventTarget {
  type?: string;
}

const connection = () => (navigator as Navigator & { connection?: Connection }).connection;

const currentState = (): NetworkState => {
  const isConnected = navigator.onLine;
  // Desktop browsers do not name the connection; they are not on mobile data.
  const type = connection()?.type;
  // Being offline outweighs the type: offline on `cellular` gives `none`, online on `ethernet`
  // gives `wifi`.
  return { isConnected, type: !isConnected ? 'none' : type === 'cellular' ? 'cellular' : 'wifi' };
};

export const network: Network = {
  fetch: async () => currentState(),
  subscribe(onChange) {
    // Each subscription remembers its own last state, so its first event gets through even if
    // nothing has changed.
    const tell = onlyChanges(onChange);
    const report = () => tell(currentState());
    // Both loops share this list, so that removal meets the same targets; without `connection` the
    // last is skipped.
    const targets: [EventTarget | undefined, string][] = [
      [window, 'online'],
      [window, 'offline'],
      [connection(), 'change'],
    ];
    for (const [target, name] of targets) target?.addEventListener(name, report);
    return () => {
      for (const [target, name] of targets) target?.removeEventListener(name, report);
    };
  },
};
