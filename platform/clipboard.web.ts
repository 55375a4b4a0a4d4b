import type { Clipboard } from './clipboard.types';

export const clipboard = {
  async write(text) {
    try {
      await navigator.clipboard.writeText(text);
    } catch {
      // Users see this message. The browser's own is written for developers.
      throw new Error('This browser doesn’t let the app copy text.');
    }
  },
} satisfies Clipboard;
