import type { SecureKeyValueStore } from './secureStore.types';

// A browser has no key store for pages; its storage is at least kept apart by origin.
const PREFIX = 'scarrowden:';

export const secureStore = {
  get: async (key) => localStorage.getItem(PREFIX + key),
  set: async (key, value) => localStorage.setItem(PREFIX + key, value),
  remove: async (key) => localStorage.removeItem(PREFIX + key),
} satisfies SecureKeyValueStore;
