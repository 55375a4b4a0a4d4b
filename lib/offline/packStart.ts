import { offlinePacks } from '@/platform/offlinePacks';
import type { StoredOfflinePack } from '@/platform/offlinePacks.types';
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

async function createPack(
  { records, batch, watch }: Downloads,
  { name, label, styleId, styleURL, bounds, minZoom, maxZoom }: OfflineMapStartRequest,
  owner: string,
): Promise<boolean> {
  const [[east, north], [west, south]] = bounds;
  const starting: OfflineMapPack = {
    id: null,
    name,
    label,
    percentage: 0,
    sizeBytes: 0,
    complete: false,
    styleId,
    styleURL,
    bounds: [west, south, east, north],
    error: null,
    statusMessage: null,
  };
  const fail = (error: string, id: string | null) => {
    const failed = { ...starting, id, styleURL: null, bounds: null, error };
    records.upsert(failed);
    return failed;
  };

  records.clearCancellation(name);
  records.upsert(starting);
  void appendOfflineMapDebugLog(`Offline download requested: ${name}`);
  let stored: StoredOfflinePack;
  try {
    offlinePacks.setProgressThrottle(PROGRESS_INTERVAL_MS);
    offlinePacks.setTileLimit(MAX_TILES);
    const metadata: OfflineMapPackMetadata = {
      name,
      label,
      createdAt: Date.now(),
      styleId,
      styleURL,
      bounds,
      ownerId: owner,
    };
    stored = await offlinePacks.create(
      { styleURL, bounds: [west, south, east, north], minZoom, maxZoom, metadata },
      watch.handlersFor(name, owner),
    );
  } catch (error) {
    if (records.isCancellationRequested(name)) {
      records.clearCancellation(name);
      return false;
    }
    if (records.activeOwnerId !== owner) return false;
    const text = normalizeErrorMessage(error);
    void appendOfflineMapDebugLog(`Offline download could not start (${name}): ${text}`);
    batch.handleFinished(fail(text, null));
    throw error;
  }

  if (!records.isCancellationRequested(name)) {
    if (records.activeOwnerId !== owner) return false;
    records.upsert({ ...(records.get(name) ?? starting), id: stored.id });
    return true;
  }
  void appendOfflineMapDebugLog(`Cancelling offline download immediately after createPack returned: ${name}`);
  try {
    await deleteNativePack(stored.id, name);
    return false;
  } catch (error) {
    if (records.activeOwnerId !== owner) return false;
    const text = `Could not cancel download: ${normalizeErrorMessage(error)}`;
    fail(text, stored.id);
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
