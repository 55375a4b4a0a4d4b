import { createStore } from 'zustand/vanilla';
import { ApiError, apiErrorMessage } from '@/lib/api/client';
import { isTemporaryError } from '@/lib/api/errors';
import { createIdempotencyKeys, retryOnce } from '@/lib/api/idempotencyKeys';
import { createQueue } from '@/lib/async';
import { activityAdded, activityChanged } from '@/lib/changes/activityEdits';
import { activityMediaIsTooLarge } from '@/lib/files/limits';
import { createAccountCheck } from '@/lib/session/onAccountChange';
import { currentAccountStorageOwner } from '@/lib/storage/accountKeys';
import { isTemporaryCacheFile } from '@/lib/storage/temporaryFiles';
import { files } from '@/platform/files';
import { sendMedia } from './mediaUpload';

const PHOTO_TYPES = new Map([
  ['png', 'image/png'],
  ['webp', 'image/webp'],
  ['heic', 'image/heic'],
  ['heif', 'image/heif'],
]);

/** Give up on a photo after the service has failed to take it this often. Each try uses mobile data. */
const MAX_FAILURES = 10;

/**
 * Holds photos of saved walks that still have to be uploaded. "42-03-1.jpg" is the fourth photo of activity
 * 42, and the service has failed to take it once.
 */
const folderOf = (owner: string | null) => `${files.documents}photos-to-send-${owner}/`;

/** The file names of photos that still have to be uploaded. */
export const pendingPhotos = createStore<string[]>(() => []);

export const pendingPhotosOf = (activityId: string | number, names = pendingPhotos.getState()) =>
  names.filter((name) => name.startsWith(`${activityId}-`));

async function refreshPendingPhotos(folder: string) {
  const names = (await files.list(folder)).sort();
  pendingPhotos.setState(names, true);
  return names;
}

/**
 * Keeps the photos of a walk that has just been saved, since the app may be closed before they are sent.
 * Resolves to the reasons why some could not be kept.
 */
export async function queuePhotosForUpload(
  owner: string | null,
  activityId: number,
  photos: readonly string[],
) {
  const failures: string[] = [];
  const folder = folderOf(owner);
  for (const [index, photo] of photos.entries()) {
    const [, extension = 'jpg'] = /\.([a-z\d]+)$/.exec(photo.replace(/[?#].*$/s, '').toLowerCase()) ?? [];
    const name = `${activityId}-${String(index).padStart(2, '0')}-0.${extension}`;
    try {
      if (await activityMediaIsTooLarge(photo)) {
        failures.push('This photo is larger than 20 MB.');
        continue;
      }
      await files.makeFolder(folder);
      // A photo that is already a copy is moved, which also works on a full disk. Others are copied to the cache
      // first, so that the folder never contains half a photo.
      const isCopy = isTemporaryCacheFile(photo);
      const copy = isCopy ? photo : files.cache + name;
      if (!isCopy) await files.copy(photo, copy);
      await files.move(copy, folder + name);
    } catch {
      failures.push('Your phone may be out of space, or the original may have been deleted.');
    }
  }
  return failures;
}

const enqueue = createQueue();

/**
 * Uploads the pending photos of one activity, or of all. Resolves to the reasons why some were refused.
 * Photos that got no answer wait for the next try.
 */
export async function uploadPendingPhotos(activityId?: number): Promise<string[]> {
  const isSameAccount = createAccountCheck();
  const folder = folderOf(await currentAccountStorageOwner());
  const refusals: string[] = [];
  const changed = new Set<string>();

  async function send(name: string) {
    const uri = folder + name;
    // Another run may have sent it while this one was waiting.
    if (!(await files.info(uri)).exists) return;
    const [id, index, failures, extension] = name.split(/[-.]/) as [string, string, string, string];
    const type = PHOTO_TYPES.get(extension) ?? 'image/jpeg';
    const file = { uri, name: `photo_${Date.now()}_${Number(index)}.${extension}`, type };
    try {
      await retryOnce(() => sendMedia(id, file, createIdempotencyKeys(`${id}-${index}`)));
      changed.add(id);
    } catch (error) {
      const status = error instanceof ApiError ? error.status : undefined;
      if (!isSameAccount() || status === undefined || status === 401) throw error;
      if (isTemporaryError(error) && Number(failures) < MAX_FAILURES) {
        return files.move(uri, `${folder}${id}-${index}-${Number(failures) + 1}.${extension}`);
      }
      refusals.push(apiErrorMessage(error, 'Network error'));
    }
    await files.remove(uri);
  }

  const names = await refreshPendingPhotos(folder);
  for (const name of activityId ? pendingPhotosOf(activityId, names) : names) {
    try {
      await enqueue(() => send(name));
    } catch (error) {
      // The connection is probably gone. Each further photo could take another four minutes to fail.
      if (!isSameAccount() || (error instanceof ApiError && error.kind === 'timed out')) break;
    }
    await refreshPendingPhotos(folder);
  }
  for (const id of changed) activityChanged.emit(id);
  if (changed.size > 0) activityAdded.emit();
  return refusals;
}
