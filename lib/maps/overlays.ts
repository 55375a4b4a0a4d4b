import { createStore } from 'zustand/vanilla';
import { WEB_BASE_URL } from '@/lib/api/address';
import { apiJson } from '@/lib/api/client';
import { isObject } from '@/lib/api/read';
import { type MapFeatureCollection, normaliseMapFeatureCollection } from './features';
import { type MapOverlayKey, readOfflineMapOverlaySnapshot, writeOfflineMapOverlay } from './mapCache';

interface Overlay {
  path: string;
  maxFeatures: number;
  maxCoordinatePairs: number;
  /** How long the phone's saved copy is used without asking the service. */
  freshMs: number;
}

const LANDSCAPE_OVERLAY_MAX_AGE_MS = 24 * 60 * 60 * 1000;

const OVERLAYS: Record<MapOverlayKey, Overlay> = {
  lakes: { path: '/lakes.geojson', maxFeatures: 30_000, maxCoordinatePairs: 500_000, freshMs: 0 },
  parking: { path: '/parking.geojson', maxFeatures: 50_000, maxCoordinatePairs: 100_000, freshMs: 0 },
  // Large outlines that hardly ever change.
  landscapes: {
    path: '/map-boundaries/official-landscapes-mobile.geojson',
    maxFeatures: 10_000,
    maxCoordinatePairs: 1_000_000,
    freshMs: LANDSCAPE_OVERLAY_MAX_AGE_MS,
  },
  landscapeLabels: {
    path: '/map-boundaries/official-landscape-labels.geojson',
    maxFeatures: 20_000,
    maxCoordinatePairs: 50_000,
    freshMs: LANDSCAPE_OVERLAY_MAX_AGE_MS,
  },
};

const KEYS = Object.keys(OVERLAYS) as MapOverlayKey[];

/** What the map draws besides hills and routes. Null until it's loaded. */
export const mapOverlays = createStore<Record<MapOverlayKey, MapFeatureCollection | null>>(() => ({
  lakes: null,
  parking: null,
  landscapes: null,
  landscapeLabels: null,
}));

/**
 * Returns null if the value isn't a feature collection, so that an invalid reply doesn't replace the phone's saved
 * copy.
 */
function normaliseOverlayGeoJSON(key: MapOverlayKey, value: unknown): MapFeatureCollection | null {
  if (!isObject(value) || value.type !== 'FeatureCollection' || !Array.isArray(value.features)) return null;
  return normaliseMapFeatureCollection(value, OVERLAYS[key]);
}

async function fetchOverlay(key: MapOverlayKey): Promise<void> {
  const options = { timeoutMs: 30_000, redirectOnUnauthorized: false };
  const collection = normaliseOverlayGeoJSON(key, await apiJson(WEB_BASE_URL + OVERLAYS[key].path, options));
  if (!collection) throw new Error(`The service sent no ${key}`);
  mapOverlays.setState({ [key]: collection });
  await writeOfflineMapOverlay(key, collection);
}

async function load(key: MapOverlayKey): Promise<boolean> {
  const kept = await readOfflineMapOverlaySnapshot(key).catch(() => null);
  const collection = kept && normaliseOverlayGeoJSON(key, kept.data);
  if (collection) mapOverlays.setState({ [key]: collection });
  if (collection && Date.now() - kept.savedAt < OVERLAYS[key].freshMs) return true;
  try {
    await fetchOverlay(key);
    return true;
  } catch (error) {
    console.log(`[${key}] fetch failed:`, error);
    return collection !== null;
  }
}

const loading = new Map<MapOverlayKey, Promise<boolean>>();

/** Car parks are the only overlay whose loading and failure are shown to the user. */
export const parkingLoad = createStore(() => ({ isLoading: false, hasFailed: false }));

export async function loadParkingOverlay() {
  parkingLoad.setState({ isLoading: true, hasFailed: false });
  const hasCome = await loadOverlay('parking');
  parkingLoad.setState({ isLoading: false, hasFailed: !hasCome });
}

/**
 * Shows the phone's saved copy, then requests a new one. This happens once per start of the app, or again if there was
 * nothing to show. Resolves to true if there is something to show.
 */
export function loadOverlay(key: MapOverlayKey): Promise<boolean> {
  const run = loading.get(key) ?? load(key);
  loading.set(key, run);
  void run.then((hasCome) => !hasCome && loading.delete(key));
  return run;
}

/** Saves all overlays on the phone for offline use. Rejects if one of them can't be loaded. */
export async function cacheAllOverlays(): Promise<void> {
  await Promise.all(
    KEYS.map(async (key) => {
      const held = mapOverlays.getState()[key];
      await (held ? writeOfflineMapOverlay(key, held) : fetchOverlay(key));
    }),
  );
}
