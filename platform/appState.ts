import { AppState } from 'react-native';
import type { AppStateSource } from './appState.types';

export const appState = {
  current: () => AppState.currentState ?? 'unknown',
  subscribe(listener) {
    const subscription = AppState.addEventListener('change', listener);
    return () => subscription.remove();
  },
} satisfies AppStateSource;
