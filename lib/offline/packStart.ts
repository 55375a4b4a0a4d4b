import type { Bounds } from '@/lib/geo';
import { offlinePacks } from '@/platform/offlinePacks';
import type { OfflinePackHandlers, StoredOfflinePack } from '@/platform/offlinePacks.types';
import { appendOfflineMapDebugLog } from './diagnostics';
import { normalizeErrorMessage } from './downloadErrors';
import { clearOfflineMapCompletionNotification } from './downloadNotices';
import {
  describedPack,
  isSameArea,
  isTrackedPackName,
  isUnfinished,
  type OfflineMapPack,
  type OfflineMapPackMetadata,
  type OfflineMapStartRequest,
  toPackName,
} from './mapPack';
import { readOwnerRegistry, resolvePackOwner } from './packOwners';
import type { Downloads } from './packRecords';
import { deleteNativePack } from './packRemoval';
import { offlinePackComplete } from './packStyles';

const PROGRESS_INTERVAL_MS = 500;
const MAX_TILES = 250_000;

/**
 * Starts an area's download. Returns false if the user removed the area or the account changed while it was starting.
 * Either can happen during any `await`.
 */
export async function startDownload(
  state: Downloads,
  request: OfflineMapStartRequest,
  owner: string,
): Promise<boolean> {
  const { records } = state;
  const running = records.snapshot().filter(isUnfinished);
  if (running.some((pack) => pack.name === request.name)) {
    throw new Error('This offline download is already running.');
  }
  if (
    running.some((pack) => isSameArea(pack, request)) ||
    (await hasActiveNativePackForLabelStyle(state, request, owner))
  ) {
    throw new Error('This area is already downloaded or currently downloading.');
  }
  if (records.activeOwnerId !== owner) return false;

  joinBatch(state);
  records.beginCreation(request.name);
  try {
    return await createPack(state, request, owner);
  } finally {
    records.finishCreation(request.name);
  }
}

/** Begins a new batch if no other download is running. */
function joinBatch({ records, batch }: Downloads) {
  if (records.snapshot().some(isUnfinished)) return;
  batch.begin();
  void clearOfflineMapCompletionNotification();
}

/**
 * Resumes a failed download where it stopped. Returns false if the phone's map store no longer has it or can't resume
 * it.
 */
export async function resumeDownload(state: Downloads, name: string): Promise<boolean> {
  const { records, watch } = state;
  const owner = records.activeOwnerId;
  const stored = (await offlinePacks.list()).find(({ id }) => id === records.get(name)?.id);
  const failed = records.get(name);
  if (!owner || !stored || !failed) return false;
  joinBatch(state);
  records.upsert({ ...failed, error: null, statusMessage: 'Retrying download…' });
  void appendOfflineMapDebugLog(`Resuming failed offline pack: ${name}`);
  try {
    await stored.resume();
    await watch.observeNativePack(name, owner, stored);
    return true;
  } catch (error) {
    const text = normalizeErrorMessage(error);
    void appendOfflineMapDebugLog(`Could not resume offline pack: ${name} (${text})`);
    if (records.get(name)) records.upsert(failed);
    return false;
  }
}

/** An area that is in the list because the store couldn't create or delete it. */
const failedPack = (pack: OfflineMapPack, error: string): OfflineMapPack => ({
  ...pack,
  styleURL: null,
  bounds: null,
  error,
});

async function createPack(
  state: Downloads,
  request: OfflineMapStartRequest,
  owner: string,
): Promise<boolean> {
  const { records, batch, watch } = state;
  const { name, label, styleId, styleURL } = request;
  const starting: OfflineMapPack = {
    id: null,
    name,
    label,
    percentage: 0,
    sizeBytes: 0,
    complete: false,
    styleId,
    styleURL,
    bounds: boundsOf(request),
    error: null,
    statusMessage: null,
  };
  records.clearCancellation(name);
  records.upsert(starting);
  void appendOfflineMapDebugLog(`Offline download requested: ${name}`);

  let id: string;
  try {
    id = (await createNativePack(request, owner, watch.handlersFor(name, owner))).id;
  } catch (error) {
    const isCancelled = records.isCancellationRequested(name);
    records.clearCancellation(name);
    if (isCancelled || records.activeOwnerId !== owner) return false;
    const text = normalizeErrorMessage(error);
    void appendOfflineMapDebugLog(`Offline download could not start (${name}): ${text}`);
    const failed = failedPack(starting, text);
    records.upsert(failed);
    batch.handleFinished(failed);
    throw error;
  }

  if (records.isCancellationRequested(name)) {
    await deleteCancelled(state, { ...starting, id }, owner);
    return false;
  }
  if (records.activeOwnerId !== owner) return false;
  records.upsert({ ...(records.get(name) ?? starting), id });
  return true;
}

function boundsOf({ bounds: [[east, north], [west, south]] }: OfflineMapStartRequest): Bounds {
  return [west, south, east, north];
}

/** Lets the phone's map store begin the download. */
async function createNativePack(
  request: OfflineMapStartRequest,
  owner: string,
  handlers: OfflinePackHandlers,
): Promise<StoredOfflinePack> {
  offlinePacks.setProgressThrottle(PROGRESS_INTERVAL_MS);
  offlinePacks.setTileLimit(MAX_TILES);
  const { minZoom, maxZoom, ...area } = request;
  const metadata: OfflineMapPackMetadata = { ...area, createdAt: Date.now(), ownerId: owner };
  const { styleURL } = area;
  return offlinePacks.create({ styleURL, bounds: boundsOf(request), minZoom, maxZoom, metadata }, handlers);
}

/** Deletes an area that the user removed while the store was creating it. If that fails, it is listed again. */
async function deleteCancelled({ records }: Downloads, pack: OfflineMapPack, owner: string) {
  const { id, name } = pack;
  void appendOfflineMapDebugLog(`Cancelling offline download immediately after createPack returned: ${name}`);
  try {
    await deleteNativePack(id!, name);
  } catch (error) {
    if (records.activeOwnerId !== owner) return;
    const text = `Could not cancel download: ${normalizeErrorMessage(error)}`;
    records.upsert(failedPack(pack, text));
    throw new Error(text);
  } finally {
    records.clearCancellation(name);
  }
}

/**
 * Whether the phone's map store already has an unfinished download of the same area for this account. An earlier run of
 * the app may have started it.
 */
async function hasActiveNativePackForLabelStyle(
  { records }: Downloads,
  request: OfflineMapStartRequest,
  owner: string,
): Promise<boolean> {
  let stored: StoredOfflinePack[];
  try {
    stored = await offlinePacks.list();
  } catch (error) {
    const text = normalizeErrorMessage(error);
    void appendOfflineMapDebugLog(`Could not check active native packs: ${text}`);
    return false;
  }
  const registry = await readOwnerRegistry();
  for (const pack of stored) {
    const name = toPackName(pack);
    if (!isTrackedPackName(name) || records.knows(name) || !isSameArea(describedPack(pack), request))
      continue;
    if (resolvePackOwner(pack, registry) !== owner) continue;
    try {
      if (!offlinePackComplete(await pack.status())) return true;
    } catch (error) {
      const text = normalizeErrorMessage(error);
      void appendOfflineMapDebugLog(
        `Could not inspect pack status while checking active downloads (${name}): ${text}`,
      );
      return true;
    }
  }
  return false;
}
