import type { AutoRouteAlternative } from './generation';
import { buildDirectLines, buildDirectRouteCoordinates } from './legs';
import type { PlannedRouteLibraryEntry } from './libraryRoutes';
import type { PendingMapRoute } from './plannedRoute';
import type { PlannerGpxTrace, PlannerGpxWaypoint } from './plannerGpx';
import { calculatePlannedRoute } from './plannerRouting';
import {
  DEFAULT_ROUTE_NAME,
  plannerState,
  type RoutePriority,
  rememberPlan,
  setRouteWaypoints,
} from './plannerState';
import {
  figuresOfProfile,
  figuresWithoutHeights,
  normalizePlannerActivityType,
  type PlannerActivityType,
} from './routeFigures';
import { normalizePlannedRouteFells } from './routeHills';
import { parseRouteLine } from './routePayload';
import { evenlySample, MAX_PARSED_ROUTE_LINE_POINTS, routeLineDistanceMetres } from './routePositions';
import { lineEnds } from './routeWaypoints';
import { alertRouteNotLoaded, knownFigures, priorityOf, showRoute, toRouteWaypoints } from './showRoute';
import { generateActivityWaypoints, readBaggedFells } from './trackWaypoints';
import { applyDefaultRoutingMode, generateWaypointId } from './waypoints';

interface Plan
  extends Omit<
    PlannedRouteLibraryEntry,
    'id' | 'completed' | 'createdAt' | 'coverPhotoUrl' | 'route' | 'line'
  > {
  completed?: boolean;
}

/** Loads a planned route or a completed walk. */
export function loadPlannedRoute({ completed = false, ...plan }: Plan): boolean {
  const line = plan.mapPoints?.line ?? [];
  // A walk follows its recorded track, so its waypoints are generated from that. Its two ends alone wouldn't show the
  // way.
  const waypoints = completed
    ? generateActivityWaypoints(line, readBaggedFells(plan.summitedFellData))
    : toRouteWaypoints(plan.mapPoints?.waypoints ?? []);
  if (line.length < 2 || waypoints.length < 2) {
    alertRouteNotLoaded(
      line.length < 2
        ? 'This route does not contain map data.'
        : 'This route needs at least two valid points.',
    );
    return false;
  }
  const activityType = plan.activityType
    ? normalizePlannerActivityType(plan.activityType)
    : plannerState.getState().activityType;
  const modes = applyDefaultRoutingMode(waypoints);
  showRoute({
    from: 'planned',
    waypoints: modes,
    routeName: plan.name || DEFAULT_ROUTE_NAME,
    activityType,
    routePriority: priorityOf(plan),
    isOpen: true,
    route: {
      line,
      directLines: buildDirectLines(modes),
      stats: knownFigures(plan, line, activityType),
      fells: normalizePlannedRouteFells(plan),
      loadedTraceMode: completed,
    },
  });
  return true;
}

/** Loads the route that another screen has left for the map. */
export const loadPendingRoute = ({ line, waypoints, ...pending }: PendingMapRoute): boolean =>
  loadPlannedRoute({
    name: pending.name,
    mapPoints: { line, waypoints },
    waypoints,
    activityType: pending.activityType,
    distance: pending.distanceM,
    ascent: pending.ascentM,
    descent: pending.descentM,
    duration: pending.durationS,
    shortestRoute: pending.shortestRoute,
    summitedFells: [],
    summitedFellData: [],
  });

/** Loads a GPX file. The route follows the line in the file or, if there is none, paths between the waypoints. */
export function loadGpxRoute(points: PlannerGpxWaypoint[], routeName: string, trace: PlannerGpxTrace | null) {
  const waypoints = applyDefaultRoutingMode(
    points.map(({ lat, lng, name: pointName }) => ({ id: generateWaypointId(), name: pointName, lat, lng })),
  );
  const given = parseRouteLine(trace?.coordinates);
  const heights = trace?.elevations?.length === given.length ? trace.elevations : null;
  // The file may only name places that are far apart. The climbs and hills between them count, too.
  const dense = heights ? given : buildDirectRouteCoordinates(given.map(([lng, lat]) => ({ lng, lat })));
  const line = evenlySample(dense, MAX_PARSED_ROUTE_LINE_POINTS);
  const rest = { routeName, routePriority: priorityOf({}), isOpen: true, isOwnPlan: true };
  if (waypoints.length < 2 || line.length < 2) {
    rememberPlan();
    setRouteWaypoints(waypoints, { ...rest, planningActive: true });
    void calculatePlannedRoute();
    return;
  }
  const distance = routeLineDistanceMetres(line);
  showRoute({
    ...rest,
    from: 'gpx',
    waypoints,
    route: {
      line,
      stats: heights
        ? figuresOfProfile(distance, heights, plannerState.getState().activityType)
        : figuresWithoutHeights(distance),
      loadedTraceMode: true,
    },
  });
}

/** Replaces the plan with the generated route that the user has chosen. */
export function applyGeneratedRoute(
  alternative: AutoRouteAlternative,
  activityType: PlannerActivityType,
  routePriority: RoutePriority,
) {
  const { geometry, name, distance, duration, ascent, descent, difficulty, elevationProfile } = alternative;
  const line = evenlySample(geometry.coordinates, MAX_PARSED_ROUTE_LINE_POINTS);
  const points = alternative.waypoints.length >= 2 ? alternative.waypoints : lineEnds(line);
  const nameOf = (i: number) =>
    i === 0 ? 'Start' : i === points.length - 1 ? 'Finish' : `Waypoint ${i + 1}`;
  showRoute({
    from: 'generated',
    waypoints: applyDefaultRoutingMode(
      points.map((point, i) => ({
        id: generateWaypointId(),
        name: point.name ?? nameOf(i),
        lat: point.lat,
        lng: point.lng,
        ...(point.isFell && { isFell: true, fellHeight: point.fellHeight }),
      })),
    ),
    routeName: name || 'Generated Route',
    activityType,
    routePriority,
    isOpen: true,
    isOwnPlan: true,
    route: {
      line,
      stats: {
        distance,
        duration,
        ascent,
        descent,
        difficulty,
        ...(elevationProfile && { elevationProfile }),
      },
    },
  });
}
