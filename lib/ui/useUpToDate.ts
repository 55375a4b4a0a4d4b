import { useSyncExternalStore } from 'react';
import { appState } from '@/platform/appState';

/**
 * A value that depends on the current time, such as "Today" or "5m ago". It is worked out at each drawing, and when
 * the user returns to the app. Without this hook, the React Compiler would keep the first value.
 */
export const useUpToDate = <Value extends string | boolean | null>(read: () => Value): Value =>
  useSyncExternalStore(appState.subscribe, read);
