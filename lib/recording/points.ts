import { isObject, readNumber } from '@/lib/api/read';
import { isLatitude, isLongitude, type LatLng, type LngLat } from '@/lib/geo';
import type { TrackPoint } from './types';

/** `readNumber` reads null as 0, which would be a place on the equator. */
const readPlace = (value: unknown) => readNumber(value ?? undefined);

/** Returns a copy of the point with its coordinates as numbers, or null if they are invalid. */
export function normaliseLatLngPoint<Point extends object>(point: Point | null | undefined) {
  if (!isObject(point)) return null;
  const [lat, lng] = [readPlace(point.lat), readPlace(point.lng ?? point.lon)];
  return isLatitude(lat) && isLongitude(lng) ? { ...(point as Point), lat, lng } : null;
}

const isWanted = (point: { estimated?: boolean }, includeEstimated: boolean) =>
  includeEstimated || !point.estimated;

/** The points with valid coordinates. `includeEstimated` decides about points that GPS didn't record. */
export function safeTrackPoints(points: unknown, includeEstimated = true): TrackPoint[] {
  if (!Array.isArray(points)) return [];
  return points
    .map((point: TrackPoint) => normaliseLatLngPoint(point))
    .filter((point) => point !== null)
    .filter((point) => isWanted(point, includeEstimated));
}

/** The last of `safeTrackPoints`, without going through the whole walk. */
export function lastSafeTrackPoint(points: unknown, includeEstimated = true): TrackPoint | null {
  if (!Array.isArray(points)) return null;
  for (let index = points.length - 1; index >= 0; index--) {
    const point = normaliseLatLngPoint<TrackPoint>(points[index]);
    if (point && isWanted(point, includeEstimated)) return point;
  }
  return null;
}

function safeLngLatPair(pair: unknown): LngLat | null {
  if (!Array.isArray(pair) || pair.length < 2) return null;
  const [lng, lat] = [readPlace(pair[0]), readPlace(pair[1])];
  return isLongitude(lng) && isLatitude(lat) ? [lng, lat] : null;
}

export const safeLngLatLine = (line: unknown): LngLat[] =>
  Array.isArray(line) ? line.map(safeLngLatPair).filter((pair) => pair !== null) : [];

export const latLngOf = ([lng, lat]: LngLat): LatLng => ({ lat, lng });
