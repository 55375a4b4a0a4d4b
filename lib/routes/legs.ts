import { mapSeveral } from '@/lib/async';
import { distanceM, isOnEarth, type LatLng, type LngLat } from '@/lib/geo';
import { evenlySample, routeLineDistanceMetres } from './routePositions';
import type { RouteWaypoint } from './waypoints';
import { type RoutingMode, segmentRoutingMode } from './waypoints';

/** The most points of a route's line, and of all its stored runs together. */
export const MAX_MERGED_ROUTE_POINTS = 20_000;

export const MAX_CONCURRENT_ROUTE_REQUESTS = 3;
export const MAX_DIRECT_ROUTE_SAMPLES_PER_LEG = 512;

/** Legs in a row that run alike. Neighbouring runs share the waypoint between them. */
export interface RoutingRun {
  mode: RoutingMode;
  waypoints: RouteWaypoint[];
}

/** A run with its line. */
export interface RoutedRun {
  mode: RoutingMode;
  coordinates: LngLat[];
  /** Metres, and seconds. */
  distance: number;
  duration: number;
  /** As the service has them. */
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

/** The straight line through the points, with others between them so that its heights can be asked for. */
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

/** One line of several, each of which begins where the one before it ends. */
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

/** The straight line of a run, as one that was routed. */
export function directRun(waypoints: LatLng[]): RoutedRun {
  const coordinates = buildDirectRouteCoordinates(waypoints);
  return {
    mode: 'direct',
    coordinates,
    distance: routeLineDistanceMetres(coordinates),
    duration: 0,
    legs: [],
  };
}

/** What a closing leg adds to a loaded line: from the line's end to its start, whatever the leg's own ends are. */
export const closingLineOf = (trace: LngLat[], leg: LngLat[]): LngLat[] =>
  trace.length < 2 || leg.length < 2 ? [] : [trace.at(-1) as LngLat, ...leg.slice(1, -1), trace[0] as LngLat];

/** The loaded line, led back to its start; empty when there is no way back. */
export function appendClosingLegToLoadedTrace(trace: LngLat[], leg: LngLat[]): LngLat[] {
  const closingLine = closingLineOf(trace, leg);
  return closingLine.length ? mergeRouteCoordinates([trace, closingLine]) : [];
}

/**
 * The profile of a loop: the closing leg's heights are shifted to begin where the route ends, and bent so that they end
 * where it begins. Two sources of heights never quite agree.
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
) => mapSeveral(items, limit, task);
