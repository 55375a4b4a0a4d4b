import type { FeatureCollection } from 'geojson';
import { createStore } from 'zustand/vanilla';
import { WEB_BASE_URL } from '@/lib/api/address';
import { apiRequest } from '@/lib/api/client';
import { centreOf } from '@/lib/geo';
import { boundsToPolygon, REGION_BOUNDS, REGION_COLORS, REGION_ZOOM_OVERRIDES } from '@/lib/hills/regions';
import { normaliseMapFeatureCollection } from '@/lib/maps/features';
import { fitToCoordinates, flyTo } from './mapCamera';

interface RegionHighlight {
  /** The region whose outline is shown or loading. The planned route is hidden meanwhile. */
  region: string | null;
  outline: FeatureCollection | null;
  colour: string;
}

const NONE: RegionHighlight = { region: null, outline: null, colour: '#38bdf8' };
const SHOWN_MS = 8000;
const FLIGHT_MS = 1200;
const PADDING = { top: 60, right: 40, bottom: 60, left: 40 };
const LIMITS = { maxFeatures: 1000, maxCoordinatePairs: 250_000 };

export const regionHighlight = createStore<RegionHighlight>(() => NONE);

let request = new AbortController();
let timer: ReturnType<typeof setTimeout> | undefined;

export function endRegionHighlight() {
  request.abort();
  clearTimeout(timer);
  if (regionHighlight.getState().region) regionHighlight.setState(NONE, true);
}

async function boundaryOf(region: string, signal: AbortSignal): Promise<FeatureCollection | null> {
  try {
    const address = `${WEB_BASE_URL}/region-boundaries/${encodeURIComponent(region)}.geojson`;
    const reply = await apiRequest(address, { signal, timeoutMs: 20_000, redirectOnUnauthorized: false });
    const boundary = normaliseMapFeatureCollection(await reply.json(), LIMITS);
    return boundary.features.length > 0 ? boundary : null;
  } catch {
    return null;
  }
}

/** Moves the map to a region and shows its outline for a few seconds. */
export async function showRegionHighlight(region: string) {
  endRegionHighlight();
  const box = REGION_BOUNDS.get(region);
  if (!box) return;
  request = new AbortController();
  const { signal } = request;
  const colour = REGION_COLORS.get(region) ?? NONE.colour;
  regionHighlight.setState({ region, colour, outline: null });
  timer = setTimeout(endRegionHighlight, SHOWN_MS);

  const { sw, ne } = box;
  const zoom = REGION_ZOOM_OVERRIDES.get(region);
  if (zoom !== undefined) flyTo(centreOf([...sw, ...ne]), zoom, FLIGHT_MS);
  else fitToCoordinates([sw, ne], PADDING, { durationMs: FLIGHT_MS, fly: true });

  const boundary = await boundaryOf(region, signal);
  if (signal.aborted) return;
  const features = boundary?.features ?? [boundsToPolygon(sw, ne)];
  regionHighlight.setState({ outline: { type: 'FeatureCollection', features } });
}
