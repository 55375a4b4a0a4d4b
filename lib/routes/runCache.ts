import { distanceM, type LngLat } from '@/lib/geo';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { mixedRoutingRuns, pathRun, type RoutedRun } from './legs';
import { type CachedRun, readCachedRoutingRuns, recoverMixedRoutingRuns, runKey } from './storedRuns';
import type { RouteWaypoint } from './waypoints';

const MAX_KNOWN_RUNS = 32;

/** A cache of runs that follow paths, so that they aren't requested again. Oldest first. */
const routedRunCache = new Map<string, RoutedRun>();

onAccountChange(() => routedRunCache.clear());

export function cacheRun(key: string, run: RoutedRun) {
  if (routedRunCache.size >= MAX_KNOWN_RUNS)
    routedRunCache.delete(routedRunCache.keys().next().value as string);
  routedRunCache.set(key, run);
}

/**
 * Splits a run into its beginning, if that is in the cache, and the remaining waypoints. When the user adds a waypoint
 * at the end, only the new leg is requested, and the line that they have already seen doesn't change.
 */
export function splitAtCachedRun(waypoints: RouteWaypoint[], settings: string) {
  for (let count = waypoints.length; count >= 2; count--) {
    const run = routedRunCache.get(runKey(settings, waypoints.slice(0, count)));
    if (run) return { known: [run], rest: waypoints.slice(count - 1) };
  }
  return { known: [], rest: waypoints };
}

/**
 * A line may pass a waypoint more than once. Points up to this much further away than the nearest one count as passing
 * it.
 */
const SAME_PLACE_M = 30;

/**
 * Cuts this run from a longer one in the cache. When the user removes the last waypoint offline, the path to the one
 * before it stays. Null if the line passes that waypoint twice, because it isn't clear where to cut.
 */
export function cutFromLongerRun(waypoints: RouteWaypoint[], settings: string): RoutedRun | null {
  const key = runKey(settings, waypoints);
  const [longer] = [...routedRunCache]
    .filter(([known]) => known.startsWith(`${key}|`))
    .sort(([a], [b]) => a.length - b.length);
  if (!longer) return null;
  const line = longer[1].coordinates;
  const away = line.map(([lng, lat]) => distanceM({ lng, lat }, waypoints.at(-1)!));
  const least = Math.min(...away);
  const isNear = (metres: number) => metres <= least + SAME_PLACE_M;
  const passes = away.filter((metres, i) => isNear(metres) && (i === 0 || !isNear(away[i - 1]!)));
  const coordinates = line.slice(0, away.indexOf(least) + 1);
  if (passes.length > 1 || coordinates.length < 2) return null;
  return pathRun(coordinates);
}

interface KnownRoute {
  waypoints: RouteWaypoint[];
  line: LngLat[];
  directLines: LngLat[][];
  /** Metres. */
  distance: number;
}

/**
 * Adds the line on show to the cache, so that a later edit requests only what it changes. Without this, an edit made
 * offline would turn the whole route into straight lines.
 */
export function cacheRunsOfRoute({ waypoints, line, directLines, distance }: KnownRoute, settings: string) {
  const runs = mixedRoutingRuns(waypoints);
  const found: CachedRun[] =
    runs.length === 1 && runs[0]?.mode === 'magnet' && line.length >= 2
      ? [[runKey(settings, waypoints), { ...pathRun(line), distance }]]
      : recoverMixedRoutingRuns(waypoints, line, directLines, settings);
  for (const [key, run] of found) if (!routedRunCache.has(key)) cacheRun(key, run);
}

/** A plan's cached runs, in the form that drafts store. */
export const cachedRunsForDraft = (waypoints: RouteWaypoint[], settings: string): CachedRun[] =>
  readCachedRoutingRuns(
    mixedRoutingRuns(waypoints).map((run) => {
      const key = runKey(settings, run.waypoints);
      return [key, routedRunCache.get(key)];
    }),
  );

/** Puts a draft's runs back into the cache. */
export function restoreCachedRuns(stored: unknown) {
  for (const [key, run] of readCachedRoutingRuns(stored)) cacheRun(key, run);
}
