import { chooseFiles } from './fileInput.web';
import type { Photos, PickedPhoto } from './photos.types';

export const readChosen = (file: File): PickedPhoto => ({
  uri: URL.createObjectURL(file),
  kind: file.type.startsWith('video/') ? 'video' : 'image',
  name: file.name,
  type: file.type || undefined,
  size: file.size,
});

export const photos = {
  async pick({ kinds = ['image'], max = 1 }) {
    const chosen = await chooseFiles({
      accept: kinds.map((kind) => `${kind}/*`).join(),
      several: max > 1,
    });
    return chosen.map(readChosen);
  },
  hasLibrary: false,
  permission: async () => false,
  requestPermission: async () => false,
  async takenBetween() {
    throw new Error('A browser has no photo library.');
  },
  async keep() {},
} satisfies Photos;
