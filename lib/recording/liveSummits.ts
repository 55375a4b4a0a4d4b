import { readNumber } from '@/lib/api/read';
import { boundsContain, boundsOf, distanceM, type LatLng, type LngLat } from '@/lib/geo';
import { isDuplicateHill, isFellCatalogue } from '@/lib/maps/catalogue';
import { type MapFellFeature, normaliseMapFellFeatureCollection } from '@/lib/maps/features';
import { buildGeoPointIndex, queryGeoPointIndex } from '@/lib/maps/pointIndex';
import { dedupePointFeatures } from '@/lib/maps/points';
import type { LiveFell } from './types';

const SUMMIT_RADIUS_M = 35;
const SUMMIT_MIN_HITS = 2;

// Rules out most hills quickly. In Britain and Ireland, this box contains the whole circle around a summit.
const SUMMIT_BOX_LAT_DEG = 0.0005;
const SUMMIT_BOX_LNG_DEG = 0.0008;

/** Returns each summit once, even if several sources list it. Only repeated hills need comparing. */
function topsOf(collection: unknown): MapFellFeature[] {
  if (!isFellCatalogue(collection)) {
    return dedupePointFeatures(normaliseMapFellFeatureCollection(collection).features, 4);
  }
  const tops = new Set(dedupePointFeatures(collection.features.filter(isDuplicateHill), 4));
  return collection.features.filter((hill) => !isDuplicateHill(hill) || tops.has(hill));
}

/** Converts the hills of the catalogue to the form that the recorder uses. */
export function liveFellsFromGeoJSON(collection: unknown): LiveFell[] {
  const hills = topsOf(collection);
  return hills.map(({ properties, geometry }) => {
    const { metres: _, ...rest } = properties;
    const [lng, lat] = geometry.coordinates;
    const id = properties.id ?? properties.fellId ?? properties.slug ?? properties.name;
    const metres = readNumber(properties.metres) || readNumber(properties.height);
    return { ...rest, id: id as string | number, name: properties.name, ...(metres && { metres }), lat, lng };
  });
}

/**
 * Returns the hills whose top is reached with this position. Only the second position within the radius
 * counts, so that one stray fix isn't enough. Updates `hits`, while the caller updates `summitedIds`.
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

/** Finds the hills that a whole track has reached, by the same rules. Updates `hits` and `summitedIds`. */
export function findSummitsOnTrack(
  fells: readonly LiveFell[],
  track: readonly LatLng[],
  hits: Map<string, number>,
  summitedIds: Set<string>,
): LiveFell[] {
  const boxOf = ({ lng, lat }: LatLng): [LngLat, LngLat] => [
    [lng - SUMMIT_BOX_LNG_DEG, lat - SUMMIT_BOX_LAT_DEG],
    [lng + SUMMIT_BOX_LNG_DEG, lat + SUMMIT_BOX_LAT_DEG],
  ];
  const around = boundsOf(track.flatMap(boxOf));
  if (!around) return [];
  const placed = fells
    .filter(({ lng, lat }) => boundsContain(around, [lng, lat]))
    .map((fell) => ({ fell, geometry: { coordinates: [fell.lng, fell.lat] } }));
  const index = buildGeoPointIndex(placed);
  return track.flatMap((point) => {
    const near = queryGeoPointIndex(index, ...boxOf(point)).map(({ fell }) => fell);
    const summited = near.length ? detectLiveSummits(near, point, hits, summitedIds) : [];
    for (const { id } of summited) summitedIds.add(String(id));
    return summited;
  });
}
