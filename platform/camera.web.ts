import type { Camera } from './camera.types';
import { chooseFiles } from './fileInput.web';
import { readChosen } from './photos.web';

export const camera = {
  // The browser asks for permission by itself. Without a camera, it shows its file dialog.
  requestPermission: async () => true,
  async take({ kinds = ['image'] }) {
    const [file] = await chooseFiles({ accept: kinds.map((kind) => `${kind}/*`).join(), fromCamera: true });
    return file ? readChosen(file) : null;
  },
  recoverInterrupted: async () => null,
} satisfies Camera;
