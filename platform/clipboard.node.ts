import type { Clipboard } from './clipboard.types';

/** What was copied, newest last. */
export const copiedTexts: string[] = [];

export const clipboard = { write: async (text) => void copiedTexts.push(text) } satisfies Clipboard;
