import type { ActivityTypeKey } from '@/lib/activityTypes';
import { readNumber } from '@/lib/api/read';
import type { LngLat } from '@/lib/geo';
import { parseRouteLine } from './routePayload';
import { routeLineDistanceMetres } from './routePositions';
import {
  lineEnds,
  normalisePlannedWaypoints,
  type PlannedRouteWaypoint,
  parseRouteWaypoints,
} from './routeWaypoints';

/** A route to follow, as other screens hand it to the recorder or the map. */
export interface PlannedRoute {
  name: string;
  distanceM: number | null;
  line: LngLat[];
  waypoints: PlannedRouteWaypoint[];
  source: 'planned-route' | 'planned-route-map' | 'map-planner' | 'activity-detail';
}

/** A planned route that another screen has left for the map to open. */
export interface PendingMapRoute extends PlannedRoute {
  source: 'planned-route-map';
  /** Metres and seconds; 0 when unknown. */
  ascentM: number;
  descentM: number;
  durationS: number;
  activityType: ActivityTypeKey;
  /** Planned by distance alone. */
  shortestRoute: boolean;
}

/** Waypoints with the same key have the same position and name. */
const keyOf = ({ lat, lng, name }: PlannedRouteWaypoint) =>
  `${lat.toFixed(6)},${lng.toFixed(6)},${name.trim().toLowerCase()}`;

/**
 * Drops waypoints that repeat the one before them, and extra waypoints that are already in the list. A later return to
 * the same place stays: without it, a walk up a hill and back would lose its finish.
 */
function dedupePlannedWaypoints(
  waypoints: PlannedRouteWaypoint[],
  extra: PlannedRouteWaypoint[] = [],
): PlannedRouteWaypoint[] {
  const kept = waypoints.filter((waypoint, i) => {
    const before = waypoints[i - 1];
    return !before || keyOf(before) !== keyOf(waypoint);
  });
  const met = new Set(kept.map(keyOf));
  for (const waypoint of extra) {
    const key = keyOf(waypoint);
    if (!met.has(key)) kept.push(waypoint);
    met.add(key);
  }
  return kept;
}

function resolveRouteDistance(line: LngLat[], given: unknown): number | null {
  const distance = readNumber(given) ?? 0;
  return distance > 0 ? distance : routeLineDistanceMetres(line) || null;
}

interface RawRoute {
  /** The route, in any format that is stored or sent. */
  rawRoutePoints: unknown;
  /** More places along the route, such as its hills. */
  extraWaypoints?: unknown[];
  fallbackName: string;
  activityDistanceM: number | null;
  source: PlannedRoute['source'];
}

/** Null when there is no line to follow. */
export function buildPlannedRouteFromRawRoutePoints({
  rawRoutePoints,
  extraWaypoints = [],
  fallbackName,
  activityDistanceM,
  source,
}: RawRoute): PlannedRoute | null {
  const line = parseRouteLine(rawRoutePoints);
  if (line.length < 2) return null;
  return {
    name: fallbackName || 'Planned route',
    distanceM: resolveRouteDistance(line, activityDistanceM),
    line,
    waypoints: dedupePlannedWaypoints(
      parseRouteWaypoints(rawRoutePoints, line),
      normalisePlannedWaypoints(extraWaypoints),
    ),
    source,
  };
}

interface DrawnRoute {
  lineSource: unknown;
  waypoints: unknown[];
  routeName: string;
  distanceM: number | null;
  source: PlannedRoute['source'];
}

/** Null when there is no line to follow. */
export function buildPlannedRouteFromLineAndWaypoints({
  lineSource,
  waypoints,
  routeName,
  distanceM,
  source,
}: DrawnRoute): PlannedRoute | null {
  const line = parseRouteLine(lineSource);
  if (line.length < 2) return null;
  const own = normalisePlannedWaypoints(waypoints);
  return {
    name: routeName || 'Planned route',
    distanceM: resolveRouteDistance(line, distanceM),
    line,
    waypoints: own.length >= 2 ? dedupePlannedWaypoints(own) : lineEnds(line),
    source,
  };
}
