import { API_URL } from '@/lib/api/address';
import { apiJson, apiRequest } from '@/lib/api/client';
import { isTemporaryError } from '@/lib/api/errors';
import { asObject } from '@/lib/api/read';
import {
  type Bounds,
  cornersOf,
  estimateOfflineBoundsAreaKm,
  isOnEarth,
  isWithin,
  mapBoundsNearlyEqual,
} from '@/lib/geo';
import { writeRequiredOfflineMapCache } from '@/lib/maps/mapCache';
import { mapData } from '@/lib/maps/mapData';
import { cacheAllOverlays } from '@/lib/maps/overlays';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { createAccountCheck } from '@/lib/session/onAccountChange';
import { network } from '@/platform/network';
import { validHillBounds } from './areaHills';
import { reportAreaError, savedAreas } from './areaList';
import { chooseOfflineMaxZoom, OFFLINE_MIN_ZOOM } from './areaPresets';
import {
  appendOfflineMapDebugLog,
  clearOfflineMapDownloadStage,
  logOfflineFailure,
  markOfflineMapDownloadStage,
} from './diagnostics';
import { formatErrorForLog } from './downloadErrors';
import { requestOfflineMapNotificationPermission } from './downloadNotices';
import { makeOfflineDownloadStartRequestKey, type OfflineMapPack } from './mapPack';
import { deleteOfflineHills, downloadOfflineHills, queueOfflineHillsDownload } from './offlineHills';
import { offlineMapDownloads } from './offlineMapDownloads';

const MAX_AREAS = 3;
const OFFLINE_TOKEN = /^[\w-]{32,512}$/;

/** Thrown when a download can't start. The message is shown to the user. */
export class AreaRefusal extends Error {}

const startingKeys = new Set<string>();

/** Each square needs a label of its own: a second area with the same label would count as already downloaded. */
export function labelForSquare(): string {
  const { packs, starting } = savedAreas.getState();
  const taken = new Set([...starting, ...packs.map(({ label }) => label)]);
  let label = 'Custom map area';
  for (let number = 2; taken.has(label); number++) label = `Custom map area ${number}`;
  return label;
}

/**
 * A 401 for a download must not sign the user out, because that would also end a walk that is being recorded. An answer
 * from a cache would hide that a token has expired.
 */
const STYLE_REQUEST = { timeoutMs: 30_000, redirectOnUnauthorized: false, cache: 'no-store' } as const;

/**
 * Returns the style's address for one saved area. The token in it gives access to the area's tiles without a session.
 */
async function openOfflineStyle(styleId: string): Promise<string> {
  const path = `/map-style/${encodeURIComponent(styleId)}/offline`;
  const session = asObject(await fetchJsonAsUser(`${path}-session`, { ...STYLE_REQUEST, method: 'POST' }));
  const token = typeof session.offlineToken === 'string' ? session.offlineToken.trim() : '';
  if (!OFFLINE_TOKEN.test(token)) throw new Error('Offline download session was invalid.');
  const address = `${API_URL}${path}?offlineToken=${encodeURIComponent(token)}`;
  // Load the style once here, because the phone's map store gives no reason when it can't load one.
  await apiJson(address, STYLE_REQUEST);
  return address;
}

/** Saves what an offline map needs besides its tiles: styles, hills, lakes, car parks and landscapes. */
async function prepareOfflineMapCache() {
  const { config, fells } = mapData.getState();
  if (!config || !fells) throw new Error('Map details are still loading. Try again in a moment.');
  await writeRequiredOfflineMapCache(config, fells);
  await cacheAllOverlays();
}

interface AreaPlan {
  label: string;
  bounds: Bounds;
  styleId: string;
}

const UNPREPARED =
  'Offline map details could not be prepared. Check your connection and free storage, then try again.';
const NOT_STARTED = 'This offline download could not start. Check your connection and try again.';
const NO_PAGES = 'Map download started, but hill pages could not be saved. Resume them under Saved areas.';

const nameOf = (label: string) => {
  const slug = label
    .toLowerCase()
    .replace(/[^a-z0-9]+/g, '-')
    .replace(/^-|-$/g, '');
  return `scarrowden-${slug}-${Date.now()}`;
};

/**
 * Returns the failed download that this one resumes or replaces, if there is one. Throws if the area can't be added.
 */
function checkRoom({ label, bounds, styleId }: AreaPlan): OfflineMapPack | null {
  const { packs } = savedAreas.getState();
  const holds = (pack: OfflineMapPack) =>
    pack.bounds !== null &&
    isWithin(bounds, pack.bounds) &&
    chooseOfflineMaxZoom(pack.bounds) >= chooseOfflineMaxZoom(bounds);
  const isSameSquare = (pack: OfflineMapPack) =>
    pack.bounds !== null && mapBoundsNearlyEqual(bounds, pack.bounds);
  const inStyle = packs.filter((pack) => pack.styleId === styleId);
  const existing =
    inStyle.find((pack) => pack.label === label) ??
    // A larger failed area may still have its hill pages, so a smaller area doesn't replace it.
    inStyle.find((pack) => (pack.error === null ? holds(pack) : isSameSquare(pack)));
  if (existing?.error) return existing;
  if (existing) throw new AreaRefusal('This area is already downloaded or currently downloading.');
  if (packs.filter(({ error }) => error === null).length >= MAX_AREAS) {
    throw new AreaRefusal(
      'You can save up to three areas. Remove an existing area before downloading another.',
    );
  }
  return null;
}

async function prepare(details: object) {
  try {
    await markOfflineMapDownloadStage('prepare-offline-cache', details);
    await prepareOfflineMapCache();
  } catch (error) {
    void logOfflineFailure('Could not prepare offline cache', error);
    const isStorage = error instanceof Error && error.message.startsWith('Scarrowden could not save');
    throw new AreaRefusal(isStorage ? error.message : UNPREPARED);
  }
}

async function dropFailed(name: string) {
  try {
    await offlineMapDownloads.delete(name);
    await deleteOfflineHills(name);
  } catch (error) {
    void logOfflineFailure('Could not reset failed download', error);
    throw new AreaRefusal('Could not reset the failed download. Remove it and try again.');
  }
}

/**
 * Tries to resume a failed download where it stopped, and returns whether that worked. Its token may have expired, so
 * this first checks that the style still loads.
 */
async function resumeFailed({ name, styleURL, bounds }: OfflineMapPack, wanted: Bounds): Promise<boolean> {
  if (!styleURL || !bounds || !mapBoundsNearlyEqual(bounds, wanted)) return false;
  try {
    await apiRequest(styleURL, STYLE_REQUEST);
  } catch (error) {
    // A service that is busy says nothing about the token. What the phone has of the area stays for the next try.
    if (isTemporaryError(error)) throw error;
    return false;
  }
  return offlineMapDownloads.resume(name);
}

async function startPack(
  { label, bounds, styleId }: AreaPlan,
  maxZoom: number,
  failedBefore: OfflineMapPack | null,
  isSameAccount: () => boolean,
) {
  // If another account has signed in meanwhile, its log must not mention this area.
  const log = (line: string) => isSameAccount() && void appendOfflineMapDebugLog(line);
  log(`Offline zoom level plan: ${OFFLINE_MIN_ZOOM}–${maxZoom} (${label})`);
  await prepare({ label, styleId });
  await markOfflineMapDownloadStage('request-download-notification', { label, styleId });
  // Without the permission the user gets no progress notification, but the download still works.
  await requestOfflineMapNotificationPermission().catch((error) =>
    logOfflineFailure('Offline notification permission request failed', error),
  );
  if (failedBefore && (await resumeFailed(failedBefore, bounds))) {
    if (!isSameAccount()) return;
    const pages = savedAreas.getState().hillPacks.find((hills) => hills.name === failedBefore.name);
    if (pages?.status !== 'complete') savePagesOfNewArea(failedBefore.name, bounds);
    return;
  }
  log(`Starting offline download: ${label}`);
  const styleURL = await openOfflineStyle(styleId);
  await markOfflineMapDownloadStage('create-native-offline-pack', {
    label,
    styleId,
    bounds: cornersOf(bounds),
    minZoom: OFFLINE_MIN_ZOOM,
    maxZoom,
    boundsInfo: estimateOfflineBoundsAreaKm(bounds),
  });
  if (!isSameAccount()) return;
  if (failedBefore) {
    const isThere = savedAreas.getState().packs.some(({ name }) => name === failedBefore.name);
    if (!isThere) return log(`Offline download was removed before it started again: ${label}.`);
    // Delete the failed download only now that the service has answered. Without signal, it's all the user has of this
    // area.
    await dropFailed(failedBefore.name);
    if (!isSameAccount()) return;
  }
  const name = nameOf(label);
  const isStarted = await offlineMapDownloads.start({
    name,
    label,
    styleURL,
    bounds: cornersOf(bounds),
    minZoom: OFFLINE_MIN_ZOOM,
    maxZoom,
    styleId,
  });
  if (!isStarted) return log(`Offline download was removed before hill pages started: ${label}.`);
  savePagesOfNewArea(name, bounds);
  log(`Offline download requested for ${label} (style ${styleId}).`);
}

const pagesOf = (name: string, bounds: Bounds) => ({
  name,
  bounds,
  catalogue: mapData.getState().fells,
  photos: savedAreas.getState().includePhotos,
});

/** The user may add several areas in a row, so the hill pages of each wait for those of the area before. */
function savePagesOfNewArea(name: string, bounds: Bounds) {
  const isSameAccount = createAccountCheck();
  const isWanted = () => isSameAccount() && savedAreas.getState().packs.some((pack) => pack.name === name);
  queueOfflineHillsDownload(pagesOf(name, bounds), isWanted).catch(
    () => isSameAccount() && savedAreas.setState({ error: NO_PAGES }),
  );
}

/**
 * Starts to download an area's map and hill pages. Both continue in the background after this resolves. It only rejects
 * with an `AreaRefusal`, and never after the account has changed: the error would be shown to the wrong user.
 */
export async function startOfflineAreaDownload(plan: AreaPlan): Promise<void> {
  const { label, bounds, styleId } = plan;
  if (!cornersOf(bounds).every(isOnEarth)) {
    throw new AreaRefusal('Could not read the selected map area. Move the map and try again.');
  }
  const failedBefore = checkRoom(plan);
  const maxZoom = chooseOfflineMaxZoom(bounds);
  const key = makeOfflineDownloadStartRequestKey({
    styleId,
    label,
    minZoom: OFFLINE_MIN_ZOOM,
    maxZoom,
    bounds: cornersOf(bounds),
  });
  if (startingKeys.has(key)) throw new AreaRefusal('This download is already being started.');
  startingKeys.add(key);
  const isSameAccount = createAccountCheck();
  savedAreas.setState(({ starting }) => ({ error: null, starting: [...starting, label] }));
  try {
    await startPack(plan, maxZoom, failedBefore, isSameAccount);
  } catch (error) {
    const isRefusal = error instanceof AreaRefusal;
    if (!isRefusal && isSameAccount()) {
      const message = formatErrorForLog(error);
      await markOfflineMapDownloadStage('native-pack-create-returned-error', { label, styleId, message });
      void logOfflineFailure('Could not start offline download', error);
    }
    if (!isSameAccount()) return;
    throw isRefusal ? error : new AreaRefusal(NOT_STARTED);
  } finally {
    startingKeys.delete(key);
    savedAreas.setState(({ starting }) => ({ starting: starting.filter((other) => other !== label) }));
    await clearOfflineMapDownloadStage().catch(() => {});
  }
}

const NO_BOUNDARY = 'This older map has no saved boundary. Download the area again to include hill pages.';
const NO_SIGNAL =
  'Connect to the internet to save hill pages. Your downloaded maps and saved pages still work offline.';
const NOT_SAVED = 'Hill pages could not be saved. Check your connection and free storage, then resume.';

/** Starts or resumes the download of a saved area's hill pages. */
export function saveOfflineHillPages(name: string) {
  const bounds = savedAreas.getState().packs.find((pack) => pack.name === name)?.bounds;
  if (!validHillBounds(bounds)) return reportAreaError(NO_BOUNDARY);
  if (!network.isOnline()) return reportAreaError(NO_SIGNAL);
  savedAreas.setState({ error: null });
  const isSameAccount = createAccountCheck();
  downloadOfflineHills(pagesOf(name, bounds)).catch(() => isSameAccount() && reportAreaError(NOT_SAVED));
}
