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

/** Photos of saved walks that are still to be sent. A name begins with the walk's id, and is the key of the request. */
const folderOf = (owner: string | null) => `${files.documents}photos-to-send-${owner}/`;

/** The names of those that are still to be sent. */
export const waitingPhotos = createStore<string[]>(() => []);

export const photosOf = (activityId: string | number, names = waitingPhotos.getState()) =>
  names.filter((name) => name.startsWith(`${activityId}-`));

async function look(folder: string) {
  const names = (await files.list(folder)).sort();
  waitingPhotos.setState(names, true);
  return names;
}

/** Copies the photos of a walk that has just been saved: the app may be ended before they are sent. */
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
      // Half a copy must not be found there.
      await files.copy(photo, files.cache + name);
      await files.move(files.cache + name, folder + name);
    } catch {
      failures.push('Not found on your phone, or no space left there.');
    }
  }
  return failures;
}

const inTurn = createQueue();

/** Says whether it has arrived now: by its turn another run may have sent it. */
async function sendPhoto(uri: string, name: string): Promise<boolean> {
  if (!(await files.info(uri)).exists) return false;
  const [activityId, index, extension] = name.split(/[-.]/) as [string, string, string];
  const type = PHOTO_TYPES.get(extension) ?? 'image/jpeg';
  const file = { uri, name: `photo_${Date.now()}_${Number(index)}.${extension}`, type };
  await tryTwice(() => sendMedia(activityId, file, createRequestKeys(name)));
  return true;
}

/**
 * Sends the photos that wait, those of one activity or all. Gives why some were refused; those that got no answer go on
 * waiting.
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
      // The line has gone: each of the others would hold the form for four minutes more.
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
