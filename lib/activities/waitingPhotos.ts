import { createStore } from 'zustand/vanilla';
import { ApiError, apiErrorMessage } from '@/lib/api/client';
import { isPassing } from '@/lib/api/errors';
import { createRequestKeys, tryTwice } from '@/lib/api/requestKey';
import { createQueue } from '@/lib/async';
import { activityAdded, activityChanged } from '@/lib/changes/activityEdits';
import { activityMediaIsTooLarge } from '@/lib/files/limits';
import { rememberAccount } from '@/lib/session/accountForgotten';
import { currentAccountStorageOwner } from '@/lib/storage/accountKeys';
import { files } from '@/platform/files';
import { sendMedia } from './mediaUpload';

const PHOTO_TYPES = new Map([
  ['png', 'image/png'],
  ['webp', 'image/webp'],
  ['heic', 'image/heic'],
  ['heif', 'image/heif'],
]);

/**
 * Holds photos of saved walks that still have to be uploaded. A file's name begins with the walk's id, and is
 * also the idempotency key of the upload.
 */
const folderOf = (owner: string | null) => `${files.documents}photos-to-send-${owner}/`;

/** The file names of photos that still have to be uploaded. */
export const waitingPhotos = createStore<string[]>(() => []);

export const photosOf = (activityId: string | number, names = waitingPhotos.getState()) =>
  names.filter((name) => name.startsWith(`${activityId}-`));

async function look(folder: string) {
  const names = (await files.list(folder)).sort();
  waitingPhotos.setState(names, true);
  return names;
}

/**
 * Copies the photos of a walk that has just been saved, since the app may be closed before they are sent.
 * Resolves to the reasons why some could not be copied.
 */
export async function keepPhotos(owner: string | null, activityId: number, photos: readonly string[]) {
  const failures: string[] = [];
  const folder = folderOf(owner);
  for (const [index, photo] of photos.entries()) {
    const [, extension = 'jpg'] = /\.([a-z\d]+)$/.exec(photo.replace(/[?#].*$/s, '').toLowerCase()) ?? [];
    const name = `${activityId}-${String(index).padStart(2, '0')}.${extension}`;
    try {
      if (await activityMediaIsTooLarge(photo)) {
        failures.push('This photo is larger than 20 MB.');
        continue;
      }
      await files.makeFolder(folder);
      // Copy to the cache first, so that the folder never contains half a photo.
      await files.copy(photo, files.cache + name);
      await files.move(files.cache + name, folder + name);
    } catch {
      failures.push('Not found on your phone, or no space left there.');
    }
  }
  return failures;
}

const inTurn = createQueue();

/** Resolves to false if the photo is gone: another run may have sent it while this one was waiting. */
async function sendPhoto(uri: string, name: string): Promise<boolean> {
  if (!(await files.info(uri)).exists) return false;
  const [activityId, index, extension] = name.split(/[-.]/) as [string, string, string];
  const type = PHOTO_TYPES.get(extension) ?? 'image/jpeg';
  const file = { uri, name: `photo_${Date.now()}_${Number(index)}.${extension}`, type };
  await tryTwice(() => sendMedia(activityId, file, createRequestKeys(name)));
  return true;
}

/**
 * Uploads the waiting photos of one activity, or of all. Resolves to the reasons why some were refused.
 * Photos that got no answer wait for the next try.
 */
export async function sendWaitingPhotos(activityId?: number): Promise<string[]> {
  const isSameAccount = rememberAccount();
  const folder = folderOf(await currentAccountStorageOwner());
  const refusals: string[] = [];
  const changed = new Set<string>();
  const names = await look(folder);
  for (const name of activityId ? photosOf(activityId, names) : names) {
    try {
      if (await inTurn(() => sendPhoto(folder + name, name))) changed.add(name.split('-')[0]!);
    } catch (error) {
      // The connection is probably gone. Each further photo could take another four minutes to fail.
      if (!isSameAccount() || (error instanceof ApiError && error.kind === 'timed out')) break;
      if (isPassing(error) || (error instanceof ApiError && error.status === 401)) continue;
      refusals.push(apiErrorMessage(error, 'Network error'));
    }
    await files.remove(folder + name);
    await look(folder);
  }
  for (const id of changed) activityChanged.emit(id);
  if (changed.size > 0) activityAdded.emit();
  return refusals;
}
