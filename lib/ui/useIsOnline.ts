import { useSyncExternalStore } from 'react';
import { network } from '@/platform/network';

/** False only while the phone says that there is no connection. */
export const useIsOnline = () => useSyncExternalStore(network.subscribe, network.isOnline, network.isOnline);
