import { activityMediaIsTooLarge, MAX_ACTIVITY_MEDIA_BATCH } from '@/lib/files/limits';
import { deleteTemporaryCacheFiles } from '@/lib/storage/temporaryFiles';
import { dialog } from '@/platform/dialog';
import { photos } from '@/platform/photos';

const MAX_AT_ONCE = 10;

const alertLimit = () =>
  void dialog.tell(
    'Photo limit reached',
    `Choose up to ${MAX_ACTIVITY_MEDIA_BATCH} photos for one activity.`,
  );

/** Adds photos to the list, without duplicates and up to the limit. */
export const withPhotos = (added: readonly string[], more: readonly string[]): string[] =>
  [...new Set([...added, ...more])].slice(0, MAX_ACTIVITY_MEDIA_BATCH);

/** Whether another photo may be added. Tells the user if not. */
export function hasRoomForPhoto(added: readonly string[]): boolean {
  const hasRoom = added.length < MAX_ACTIVITY_MEDIA_BATCH;
  if (!hasRoom) alertLimit();
  return hasRoom;
}

/** Lets the user choose photos and returns those that may be added. Deletes the copies of the others. */
export async function pickActivityPhotos(added: readonly string[]): Promise<string[]> {
  if (!hasRoomForPhoto(added)) return [];
  const room = MAX_ACTIVITY_MEDIA_BATCH - added.length;
  const picked = await photos.pick({ max: Math.min(MAX_AT_ONCE, room) });
  const fitting: string[] = [];
  const tooLarge: string[] = [];
  for (const { uri, size } of picked) {
    ((await activityMediaIsTooLarge(uri, size)) ? tooLarge : fitting).push(uri);
  }
  await deleteTemporaryCacheFiles([...tooLarge, ...fitting.slice(room)]);
  if (tooLarge.length > 0) {
    const those = tooLarge.length === 1 ? '1 photo is' : `${tooLarge.length} photos are`;
    void dialog.tell('Some photos are too large', `${those} larger than 20 MB and cannot be added.`);
  }
  return fitting.slice(0, room);
}
