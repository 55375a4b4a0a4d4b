import type { Clipboard } from './clipboard.types';

/** What was copied, newest last. */
export const copied: string[] = [];

export const clipboard = { write: async (text) => void copied.push(text) } satisfies Clipboard;
