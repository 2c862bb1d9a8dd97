import * as ExpoNetwork from 'expo-network';
import type { Network, NetworkState } from './network';

const toState = (state: ExpoNetwork.NetworkState): NetworkState => ({
  type: (state.type ?? 'unknown').toLowerCase(),
  isConnected: state.isConnected ?? false,
});

export const network: Network = {
  fetch: async () => toState(await ExpoNetwork.getNetworkStateAsync()),
  subscribe(onChange) {
    const subscription = ExpoNetwork.addNetworkStateListener(state => onChange(toState(state)));
    return () => subscription.remove();
  },
};
