import {
  addNetworkStateListener,
  getNetworkStateAsync,
  type NetworkState,
  NetworkStateType,
} from 'expo-network';
import type { Network } from './network.types';

const listeners = new Set<(isOnline: boolean) => void>();
let isOnline = true;

function updateState({ type, isConnected, isInternetReachable }: NetworkState) {
  const next = type !== NetworkStateType.NONE && isConnected !== false && isInternetReachable !== false;
  if (next === isOnline) return;
  isOnline = next;
  for (const listener of listeners) listener(isOnline);
}

getNetworkStateAsync().then(updateState, () => {});
addNetworkStateListener(updateState);

export const network = {
  isOnline: () => isOnline,
  subscribe(listener) {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
} satisfies Network;
