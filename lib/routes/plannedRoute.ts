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

/** A route to follow, as the recorder and the map take it over. */
export interface PlannedRoute {
  name: string;
  distanceM: number | null;
  line: LngLat[];
  waypoints: PlannedRouteWaypoint[];
  source: 'planned-route' | 'planned-route-map' | 'map-planner' | 'activity-detail';
}

/** A planned route left for the map to open once. */
export interface PendingMapRoute extends PlannedRoute {
  source: 'planned-route-map';
  /** Metres and seconds; 0 when unknown. */
  ascentM: number;
  descentM: number;
  durationS: number;
  activityType: ActivityTypeKey;
  /** Planned by the shortest way. */
  shortestRoute: boolean;
  difficulty?: string | null;
}

/** Two waypoints of one key are the same place under the same name. */
const keyOf = ({ lat, lng, name }: PlannedRouteWaypoint) =>
  `${lat.toFixed(6)},${lng.toFixed(6)},${name.trim().toLowerCase()}`;

/**
 * One after another the same waypoint counts once. Coming back to it later is part of the route: without its way back
 * a walk up a hill and down again would lose its finish.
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
  /** The route in any form that it is kept or sent in. */
  rawRoutePoints: unknown;
  /** Further places on the way, such as its hills. */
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
