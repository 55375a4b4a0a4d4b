import { apiJson } from '@/lib/api/client';
import { writeOfflineMapCache } from '@/lib/offline/mapCache';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { type MapFellFeatureCollection, normaliseMapFellFeatureCollection } from './features';
import { type MapConfig, normaliseMapConfig } from './mapConfig';

/** What a map needs besides its tiles. */
export interface MapData {
  config: MapConfig;
  fells: MapFellFeatureCollection;
}

/** Packing 20,000 hills holds the screen up, and the hills hardly change. */
const REWRITE_AFTER_MS = 6 * 60 * 60 * 1000;

/** The published styles and the hills, from the service. The phone keeps a copy, unless its own is still new. */
export async function loadMapData(signal: AbortSignal, keptAt = 0): Promise<MapData> {
  const options = { token: await readSessionToken(), timeoutMs: 30_000, signal };
  const [config, fells] = await Promise.all([
    apiJson('/map-config', options),
    apiJson('/map-fells', options),
  ]);
  const data = { config: normaliseMapConfig(config), fells: normaliseMapFellFeatureCollection(fells) };
  if (Date.now() - keptAt > REWRITE_AFTER_MS) void writeOfflineMapCache(data.config, data.fells);
  return data;
}
