import { readOptionalNumber } from '@/lib/api/read';

/** [longitude, latitude] in degrees, in the order that maps use. */
export type LngLat = [number, number];

/** [west, south, east, north] in degrees. */
export type Bounds = [number, number, number, number];

export interface LatLng {
  lat: number;
  lng: number;
}

const EARTH_DIAMETER_M = 12_742_000;

const radians = (degrees: number) => (degrees * Math.PI) / 180;

/** Great-circle distance in metres. */
export function distanceM(from: LatLng, to: LatLng): number {
  const halfLat = Math.sin(radians(to.lat - from.lat) / 2);
  const halfLng = Math.sin(radians(to.lng - from.lng) / 2);
  const h = halfLat ** 2 + Math.cos(radians(from.lat)) * Math.cos(radians(to.lat)) * halfLng ** 2;
  return EARTH_DIAMETER_M * Math.asin(Math.min(1, Math.sqrt(h)));
}

/** Compass bearing from one place to another, 0 to 360 degrees. */
export function bearingDeg(from: LatLng, to: LatLng): number {
  const [a, b, turn] = [radians(from.lat), radians(to.lat), radians(to.lng - from.lng)];
  const y = Math.sin(turn) * Math.cos(b);
  const x = Math.cos(a) * Math.sin(b) - Math.sin(a) * Math.cos(b) * Math.cos(turn);
  return ((Math.atan2(y, x) * 180) / Math.PI + 360) % 360;
}

/** The smallest box around the points, or null without any. */
export function boundsOf(points: Iterable<LngLat>): Bounds | null {
  let [west, south, east, north] = [Infinity, Infinity, -Infinity, -Infinity];
  for (const [lng, lat] of points) {
    west = Math.min(west, lng);
    south = Math.min(south, lat);
    east = Math.max(east, lng);
    north = Math.max(north, lat);
  }
  return west <= east ? [west, south, east, north] : null;
}

/** Edges included. */
export const boundsContain = ([west, south, east, north]: Bounds, [lng, lat]: LngLat) =>
  lng >= west && lng <= east && lat >= south && lat <= north;

/** North-east and south-west. */
export const cornersOf = ([west, south, east, north]: Bounds): [LngLat, LngLat] => [
  [east, north],
  [west, south],
];

export const isWithin = (inner: Bounds, outer: Bounds) =>
  cornersOf(inner).every((corner) => boundsContain(outer, corner));

export const isLatitude = (value: number | undefined): value is number =>
  value !== undefined && Math.abs(value) <= 90;

export const isLongitude = (value: number | undefined): value is number =>
  value !== undefined && Math.abs(value) <= 180;

/** Reads a latitude from untrusted data. A missing value gives null, not 0, which would be on the equator. */
export function readLatitude(value: unknown): number | null {
  const degrees = readOptionalNumber(value) ?? undefined;
  return isLatitude(degrees) ? degrees : null;
}

export function readLongitude(value: unknown): number | null {
  const degrees = readOptionalNumber(value) ?? undefined;
  return isLongitude(degrees) ? degrees : null;
}

export const isOnEarth = ([lng, lat]: LngLat) => isLongitude(lng) && isLatitude(lat);

export const centreOf = ([west, south, east, north]: Bounds): LngLat => [
  (west + east) / 2,
  (south + north) / 2,
];

const MIN_MARGIN_DEG = 0.02;

/** The box with a margin on every side, so that what is drawn doesn't end at the edge of the screen. */
export function expandRenderBounds([west, south, east, north]: Bounds, factor = 0.2): Bounds {
  const across = Math.max(MIN_MARGIN_DEG, (east - west) * factor);
  const along = Math.max(MIN_MARGIN_DEG, (north - south) * factor);
  return [
    Math.max(-180, west - across),
    Math.max(-90, south - along),
    Math.min(180, east + across),
    Math.min(90, north + along),
  ];
}

/** Whether two boxes are the same apart from a tiny movement of the map. */
export const mapBoundsNearlyEqual = (a: Bounds, b: Bounds) =>
  a.every((edge, at) => Math.abs(edge - b[at]!) < 0.0005);

const KM_PER_DEGREE = 111.32;

/** Width and height of a box in kilometres. */
export function estimateOfflineBoundsAreaKm([west, south, east, north]: Bounds) {
  const widthKm = Math.abs(east - west) * KM_PER_DEGREE * Math.cos(radians((south + north) / 2));
  const heightKm = Math.abs(north - south) * KM_PER_DEGREE;
  return { widthKm, heightKm, maxSideKm: Math.max(widthKm, heightKm), areaKm2: widthKm * heightKm };
}

/**
 * A square on the ground in the middle of the view. It takes up 60 % of the view's shorter side, which leaves room
 * for the buttons beside it.
 */
export function squareIn(view: Bounds): Bounds {
  const [west, south, east, north] = view;
  const [lng, lat] = centreOf(view);
  const squeeze = Math.cos(radians(lat));
  const half = Math.min((north - south) * 0.3, (east - west) * squeeze * 0.3);
  const halfLng = half / Math.max(squeeze, 0.1);
  return [lng - halfLng, lat - half, lng + halfLng, lat + half];
}
