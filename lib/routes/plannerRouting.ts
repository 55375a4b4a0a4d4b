import { onConnectionRestored } from '@/lib/api/connection';
import { wait } from '@/lib/async';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { dialog } from '@/platform/dialog';
import { appendClosingLegToLoadedTrace, closingLineOf, joinLoopElevationProfiles } from './legs';
import {
  isRouteCurrent,
  NO_ROUTE,
  plannerState,
  pushRouteUndoSnapshot,
  readSettings,
  setRouteWaypoints,
  settingsOf,
} from './plannerState';
import { figuresFor, figuresOfProfile, figuresWithoutHeights } from './routeFigures';
import { routeLineDistanceMetres } from './routePositions';
import { calculateRouteLine, type RoutedWaypoints, routingFailureAllowsDirectFallback } from './routing';
import { cacheRunsOfRoute } from './runCache';
import type { RouteWaypoint } from './waypoints';
import { convertRouteWaypointsToDirect, waypointRoutingSignature } from './waypoints';

const FAILURE_PAUSE_MS = 4000;

let current: AbortController | null = null;

/** Cancels the running calculation. Its answer no longer counts. */
export function stopRouting() {
  current?.abort();
  current = null;
  plannerState.setState({ isRouting: false });
}

onAccountChange(stopRouting);

/** Runs one calculation at a time. A new one cancels the one before, whose answer is then ignored. */
async function startRouting(
  work: (signal: AbortSignal) => Promise<void>,
  tellFailure: (error: unknown) => void,
) {
  stopRouting();
  const controller = new AbortController();
  current = controller;
  plannerState.setState({ isRouting: true });
  try {
    await work(controller.signal);
  } catch (error) {
    if (controller.signal.aborted) return;
    controller.abort();
    tellFailure(error);
  } finally {
    if (current === controller) stopRouting();
  }
}

let isFailureTold = false;

function alertRoutingFailed() {
  if (isFailureTold) return;
  isFailureTold = true;
  const told = dialog.tell(
    'Routing Failed',
    'Could not calculate a path. Please check if the points are reachable.',
    'OK',
  );
  // Several edits in a row may fail for the same reason. One alert is enough.
  void Promise.all([told, wait(FAILURE_PAUSE_MS)]).finally(() => {
    isFailureTold = false;
  });
}

/** Calculates the line through the waypoints. The old line stays visible until the new one arrives. */
export async function calculatePlannedRoute() {
  const planner = plannerState.getState();
  const settings = settingsOf(planner);
  if (planner.waypoints.length < 2) {
    stopRouting();
    plannerState.setState({ route: NO_ROUTE });
    return;
  }
  // The line still fits the waypoints, so only the activity or the path preference has changed. If the service can't be
  // reached, the old line is better than a straight one.
  const keepsLine = isRouteCurrent(planner);
  await startRouting(
    async (signal) => {
      const routed = await calculateRouteLine(planner.waypoints, settings, signal, {
        mayStraighten: !keepsLine,
      });
      if (!signal.aborted && routed.line.length >= 2) showRouted(routed, settings);
    },
    (error) => (keepsLine ? keepLine(settings, error) : alertRoutingFailed()),
  );
}

/** Puts the new line on show. Legs that could only be straight stay so until the user changes them. */
function showRouted(
  { line, directLines, distance, heights, straightened }: RoutedWaypoints,
  settings: string,
) {
  const { route, activityType, waypoints } = plannerState.getState();
  const hasFallenBack = straightened.size > 0;
  if (hasFallenBack)
    setRouteWaypoints(convertRouteWaypointsToDirect(waypoints, ({ id }) => straightened.has(id)));
  plannerState.setState({
    route: {
      ...NO_ROUTE,
      line,
      directLines,
      stats:
        heights.length >= 2
          ? figuresOfProfile(distance, heights, activityType)
          : figuresWithoutHeights(distance),
      lastRoutedSignature: waypointRoutingSignature(plannerState.getState().waypoints),
      settings,
      straightLineFallbackActive:
        hasFallenBack || (directLines.length > 0 && route.straightLineFallbackActive),
    },
  });
}

/**
 * Keeps the line on show, because none could be calculated for the new settings. The path preference goes back to the
 * line's own. The activity can stay as the user wants it, because it changes only the walking time.
 */
function keepLine(wanted: string, error: unknown) {
  const { route, waypoints, activityType } = plannerState.getState();
  const { routePriority } = readSettings(route.settings!);
  const kept = settingsOf({ activityType, routePriority });
  // Without signal, a user who has changed only the activity gets what they want, so there is nothing to tell.
  const isEnough = kept === wanted && routingFailureAllowsDirectFallback(error);
  if (!isEnough) alertRoutingFailed();
  plannerState.setState({ routePriority });
  if (kept === route.settings || !route.stats) return;
  cacheRunsOfRoute({ ...route, waypoints, distance: route.stats.distance }, kept);
  const stats = figuresFor(route.stats, activityType);
  plannerState.setState({ route: { ...route, stats, settings: kept } });
}

/** Adds a leg from the end of a recorded or imported track back to its start. The track itself doesn't change. */
export async function closeLoadedTraceLoop(closing: RouteWaypoint) {
  const { waypoints, route, activityType, ...planner } = plannerState.getState();
  const last = waypoints.at(-1);
  if (!last || route.line.length < 2) {
    return dialog.tell(
      'Route unavailable',
      'The loaded route line is missing. Reload the route before looping it.',
    );
  }
  await startRouting(
    async (signal) => {
      const settings = settingsOf({ activityType, ...planner });
      const leg = await calculateRouteLine([last, closing], settings, signal);
      if (signal.aborted) return;
      const line = appendClosingLegToLoadedTrace(route.line, leg.line);
      if (!line.length) throw new Error('The closing leg is empty.');
      const closingLine = closingLineOf(route.line, leg.line);
      const distance = routeLineDistanceMetres(line);
      const base = route.stats?.elevationProfile ?? [];
      const profile = joinLoopElevationProfiles(base, leg.heights);
      const hasFallenBack = leg.straightened.size > 0;
      const isDirect = leg.directLines.length > 0;

      pushRouteUndoSnapshot();
      setRouteWaypoints([
        ...plannerState.getState().waypoints,
        { ...closing, routingMode: isDirect ? 'direct' : 'magnet' },
      ]);
      plannerState.setState({
        isOwnPlan: true,
        planningActive: true,
        route: {
          ...NO_ROUTE,
          line,
          recordedSegments: route.recordedSegments.length ? [...route.recordedSegments, closingLine] : [],
          directLines: isDirect ? [closingLine] : [],
          stats: profile.length
            ? figuresOfProfile(distance, profile, activityType)
            : { ...figuresWithoutHeights(distance), ...(base.length && { pendingLoopBaseProfile: base }) },
          lastRoutedSignature: waypointRoutingSignature(plannerState.getState().waypoints),
          settings,
          loadedTraceMode: true,
          straightLineFallbackActive: hasFallenBack,
          closingLine,
        },
      });
    },
    () =>
      void dialog.tell(
        'Could not loop this route',
        'The return leg could not be plotted. Your original route is still available.',
      ),
  );
}

// Some waypoints may still be without a line, for example in a draft that was restored offline.
onConnectionRestored(() => {
  const planner = plannerState.getState();
  const isWaiting = planner.waypoints.length >= 2 && !isRouteCurrent(planner) && !planner.isRouting;
  if (isWaiting) void calculatePlannedRoute();
});
