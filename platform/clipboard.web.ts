import type { Clipboard } from './clipboard.types';

export const clipboard = {
  write: (text) => navigator.clipboard.writeText(text),
} satisfies Clipboard;
