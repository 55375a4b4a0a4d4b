import { distanceM, type LngLat } from '@/lib/geo';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
import { mixedRoutingRuns, type RoutedRun } from './legs';
import { routeLineDistanceMetres } from './routePositions';
import { type KnownRun, readCachedRoutingRuns, recoverMixedRoutingRuns, runKey } from './storedRuns';
import type { RouteWaypoint } from './waypoints';

const MOST_KNOWN_RUNS = 32;

/** Runs along paths that needn't be asked for again, oldest first. */
const routedRunCache = new Map<string, RoutedRun>();

whenAccountChanges(() => routedRunCache.clear());

export function keepRun(key: string, run: RoutedRun) {
  if (routedRunCache.size >= MOST_KNOWN_RUNS)
    routedRunCache.delete(routedRunCache.keys().next().value as string);
  routedRunCache.set(key, run);
}

/**
 * A run as far as its way is known, and the waypoints from there on. A point added at the end asks for its own leg
 * only: the way that the user has already seen stays as it is.
 */
export function splitAtKnown(waypoints: RouteWaypoint[], settings: string) {
  for (let count = waypoints.length; count >= 2; count--) {
    const run = routedRunCache.get(runKey(settings, waypoints.slice(0, count)));
    if (run) return { known: [run], rest: waypoints.slice(count - 1) };
  }
  return { known: [], rest: waypoints };
}

/** Points of a way that lie so much further off than the nearest one may still be meant. */
const SAME_PLACE_M = 30;

/**
 * The beginning of a longer way that is known, so that the last point can be removed without signal and the path to the
 * one before it stays. Null when the way passes that point twice: it isn't clear then where to cut.
 */
export function cutFromLonger(waypoints: RouteWaypoint[], settings: string): RoutedRun | null {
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
  return {
    mode: 'magnet',
    coordinates,
    distance: routeLineDistanceMetres(coordinates),
    duration: 0,
    legs: [],
  };
}

interface KnownRoute {
  waypoints: RouteWaypoint[];
  line: LngLat[];
  directLines: LngLat[][];
  /** Metres. */
  distance: number;
}

/**
 * Takes a line that is on show already as the way between its waypoints, so that a later change asks only for what it
 * changes. Without signal, everything else would turn into straight lines.
 */
export function learnRuns({ waypoints, line, directLines, distance }: KnownRoute, settings: string) {
  const runs = mixedRoutingRuns(waypoints);
  const found: KnownRun[] =
    runs.length === 1 && runs[0]?.mode === 'magnet' && line.length >= 2
      ? [
          [
            runKey(settings, waypoints),
            { mode: 'magnet', coordinates: line, distance, duration: 0, legs: [] },
          ],
        ]
      : recoverMixedRoutingRuns(waypoints, line, directLines, settings);
  for (const [key, run] of found) if (!routedRunCache.has(key)) keepRun(key, run);
}

/** The known runs of a plan, as a draft keeps them. */
export const storedRunsOf = (waypoints: RouteWaypoint[], settings: string): KnownRun[] =>
  readCachedRoutingRuns(
    mixedRoutingRuns(waypoints).map((run) => {
      const key = runKey(settings, run.waypoints);
      return [key, routedRunCache.get(key)];
    }),
  );

/** Puts the runs of a draft back. */
export function restoreRuns(stored: unknown) {
  for (const [key, run] of readCachedRoutingRuns(stored)) keepRun(key, run);
}
