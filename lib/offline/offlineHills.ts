import { createSignal } from '@/lib/signal';
import { currentAccountStorageOwner } from '@/lib/storage/accountKeys';
import { files } from '@/platform/files';
import type { OfflineHill } from './areaHills';
import { type OfflineHillDownloadRequest, saveHillPack } from './hillDownload';
import {
  CONTENT_VERSION,
  hillsFolder,
  isHillPackName,
  type OfflineHillManifest,
  packFolder,
  photoPath,
  readManifest,
  readPage,
} from './hillManifest';

export type { OfflineHillDownloadRequest } from './hillDownload';

export type OfflineHillPackSummary = Pick<
  OfflineHillManifest,
  'name' | 'total' | 'saved' | 'textBytes' | 'photoBytes' | 'photos' | 'status' | 'message' | 'basic'
>;

/** A hill's page, as read from the phone. The user's own ascents aren't saved with it. */
interface SavedHill extends OfflineHill {
  personalAscents: null;
  isBagged: false;
  offlineSavedAt: number;
  offlinePhotoUri: string | null;
}

interface OfflineHillJob {
  name: string;
  controller: AbortController;
  completion: Promise<void>;
}

let job: OfflineHillJob | null = null;
const { emit: notify, subscribe } = createSignal();

/** Calls the listener whenever the result of `listOfflineHillPacks` may have changed. */
export const subscribeOfflineHillPacks = subscribe;

/**
 * Downloads the hill pages of a map area. Only one area is downloaded at a time. A second call for the same area
 * returns the promise of the running download.
 */
export function downloadOfflineHills(request: OfflineHillDownloadRequest): Promise<void> {
  if (!isHillPackName(request.name)) return Promise.reject(new Error('Invalid saved map area.'));
  if (job?.name === request.name) return job.completion;
  if (job) return Promise.reject(new Error('Finish or pause the other hill download first.'));
  const controller = new AbortController();
  const completion = saveHillPack(request, controller.signal, notify).finally(() => {
    job = null;
    notify();
  });
  job = { name: request.name, controller, completion };
  return completion;
}

/**
 * Like `downloadOfflineHills`, but waits while another area is being downloaded. Does nothing if the pages are no longer
 * wanted after that.
 */
export async function queueOfflineHillsDownload(
  request: OfflineHillDownloadRequest,
  isWanted: () => boolean,
): Promise<void> {
  while (job && job.name !== request.name) {
    await job.completion.catch(() => {});
    if (!isWanted()) return;
  }
  await downloadOfflineHills(request);
}

/**
 * Stops the running download and waits until its state is saved. With a name, this only stops the download of that
 * area.
 */
export async function pauseOfflineHills(name?: string): Promise<void> {
  if (!job || (name !== undefined && name !== job.name)) return;
  job.controller.abort();
  await job.completion.catch(() => {});
}

export async function deleteOfflineHills(name: string): Promise<void> {
  const owner = await currentAccountStorageOwner();
  if (!owner || !isHillPackName(name)) return;
  await pauseOfflineHills(name);
  if ((await currentAccountStorageOwner()) !== owner) return;
  await files.remove(packFolder(owner, name));
  notify();
}

async function readManifests(owner: string): Promise<OfflineHillManifest[]> {
  const names = await files.list(hillsFolder(owner)).catch(() => []);
  const manifests = await Promise.all(names.map((name) => readManifest(owner, name).catch(() => null)));
  return manifests.filter((manifest) => manifest !== null);
}

function summaryOf(manifest: OfflineHillManifest): OfflineHillPackSummary {
  const { name, total, saved, textBytes, photoBytes, photos, status, message, basic } = manifest;
  const summary = { name, total, saved, textBytes, photoBytes, photos, status, message, basic };
  if (status !== 'downloading' || job?.name === name) return summary;
  // The app was closed during the download.
  return {
    ...summary,
    status: 'paused',
    message: 'Download interrupted. Resume to save the remaining hill pages.',
  };
}

/** The hill packs of the signed-in account. */
export async function listOfflineHillPacks(): Promise<OfflineHillPackSummary[]> {
  const owner = await currentAccountStorageOwner();
  const manifests = owner ? await readManifests(owner) : [];
  return (await currentAccountStorageOwner()) === owner ? manifests.map(summaryOf) : [];
}

/** The newest saved page of the hill that can be read, or null. */
export async function readOfflineHill(slug: string): Promise<SavedHill | null> {
  const owner = await currentAccountStorageOwner();
  if (!owner || !slug) return null;
  const copies = (await readManifests(owner)).flatMap(({ name, entries }) => {
    const entry = entries.get(slug);
    return entry ? [{ folder: packFolder(owner, name), entry }] : [];
  });
  copies.sort((a, b) => b.entry.savedAt - a.entry.savedAt);

  for (const { folder, entry } of copies) {
    const page = await readPage(folder, slug, entry);
    if (!page) continue;
    const photo = photoPath(folder, entry.file);
    const hasPhoto = Boolean(entry.photoBytes) && (await files.info(photo)).exists;
    if ((await currentAccountStorageOwner()) !== owner) return null;
    return {
      ...page,
      prominence: entry.contentVersion === CONTENT_VERSION ? page.prominence : null,
      personalAscents: null,
      isBagged: false,
      offlineSavedAt: entry.savedAt,
      offlinePhotoUri: hasPhoto ? photo : null,
    };
  }
  return null;
}
