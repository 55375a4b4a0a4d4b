import { isObject, type JsonObject, readNumber } from '@/lib/api/read';
import type { LngLat } from '@/lib/geo';

interface PointFeature {
  geometry?: { type?: unknown; coordinates?: unknown } | null;
  properties?: JsonObject | null;
}

function readPair(value: unknown): [number, number] | null {
  if (!Array.isArray(value)) return null;
  const [x, y] = [readNumber(value[0]), readNumber(value[1])];
  return x === undefined || y === undefined ? null : [x, y];
}

const readPlace = (feature: PointFeature): LngLat | null => readPair(feature?.geometry?.coordinates);

const keyText = (value: unknown) =>
  String(value ?? '')
    .trim()
    .toLowerCase();

/** A key that is equal for points with the same name and the same rounded position. */
export const pointKey = (place: LngLat, name: unknown, decimals: number) =>
  `${place[0].toFixed(decimals)}|${place[1].toFixed(decimals)}|${keyText(name)}`;

/**
 * Keeps one feature for each name and position: the one with the highest `tieProperty`. Features with different values
 * of `keyProperty` don't count as duplicates.
 */
export function dedupePointFeatures<Feature extends PointFeature>(
  features: readonly Feature[],
  decimals = 5,
  tieProperty = 'metres',
  keyProperty?: string,
): Feature[] {
  const best = new Map<string, { feature: Feature; tie: number }>();
  for (const feature of features) {
    const place = readPlace(feature);
    if (!place) continue;
    const further = keyProperty && keyText(feature.properties?.[keyProperty]);
    const key = `${pointKey(place, feature.properties?.name, decimals)}|${further || ''}`;
    const tie = readNumber(feature.properties?.[tieProperty]) ?? -Infinity;
    const before = best.get(key);
    if (!before || tie > before.tie) best.set(key, { feature, tie });
  }
  return Array.from(best.values(), ({ feature }) => feature);
}

/** Reads a screen position that the map view has reported, or returns null. */
const parseMapPixelPoint: (value: unknown) => [x: number, y: number] | null = readPair;

/** Returns the point nearest to a press, out of all features that the press has touched. Clusters are ignored. */
export function nearestPressedPointFeature<Feature extends PointFeature>(
  features: readonly Feature[] | null | undefined,
  lngLat: unknown,
): Feature | undefined {
  const single = (features ?? []).filter(
    ({ geometry, properties }) =>
      geometry?.type === 'Point' && !properties?.cluster && !properties?.point_count,
  );
  const at = readPair(lngLat);
  if (!at) return single[0];
  const squeeze = Math.cos((at[1] * Math.PI) / 180);
  let nearest: { feature: Feature; distance: number } | undefined;
  for (const feature of single) {
    const place = readPlace(feature);
    if (!place) continue;
    const distance = Math.hypot((place[0] - at[0]) * squeeze, place[1] - at[1]);
    if (!nearest || distance < nearest.distance) nearest = { feature, distance };
  }
  return nearest?.feature;
}

interface HandledPress {
  point: [x: number, y: number];
  at: number;
}

/** The map view reports a press on overlapping layers more than once. Returns true for the repeated reports. */
export function isDuplicateMapFeaturePress(
  point: unknown,
  last: HandledPress | null | undefined,
  now: number,
  windowMs = 180,
  distancePx = 32,
): boolean {
  const here = parseMapPixelPoint(point);
  if (!here || !isObject(last) || now < last.at || now - last.at > windowMs) return false;
  return Math.hypot(here[0] - last.point[0], here[1] - last.point[1]) <= distancePx;
}
