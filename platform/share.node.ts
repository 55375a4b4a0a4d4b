import { readFile } from 'node:fs/promises';
import type { Share, SharedText } from './share.types';

/** What the app has shared in a test, and whether sharing works. */
export const fakeShareSheet = {
  texts: [] as SharedText[],
  files: [] as { name: string; type: string; content: string }[],
  takesFiles: true,
  /** If set, the share sheet fails to open with this error. */
  failure: null as Error | null,
};

export const share = {
  async text(text) {
    if (fakeShareSheet.failure) throw fakeShareSheet.failure;
    fakeShareSheet.texts.push(text);
  },
  canShareFiles: async () => fakeShareSheet.takesFiles,
  async file(uri, { type, name = uri.slice(uri.lastIndexOf('/') + 1) }) {
    if (fakeShareSheet.failure) throw fakeShareSheet.failure;
    fakeShareSheet.files.push({ name, type, content: await readFile(new URL(uri), 'utf8') });
  },
  async forgetFiles() {
    fakeShareSheet.files = [];
  },
} satisfies Share;
