import { requestCancelled } from '@/lib/api/errors';
import type { PickedFile, PickedFiles } from '@/lib/files/pickedFiles';
import { createAccountCheck } from '@/lib/session/onAccountChange';
import { currentAccountStorageOwner } from '@/lib/storage/accountKeys';
import { pendingPhotosOf, photoProgress, queuePhotosForUpload, uploadPendingPhotos } from './pendingPhotos';

/** Files from the phone's library have no MIME type. Those from its picker sometimes lack the name, too. */
function nameAndType({ kind = 'image', name, type }: PickedFile, index: number) {
  const [ending, usualType] = kind === 'video' ? ['mp4', 'video/mp4'] : ['jpg', 'image/jpeg'];
  return {
    name: name || `upload-${Date.now()}-${index}.${ending}`,
    type: type || (name ? `${kind}/${name.slice(name.lastIndexOf('.') + 1)}` : usualType),
  };
}

let lastNumber = 0;

/** Numbers keep photos in their order, also if some are added after a restart. */
function nextPhotoNumber() {
  lastNumber = Math.max(lastNumber + 1, Date.now() * 100);
  return lastNumber;
}

/**
 * Uploads the photos and videos that the user has picked for a saved activity. The list shows the progress, and is
 * empty afterwards: what couldn't be uploaded yet is kept on the phone for later. Resolves to the number of those
 * that wait, and to the reasons why others were refused. Rejects if the account has changed.
 */
export const uploadPickedMedia = (activityId: string | number, list: PickedFiles) =>
  list.handOver(async (picked, change) => {
    const isSameAccount = createAccountCheck();
    const photos = picked.map((file, index) => ({
      uri: file.uri,
      number: nextPhotoNumber(),
      sendAs: nameAndType(file, index),
    }));
    const numbers = photos.map(({ number }) => number);
    const stopFollowing = photoProgress.subscribe((number, part) => change(numbers.indexOf(number), part));
    try {
      const owner = await currentAccountStorageOwner();
      const failures = await queuePhotosForUpload(owner, activityId, photos);
      const refusals = await uploadPendingPhotos(activityId);
      if (!isSameAccount()) throw requestCancelled();
      const pending = pendingPhotosOf(activityId).filter(({ number }) => numbers.includes(number));
      return { refusals: [...failures, ...refusals], pendingCount: pending.length };
    } finally {
      stopFollowing();
    }
  });
