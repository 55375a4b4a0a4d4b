import type { Network } from './network.types';

const listeners = new Set<(isOnline: boolean) => void>();
let isOnline = true;

/** Lets a test take the phone out of signal and back. */
export function setOnline(next: boolean) {
  isOnline = next;
  for (const listener of listeners) listener(next);
}

export const network = {
  isOnline: () => isOnline,
  subscribe(listener) {
    listeners.add(listener);
    return () => listeners.delete(listener);
  },
} satisfies Network;
