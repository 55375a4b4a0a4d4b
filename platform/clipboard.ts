import { setStringAsync } from 'expo-clipboard';
import type { Clipboard } from './clipboard.types';

export const clipboard = {
  write: async (text) => void (await setStringAsync(text)),
} satisfies Clipboard;
