import { createStore } from 'zustand/vanilla';
import { ApiError, apiErrorMessage, checkConnection } from '@/lib/api/client';
import { hadNoReply, isCancelled, isTemporaryError, requestCancelled } from '@/lib/api/errors';
import { createIdempotencyKeys, retryOnce } from '@/lib/api/idempotencyKeys';
import { createQueue } from '@/lib/async';
import { activityAdded, activityChanged } from '@/lib/changes/activityEdits';
import { activityMediaIsTooLarge } from '@/lib/files/limits';
import { createAccountCheck, onAccountChange } from '@/lib/session/onAccountChange';
import { createSignal } from '@/lib/signal';
import { currentAccountStorageOwner } from '@/lib/storage/accountKeys';
import { deleteTemporaryCacheFile, isTemporaryCacheFile } from '@/lib/storage/temporaryFiles';
import { countWithNoun } from '@/lib/ui/format';
import { dialog } from '@/platform/dialog';
import { files } from '@/platform/files';
import { mediaUploaded, uploadMedia } from './mediaUpload';
import { fileNameOf, type PendingPhoto, type PhotoToUpload, readFileName } from './pendingPhotoName';

// Photos and videos that the user adds to an activity are kept on the phone until they have been uploaded, since
// the app may be closed before then. All screens that add them use this.

const folderOf = (owner: string | null) => `${files.documents}photos-to-send-${owner}/`;

export const pendingPhotos = createStore<PendingPhoto[]>(() => []);

onAccountChange(() => pendingPhotos.setState([], true));

export const pendingPhotosOf = (activityId: string | number, all = pendingPhotos.getState()) =>
  all.filter((photo) => photo.activityId === String(activityId));

/**
 * The originals of files that were copied, by the copy's address. If there was no room for a copy, the original is
 * uploaded. That only works until the app is closed.
 */
const originals = new Map<string, string>();

async function refreshPendingPhotos(folder: string) {
  // Some browsers give the app no storage for files.
  const kept = await files.list(folder).catch(() => []);
  const copied = [...originals.keys()].filter((address) => address.startsWith(folder));
  const names = new Set([...kept, ...copied.map((address) => address.slice(folder.length))]);
  const found = [...names].flatMap((name) => readFileName(folder, name) ?? []);
  found.sort((a, b) => Number(a.failsOften) - Number(b.failsOften) || a.number - b.number);
  // A walk may have been saved just before its user signed out.
  if (folder === folderOf(await currentAccountStorageOwner())) pendingPhotos.setState(found, true);
  return found;
}

/** Emits when a photo has been moved, and how far its upload is, whichever screen has started that. */
export const photoProgress =
  createSignal<[photoNumber: number, change: { uri: string } | { state: 'sending' | 'sent' | 'failed' }]>();

const exists = async (uri: string) => (await files.info(uri).catch(() => null))?.exists === true;

/**
 * Keeps photos and videos of an activity that the service has, until `uploadPendingPhotos` has sent them. Takes over
 * temporary copies. Resolves to the reasons why some can't be uploaded.
 */
export async function queuePhotosForUpload(
  owner: string | null,
  activityId: string | number,
  photos: readonly PhotoToUpload[],
): Promise<string[]> {
  const failures: string[] = [];
  const folder = folderOf(owner);
  for (const photo of photos) {
    const { uri, number } = photo;
    const name = fileNameOf(activityId, photo);
    const address = folder + name;
    if (!(await exists(uri))) {
      failures.push('The original may have been deleted from your phone.');
      continue;
    }
    if (await activityMediaIsTooLarge(uri)) {
      failures.push('This photo is larger than 20 MB.');
      await deleteTemporaryCacheFile(uri);
      continue;
    }
    const isCopy = isTemporaryCacheFile(uri);
    if (!isCopy) originals.set(address, uri);
    try {
      await files.makeFolder(folder);
      // A temporary copy is moved, which also works on a full disk. Others are copied to the cache first, so that
      // the folder never contains half a photo.
      if (!isCopy) await files.copy(uri, files.cache + name);
      await files.move(isCopy ? uri : files.cache + name, address);
      if (isCopy) photoProgress.emit(number, { uri: address });
    } catch {
      originals.set(address, uri);
      if (!isCopy) await files.remove(files.cache + name).catch(() => {});
    }
  }
  await refreshPendingPhotos(folder);
  return failures;
}

/** The copy or, without one, the original. Null once the photo has been uploaded. */
async function findFile({ address }: PendingPhoto) {
  for (const uri of [address, originals.get(address)]) {
    if (uri && (await exists(uri))) return uri;
  }
  return null;
}

async function forget({ address }: PendingPhoto) {
  await files.remove(address).catch(() => {});
  await deleteTemporaryCacheFile(originals.get(address));
  originals.delete(address);
  pendingPhotos.setState((all) => all.filter((photo) => photo.address !== address), true);
}

async function keepForNextTry({ address }: PendingPhoto, nextAddress: string) {
  const original = originals.get(address);
  if (original) originals.set(nextAddress, original);
  originals.delete(address);
  // There may be no copy.
  await files.move(address, nextAddress).catch(() => {});
}

/** What the service said when it refused the session during the last try. "" if something else went wrong. */
let sessionProblem = '';

/** Tells the user when photos that could not be uploaded will be. */
export const nextTryText = () =>
  sessionProblem || 'Scarrowden will try again when you next open it with signal.';

export const pendingPhotosText = (count: number) =>
  `${countWithNoun(count, 'photo')} could not be uploaded yet. ${nextTryText()}`;

export const refusedPhotosText = (refusals: readonly string[]) =>
  `${countWithNoun(refusals.length, 'photo')} could not be uploaded. ${refusals[0]}`;

const enqueue = createQueue();

/**
 * Uploads the pending photos of one activity, or of all. Leaves out those that aren't due, unless the user has asked
 * for a retry. Resolves to the reasons why some were refused. Photos that fail otherwise wait for the next try.
 */
export async function uploadPendingPhotos(
  activityId?: string | number,
  { isRetry = false } = {},
): Promise<string[]> {
  const isSameAccount = createAccountCheck();
  const folder = folderOf(await currentAccountStorageOwner());
  const refusals: string[] = [];
  /** Activities with a photo that has failed. Their other photos wait for it, so that all arrive in their order. */
  const heldUp = new Set<string>();
  let hasUploaded = false;

  /** Rejects if all other photos would fail, too. */
  async function send(photo: PendingPhoto) {
    const uri = await findFile(photo);
    if (!isSameAccount()) throw requestCancelled();
    if (!uri) return forget(photo);
    photoProgress.emit(photo.number, { state: 'sending' });
    const keys = createIdempotencyKeys(photo.key);
    try {
      const added = await retryOnce(() => uploadMedia(photo.activityId, { ...photo, uri }, keys));
      hasUploaded = true;
      await forget(photo);
      if (added) mediaUploaded.emit(photo.activityId, added);
      activityChanged.emit(photo.activityId);
      photoProgress.emit(photo.number, { state: 'sent' });
    } catch (error) {
      photoProgress.emit(photo.number, { state: 'failed' });
      const status = error instanceof ApiError ? error.status : undefined;
      sessionProblem = status === 401 ? apiErrorMessage(error, '') : '';
      if (!isSameAccount() || isCancelled(error) || status === 401) throw error;
      // If nothing gets through, the failure has nothing to do with the photo.
      if (hadNoReply(error) && !(await checkConnection())) throw error;
      // The activity may be in the bin, from where it can be restored.
      if (isTemporaryError(error) || status === 404) {
        // A user who retries again and again mustn't lose the photo.
        if (!photo.isDue) return;
        if (photo.nextAddress) return keepForNextTry(photo, photo.nextAddress);
      }
      // If the activity has been deleted for good, nobody misses its photos.
      if (status !== 404) refusals.push(apiErrorMessage(error, 'Network error'));
      await forget(photo);
    }
  }

  async function takeTurn({ key, address }: PendingPhoto) {
    const find = async () => (await refreshPendingPhotos(folder)).find((photo) => photo.key === key);
    const photo = await find();
    // While this run was waiting, another may have sent the photo, or failed to.
    if (photo?.address === address) await send(photo);
    const failed = await find();
    if (failed && !failed.failsOften) heldUp.add(failed.activityId);
  }

  const found = await refreshPendingPhotos(folder);
  try {
    for (const photo of activityId ? pendingPhotosOf(activityId, found) : found) {
      if (heldUp.has(photo.activityId) || !(photo.isDue || isRetry)) continue;
      await enqueue(() => takeTurn(photo));
    }
  } catch {
    // The others would fail, too, and each could take four minutes. They wait for the next try.
  }
  if (hasUploaded && isSameAccount()) activityAdded.emit();
  return refusals;
}

/** Uploads what earlier tries have left, and tells the user if the service refuses any of it. */
export async function retryPendingPhotos() {
  const refusals = await uploadPendingPhotos();
  if (refusals.length === 0) return;
  const those = countWithNoun(refusals.length, 'photo');
  await dialog.tell('Upload failed', `${those} could not be added to your activities. ${refusals[0]}`);
}
