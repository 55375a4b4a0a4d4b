import { createStore } from 'zustand/vanilla';
import { apiRequest } from '@/lib/api/client';
import { isObject } from '@/lib/api/read';
import { singleFlight } from '@/lib/async';
import { drawnStyle } from '@/lib/maps/drawnStyle';
import { normaliseMapConfig } from '@/lib/maps/mapConfig';
import type { MapStyle } from '@/lib/maps/style';
import { readOfflineMapCache, readOfflineMapConfigCache } from '@/lib/offline/mapCache';
import { liveFellsFromGeoJSON } from '@/lib/recording/liveSummits';
import type { LiveFell } from '@/lib/recording/types';
import { readSessionToken, readStored } from '@/lib/storage/accountKeys';

export interface RecorderMap {
  mapStyle: MapStyle | string | null;
  mapStyleId: string | null;
  /** Drawn on the live map, and watched for summits. */
  fells: readonly LiveFell[];
}

export const recorderMap = createStore<RecorderMap>(() => ({ mapStyle: null, mapStyleId: null, fells: [] }));

function apply(config: unknown, fells: unknown, chosenId: string | null) {
  const { styles, mapboxToken } = normaliseMapConfig(config);
  const style =
    styles.find(({ id }) => id === chosenId) ??
    styles.find(({ name }) => name === 'Scarrowden Light') ??
    styles[0];
  recorderMap.setState({
    // Without signal, hills that are known already are better than none.
    ...(isObject(fells) && { fells: liveFellsFromGeoJSON(fells) }),
    ...(style && { mapStyleId: style.id, mapStyle: drawnStyle(style, mapboxToken) }),
  });
}

/** Takes the map from what the phone keeps, then from the service. What can't be had leaves what was there. */
export const loadRecorderMap = singleFlight(async (): Promise<void> => {
  const [token, chosenId, base, kept] = await Promise.all([
    readSessionToken(),
    readStored('map_style_id'),
    readOfflineMapCache().catch(() => null),
    readOfflineMapConfigCache().catch(() => null),
  ]);
  const cached = kept ?? base;
  if (cached) apply(cached.config, base?.fells, chosenId);
  if (!token) return;
  // No request of a recording but its save may end the session: the walker is on the hill.
  const options = { token, throwOnHttpError: false, redirectOnUnauthorized: false };
  const fellsReply = apiRequest('/map-fells', options).catch(() => null);
  try {
    const config = await apiRequest('/map-config', options);
    const fells = await fellsReply;
    if (config.ok) apply(await config.json(), fells?.ok ? await fells.json() : base?.fells, chosenId);
  } catch {}
});
