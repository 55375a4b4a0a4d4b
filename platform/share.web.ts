import { clipboard } from './clipboard.web';
import { dialog } from './dialog.web';
import { readFile } from './files.web';
import { textWithLink } from './share.text';
import type { Share } from './share.types';

const SAVING_MS = 60_000;

export const share = {
  async text(text) {
    const { title, message, url } = text;
    if (!navigator.share) {
      await clipboard.write(textWithLink(text));
      return dialog.tell(
        'Copied',
        'This browser can’t share, so the text has been copied. Paste it wherever you like.',
      );
    }
    try {
      await navigator.share({ title, text: message, url });
    } catch (error) {
      // The user has closed the share sheet.
      if ((error as Error).name !== 'AbortError') throw error;
    }
  },
  canShareFiles: async () => true,
  async file(uri, { type, name = decodeURIComponent(uri.slice(uri.lastIndexOf('/') + 1)) }) {
    const address = URL.createObjectURL(new Blob([await (await readFile(uri)).arrayBuffer()], { type }));
    const link = document.createElement('a');
    link.href = address;
    link.download = name;
    link.click();
    setTimeout(() => URL.revokeObjectURL(address), SAVING_MS);
  },
  async forgetFiles() {},
} satisfies Share;
