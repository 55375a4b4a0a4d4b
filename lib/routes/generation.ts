import {
  asObject,
  asText,
  boundedObjectArray,
  isObject,
  type JsonObject,
  omitUndefined,
  readNumber,
  readOptionalNumber,
  readPositiveId,
  readText,
} from '@/lib/api/read';
import { isLatitude, isLongitude, type LatLng, type LngLat } from '@/lib/geo';
import { formatDuration, roundHalfUp } from '@/lib/ui/format';

const MAX_POINTS = 50_000;
const MAX_WAYPOINTS = 30;
const MAX_FELLS = 100;
const MAX_HEIGHTS = 10_000;

interface AutoRouteWaypoint extends LatLng {
  name?: string;
  isFell?: true;
  /** Metres. */
  fellHeight?: number;
  fellSlug?: string;
  fellFact?: string;
  fellClassification?: { key: string; label: string; slug: string; color: string };
}

interface AutoRouteFell {
  id?: number;
  name: string;
  metres: number;
  slug?: string;
  classification?: { slug: string; label: string; color?: string };
}

/** One of the routes that the service suggests. */
export interface AutoRouteAlternative {
  id: string;
  name: string;
  /** Why the service suggests it; may be empty. */
  reason: string;
  colour: string;
  waypoints: AutoRouteWaypoint[];
  geometry: { type: 'LineString'; coordinates: LngLat[] };
  /** Distance, ascent and descent in metres, duration in seconds. */
  distance: number;
  duration: number;
  ascent: number;
  descent: number;
  difficulty: 'Easy' | 'Moderate' | 'Hard';
  elevationProfile?: number[];
  fells: AutoRouteFell[];
  /** The share of the route that is walked twice. */
  selfRetraceRatio?: number;
  longestOutAndBackMetres?: number;
}

/** Accepts only numbers. If a coordinate comes as text, the whole route is rejected. */
const validGeneratedCoordinate = (lng: unknown, lat: unknown): LngLat | null =>
  typeof lng === 'number' && typeof lat === 'number' && isLongitude(lng) && isLatitude(lat)
    ? [lng, lat]
    : null;

/** Reads every entry of a list. Null if it isn't a list, is too long, or has an entry that can't be read. */
function readAll<Entry>(value: unknown, max: number, read: (entry: unknown) => Entry | null): Entry[] | null {
  if (!Array.isArray(value) || value.length > max) return null;
  const entries: Entry[] = [];
  for (const item of value) {
    const entry = read(item);
    if (entry === null) return null;
    entries.push(entry);
  }
  return entries;
}

const isShortText = (value: unknown, max: number) =>
  value === undefined || (typeof value === 'string' && value.length <= max);

const isColour = (value: unknown): value is string =>
  typeof value === 'string' && /^#[0-9a-f]{6}$/i.test(value);

const startOf = (value: unknown, max: number) => asText(value)?.slice(0, max);

/** The hill list of a waypoint or hill. Undefined if its slug or label is missing. */
function readHillList(value: unknown) {
  const list = asObject(value);
  const [slug, label] = [startOf(list.slug, 200), startOf(list.label, 200)];
  if (slug === undefined || label === undefined) return undefined;
  return omitUndefined({ slug, label, color: isColour(list.color) ? list.color : undefined });
}

function readWaypointList(value: unknown): AutoRouteWaypoint['fellClassification'] {
  const [key, list] = [startOf(asObject(value).key, 100), readHillList(value)];
  return key !== undefined && list?.color ? { key, ...list, color: list.color } : undefined;
}

function readWaypoint(value: unknown): AutoRouteWaypoint | null {
  const { lng, lat, name, fellSlug, fellFact, ...rest } = asObject(value);
  const place = validGeneratedCoordinate(lng, lat);
  if (!place || !isShortText(name, 500) || !isShortText(fellSlug, 500) || !isShortText(fellFact, 2000))
    return null;
  return omitUndefined({
    lng: place[0],
    lat: place[1],
    name: readText(name, 500) ?? undefined,
    isFell: rest.isFell === true || undefined,
    fellHeight: readNumber(rest.fellHeight),
    fellSlug: asText(fellSlug) ?? undefined,
    fellFact: asText(fellFact) ?? undefined,
    fellClassification: readWaypointList(rest.fellClassification),
  });
}

function readFell(value: unknown): AutoRouteFell | null {
  const fell = asObject(value);
  const [name, metres] = [readText(fell.name, 500), readNumber(fell.metres)];
  if (!name || metres === undefined) return null;
  return omitUndefined({
    id: readPositiveId(fell.id) ?? undefined,
    name,
    metres,
    slug: startOf(fell.slug, 500),
    classification: readHillList(fell.classification),
  });
}

const cutText = (value: unknown, max: number) =>
  typeof value === 'string' && value.length <= max ? value.trim() : null;

const DIFFICULTIES = ['Easy', 'Moderate', 'Hard'] as const;

/** Null if any part of the route is invalid. Half a route would lead nowhere. */
export function normaliseAutoRouteAlternative(value: unknown): AutoRouteAlternative | null {
  if (!isObject(value)) return null;
  const id = cutText(value.id, 128);
  const name = cutText(value.name, 500);
  const reason = cutText(value.reason, 2000);
  const { colour, elevationProfile = [], fells: hills = [] } = value;
  const difficulty = DIFFICULTIES.find((known) => known === value.difficulty);
  const { type, coordinates } = isObject(value.geometry) ? value.geometry : ({} as JsonObject);
  const line = readAll(coordinates, MAX_POINTS, (point) =>
    Array.isArray(point) ? validGeneratedCoordinate(point[0], point[1]) : null,
  );
  const waypoints = readAll(value.waypoints, MAX_WAYPOINTS, readWaypoint);
  const profile = readAll(elevationProfile, MAX_HEIGHTS, (height) => readNumber(height) ?? null);
  // A missing height must not read as sea level. Without a profile, the planner loads its own.
  const hasAllHeights = readAll(elevationProfile, MAX_HEIGHTS, readOptionalNumber) !== null;
  const fells = readAll(hills, MAX_FELLS, readFell);
  const amounts = [value.distance, value.duration, value.ascent, value.descent].map(readNumber);
  const [distance = -1, duration = -1, ascent = -1, descent = -1] = amounts;

  const isNamed = id && name && reason !== null && isColour(colour) && difficulty;
  if (!isNamed || type !== 'LineString' || !line || line.length < 2) return null;
  if (!waypoints || !profile || !fells || Math.min(distance, duration, ascent, descent) < 0) return null;
  return omitUndefined({
    id,
    name,
    reason,
    colour,
    waypoints,
    geometry: { type, coordinates: line },
    distance,
    duration,
    ascent,
    descent,
    selfRetraceRatio: readNumber(value.selfRetraceRatio),
    longestOutAndBackMetres: readNumber(value.longestOutAndBackMetres),
    difficulty,
    elevationProfile: profile.length && hasAllHeights ? profile : undefined,
    fells,
  });
}

export const isValidAutoRouteAlternative = (value: unknown): boolean =>
  normaliseAutoRouteAlternative(value) !== null;

/** The first route has the highest number, so that it's drawn on top. */
export const autoRouteDrawOrder = (position: number, count: number): number =>
  count > 0 ? Math.max(1, count - position) : 0;

/** The sideways offset of a route's line, so that routes on the same path are drawn side by side. */
export const autoRouteLaneOffset = (position: number, count: number, spacing = 8): number =>
  (position - (count - 1) / 2) * spacing;

export const formatAutoRouteDuration = (seconds: number): string =>
  formatDuration(Math.max(60, seconds || 0), { isRounded: true });

export const formatAutoRouteMetres = (metres: number): string => `${Math.max(0, roundHalfUp(metres || 0))}m`;

/** A place where one or more routes start. */
interface AutoRouteStartMarker {
  id: string;
  coordinates: LngLat;
  label: string;
  colour: string;
  /** Counted from 1. */
  routeNumbers: number[];
  drawOrder: number;
}

export function buildAutoRouteStartMarkers(alternatives: AutoRouteAlternative[]): AutoRouteStartMarker[] {
  const markers = new Map<string, AutoRouteStartMarker>();
  alternatives.forEach(({ id, colour, geometry }, i) => {
    const coordinates = geometry.coordinates[0]!;
    const place = coordinates.map((degrees) => degrees.toFixed(5)).join(':');
    const known = markers.get(place);
    if (known) known.routeNumbers.push(i + 1);
    else {
      markers.set(place, {
        id: `auto-route-start-${id}`,
        coordinates,
        label: 'START',
        colour,
        routeNumbers: [i + 1],
        drawOrder: autoRouteDrawOrder(i, alternatives.length),
      });
    }
  });
  const all = [...markers.values()];
  if (all.length === 1) return all;
  return all.map((marker) => ({ ...marker, label: `START ${marker.routeNumbers.join('/')}` }));
}

/** The valid routes in a reply, five at most. */
export const readAlternatives = (list: unknown): AutoRouteAlternative[] =>
  boundedObjectArray(Array.isArray(list) ? list.slice(0, 5) : [], 5)
    .map(normaliseAutoRouteAlternative)
    .filter((alternative) => alternative !== null);
