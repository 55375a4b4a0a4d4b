import type { AppStateName, AppStateSource } from './appState.types';

const listeners = new Set<(state: AppStateName) => void>();
let state: AppStateName = 'active';

/** Lets a test put the app in the background and bring it back. */
export function setAppState(next: AppStateName) {
  state = next;
  for (const listener of listeners) listener(next);
}

export const appState = {
  current: () => state,
  subscribe(listener) {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
} satisfies AppStateSource;
