import { MAX_ACTIVITY_MEDIA_BATCH, MAX_ACTIVITY_MEDIA_BYTES } from '@/lib/files/limits';
import { createPickedFiles, type ListedFile } from '@/lib/files/pickedFiles';
import { dialog } from '@/platform/dialog';
import { photos } from '@/platform/photos';
import type { ActivityEditor } from './activityEditor';
import { uploadMedia } from './mediaUpload';

const NAMELESS = {
  image: ['This photo', 'jpg', 'image/jpeg'],
  video: ['This video', 'mp4', 'video/mp4'],
} as const;

/** Adds picked photos and videos to an activity at once, without waiting for a save. */
export function createMediaPicker(editor: ActivityEditor) {
  const list = createPickedFiles({ max: MAX_ACTIVITY_MEDIA_BATCH, maxBytes: MAX_ACTIVITY_MEDIA_BYTES });

  async function upload({ uri, kind = 'image', name, type, keys }: ListedFile) {
    const [, extension, usualType] = NAMELESS[kind];
    const file = { uri, name: name ?? `upload-${Date.now()}.${extension}`, type: type ?? usualType };
    const added = await uploadMedia(editor.id, file, keys);
    if (added) editor.addMedia(added);
  }

  return {
    list,
    async choose() {
      const refused = await list.choose((max) => photos.pick({ kinds: ['image', 'video'], max }));
      if (refused?.tooLarge.length) {
        const names = refused.tooLarge.map(({ name, kind = 'image' }) => name ?? NAMELESS[kind][0]);
        const verb = names.length === 1 ? 'is' : 'are';
        void dialog.tell(
          'File too large',
          `${names.join(', ')} ${verb} larger than 20 MB. Choose a smaller file.`,
        );
      }
    },
    /** Uploads the picked files, also those that failed before. Rejects at the first failure. */
    async send() {
      try {
        await list.send(upload, { stopAtFailure: true });
      } finally {
        await list.removeSent();
      }
    },
  };
}

export type MediaPicker = ReturnType<typeof createMediaPicker>;
