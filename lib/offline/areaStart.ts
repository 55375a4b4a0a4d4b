import { API_URL } from '@/lib/api/address';
import { apiJson, apiRequest } from '@/lib/api/client';
import { asObject } from '@/lib/api/read';
import { type Bounds, boundsContain, cornersOf, isOnEarth, isWithin, mapBoundsNearlyEqual } from '@/lib/geo';
import type { MapFellFeature } from '@/lib/maps/features';
import { writeRequiredOfflineMapCache } from '@/lib/maps/mapCache';
import { mapData } from '@/lib/maps/mapData';
import { keepAllOverlays } from '@/lib/maps/overlays';
import { rememberAccount } from '@/lib/session/accountForgotten';
import { askAsUser } from '@/lib/session/asUser';
import { network } from '@/platform/network';
import { validHillBounds } from './areaHills';
import { savedAreas, tellAreaTrouble } from './areaList';
import { chooseOfflineMaxZoom, OFFLINE_MIN_ZOOM } from './areaPresets';
import {
  appendOfflineMapDebugLog,
  clearOfflineMapDownloadStage,
  logOfflineFailure,
  markOfflineMapDownloadStage,
} from './diagnostics';
import { requestOfflineMapNotificationPermission } from './downloadNotices';
import { makeOfflineDownloadStartRequestKey, type OfflineMapPack } from './mapPack';
import { deleteOfflineHills, downloadOfflineHills } from './offlineHills';
import { offlineMapDownloads } from './offlineMapDownloads';

const MOST_AREAS = 3;
const OFFLINE_TOKEN = /^[\w-]{32,512}$/;

/** A start that didn't come about; its message is for the walker. */
export class AreaRefusal extends Error {}

const startingKeys = new Set<string>();

/** A square is called after its highest hill. No two have one name, or the second would pass for the first. */
export function labelForSquare(bounds: Bounds): string {
  let highest: MapFellFeature['properties'] | undefined;
  for (const { geometry, properties } of mapData.getState().fells?.features ?? []) {
    const isHigher = Number(properties.metres) > Number(highest?.metres ?? 0);
    if (isHigher && boundsContain(bounds, geometry.coordinates)) highest = properties;
  }
  const name = highest ? `Around ${highest.name}` : 'Custom map area';
  const taken = new Set(savedAreas.getState().packs.map(({ label }) => label));
  let label = name;
  for (let number = 2; taken.has(label); number++) label = `${name} ${number}`;
  return label;
}

/** A refused download must not end the session, and with it a walk that is being recorded. */
const STYLE_REQUEST = { timeoutMs: 30_000, redirectOnUnauthorized: false };

/** The style's address for one saved area: its token opens the area's tiles without a session. */
async function openOfflineStyle(styleId: string): Promise<string> {
  const path = `/map-style/${encodeURIComponent(styleId)}/offline`;
  const session = asObject(await askAsUser(`${path}-session`, { ...STYLE_REQUEST, method: 'POST' }));
  const token = typeof session.offlineToken === 'string' ? session.offlineToken.trim() : '';
  if (!OFFLINE_TOKEN.test(token)) throw new Error('Offline download session was invalid.');
  const address = `${API_URL}${path}?offlineToken=${encodeURIComponent(token)}`;
  // The phone's store gives no reason when it can't read a style.
  await apiJson(address, STYLE_REQUEST);
  return address;
}

/** What a map needs besides its tiles: its styles and hills, lakes, car parks and landscapes. */
async function prepareOfflineMapCache() {
  const { config, fells } = mapData.getState();
  if (!config || !fells) throw new Error('Map details are still loading. Try again in a moment.');
  await writeRequiredOfflineMapCache(config, fells);
  await keepAllOverlays();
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

/** The failed download that this one takes up again or replaces, if there is one; refuses what can't be added. */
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
    // A larger area that has failed may still have its hill pages: a small one doesn't take its place.
    inStyle.find((pack) => (pack.error === null ? holds(pack) : isSameSquare(pack)));
  if (existing?.error) return existing;
  if (existing) throw new AreaRefusal('This area is already downloaded or currently downloading.');
  if (packs.filter(({ error }) => error === null).length >= MOST_AREAS) {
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

/** Whether a failed download goes on where it stopped. The token by which it loads may have run out. */
async function resumeFailed({ name, styleURL, bounds }: OfflineMapPack, wanted: Bounds): Promise<boolean> {
  if (!styleURL || !bounds || !mapBoundsNearlyEqual(bounds, wanted)) return false;
  const style = await apiRequest(styleURL, { ...STYLE_REQUEST, throwOnHttpError: false });
  return style.ok && offlineMapDownloads.resume(name);
}

async function startPack(
  { label, bounds, styleId }: AreaPlan,
  maxZoom: number,
  failedBefore: OfflineMapPack | null,
  isSameAccount: () => boolean,
) {
  // The next account's log has no place for this one's area.
  const log = (line: string) => isSameAccount() && void appendOfflineMapDebugLog(line);
  log(`Offline zoom level plan: ${OFFLINE_MIN_ZOOM}–${maxZoom} (${label})`);
  await prepare({ label, styleId });
  await markOfflineMapDownloadStage('request-download-notification', { label, styleId });
  // Without the permission there is no progress notice, and nothing else is missing.
  await requestOfflineMapNotificationPermission().catch((error) =>
    logOfflineFailure('Offline notification permission request failed', error),
  );
  if (failedBefore && (await resumeFailed(failedBefore, bounds))) {
    if (!isSameAccount()) return;
    const pages = savedAreas.getState().hillPacks.find((hills) => hills.name === failedBefore.name);
    if (pages?.status !== 'complete') savePages(failedBefore.name, bounds, tellNoPages);
    return;
  }
  log(`Starting offline download: ${label}`);
  const styleURL = await openOfflineStyle(styleId);
  await markOfflineMapDownloadStage('create-native-offline-pack', { label, styleId, bounds, maxZoom });
  if (!isSameAccount()) return;
  if (failedBefore) {
    const isThere = savedAreas.getState().packs.some(({ name }) => name === failedBefore.name);
    if (!isThere) return log(`Offline download was removed before it started again: ${label}.`);
    // Not before: without signal the old download is all that there is.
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
  savePages(name, bounds, tellNoPages);
  log(`Offline download requested for ${label} (style ${styleId}).`);
}

const tellNoPages = () => savedAreas.setState({ error: NO_PAGES });

function savePages(name: string, bounds: Bounds, tellFailure: () => void) {
  const isSameAccount = rememberAccount();
  const { includePhotos } = savedAreas.getState();
  const request = { name, bounds, catalogue: mapData.getState().fells, photos: includePhotos };
  downloadOfflineHills(request).catch(() => isSameAccount() && tellFailure());
}

/**
 * Starts to save an area's map and hill pages; both go on by themselves. Rejects with a refusal only, and never after
 * the account has changed: the area isn't the next one's, nor is what went wrong with it.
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
  const isSameAccount = rememberAccount();
  savedAreas.setState(({ starting }) => ({ error: null, starting: [...starting, label] }));
  try {
    await startPack(plan, maxZoom, failedBefore, isSameAccount);
  } catch (error) {
    if (!isSameAccount()) return;
    if (error instanceof AreaRefusal) throw error;
    void logOfflineFailure('Could not start offline download', error);
    throw new AreaRefusal(NOT_STARTED);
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

/** Starts or goes on with the hill pages of a saved area. */
export function saveOfflineHillPages(name: string) {
  const bounds = savedAreas.getState().packs.find((pack) => pack.name === name)?.bounds;
  if (!validHillBounds(bounds)) return tellAreaTrouble(NO_BOUNDARY);
  if (!network.isOnline()) return tellAreaTrouble(NO_SIGNAL);
  savedAreas.setState({ error: null });
  savePages(name, bounds, () => tellAreaTrouble(NOT_SAVED));
}
