import type { Clipboard } from './clipboard.types';

export const clipboard = {
  async write(text) {
    try {
      await navigator.clipboard.writeText(text);
    } catch {
      // The browser's own words are for developers.
      throw new Error('This browser doesn’t let the app copy text.');
    }
  },
} satisfies Clipboard;
