import { asObject, isObject, type JsonObject, readNumber } from '@/lib/api/read';
import { distanceM, isLatitude, isLongitude, type LngLat } from '@/lib/geo';
import { roundHalfUp } from '@/lib/ui/format';

/** The maximum number of points in a line, and of list entries that are searched. */
export const MAX_PARSED_ROUTE_LINE_POINTS = 20_000;

const MAX_SEARCH_DEPTH = 6;

/** Picks at most this many entries, spread evenly over the list and including both ends. */
export function evenlySample<Entry>(list: Entry[], max: number): Entry[] {
  if (list.length <= max) return list;
  if (max <= 1) return list.slice(0, 1);
  // Divide last. Otherwise, rounding errors could push an exact half just below it.
  const placeOf = (i: number) => roundHalfUp((i * (list.length - 1)) / (max - 1));
  return Array.from({ length: max }, (_, i) => list[placeOf(i)] as Entry);
}

/** Length of a line in metres. */
export function routeLineDistanceMetres(line: LngLat[]): number {
  let length = 0;
  for (let i = 1; i < line.length; i++) {
    const [from, to] = [line[i - 1] as LngLat, line[i] as LngLat];
    length += distanceM({ lng: from[0], lat: from[1] }, { lng: to[0], lat: to[1] });
  }
  return length;
}

function place(lngValue: unknown, latValue: unknown): LngLat | null {
  const [lng, lat] = [readNumber(lngValue), readNumber(latValue)];
  return isLongitude(lng) && isLatitude(lat) ? [lng, lat] : null;
}

/** Reads a position from a list such as [-3.2, 54.5, 120], longitude first. */
export const parseCoordinatePair = (value: unknown): LngLat | null =>
  Array.isArray(value) ? place(value[0], value[1]) : null;

const INNER_RECORDS = ['coordinates', 'coords', 'position'];
// Some old routes were saved with the misspelling "latitide".
const LNG = { own: ['lng', 'lon', 'longitude', 'x', 'long'], inner: ['lng', 'longitude'] };
const LAT = { own: ['lat', 'latitude', 'y', 'latitide'], inner: ['lat', 'latitude'] };

function firstPresent(record: JsonObject, { own, inner }: typeof LNG): unknown {
  for (const key of own) if (record[key] != null) return record[key];
  for (const name of INNER_RECORDS) {
    const within = asObject(record[name]);
    for (const key of inner) if (within[key] != null) return within[key];
  }
  return undefined;
}

/** Reads a position from a record. The names of its coordinates vary. */
export const pickFromKnownKeys = (record: JsonObject): LngLat | null =>
  place(firstPresent(record, LNG), firstPresent(record, LAT));

const PLACES: ((record: JsonObject) => unknown)[] = [
  (record) => record.geometry,
  (record) => asObject(record.geometry).coordinates,
  (record) => record.coords,
  (record) => record.coordinate,
  (record) => record.coordinates,
  (record) => record.point,
  (record) => record.location,
  (record) => record.start,
  (record) => record.end,
  (record) => record.route,
  (record) => record.routePoint,
  (record) => asObject(record.route).coordinates,
];

/** The first position found anywhere in a value, down to a maximum depth. */
export function parseCoordinateCandidate(value: unknown, depth = 0): LngLat | null {
  if (depth > MAX_SEARCH_DEPTH) return null;
  if (Array.isArray(value)) {
    const pair = parseCoordinatePair(value);
    if (pair) return pair;
    for (const entry of value.slice(0, MAX_PARSED_ROUTE_LINE_POINTS)) {
      const found = parseCoordinateCandidate(entry, depth + 1);
      if (found) return found;
    }
    return null;
  }
  if (!isObject(value)) return null;
  const own = pickFromKnownKeys(value);
  if (own) return own;
  for (const find of PLACES) {
    const found = parseCoordinateCandidate(find(value), depth + 1);
    if (found) return found;
  }
  return null;
}
