import type { LngLat } from '@/lib/geo';
import { createSignal } from '@/lib/signal';
import { dialog } from '@/platform/dialog';
import { stopRouting } from './plannerRouting';
import {
  type DisplayedRoute,
  NO_ROUTE,
  type PlannerState,
  plannerState,
  type RoutePriority,
  rememberPlan,
  setRouteWaypoints,
  settingsOf,
} from './plannerState';
import {
  estimateRouteDuration,
  figuresWithoutHeights,
  getDifficulty,
  type PlannerActivityType,
  type RouteStats,
} from './routeFigures';
import { evenlySample, routeLineDistanceMetres } from './routePositions';
import type { PlannedRouteWaypoint } from './routeWaypoints';
import { cacheRunsOfRoute } from './runCache';
import { generateActivityWaypoints } from './trackWaypoints';
import type { RouteWaypoint } from './waypoints';
import {
  applyDefaultRoutingMode,
  clampRouteWaypoints,
  extractFellWaypointMeta,
  generateWaypointId,
  isRouteLooped,
  MAX_ROUTE_WAYPOINTS,
  waypointRoutingSignature,
} from './waypoints';

type Source = 'activity' | 'transfer' | 'planned' | 'generated' | 'gpx';

/** Emitted when a whole route has been put on the map, so that the map can move there. */
export const routeShown = createSignal<[shown: { line: LngLat[]; from: Source }]>();

/**
 * Thins a long list evenly and keeps its finish. A loop that has only its two ends gets some of its turns as waypoints.
 * Otherwise, the next calculation would look for a way from the start to the start.
 */
function fitted(waypoints: RouteWaypoint[], line: LngLat[]): RouteWaypoint[] {
  if (waypoints.length === 2 && isRouteLooped(waypoints))
    return applyDefaultRoutingMode(generateActivityWaypoints(line, []));
  return clampRouteWaypoints(waypoints).length < waypoints.length
    ? evenlySample(waypoints, MAX_ROUTE_WAYPOINTS)
    : waypoints;
}

interface Loaded extends Partial<Omit<PlannerState, 'route'>> {
  waypoints: RouteWaypoint[];
  route: Partial<DisplayedRoute> & { line: LngLat[]; stats: RouteStats };
  from: Source;
}

/** Replaces the plan with a whole route. Undo brings the plan back. */
export function showRoute({ route, from, ...rest }: Loaded) {
  stopRouting();
  rememberPlan();
  const waypoints = fitted(rest.waypoints, route.line);
  const settings = settingsOf({ ...plannerState.getState(), ...rest });
  const lastRoutedSignature = waypointRoutingSignature(waypoints);
  const shown: DisplayedRoute = { ...NO_ROUTE, ...route, lastRoutedSignature, settings };
  cacheRunsOfRoute({ ...shown, waypoints, distance: route.stats.distance }, settings);
  setRouteWaypoints(waypoints, { planningActive: true, isOwnPlan: false, ...rest, route: shown });
  routeShown.emit({ line: route.line, from });
}

interface SavedFigures {
  distance: number | null;
  ascent: number | null;
  descent: number | null;
  duration: number | null;
}

/** The known figures of a saved route. A missing ascent doesn't mean 0 m: the figures then wait for the heights. */
export function knownFigures(
  { distance, ascent, descent, duration }: SavedFigures,
  line: LngLat[],
  activityType: PlannerActivityType,
): RouteStats {
  const length = distance || Math.round(routeLineDistanceMetres(line));
  if (!ascent) return figuresWithoutHeights(length);
  return {
    distance: length,
    ascent,
    descent: descent || 0,
    duration: duration || estimateRouteDuration(length, ascent, activityType),
    difficulty: getDifficulty(length, ascent),
  };
}

/**
 * A shortest-distance route keeps that preference when it's loaded, and so its safety warning when it's saved again.
 * Other routes don't inherit it from the plan before.
 */
export function priorityOf({ shortestRoute }: { shortestRoute?: unknown }): RoutePriority {
  const { routePriority } = plannerState.getState();
  if (shortestRoute === true) return 'shortest';
  return routePriority === 'shortest' ? 'trail' : routePriority;
}

export const alertRouteNotLoaded = (message: string) => void dialog.tell('Could not load route', message);

function toRouteWaypoint({ routingMode, ...waypoint }: PlannedRouteWaypoint): RouteWaypoint {
  const { id, name, lat, lng, isFell } = waypoint;
  return {
    ...extractFellWaypointMeta(waypoint),
    id: id || generateWaypointId(),
    name,
    lat,
    lng,
    ...(isFell && { isFell }),
    ...(routingMode && { routingMode }),
  };
}

/** Replaces missing and duplicate ids, because the map identifies waypoints by them. */
export function withUniqueIds(waypoints: RouteWaypoint[]): RouteWaypoint[] {
  const met = new Set<string>();
  return waypoints.map((waypoint) => {
    const id = waypoint.id && !met.has(waypoint.id) ? waypoint.id : generateWaypointId();
    met.add(id);
    return id === waypoint.id ? waypoint : { ...waypoint, id };
  });
}

export const toRouteWaypoints = (waypoints: PlannedRouteWaypoint[]): RouteWaypoint[] =>
  withUniqueIds(waypoints.map(toRouteWaypoint));
