import type { LngLat } from '@/lib/geo';
import { createSignal } from '@/lib/signal';
import { dialog } from '@/platform/dialog';
import { learnRuns } from './knownRuns';
import { stopRouting } from './plannerRouting';
import {
  NO_ROUTE,
  type PlannerState,
  plannerState,
  type RouteOnShow,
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

/** A whole route has come onto the map, which may want to turn there. */
export const routeShown = createSignal<[shown: { line: LngLat[]; from: Source }]>();

/**
 * A long list loses points evenly, never its finish. A round that only has its ends gets some of its turns: asked for
 * anew, its way would lead from the start to the start.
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
  route: Partial<RouteOnShow> & { line: LngLat[]; stats: RouteStats };
  from: Source;
}

/** Puts a whole route in place of the plan, which can be had back by undoing. */
export function showWholeRoute({ route, from, ...rest }: Loaded) {
  stopRouting();
  rememberPlan();
  const waypoints = fitted(rest.waypoints, route.line);
  const settings = settingsOf({ ...plannerState.getState(), ...rest });
  const lastRoutedSignature = waypointRoutingSignature(waypoints);
  const shown: RouteOnShow = { ...NO_ROUTE, ...route, lastRoutedSignature, settings };
  learnRuns({ ...shown, waypoints, distance: route.stats.distance }, settings);
  setRouteWaypoints(waypoints, { planningActive: true, isOwnPlan: false, ...rest, route: shown });
  routeShown.emit({ line: route.line, from });
}

interface SavedFigures {
  distance: number | null;
  ascent: number | null;
  descent: number | null;
  duration: number | null;
  difficulty?: string | null;
}

/** What is told of a saved route. A climb that isn't told is no climb of 0 m: it waits for the heights. */
export function knownFigures(
  { distance, ascent, descent, duration, difficulty }: SavedFigures,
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
    difficulty: difficulty ?? getDifficulty(length, ascent),
  };
}

/** A plan by the shortest way keeps its warning when it is saved again, and leaves it to no other. */
export function priorityOf({ shortestRoute }: { shortestRoute?: unknown }): RoutePriority {
  const { routePriority } = plannerState.getState();
  if (shortestRoute === true) return 'shortest';
  return routePriority === 'shortest' ? 'trail' : routePriority;
}

export const tellNotLoaded = (message: string) => void dialog.tell('Could not load route', message);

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

/** The map tells waypoints apart by their ids. */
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
