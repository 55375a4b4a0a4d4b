import { asObject, isObject, parseJson } from '@/lib/api/read';
import type { Bounds } from '@/lib/geo';
import { readAtomicFile, writeAtomicFile } from '@/lib/storage/atomicFile';
import { files } from '@/platform/files';
import { MAX_OFFLINE_HILLS, type OfflineHill, publicOfflineHill, validHillBounds } from './areaHills';

const MAX_MANIFEST_BYTES = 2_097_152;
export const MAX_PAGE_BYTES = 1_048_576;
const MAX_FILE_NUMBER = 8000;
/** Pages that were saved with another version are downloaded again. */
export const CONTENT_VERSION = 2;

interface OfflineHillManifestEntry {
  /** The number in the file names of the hill's page and photo. */
  file: number;
  savedAt: number;
  bytes: number;
  /** True if the service had no page for the hill, so that only the map's own data is saved. */
  basic: boolean;
  contentVersion: number;
  /** Absent until a photo download was tried; 0 if no photo was saved. */
  photoBytes?: number;
}

/** Lists the saved hill pages of one area. */
export interface OfflineHillManifest {
  version: 1;
  owner: string;
  name: string;
  bounds: Bounds;
  /** By slug. */
  entries: Map<string, OfflineHillManifestEntry>;
  total: number;
  saved: number;
  textBytes: number;
  photoBytes: number;
  photos: number;
  status: 'downloading' | 'paused' | 'complete';
  message?: string;
  basic?: number;
}

export const isHillPackName = (name: string): boolean => /^scarrowden-[a-z0-9-]{1,150}$/.test(name);

export const hillsFolder = (owner: string) => `${files.documents}scarrowden-offline-hills-v1-${owner}/`;
export const packFolder = (owner: string, name: string) => `${hillsFolder(owner)}${name}/`;
const manifestPath = (owner: string, name: string) => `${packFolder(owner, name)}manifest.json`;
export const pagePath = (folder: string, file: number) => `${folder}hill-${file}.json`;
export const photoPath = (folder: string, file: number) => `${folder}hill-${file}.image`;

/** Replaces the whole file, or leaves the old one unchanged. */
export async function atomicJson(path: string, text: string) {
  try {
    await writeAtomicFile(path, text);
  } catch (cause) {
    throw new Error('Hill information could not be saved. Check free storage.', { cause });
  }
}

const isFileNumber = (value: unknown) =>
  Number.isInteger(value) && Number(value) >= 0 && Number(value) <= MAX_FILE_NUMBER;

/**
 * Returns null if there is no valid manifest. Rejects if the phone can't read the file: returning null then would make
 * the next download overwrite all saved pages.
 */
export async function readManifest(owner: string, name: string): Promise<OfflineHillManifest | null> {
  if (!isHillPackName(name)) return null;
  const path = manifestPath(owner, name);
  const stored = parseJson(await readAtomicFile(path, { maxBytes: MAX_MANIFEST_BYTES }));
  if (!isObject(stored) || stored.version !== 1 || stored.owner !== owner || stored.name !== name)
    return null;
  if (!validHillBounds(stored.bounds) || !isObject(stored.entries)) return null;
  const entries = new Map(Object.entries(stored.entries as Record<string, OfflineHillManifestEntry>));
  if (entries.size > MAX_OFFLINE_HILLS) return null;
  if (![...entries.values()].every((entry) => isFileNumber(asObject(entry).file))) return null;
  return { ...(stored as unknown as OfflineHillManifest), entries };
}

export const writeManifest = (manifest: OfflineHillManifest): Promise<void> =>
  atomicJson(
    manifestPath(manifest.owner, manifest.name),
    JSON.stringify({ ...manifest, entries: Object.fromEntries(manifest.entries) }),
  );

/** Recalculates the totals from the entries. */
export function recount(manifest: OfflineHillManifest) {
  const entries = [...manifest.entries.values()];
  const photos = entries.flatMap(({ photoBytes }) => photoBytes || []);
  const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
  manifest.saved = entries.length;
  manifest.textBytes = sum(entries.map(({ bytes }) => bytes));
  manifest.photoBytes = sum(photos);
  manifest.photos = photos.length;
}

/** The saved page. Null if the file is damaged or belongs to another hill. */
export async function readPage(
  folder: string,
  slug: string,
  { file }: OfflineHillManifestEntry,
): Promise<OfflineHill | null> {
  const options = { maxBytes: MAX_PAGE_BYTES };
  const page = parseJson(await readAtomicFile(pagePath(folder, file), options).catch(() => null));
  return asObject(page).slug === slug ? publicOfflineHill(page, slug) : null;
}
