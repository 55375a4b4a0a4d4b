import { apiRequest } from '@/lib/api/client';
import type { LngLat } from '@/lib/geo';
import { build } from '@/platform/build';
import { normaliseElevationResponse } from './elevation';

const POINTS_AT_ONCE = 100;
const TIMEOUT_MS = 10_000;

/** Loads the ground's elevation in metres, in the order of the points. Rejects if any is missing. */
export async function fetchElevations(points: LngLat[], signal: AbortSignal): Promise<number[]> {
  const heights: number[] = [];
  for (let from = 0; from < points.length; from += POINTS_AT_ONCE) {
    const batch = points.slice(from, from + POINTS_AT_ONCE);
    const latitudes = batch.map(([, lat]) => lat).join(',');
    const longitudes = batch.map(([lng]) => lng).join(',');
    const reply = await apiRequest(
      `${build.elevationOrigin}/v1/elevation?latitude=${latitudes}&longitude=${longitudes}`,
      { timeoutMs: TIMEOUT_MS, signal, redirectOnUnauthorized: false },
    );
    const found = normaliseElevationResponse(await reply.json(), batch.length);
    if (!found) throw new Error('Some heights are missing.');
    heights.push(...found);
  }
  return heights;
}
