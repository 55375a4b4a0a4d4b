import { asObject } from '@/lib/api/read';
import { isOnEarth, type LngLat } from '@/lib/geo';
import {
  buildDirectRouteCoordinates,
  MAX_MERGED_ROUTE_POINTS,
  mixedRoutingRuns,
  type RoutedRun,
} from './legs';
import { routeLineDistanceMetres } from './routePositions';
import type { RouteWaypoint } from './waypoints';
import { MAX_ROUTE_LOOP_WAYPOINTS, waypointRoutingSignature } from './waypoints';

const MAX_KEY_LENGTH = 20_000;

/** A run that follows paths, with its key in the cache. */
export type KnownRun = [key: string, run: RoutedRun];

/** A cached run is valid only for the same waypoints, activity and path preference. */
export const runKey = (prefix: string, waypoints: readonly RouteWaypoint[]) =>
  `${prefix}:${waypointRoutingSignature(waypoints)}`;

const isPoint = (point: unknown): point is LngLat =>
  Array.isArray(point) && point.length === 2 && point.every(Number.isFinite) && isOnEarth(point as LngLat);

const isAmount = (value: unknown): value is number =>
  typeof value === 'number' && value >= 0 && value < Infinity;

/** The usable runs of a draft. Drafts don't keep the heights along them. */
export function readCachedRoutingRuns(stored: unknown): KnownRun[] {
  const entries: KnownRun[] = [];
  let points = 0;
  for (const entry of Array.isArray(stored) ? stored.slice(0, MAX_ROUTE_LOOP_WAYPOINTS) : []) {
    if (!Array.isArray(entry) || entry.length !== 2) continue;
    const [key, run] = entry;
    const { mode, coordinates, distance, duration } = asObject(run);
    const isSound =
      typeof key === 'string' &&
      key.length <= MAX_KEY_LENGTH &&
      mode === 'magnet' &&
      Array.isArray(coordinates) &&
      coordinates.length >= 2 &&
      points + coordinates.length <= MAX_MERGED_ROUTE_POINTS &&
      coordinates.every(isPoint);
    if (!isSound || !isAmount(distance) || !isAmount(duration)) continue;
    points += coordinates.length;
    entries.push([key, { mode, coordinates, distance, duration, legs: [] }]);
  }
  return entries;
}

const isSame = (a: LngLat | undefined, b: LngLat | undefined) => a?.[0] === b?.[0] && a?.[1] === b?.[1];

/** The prefix table of the Knuth-Morris-Pratt algorithm, which `findOnce` uses. */
function repeatsOf(pattern: LngLat[]): number[] {
  const repeats = [0];
  for (let i = 1, length = 0; i < pattern.length; i++) {
    while (length > 0 && !isSame(pattern[i], pattern[length])) length = repeats[length - 1] as number;
    if (isSame(pattern[i], pattern[length])) length++;
    repeats.push(length);
  }
  return repeats;
}

/** The index of the pattern in the line. Null unless it occurs exactly once. */
function findOnce(line: LngLat[], pattern: LngLat[], from: number): number | null {
  const repeats = repeatsOf(pattern);
  let found: number | null = null;
  for (let i = from, length = 0; i < line.length; i++) {
    while (length > 0 && !isSame(line[i], pattern[length])) length = repeats[length - 1] as number;
    if (isSame(line[i], pattern[length])) length++;
    if (length < pattern.length) continue;
    if (found !== null) return null;
    found = i - pattern.length + 1;
    length = repeats[length - 1] as number;
  }
  return found;
}

/**
 * A saved route has a single line. This cuts out the runs that follow paths, between the straight legs. Empty unless
 * the whole line can be matched.
 */
export function recoverMixedRoutingRuns(
  waypoints: RouteWaypoint[],
  line: LngLat[],
  savedDirectLines: LngLat[][],
  keyPrefix: string,
): KnownRun[] {
  const runs = mixedRoutingRuns(waypoints);
  const direct = runs.filter(({ mode }) => mode === 'direct');
  const directLines = savedDirectLines.length
    ? savedDirectLines
    : direct.map((run) => buildDirectRouteCoordinates(run.waypoints));
  if (runs.length < 2 || line.length > MAX_MERGED_ROUTE_POINTS || directLines.length !== direct.length)
    return [];

  // The index in the line where each run begins, and where the last one ends.
  const bounds: (number | undefined)[] = runs.map(() => undefined);
  bounds[0] = 0;
  bounds[runs.length] = line.length - 1;
  const settle = (place: number, index: number) => {
    const isFree = index >= 0 && (bounds[place] ?? index) === index;
    bounds[place] = index;
    return isFree;
  };

  let from = 0;
  for (const [i, run] of runs.entries()) {
    if (run.mode !== 'direct') continue;
    const straight = directLines[direct.indexOf(run)] as LngLat[];
    const [first, last] = [run.waypoints[0]!, run.waypoints.at(-1)!];
    if (straight.length < 2 || !isSame(straight[0], [first.lng, first.lat])) return [];
    if (!isSame(straight.at(-1), [last.lng, last.lat])) return [];
    // After the first run, the line doesn't repeat a run's first point: it's the last point of the run before.
    const isFirst = i === 0;
    const pattern = isFirst ? straight : straight.slice(1);
    const at = findOnce(line, pattern, from);
    if (at === null) return [];
    const end = at + pattern.length - 1;
    if (!settle(i, isFirst ? at : at - 1) || !settle(i + 1, end)) return [];
    from = end + 1;
  }

  const found: KnownRun[] = [];
  for (const [i, run] of runs.entries()) {
    if (run.mode !== 'magnet') continue;
    const [start, end] = [bounds[i], bounds[i + 1]];
    if (start === undefined || end === undefined || end <= start) return [];
    const coordinates = line.slice(start, end + 1);
    const distance = routeLineDistanceMetres(coordinates);
    found.push([
      runKey(keyPrefix, run.waypoints),
      { mode: 'magnet', coordinates, distance, duration: 0, legs: [] },
    ]);
  }
  return readCachedRoutingRuns(found);
}
