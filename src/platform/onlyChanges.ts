import type { NetworkState } from './network';

type Listener = (state: NetworkState) => void;

/** Systems report the network anew whenever its strength changes. */
export const onlyChanges = (onChange: Listener): Listener => {
  let last: NetworkState | undefined;
  return state => {
    const isSame = state.type === last?.type && state.isConnected === last.isConnected;
    last = state;
    if (!isSame) onChange(state);
  };
};
