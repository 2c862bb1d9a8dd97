/*
 * Reports the phone's network in the app's own terms, on request or through a subscription that
 * passes on only real changes.
 */
import * as ExpoNetwork from 'expo-network';
import type { Network, NetworkState } from './network';
import { onlyChanges } from './onlyChanges';

/**
 * Expo's `WIFI` becomes `wifi`; a missing type becomes `unknown`, and a missing connection counts
 * as offline.
 */
const toState = (state: ExpoNetwork.NetworkState): NetworkState => ({
  type: (state.type ?? 'unknown').toLowerCase(),
  isConnected: state.isConnected ?? false,
});

export const network: Network = {
  fetch: async () => toState(await ExpoNetwork.getNetworkStateAsync()),
  subscribe(onChange) {
    const report = onlyChanges(onChange);
    const subscription = ExpoNetwork.addNetworkStateListener(state => report(toState(state)));
    return () => subscription.remove();
  },
};
