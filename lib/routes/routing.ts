import { ApiError, jsonBody } from '@/lib/api/client';
import { asObject, boundedObjectArray, readNumber, readOptionalNumber } from '@/lib/api/read';
import type { LngLat } from '@/lib/geo';
import { fetchJsonAsUser } from '@/lib/session/asUser';
import { network } from '@/platform/network';
import {
  directRun,
  mapRouteTasksWithConcurrency,
  mergeRouteCoordinates,
  mixedRoutingRuns,
  type RoutedRun,
} from './legs';
import { readSettings } from './plannerState';
import { parseRouteLine } from './routePayload';
import { routeLineDistanceMetres } from './routePositions';
import { cacheRun, cutFromLongerRun, splitAtCachedRun } from './runCache';
import { runKey } from './storedRuns';
import type { RouteWaypoint } from './waypoints';

const ROUTING_TIMEOUT_MS = 30_000;
const MAX_LEGS = 100;
const MAX_PROFILE_HEIGHTS = 10_000;

/** Straight lines may replace a route only if the service couldn't be reached. */
export const routingFailureAllowsDirectFallback = (error: unknown): boolean =>
  error instanceof ApiError && (error.kind === 'no reply' || error.kind === 'timed out');

async function requestRun(
  waypoints: RouteWaypoint[],
  settings: string,
  signal: AbortSignal,
): Promise<RoutedRun> {
  if (!network.isOnline()) throw new ApiError('You are offline.');
  const reply = await fetchJsonAsUser('/route-directions', {
    ...jsonBody({
      coordinates: waypoints.map(({ lng, lat }) => [lng, lat]),
      profile: 'walking',
      ...readSettings(settings),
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

const sumOf = (runs: RoutedRun[], amount: 'distance' | 'duration') =>
  runs.reduce((sum, run) => sum + run[amount], 0);

/** Joins runs that follow paths into one. Heights are useful only for the whole line, so all runs must have them. */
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
    .map(readOptionalNumber)
    .filter((height) => height !== null)
    .slice(0, MAX_PROFILE_HEIGHTS);

/**
 * The straight parts of a route. Consecutive ones are joined, because their waypoints form a single run from now on.
 */
function directLinesOf(routed: RoutedRun[]): LngLat[][] {
  const lines: LngLat[][] = [];
  routed.forEach(({ mode, coordinates }, i) => {
    if (mode !== 'direct') return;
    const before = routed[i - 1]?.mode === 'direct' ? lines.pop() : undefined;
    lines.push(before ? mergeRouteCoordinates([before, coordinates]) : coordinates);
  });
  return lines;
}

export interface RoutedWaypoints {
  line: LngLat[];
  directLines: LngLat[][];
  /** Metres. */
  distance: number;
  /** Empty unless they are known for the whole line. */
  heights: number[];
  /** Ids of the waypoints whose legs should follow paths, but are straight. */
  straightened: Set<string>;
}

/**
 * Calculates the line through the waypoints. Legs follow paths from the service. They're straight if the user wants
 * that, or if the service can't be reached.
 */
export async function calculateRouteLine(
  waypoints: RouteWaypoint[],
  settings: string,
  signal: AbortSignal,
  { mayStraighten = true } = {},
): Promise<RoutedWaypoints> {
  const straightened = new Set<string>();
  const pieces = await mapRouteTasksWithConcurrency(mixedRoutingRuns(waypoints), async (run) => {
    if (run.mode === 'direct') return [directRun(run.waypoints)];
    const { known, rest } = splitAtCachedRun(run.waypoints, settings);
    if (rest.length < 2) return known;
    try {
      const whole = joinRuns([...known, await requestRun(rest, settings, signal)]);
      cacheRun(runKey(settings, run.waypoints), whole);
      return [whole];
    } catch (error) {
      if (!mayStraighten || signal.aborted || !routingFailureAllowsDirectFallback(error)) throw error;
      const cut = cutFromLongerRun(run.waypoints, settings);
      if (cut) {
        cacheRun(runKey(settings, run.waypoints), cut);
        return [cut];
      }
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
