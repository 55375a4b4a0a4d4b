import {
  asObject,
  asText,
  boundedObjectArray,
  isObject,
  type JsonObject,
  omitUndefined,
  readDateText,
  readNumber,
  readPositiveId,
  readText,
} from '@/lib/api/read';
import { type LngLat, readLatitude, readLongitude } from '@/lib/geo';
import { parseRouteLine } from './routePayload';
import {
  type PlannedRouteWaypoint,
  parseRouteWaypoints,
  ROUTE_FELL_FLAGS,
  readCutId,
  readHexColour,
} from './routeWaypoints';

const MAX_ROUTES = 10_000;
const MAX_FELLS = 500;

/** A hill on a library route, with whatever details the service sent. */
interface LibraryFell extends Record<(typeof ROUTE_FELL_FLAGS)[number], boolean> {
  id: string;
  name: string;
  slug: string | null;
  classification: string | null;
  color: string | null;
  height?: number;
  heightM?: number;
  metres?: number;
  lat?: number;
  lng?: number;
}

/** A route that the user has planned or walked. */
export interface PlannedRouteLibraryEntry {
  id: number;
  name: string;
  /** Walked, not just planned. */
  completed: boolean;
  createdAt: string | null;
  /** The line with its waypoints. Null if the line has fewer than two points. */
  mapPoints: { line: LngLat[]; waypoints: PlannedRouteWaypoint[] } | null;
  waypoints: PlannedRouteWaypoint[];
  activityType: string | null;
  /** Distance, ascent and descent in metres, duration in seconds. */
  distance: number | null;
  ascent: number | null;
  descent: number | null;
  duration: number | null;
  coverPhotoUrl: string | null;
  /** A text is a hill's name without further details. */
  summitedFells: (string | LibraryFell)[];
  summitedFellData: LibraryFell[];
  route: { line: LngLat[]; points: LngLat[]; waypoints: PlannedRouteWaypoint[] } | null;
  line?: LngLat[];
  /** Planned by distance alone, whatever the terrain. */
  shortestRoute?: boolean;
}

const finiteNonNegative = (value: unknown): number | undefined => {
  const amount = readNumber(value);
  return amount !== undefined && amount >= 0 ? amount : undefined;
};

/** Null stays null, so that an unknown figure doesn't become 0 when it's read back from the phone's copy. */
const readOptionalNumber = (value: unknown): number | null =>
  value === null ? null : (finiteNonNegative(value) ?? null);

function readFell(entry: JsonObject, defaultId: string): LibraryFell | null {
  const name = readText(entry.name, 500);
  if (!name) return null;
  const [lat, lng] = [readLatitude(entry.lat), readLongitude(entry.lng)];
  const flags = Object.fromEntries(ROUTE_FELL_FLAGS.map((flag) => [flag, entry[flag] === true]));
  return {
    id: readCutId(entry.id) ?? defaultId,
    name,
    slug: asText(entry.slug, 500),
    classification: asText(entry.classification, 200),
    color: readHexColour(entry.color),
    ...omitUndefined({
      height: finiteNonNegative(entry.height),
      heightM: finiteNonNegative(entry.heightM),
      metres: finiteNonNegative(entry.metres),
      lat: lat ?? undefined,
      lng: lng ?? undefined,
    }),
    ...(flags as Record<(typeof ROUTE_FELL_FLAGS)[number], boolean>),
  };
}

function safeFell(entry: unknown, position: number): string | LibraryFell | null {
  if (typeof entry === 'string' || typeof entry === 'number') return readText(String(entry), 500);
  return isObject(entry) ? readFell(entry, `fell-${position}`) : null;
}

/** An entry may contain its line in several places. The longest one counts. */
function parseLibraryRouteLine(entry: JsonObject): LngLat[] {
  let best: LngLat[] = [];
  for (const place of [entry.mapPoints, entry.route, entry.line, entry]) {
    const line = parseRouteLine(place);
    if (line.length > best.length) best = line;
  }
  return best;
}

function normaliseEntry(entry: JsonObject): PlannedRouteLibraryEntry | null {
  const id = readPositiveId(entry.id);
  const name = readText(entry.name, 500);
  if (!id || !name) return null;
  const line = parseLibraryRouteLine(entry);
  const hasLine = line.length >= 2;
  const waypoints = parseRouteWaypoints(entry, line);
  const summitedFells = Array.isArray(entry.summitedFells) ? entry.summitedFells.slice(0, MAX_FELLS) : [];
  return {
    id,
    name,
    completed: entry.completed === true,
    createdAt: readDateText(entry.createdAt),
    mapPoints: hasLine ? { line, waypoints } : null,
    waypoints,
    activityType: asText(entry.activityType, 100),
    distance: readOptionalNumber(entry.distance),
    ascent: readOptionalNumber(entry.ascent),
    descent: readOptionalNumber(entry.descent),
    duration: readOptionalNumber(entry.duration),
    coverPhotoUrl: asText(entry.coverPhotoUrl, 4096),
    summitedFells: summitedFells.map(safeFell).filter((fell) => fell !== null),
    summitedFellData: boundedObjectArray(entry.summitedFellData, MAX_FELLS)
      .map((fell, i) => readFell(fell, `fell-data-${i}`))
      .filter((fell) => fell !== null),
    route: hasLine ? { line, points: line, waypoints } : null,
    ...(hasLine && { line }),
    ...(entry.shortestRoute === true && { shortestRoute: true }),
  };
}

/** Reads a list of routes from the service or the phone. Entries without an id or name are left out. */
export const normalisePlannedRouteLibrary = (list: unknown, limit = MAX_ROUTES): PlannedRouteLibraryEntry[] =>
  boundedObjectArray(list, Math.min(limit, MAX_ROUTES))
    .map(normaliseEntry)
    .filter((entry) => entry !== null);

/** The record in a reply. Some endpoints wrap it in an object. */
const unwrapped = (reply: unknown, name: string): JsonObject => {
  const record = asObject(reply);
  return isObject(record[name]) ? record[name] : record;
};

const firstPresent = (values: unknown[]) => values.find((value) => value != null);

/** Completes a library entry with the service's replies about its activity and its GPX file. */
export function hydratePlannedRouteLibraryEntry(
  entry: PlannedRouteLibraryEntry,
  activityReply: unknown,
  gpxReply: unknown,
): PlannedRouteLibraryEntry | null {
  const activity = unwrapped(activityReply, 'activity');
  const gpx = unwrapped(gpxReply, 'gpx');
  const newestFirst: JsonObject[] = [gpx, activity, { ...entry }];
  const routes = newestFirst.map(({ route }) => asObject(route));
  const newestOf = (records: JsonObject[], key: string) => firstPresent(records.map((record) => record[key]));
  const mapPoints = newestFirst.map((record) => record.mapPoints);
  const merged = {
    ...entry,
    ...activity,
    ...gpx,
    id: entry.id,
    completed: entry.completed,
    name: readText(activity.name, 500) ?? entry.name,
    // An empty line or list must not replace a good one.
    mapPoints: mapPoints.find((points) => parseRouteLine(points).length >= 2) ?? firstPresent(mapPoints),
    waypoints: newestFirst
      .map(({ waypoints }) => waypoints)
      .find((waypoints) => Array.isArray(waypoints) && waypoints.length > 0),
    route: {
      ...routes[2],
      ...routes[1],
      ...routes[0],
      line: newestOf(routes, 'line'),
      points: newestOf(routes, 'points'),
      waypoints: newestOf(routes, 'waypoints'),
    },
  };
  return normalisePlannedRouteLibrary([merged], 1)[0] ?? null;
}

const keyOf = (value: unknown) =>
  String(value ?? '')
    .trim()
    .toLowerCase();

/** Merges lists of hills. Hills with the same id or name become one, and later lists fill in what earlier ones lack. */
export function mergeUniquePlannedFells<Fell extends object>(...lists: Fell[][]): Fell[] {
  const kept: JsonObject[] = [];
  const byId = new Map<string, JsonObject>();
  const byName = new Map<string, JsonObject>();
  for (const fell of boundedObjectArray(lists.flat())) {
    const name = keyOf(fell.name);
    if (!name) continue;
    const id = fell.id == null ? null : keyOf(fell.id);
    const known = (id !== null && byId.get(id)) || byName.get(name);
    if (known) {
      for (const [key, value] of Object.entries(fell)) known[key] ??= value;
      if (id !== null) byId.set(id, known);
    } else {
      const copy = { ...fell };
      kept.push(copy);
      byName.set(name, copy);
      if (id !== null) byId.set(id, copy);
    }
  }
  return kept as Fell[];
}
