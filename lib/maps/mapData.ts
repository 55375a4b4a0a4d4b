import { apiJson } from '@/lib/api/client';
import { isObject } from '@/lib/api/read';
import { wait } from '@/lib/async';
import { writeOfflineMapCache } from '@/lib/offline/mapCache';
import { readSessionToken } from '@/lib/storage/accountKeys';
import {
  MAX_MAP_FELL_FEATURES,
  type MapFellFeature,
  type MapFellFeatureCollection,
  normaliseMapFellFeatureCollection,
} from './features';
import { type MapConfig, normaliseMapConfig } from './mapConfig';

/** What a map needs besides its tiles. */
export interface MapData {
  config: MapConfig;
  fells: MapFellFeatureCollection;
}

/** Packing 20,000 hills holds the screen up, and the hills hardly change. */
const REWRITE_AFTER_MS = 6 * 60 * 60 * 1000;

const HILLS_AT_ONCE = 1000;

/** Reads a catalogue in pieces, so that the map can be moved meanwhile. */
export async function readFellCatalogue(value: unknown): Promise<MapFellFeatureCollection> {
  const features: MapFellFeature[] = [];
  const listed = isObject(value) && Array.isArray(value.features) ? value.features : [];
  for (let at = 0; at < Math.min(listed.length, MAX_MAP_FELL_FEATURES); at += HILLS_AT_ONCE) {
    const piece = { ...(value as object), features: listed.slice(at, at + HILLS_AT_ONCE) };
    features.push(...normaliseMapFellFeatureCollection(piece).features);
    await wait(0);
  }
  return { type: 'FeatureCollection', features };
}

/** The published styles and the hills, from the service. The phone keeps a copy, unless its own is still new. */
export async function loadMapData(signal: AbortSignal, keptAt = 0): Promise<MapData> {
  const options = { token: await readSessionToken(), timeoutMs: 30_000, signal };
  const [config, fells] = await Promise.all([
    apiJson('/map-config', options),
    apiJson('/map-fells', options),
  ]);
  const data = { config: normaliseMapConfig(config), fells: await readFellCatalogue(fells) };
  if (Date.now() - keptAt > REWRITE_AFTER_MS) void writeOfflineMapCache(data.config, data.fells);
  return data;
}
