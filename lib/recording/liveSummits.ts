import { readNumber } from '@/lib/api/read';
import { distanceM, type LatLng, type LngLat } from '@/lib/geo';
import { normaliseMapFellFeatureCollection } from '@/lib/maps/features';
import { buildGeoPointIndex, queryGeoPointIndex } from '@/lib/maps/pointIndex';
import { dedupePointFeatures } from '@/lib/maps/points';
import type { LiveFell } from './types';

const SUMMIT_RADIUS_M = 35;
const SUMMIT_MIN_HITS = 2;

// In Britain and Ireland this box holds the whole circle, and spares most hills the exact distance.
const SUMMIT_BOX_LAT_DEG = 0.0005;
const SUMMIT_BOX_LNG_DEG = 0.0008;

/** The hills of the catalogue as the recorder uses them. One that several sources have is one top, as on the map. */
export function liveFellsFromGeoJSON(collection: unknown): LiveFell[] {
  const hills = dedupePointFeatures(normaliseMapFellFeatureCollection(collection).features, 4);
  return hills.map(({ properties, geometry }) => {
    const { metres: _, ...rest } = properties;
    const [lng, lat] = geometry.coordinates;
    const id = properties.id ?? properties.fellId ?? properties.slug ?? properties.name;
    const metres = readNumber(properties.metres) || readNumber(properties.height);
    return { ...rest, id: id as string | number, name: properties.name, ...(metres && { metres }), lat, lng };
  });
}

/**
 * The hills whose top this position makes reached: the second time within reach counts, so that one stray fix doesn't.
 * Counts in `hits`; the caller keeps `summitedIds`.
 */
export function detectLiveSummits(
  fells: readonly LiveFell[],
  position: LatLng,
  hits: Map<string, number>,
  summitedIds: ReadonlySet<string>,
): LiveFell[] {
  return fells.filter((fell) => {
    if (Math.abs(fell.lat - position.lat) > SUMMIT_BOX_LAT_DEG) return false;
    if (Math.abs(fell.lng - position.lng) > SUMMIT_BOX_LNG_DEG) return false;
    const id = String(fell.id);
    if (summitedIds.has(id) || distanceM(fell, position) > SUMMIT_RADIUS_M) return false;
    const count = (hits.get(id) ?? 0) + 1;
    hits.set(id, count);
    return count >= SUMMIT_MIN_HITS;
  });
}

/** The hills that a whole track has reached, found as they would have been on the way. Adds to both collections. */
export function findSummitsOnTrack(
  fells: readonly LiveFell[],
  track: readonly LatLng[],
  hits: Map<string, number>,
  summitedIds: Set<string>,
): LiveFell[] {
  const placed = fells.map((fell) => ({ fell, geometry: { coordinates: [fell.lng, fell.lat] } }));
  const index = buildGeoPointIndex(placed);
  return track.flatMap((point) => {
    const corner = (sign: number): LngLat => [
      point.lng + sign * SUMMIT_BOX_LNG_DEG,
      point.lat + sign * SUMMIT_BOX_LAT_DEG,
    ];
    const near = queryGeoPointIndex(index, corner(-1), corner(1)).map(({ fell }) => fell);
    const summited = near.length ? detectLiveSummits(near, point, hits, summitedIds) : [];
    for (const { id } of summited) summitedIds.add(String(id));
    return summited;
  });
}
