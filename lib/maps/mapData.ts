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

/** The published styles and the hills, from the service; a copy stays on the phone for a day without signal. */
export async function loadMapData(signal: AbortSignal): Promise<MapData> {
  const options = { token: await readSessionToken(), timeoutMs: 30_000, signal };
  const [config, fells] = await Promise.all([
    apiJson('/map-config', options),
    apiJson('/map-fells', options),
  ]);
  const data = { config: normaliseMapConfig(config), fells: normaliseMapFellFeatureCollection(fells) };
  void writeOfflineMapCache(data.config, data.fells);
  return data;
}
