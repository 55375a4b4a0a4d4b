import { mapConcurrently } from '@/lib/async';
import { distanceM, isOnEarth, type LatLng, type LngLat } from '@/lib/geo';
import { evenlySample, routeLineDistanceMetres } from './routePositions';
import type { RouteWaypoint } from './waypoints';
import { type RoutingMode, segmentRoutingMode } from './waypoints';

/** The maximum number of points in a route's line, and in all of its stored runs together. */
export const MAX_MERGED_ROUTE_POINTS = 20_000;

export const MAX_CONCURRENT_ROUTE_REQUESTS = 3;
export const MAX_DIRECT_ROUTE_SAMPLES_PER_LEG = 512;

/** Consecutive legs with the same routing mode. Neighbouring runs share the waypoint between them. */
export interface RoutingRun {
  mode: RoutingMode;
  waypoints: RouteWaypoint[];
}

/** A run with its calculated line. */
export interface RoutedRun {
  mode: RoutingMode;
  coordinates: LngLat[];
  /** Distance in metres, duration in seconds. */
  distance: number;
  duration: number;
  /** As the service sent them. */
  legs: { [member: string]: unknown }[];
}

export function mixedRoutingRuns(waypoints: RouteWaypoint[]): RoutingRun[] {
  const runs: RoutingRun[] = [];
  for (let i = 1; i < waypoints.length; i++) {
    const mode = segmentRoutingMode(waypoints[i]);
    const last = runs.at(-1);
    if (last?.mode === mode) last.waypoints.push(waypoints[i] as RouteWaypoint);
    else runs.push({ mode, waypoints: waypoints.slice(i - 1, i + 1) });
  }
  return runs;
}

/** Straight lines between the points, with extra points along them so that their elevation can be requested. */
export function buildDirectRouteCoordinates(points: LatLng[], spacingM = 100): LngLat[] {
  if (!points.every(({ lng, lat }) => Number.isFinite(lng) && Number.isFinite(lat))) return [];
  const spacing = Math.min(1000, Math.max(25, spacingM || 100));
  const line: LngLat[] = points.slice(0, 1).map(({ lng, lat }) => [lng, lat]);
  for (let i = 1; i < points.length; i++) {
    const [from, to] = [points[i - 1] as LatLng, points[i] as LatLng];
    const steps = Math.min(
      MAX_DIRECT_ROUTE_SAMPLES_PER_LEG,
      Math.max(1, Math.ceil(distanceM(from, to) / spacing)),
    );
    for (let step = 1; step < steps; step++) {
      const share = step / steps;
      line.push([from.lng + (to.lng - from.lng) * share, from.lat + (to.lat - from.lat) * share]);
    }
    line.push([to.lng, to.lat]);
  }
  return line;
}

/** The lines of all straight parts of a route. */
export const buildDirectLines = (waypoints: RouteWaypoint[]): LngLat[][] =>
  mixedRoutingRuns(waypoints)
    .filter(({ mode }) => mode === 'direct')
    .map((run) => buildDirectRouteCoordinates(run.waypoints));

/** Joins lines into one. Each line must begin where the one before it ends. */
export function mergeRouteCoordinates(lines: LngLat[][]): LngLat[] {
  const merged: LngLat[] = [];
  lines.forEach((line, i) => {
    for (let k = i === 0 ? 0 : 1; k < line.length; k++) {
      const point = line[k] as LngLat;
      if (Array.isArray(point) && isOnEarth(point)) merged.push(point);
    }
  });
  return evenlySample(merged, MAX_MERGED_ROUTE_POINTS);
}

/** A run with a line that is already known, in the same form as one from the service. */
const knownRun = (mode: RoutingMode, coordinates: LngLat[]): RoutedRun => ({
  mode,
  coordinates,
  distance: routeLineDistanceMetres(coordinates),
  duration: 0,
  legs: [],
});

export const directRun = (waypoints: LatLng[]) => knownRun('direct', buildDirectRouteCoordinates(waypoints));

export const pathRun = (line: LngLat[]) => knownRun('magnet', line);

/**
 * The part that a closing leg adds to a loaded track. It runs exactly from the track's end to its start, even if the
 * leg's own ends are slightly off.
 */
export const closingLineOf = (trace: LngLat[], leg: LngLat[]): LngLat[] =>
  trace.length < 2 || leg.length < 2 ? [] : [trace.at(-1) as LngLat, ...leg.slice(1, -1), trace[0] as LngLat];

/** The loaded track with its closing leg. Empty if there is no closing leg. */
export function appendClosingLegToLoadedTrace(trace: LngLat[], leg: LngLat[]): LngLat[] {
  const closingLine = closingLineOf(trace, leg);
  return closingLine.length ? mergeRouteCoordinates([trace, closingLine]) : [];
}

/**
 * Joins the elevation profiles of a track and its closing leg. They come from different sources, which never quite
 * agree. So the closing heights are shifted and tilted until they meet the track at both ends.
 */
export function joinLoopElevationProfiles(base: number[], closing: number[]): number[] {
  if (base.length < 2 || closing.length < 2 || ![...base, ...closing].every(Number.isFinite)) return [];
  const offset = (base.at(-1) as number) - (closing[0] as number);
  const misclose = (base[0] as number) - ((closing.at(-1) as number) + offset);
  const shifted = closing.map((height, k) => height + offset + (misclose * k) / (closing.length - 1));
  return base.concat(shifted.slice(1));
}

export const mapRouteTasksWithConcurrency = <Item, Result>(
  items: readonly Item[],
  task: (item: Item, index: number) => Promise<Result>,
  limit = MAX_CONCURRENT_ROUTE_REQUESTS,
) => mapConcurrently(items, limit, task);
