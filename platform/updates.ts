import * as Updates from 'expo-updates';
import type { CodeUpdates } from './updates.types';

export const codeUpdates = {
  isEnabled: () => Updates.isEnabled,
  channel: () => Updates.channel,
  isAvailable: async () => (await Updates.checkForUpdateAsync()).isAvailable,
  fetch: async () => void (await Updates.fetchUpdateAsync()),
} satisfies CodeUpdates;
