import { useSyncExternalStore } from 'react';
import { useStore } from 'zustand';
import { connection } from '@/lib/api/connection';
import { network } from '@/platform/network';

/** False only while the phone says that there is no connection. */
export const useIsOnline = () => useSyncExternalStore(network.subscribe, network.isOnline, network.isOnline);

/** Also false when the phone is online but requests get no answer. */
export function useIsServiceReachable(): boolean {
  const isOnline = useIsOnline();
  const isSilent = useStore(connection, (state) => state.isUnresponsive);
  return isOnline && !isSilent;
}
