import { createStore } from 'zustand/vanilla';
import { WEB_BASE_URL } from '@/lib/api/address';
import { apiJson } from '@/lib/api/client';
import { type Bounds, cornersOf } from '@/lib/geo';
import { buildBusStopRequestUrl } from '@/lib/maps/busStops';
import { type MapFeatureCollection, normaliseMapFeatureCollection } from '@/lib/maps/features';
import { network } from '@/platform/network';

interface BusStopLayer {
  stops: MapFeatureCollection;
  isLoading: boolean;
  error: string | null;
}

const LIMITS = { maxFeatures: 10_000, maxCoordinatePairs: 10_000 };
const NONE: BusStopLayer = {
  stops: { type: 'FeatureCollection', features: [] },
  isLoading: false,
  error: null,
};

export const busStopLayer = createStore<BusStopLayer>(() => NONE);

let request = new AbortController();

/** Loads the bus stops for the visible part of the map. Null hides them all. */
export async function loadBusStops(view: { bounds: Bounds; zoom: number } | null) {
  request.abort();
  request = new AbortController();
  const { signal } = request;
  if (!view) return busStopLayer.setState(NONE);
  if (!network.isOnline()) {
    return busStopLayer.setState({ ...NONE, error: 'Bus stops need an internet connection.' });
  }
  const address = buildBusStopRequestUrl(WEB_BASE_URL, cornersOf(view.bounds), view.zoom);
  if (!address) return busStopLayer.setState(NONE);
  // The current stops stay visible until the new ones arrive.
  busStopLayer.setState({ isLoading: true, error: null });
  try {
    const reply = await apiJson(address, { signal, timeoutMs: 20_000, redirectOnUnauthorized: false });
    if (signal.aborted) return;
    busStopLayer.setState({ ...NONE, stops: normaliseMapFeatureCollection(reply, LIMITS) });
  } catch (error) {
    if (signal.aborted) return;
    console.log('[bus-stops] fetch failed:', error);
    busStopLayer.setState({ ...NONE, error: 'Could not load bus stops. Move the map to retry.' });
  }
}
