import { isObject, type JsonObject, parseJson, readNonNegative } from '@/lib/api/read';
import { currentAccountStorageOwner, normaliseAccountStorageOwner } from '@/lib/storage/accountKeys';
import { readAtomicFile, writeAtomicFile } from '@/lib/storage/atomicFile';
import { isLongerThanBytes } from '@/lib/storage/utf8';
import { files } from '@/platform/files';
import { readFellCatalogue } from './catalogue';
import type { MapFellFeatureCollection } from './features';
import { type MapConfig, normaliseMapConfig } from './mapConfig';

/** The account's last valid map configuration. */
interface OfflineMapConfigCache {
  version: 1;
  ownerUserId: string;
  savedAt: number;
  config: MapConfig;
}

/** What a map needs besides its tiles. */
interface MapContent {
  config: MapConfig;
  fells: MapFellFeatureCollection;
}

/** The account's map configuration and hill catalogue. */
interface OfflineMapCache extends MapContent {
  version: 4;
  ownerUserId: string;
  savedAt: number;
}

interface OfflineMapOverlaySnapshot {
  data: unknown;
  savedAt: number;
}

export type MapOverlayKey = 'lakes' | 'parking' | 'landscapes' | 'landscapeLabels';

interface CacheFile {
  path: string;
  maxBytes: number;
}

const MEBIBYTE = 1024 ** 2;

const cacheFile = (name: string, maxMebibytes: number): CacheFile => ({
  path: `${files.documents}scarrowden-map-cache-${name}.json`,
  maxBytes: maxMebibytes * MEBIBYTE,
});

const configFile = (owner: string) => cacheFile(`v1-config-${encodeURIComponent(owner)}`, 2);
const baseFile = (owner: string) => cacheFile(`v4-base-${encodeURIComponent(owner)}`, 64);
/** Overlays are the same for every account on the phone. */
const overlayFile = (key: MapOverlayKey) => cacheFile(`v3-overlay-${encodeURIComponent(key)}`, 32);

let discarding: Promise<unknown> | null = null;

/** Deletes cache files that belong to no account. Runs once per start of the app. */
function discardUnownedLegacyMapCaches(): Promise<unknown> {
  discarding ??= Promise.allSettled(
    ['scarrowden-map-cache-v2.json', 'scarrowden-map-cache-v3-base.json'].map((name) =>
      files.remove(files.documents + name),
    ),
  );
  return discarding;
}

async function ownerWithoutLegacyFiles(): Promise<string | null> {
  await discardUnownedLegacyMapCaches();
  return currentAccountStorageOwner();
}

async function readCache({ path, maxBytes }: CacheFile): Promise<unknown> {
  try {
    if ((await files.info(path)).size > maxBytes) {
      await files.remove(path).catch(() => {});
      return undefined;
    }
    return parseJson(await readAtomicFile(path));
  } catch {
    return undefined;
  }
}

async function writeCache({ path, maxBytes }: CacheFile, text: string, beforeSwap?: () => Promise<void>) {
  if (isLongerThanBytes(text, maxBytes)) throw new Error('Too large to keep on the phone');
  await writeAtomicFile(path, text, { beforeSwap });
}

/** Stops a write if the account has changed meanwhile, so that no data is left behind for the wrong account. */
async function assertSignedIn(owner: string) {
  if ((await currentAccountStorageOwner()) !== owner) throw new Error('The account changed during the write');
}

const isOwnCache = (value: unknown, version: number, owner: string): value is JsonObject =>
  isObject(value) &&
  value.version === version &&
  normaliseAccountStorageOwner(value.ownerUserId) === owner &&
  Boolean(value.config);

/**
 * Checks the configuration like a reply from the service, because the file may be damaged or written by another version
 * of the app.
 */
const accountCache = (owner: string, config: unknown, savedAt: unknown = Date.now()) => ({
  ownerUserId: owner,
  savedAt: readNonNegative(savedAt),
  // Nothing uses this key, so it isn't stored on the phone.
  config: { ...normaliseMapConfig(config), osApiKey: null },
});

export async function readOfflineMapConfigCache(): Promise<OfflineMapConfigCache | null> {
  const owner = await currentAccountStorageOwner();
  const cache = owner && (await readCache(configFile(owner)));
  if (!owner || !isOwnCache(cache, 1, owner)) return null;
  return { version: 1, ...accountCache(owner, cache.config, cache.savedAt) };
}

export async function readOfflineMapCache(): Promise<OfflineMapCache | null> {
  const owner = await ownerWithoutLegacyFiles();
  const cache = owner && (await readCache(baseFile(owner)));
  if (!owner || !isOwnCache(cache, 4, owner) || !cache.fells) return null;
  const fells = await readFellCatalogue(cache.fells);
  return { version: 4, ...accountCache(owner, cache.config, cache.savedAt), fells };
}

function persistOfflineMapConfigCache(owner: string, config: MapConfig) {
  const cache: OfflineMapConfigCache = { version: 1, ...accountCache(owner, config) };
  return writeCache(configFile(owner), JSON.stringify(cache), () => assertSignedIn(owner));
}

function persistOfflineMapCache(owner: string, config: MapConfig, fells: MapFellFeatureCollection) {
  if (!Array.isArray(fells?.features)) throw new Error('There is no catalogue to keep');
  const cache: OfflineMapCache = { version: 4, ...accountCache(owner, config), fells };
  return writeCache(baseFile(owner), JSON.stringify(cache), () => assertSignedIn(owner));
}

/** Saves the configuration. If that fails, the previous one stays. */
export async function writeOfflineMapConfigCache(config: MapConfig): Promise<void> {
  const owner = await currentAccountStorageOwner();
  if (owner) await persistOfflineMapConfigCache(owner, config).catch(() => {});
}

/** Saves the configuration and the hills. Errors are ignored. */
export async function writeOfflineMapCache(
  config: MapConfig,
  fells: MapFellFeatureCollection,
): Promise<void> {
  const owner = await ownerWithoutLegacyFiles();
  if (!owner) return;
  try {
    await persistOfflineMapConfigCache(owner, config);
    await persistOfflineMapCache(owner, config, fells);
  } catch {}
}

/** Saves the configuration and the hills for an offline area. If that fails, it rejects with a message for the user. */
export async function writeRequiredOfflineMapCache(
  config: MapConfig,
  fells: MapFellFeatureCollection,
): Promise<void> {
  const owner = await ownerWithoutLegacyFiles();
  if (!owner) throw new Error('Sign in again before downloading an offline map.');
  try {
    await persistOfflineMapConfigCache(owner, config);
    if (fells.features.length === 0) throw new Error('The catalogue is empty');
    await persistOfflineMapCache(owner, config, fells);
  } catch (cause) {
    throw new Error(
      'Scarrowden could not save the cairns for this offline area. Check free storage and try again.',
      { cause },
    );
  }
}

export async function readOfflineMapOverlaySnapshot(
  key: MapOverlayKey,
): Promise<OfflineMapOverlaySnapshot | null> {
  const file = overlayFile(key);
  const data = await readCache(file);
  if (data === undefined) return null;
  const { modifiedAt } = await files.info(file.path);
  return { data, savedAt: modifiedAt };
}

export async function writeOfflineMapOverlay(key: MapOverlayKey, data: unknown): Promise<void> {
  const text = JSON.stringify(data);
  if (text) await writeCache(overlayFile(key), text).catch(() => {});
}
