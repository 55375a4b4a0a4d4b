import { normalizeActivityType } from '@/lib/activityTypes';
import { confirm } from '@/lib/confirm';
import {
  buildPlannedRouteFromLineAndWaypoints,
  type PendingMapRoute,
  type PlannedRoute,
} from '@/lib/routes/plannedRoute';
import { plannerState } from '@/lib/routes/plannerState';
import {
  hasRecoverableLiveRecordingSession,
  LIVE_RECORDING_IN_PROGRESS_MESSAGE,
  LIVE_RECORDING_IN_PROGRESS_TITLE,
  LIVE_RECORDING_UNAVAILABLE_MESSAGE,
  LIVE_RECORDING_UNAVAILABLE_TITLE,
} from '@/lib/session/liveRecordingRole';
import { dialog } from '@/platform/dialog';
import { navigation } from '@/platform/navigation';
import { clearPlannedRouteContext, locationStore } from './locationStore';

const RECORDER = '/(tabs)/record';

async function offerReturnToRecorder() {
  const isWanted = await confirm({
    title: LIVE_RECORDING_IN_PROGRESS_TITLE,
    message: LIVE_RECORDING_IN_PROGRESS_MESSAGE,
    yes: 'Return to activity',
    no: 'Stay here',
  });
  if (isWanted) navigation.push(RECORDER);
}

/**
 * Whether a new recording may start. If another is unfinished, offers to return to it. `isAvailable` is false
 * if the user's account isn't known; the user is then told so.
 */
export function mayStartRecording(isAvailable = true): boolean {
  if (hasRecoverableLiveRecordingSession(locationStore)) {
    void offerReturnToRecorder();
    return false;
  }
  if (!isAvailable) {
    void dialog.tell(LIVE_RECORDING_UNAVAILABLE_TITLE, LIVE_RECORDING_UNAVAILABLE_MESSAGE, 'Got it');
  }
  return isAvailable;
}

/** Opens the recorder and starts at once: along the route, or without one. */
export function startRecorderWithRoute(route: PlannedRoute | null, activityType: unknown) {
  const key = normalizeActivityType(activityType);
  locationStore.activeActivityTypeKey = key;
  if (route) {
    locationStore.plannedRoute = route;
    locationStore.plannedRouteDistM = route.distanceM;
  } else clearPlannedRouteContext();
  navigation.push(`${RECORDER}?activityType=${key}&autoStart=1`);
}

/** Records along the route planned on the map. The plan stays, and its activity type may be another one. */
export function startRecorderWithPlannedRoute(activityType: unknown) {
  const { route, waypoints, routeName } = plannerState.getState();
  const planned = buildPlannedRouteFromLineAndWaypoints({
    lineSource: route.line,
    waypoints,
    routeName,
    distanceM: route.stats?.distance ?? null,
    source: 'map-planner',
  });
  startRecorderWithRoute(planned, activityType);
}

interface RouteFigures {
  /** Ascent and descent in metres, duration in seconds. */
  ascent?: number | null;
  descent?: number | null;
  duration?: number | null;
  activityType?: string | null;
  shortestRoute?: boolean;
}

/** Opens the map's planner with this route: on top of the current page, or in its place. */
export function openOnMap(
  route: PlannedRoute,
  { ascent, descent, duration, activityType, shortestRoute = false }: RouteFigures,
  open: 'push' | 'replace' = 'push',
) {
  locationStore.pendingMapRoute = {
    ...route,
    source: 'planned-route-map',
    ascentM: ascent ?? 0,
    descentM: descent ?? 0,
    durationS: duration ?? 0,
    activityType: normalizeActivityType(activityType),
    shortestRoute,
  };
  // The time makes each URL different, or the map wouldn't notice when the same route is opened again.
  navigation[open](`/(tabs)/map?pendingMapRoute=${Date.now()}`);
}

/** Returns the route that another screen has left for the map, and clears it. */
export function takePendingMapRoute(): PendingMapRoute | null {
  const { pendingMapRoute } = locationStore;
  locationStore.pendingMapRoute = null;
  return pendingMapRoute;
}
