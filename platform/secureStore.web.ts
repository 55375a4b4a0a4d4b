import type { SecureKeyValueStore } from './secureStore.types';

// Browsers have no key store for web pages. But no other site can read this site's local storage.
const PREFIX = 'scarrowden:';

export const secureStore = {
  get: async (key) => localStorage.getItem(PREFIX + key),
  set: async (key, value) => localStorage.setItem(PREFIX + key, value),
  remove: async (key) => localStorage.removeItem(PREFIX + key),
} satisfies SecureKeyValueStore;
