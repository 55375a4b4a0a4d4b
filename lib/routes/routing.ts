import { ApiError, jsonBody } from '@/lib/api/client';
import { asObject, boundedObjectArray, readNumber } from '@/lib/api/read';
import type { LngLat } from '@/lib/maps/geo';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
import { askAsUser } from '@/lib/session/asUser';
import { network } from '@/platform/network';
import {
  directRun,
  mapRouteTasksWithConcurrency,
  mergeRouteCoordinates,
  mixedRoutingRuns,
  type RoutedRun,
} from './legs';
import type { RouteWaypoint } from './planner';
import { parseRouteLine } from './routePayload';
import { routeLineDistanceMetres } from './routePositions';
import { type KnownRun, readCachedRoutingRuns, recoverMixedRoutingRuns, runKey } from './storedRuns';

const ROUTING_TIMEOUT_MS = 30_000;
const MOST_KNOWN_RUNS = 32;
const MAX_LEGS = 100;
const MAX_PROFILE_HEIGHTS = 10_000;

/** Runs along paths that needn't be asked for again, oldest first. */
const knownRuns = new Map<string, RoutedRun>();

whenAccountChanges(() => knownRuns.clear());

function keepRun(key: string, run: RoutedRun) {
  if (knownRuns.size >= MOST_KNOWN_RUNS) knownRuns.delete(knownRuns.keys().next().value as string);
  knownRuns.set(key, run);
}

/** Whether straight lines may stand in for a route: only when the service wasn't reached. */
export const routingFailureAllowsDirectFallback = (error: unknown): boolean =>
  error instanceof ApiError && (error.kind === 'no reply' || error.kind === 'timed out');

async function askForRun(
  waypoints: RouteWaypoint[],
  settings: string,
  signal: AbortSignal,
): Promise<RoutedRun> {
  if (!network.isOnline()) throw new ApiError('You are offline.');
  const [activityType, routePriority] = settings.split(':');
  const reply = await askAsUser('/route-directions', {
    ...jsonBody({
      coordinates: waypoints.map(({ lng, lat }) => [lng, lat]),
      profile: 'walking',
      activityType,
      routePriority,
    }),
    timeoutMs: ROUTING_TIMEOUT_MS,
    signal,
  });
  const [route] = boundedObjectArray(asObject(reply).routes, 1);
  const coordinates = parseRouteLine(asObject(route?.geometry).coordinates);
  if (coordinates.length < 2) throw new Error('There is no way between these points.');
  return {
    mode: 'magnet',
    coordinates,
    distance: readNumber(route?.distance) || routeLineDistanceMetres(coordinates),
    duration: readNumber(route?.duration) || 0,
    legs: boundedObjectArray(route?.legs, MAX_LEGS),
  };
}

/**
 * A run as far as its way is known, and the waypoints from there on. A point added at the end asks for its own leg
 * only: the way that the user has already seen stays as it is.
 */
function splitAtKnown(waypoints: RouteWaypoint[], settings: string) {
  for (let count = waypoints.length; count >= 2; count--) {
    const run = knownRuns.get(runKey(settings, waypoints.slice(0, count)));
    if (run) return { known: [run], rest: waypoints.slice(count - 1) };
  }
  return { known: [], rest: waypoints };
}

const sumOf = (runs: RoutedRun[], amount: 'distance' | 'duration') =>
  runs.reduce((sum, run) => sum + run[amount], 0);

/** Runs along paths as one. Heights are of use for the whole line or not at all. */
const joinRuns = (runs: RoutedRun[]): RoutedRun => ({
  mode: 'magnet',
  coordinates: mergeRouteCoordinates(runs.map(({ coordinates }) => coordinates)),
  distance: sumOf(runs, 'distance'),
  duration: sumOf(runs, 'duration'),
  legs: runs.every((run) => heightsOf(run).length > 0) ? runs.flatMap(({ legs }) => legs) : [],
});

/** The heights that came with a run, if any. */
const heightsOf = ({ legs }: RoutedRun): number[] =>
  legs
    .flatMap(({ elevation }) => (Array.isArray(elevation) ? elevation.slice(0, MAX_PROFILE_HEIGHTS) : []))
    .map(readNumber)
    .filter((height) => height !== undefined)
    .slice(0, MAX_PROFILE_HEIGHTS);

/** The straight lines of a route. Pieces in a row are one line, as their waypoints are one run from now on. */
function directLinesOf(routed: RoutedRun[]): LngLat[][] {
  const lines: LngLat[][] = [];
  routed.forEach(({ mode, coordinates }, i) => {
    if (mode !== 'direct') return;
    const before = routed[i - 1]?.mode === 'direct' ? lines.pop() : undefined;
    lines.push(before ? mergeRouteCoordinates([before, coordinates]) : coordinates);
  });
  return lines;
}

interface RoutedWaypoints {
  line: LngLat[];
  directLines: LngLat[][];
  /** Metres. */
  distance: number;
  /** Empty unless they are known for the whole line. */
  heights: number[];
  /** The waypoints whose legs were to follow paths and are straight now. */
  straightened: Set<string>;
}

/** The whole way through the waypoints: paths from the service, straight lines where they are wanted or it is out of reach. */
export async function routeThrough(
  waypoints: RouteWaypoint[],
  settings: string,
  signal: AbortSignal,
  { mayStraighten = true } = {},
): Promise<RoutedWaypoints> {
  const straightened = new Set<string>();
  const pieces = await mapRouteTasksWithConcurrency(mixedRoutingRuns(waypoints), async (run) => {
    if (run.mode === 'direct') return [directRun(run.waypoints)];
    const { known, rest } = splitAtKnown(run.waypoints, settings);
    if (rest.length < 2) return known;
    try {
      const whole = joinRuns([...known, await askForRun(rest, settings, signal)]);
      keepRun(runKey(settings, run.waypoints), whole);
      return [whole];
    } catch (error) {
      if (!mayStraighten || signal.aborted || !routingFailureAllowsDirectFallback(error)) throw error;
      for (const { id } of rest.slice(1)) straightened.add(id);
      return [...known, directRun(rest)];
    }
  });
  const routed = pieces.flat();
  const directLines = directLinesOf(routed);
  return {
    line: mergeRouteCoordinates(routed.map(({ coordinates }) => coordinates)),
    directLines,
    distance: sumOf(routed, 'distance'),
    heights: directLines.length ? [] : routed.flatMap(heightsOf).slice(0, MAX_PROFILE_HEIGHTS),
    straightened,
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
  for (const [key, run] of found) if (!knownRuns.has(key)) keepRun(key, run);
}

/** The known runs of a plan, as a draft keeps them. */
export const storedRunsOf = (waypoints: RouteWaypoint[], settings: string): KnownRun[] =>
  readCachedRoutingRuns(
    mixedRoutingRuns(waypoints).map((run) => {
      const key = runKey(settings, run.waypoints);
      return [key, knownRuns.get(key)];
    }),
  );

/** Puts the runs of a draft back. */
export function restoreRuns(stored: unknown) {
  for (const [key, run] of readCachedRoutingRuns(stored)) keepRun(key, run);
}
