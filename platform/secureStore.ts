import * as SecureStore from 'expo-secure-store';
import type { SecureKeyValueStore } from './secureStore.types';

// The phone's key store takes only letters, digits, ".", "-" and "_".
const nativeKey = (key: string) => key.replace(/[^\w.-]/g, (char) => `_x${char.charCodeAt(0).toString(16)}_`);

export const secureStore = {
  get: (key) => SecureStore.getItemAsync(nativeKey(key)),
  set: (key, value) => SecureStore.setItemAsync(nativeKey(key), value),
  remove: (key) => SecureStore.deleteItemAsync(nativeKey(key)),
} satisfies SecureKeyValueStore;
