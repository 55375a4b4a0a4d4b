import { Clipboard as PhoneClipboard } from 'react-native';
import type { Clipboard } from './clipboard.types';

export const clipboard = {
  write: async (text) => PhoneClipboard.setString(text),
} satisfies Clipboard;
