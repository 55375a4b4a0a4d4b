import { MAX_ACTIVITY_MEDIA_BATCH, MAX_ACTIVITY_MEDIA_BYTES } from '@/lib/files/limits';
import { createPickedFiles } from '@/lib/files/pickedFiles';
import { dialog } from '@/platform/dialog';
import { photos } from '@/platform/photos';
import { pendingPhotosText, refusedPhotosText } from './pendingPhotos';
import { uploadPickedMedia } from './pickedMedia';

const NAMELESS = { image: 'This photo', video: 'This video' } as const;

/** Adds picked photos and videos to an activity at once, without waiting for a save. */
export function createMediaPicker(activityId: string) {
  const list = createPickedFiles({ max: MAX_ACTIVITY_MEDIA_BATCH, maxBytes: MAX_ACTIVITY_MEDIA_BYTES });
  return {
    list,
    async choose() {
      const refused = await list.choose((max) => photos.pick({ kinds: ['image', 'video'], max }));
      if (refused?.tooLarge.length) {
        const names = refused.tooLarge.map(({ name, kind = 'image' }) => name ?? NAMELESS[kind]);
        const verb = names.length === 1 ? 'is' : 'are';
        void dialog.tell(
          'File too large',
          `${names.join(', ')} ${verb} larger than 20 MB. Choose a smaller file.`,
        );
      }
    },
    /** Uploads the picked files, and tells the user about those that were refused or have to wait. */
    async send() {
      const { refusals, pendingCount } = await uploadPickedMedia(activityId, list);
      if (refusals.length > 0) await dialog.tell('Upload failed', refusedPhotosText(refusals));
      if (pendingCount > 0) await dialog.tell('Not uploaded yet', pendingPhotosText(pendingCount));
    },
  };
}
