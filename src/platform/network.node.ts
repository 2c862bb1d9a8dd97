/*
 * Keeps one network state in memory, online at first, which `fetch` answers and `setNetworkState`
 * replaces.
 */
import type { Network, NetworkState } from './network';

let state: NetworkState = { type: 'wifi', isConnected: true };
const listeners = new Set<(state: NetworkState) => void>();

export const network: Network = {
  fetch: async () => state,
  subscribe(onChange) {
    listeners.add(onChange);
    return () => void listeners.delete(onChange);
  },
};

/** Lets a test plug the cable in and out. */
export const setNetworkState = (next: NetworkState): void => {
  state = next;
  // The copy fixes who is told: a listener removed meanwhile still hears this change.
  for (const listener of [...listeners]) listener(next);
};
