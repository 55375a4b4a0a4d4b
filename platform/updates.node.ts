import type { CodeUpdates } from './updates.types';

export const codeUpdates = {
  isEnabled: () => false,
  channel: () => null,
  isAvailable: async () => false,
  fetch: async () => {},
} satisfies CodeUpdates;
