import { isObject, type JsonObject, readNumber } from '@/lib/api/read';
import { distanceM, type LatLng } from '@/lib/geo';
import {
  FELL_CLASSIFICATION_PRIORITY,
  type FellClassificationFlags,
  hillListsOf,
  isTruthyClassificationFlag,
} from '@/lib/hills/classifications';

export const MAX_ROUTE_WAYPOINTS = 30;
/** One more, for the return to the start. */
export const MAX_ROUTE_LOOP_WAYPOINTS = 31;

const RETURN_TO_START = 'Return to Start';
const LOOP_END_TOLERANCE_M = 80;

/** How a leg runs: "magnet" follows paths, "direct" is a straight line. */
export type RoutingMode = 'magnet' | 'direct';

/** A waypoint of the route being planned. On a hill, it also has the hill's lists. */
export interface RouteWaypoint extends LatLng, FellClassificationFlags {
  id: string;
  name: string;
  /** The mode of the leg that leads to this waypoint. */
  routingMode?: RoutingMode;
  isFell?: boolean;
  /** Metres. */
  fellHeight?: number;
  classification?: string;
  fellId?: string | number;
  slug?: string;
}

export const generateWaypointId = () => `wp-${Date.now()}-${Math.random().toString(36).slice(2, 11)}`;

/** The mode of the leg that leads to a waypoint. Legs follow paths unless they're marked as direct. */
export const segmentRoutingMode = (waypoint?: { routingMode?: unknown }): RoutingMode =>
  waypoint?.routingMode === 'direct' ? 'direct' : 'magnet';

const withoutMode = <Waypoint extends { routingMode?: RoutingMode }>(waypoint: Waypoint): Waypoint => {
  const { routingMode, ...rest } = waypoint;
  return rest as Waypoint;
};

/** Sets the mode of the leg that leads to a waypoint. The first waypoint has no such leg. */
export const withIncomingRoutingMode = <Waypoint extends { routingMode?: RoutingMode }>(
  waypoint: Waypoint,
  index: number,
  followsPaths: boolean,
): Waypoint => (index === 0 ? waypoint : { ...waypoint, routingMode: followsPaths ? 'magnet' : 'direct' });

export const applyDefaultRoutingMode = (waypoints: RouteWaypoint[]): RouteWaypoint[] =>
  waypoints.map((waypoint, i) =>
    i === 0 || waypoint.routingMode ? waypoint : { ...waypoint, routingMode: 'magnet' },
  );

export const convertRouteWaypointsToDirect = (
  waypoints: RouteWaypoint[],
  isMeant: (waypoint: RouteWaypoint) => boolean = () => true,
): RouteWaypoint[] =>
  waypoints.map((waypoint, i) => {
    if (i === 0) return withoutMode(waypoint);
    return isMeant(waypoint) ? { ...waypoint, routingMode: 'direct' } : waypoint;
  });

export const isAtSamePlace = (a: LatLng, b: LatLng | undefined) => a.lat === b?.lat && a.lng === b.lng;

const isClosing = (waypoint: RouteWaypoint | undefined, start: RouteWaypoint | undefined) =>
  waypoint !== undefined &&
  start !== undefined &&
  waypoint.name === RETURN_TO_START &&
  isAtSamePlace(waypoint, start);

/** Cuts the list to 30 waypoints, or 31 if the last one closes the loop. */
export function clampRouteWaypoints(waypoints: RouteWaypoint[]): RouteWaypoint[] {
  const isLoop = waypoints.length === MAX_ROUTE_LOOP_WAYPOINTS && isClosing(waypoints.at(-1), waypoints[0]);
  return isLoop || waypoints.length <= MAX_ROUTE_WAYPOINTS
    ? waypoints
    : waypoints.slice(0, MAX_ROUTE_WAYPOINTS);
}

export const canAppendRouteWaypoint = (count: number) => count >= 0 && count < MAX_ROUTE_WAYPOINTS;

export const canAppendRouteLoopWaypoint = (count: number) =>
  Number.isInteger(count) && count >= 2 && count <= MAX_ROUTE_WAYPOINTS;

export const closingWaypoint = (start: LatLng, followsPaths: boolean): RouteWaypoint => ({
  id: generateWaypointId(),
  name: RETURN_TO_START,
  lat: start.lat,
  lng: start.lng,
  routingMode: followsPaths ? 'magnet' : 'direct',
});

const isReturnToStartWaypoint = (waypoint: RouteWaypoint, start: RouteWaypoint) =>
  waypoint.name === RETURN_TO_START || distanceM(waypoint, start) <= LOOP_END_TOLERANCE_M;

/** Whether the route ends where it begins. */
export function isRouteLooped(waypoints: readonly RouteWaypoint[]): boolean {
  const [start, last] = [waypoints[0], waypoints.at(-1)];
  return waypoints.length >= 2 && isReturnToStartWaypoint(last!, start!);
}

/** Removes a waypoint. The new first waypoint loses its leg, and neighbours at the same place become one. */
export function withoutWaypoint(waypoints: RouteWaypoint[], index: number): RouteWaypoint[] {
  const rest = waypoints
    .filter((_, i) => i !== index)
    .filter((waypoint, i, left) => !isAtSamePlace(waypoint, left[i - 1]));
  const [removed, last] = [waypoints[index], rest.at(-1)];
  // Without its start, the route is no longer a loop. The closing point becomes an ordinary finish, with the old
  // start's name.
  if (index === 0 && removed && last && isClosing(last, removed)) {
    rest[rest.length - 1] = { ...last, name: removed.name };
  }
  return rest.map((waypoint, i) => (i === 0 ? withoutMode(waypoint) : waypoint));
}

/** Renames a waypoint. The closing point of a full loop must keep its name, because it's recognised by it. */
export function withWaypointName(waypoints: RouteWaypoint[], index: number, name: string): RouteWaypoint[] {
  if (index === MAX_ROUTE_WAYPOINTS && isClosing(waypoints[index], waypoints[0])) return waypoints;
  return waypoints.map((waypoint, i) => (i === index ? { ...waypoint, name } : waypoint));
}

/** Two lists with the same signature have the same route. Names don't matter. */
export const waypointRoutingSignature = (waypoints: readonly RouteWaypoint[]): string =>
  waypoints
    .map((waypoint, i) => {
      const mode = i === 0 ? 'start' : segmentRoutingMode(waypoint);
      return `${waypoint.id || i}:${waypoint.lng.toFixed(7)},${waypoint.lat.toFixed(7)},${mode}`;
    })
    .join('|');

/** The details that a waypoint keeps of its hill. */
export function extractFellWaypointMeta(hill: unknown): Partial<RouteWaypoint> {
  if (!isObject(hill)) return {};
  const meta: JsonObject = {};
  const [classification] = hillListsOf(hill);
  if (classification) meta.classification = classification;
  const fellId = hill.fellId ?? hill.id;
  if (fellId != null) meta.fellId = fellId;
  if (hill.slug) meta.slug = hill.slug;
  const height = readNumber(hill.metres ?? hill.fellHeight ?? hill.height ?? hill.heightM);
  if (height !== undefined) meta.fellHeight = height;
  for (const flag of FELL_CLASSIFICATION_PRIORITY)
    if (isTruthyClassificationFlag(hill[flag])) meta[flag] = true;
  return meta;
}
