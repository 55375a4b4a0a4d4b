import { asObject } from '@/lib/api/read';
import { isOnEarth, type LngLat } from '@/lib/geo';
import {
  buildDirectRouteCoordinates,
  MAX_MERGED_ROUTE_POINTS,
  mixedRoutingRuns,
  pathRun,
  type RoutedRun,
  type RoutingRun,
} from './legs';
import type { RouteWaypoint } from './waypoints';
import { MAX_ROUTE_LOOP_WAYPOINTS, waypointRoutingSignature } from './waypoints';

const MAX_KEY_LENGTH = 20_000;

/** A run that follows paths, with its key in the cache. */
export type CachedRun = [key: string, run: RoutedRun];

/** A cached run is valid only for the same waypoints, activity and path preference. */
export const runKey = (prefix: string, waypoints: readonly RouteWaypoint[]) =>
  `${prefix}:${waypointRoutingSignature(waypoints)}`;

const isPoint = (point: unknown): point is LngLat =>
  Array.isArray(point) && point.length === 2 && point.every(Number.isFinite) && isOnEarth(point as LngLat);

const isAmount = (value: unknown): value is number =>
  typeof value === 'number' && value >= 0 && value < Infinity;

/** The usable runs of a draft. Drafts don't keep the heights along them. */
export function readCachedRoutingRuns(stored: unknown): CachedRun[] {
  const entries: CachedRun[] = [];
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

/** Whether the line leads from the run's first waypoint to its last one. */
function connects(line: LngLat[], { waypoints }: RoutingRun): boolean {
  const [first, last] = [waypoints[0]!, waypoints.at(-1)!];
  return (
    line.length >= 2 && isSame(line[0], [first.lng, first.lat]) && isSame(line.at(-1), [last.lng, last.lat])
  );
}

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
 * The parts of the line that follow paths: before, between and after its straight parts. Null unless each straight part
 * occurs exactly once, in this order.
 */
function pathsBetween(line: LngLat[], directLines: LngLat[][], startsDirect: boolean): LngLat[][] | null {
  const paths: LngLat[][] = [];
  let pathStart = 0;
  let searchFrom = 0;
  for (const [i, directLine] of directLines.entries()) {
    // Where a path meets a straight part, the line has only the path's last point. So search without the first point.
    const isWhole = startsDirect && i === 0;
    const pattern = isWhole ? directLine : directLine.slice(1);
    const at = findOnce(line, pattern, searchFrom);
    if (at === null) return null;
    paths.push(line.slice(pathStart, isWhole ? at + 1 : at));
    searchFrom = at + pattern.length;
    pathStart = searchFrom - 1;
  }
  return [...paths, line.slice(pathStart)];
}

/**
 * A saved route has a single line. This cuts out the runs that follow paths, between the straight parts. Empty unless
 * the whole line can be matched.
 */
export function recoverMixedRoutingRuns(
  waypoints: RouteWaypoint[],
  line: LngLat[],
  savedDirectLines: LngLat[][],
  keyPrefix: string,
): CachedRun[] {
  const runs = mixedRoutingRuns(waypoints);
  const direct = runs.filter(({ mode }) => mode === 'direct');
  const directLines = savedDirectLines.length
    ? savedDirectLines
    : direct.map((run) => buildDirectRouteCoordinates(run.waypoints));
  if (runs.length < 2 || line.length > MAX_MERGED_ROUTE_POINTS) return [];
  if (directLines.length !== direct.length || !direct.every((run, i) => connects(directLines[i]!, run)))
    return [];

  const startsDirect = runs[0]!.mode === 'direct';
  const endsDirect = runs.at(-1)!.mode === 'direct';
  const paths = pathsBetween(line, directLines, startsDirect);
  if (!paths) return [];
  // A route that starts or ends with a straight part has no path there, only that part's own end.
  if (startsDirect && paths.shift()!.length > 1) return [];
  if (endsDirect && paths.pop()!.length > 1) return [];
  if (paths.some((path) => path.length < 2)) return [];
  const followed = runs.filter(({ mode }) => mode === 'magnet');
  return readCachedRoutingRuns(
    followed.map((run, i) => [runKey(keyPrefix, run.waypoints), pathRun(paths[i]!)]),
  );
}
