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
/** The second tap of a cold finger, on a phone that is busy opening the recorder. */
const SECOND_TAP_MS = 1000;

let startedAt = Number.NEGATIVE_INFINITY;

/** Tabs are now where the start button was: a second tap would open one and leave the recorder. */
export const isSecondTapOnStart = () => performance.now() - startedAt < SECOND_TAP_MS;

async function offerWayBack() {
  const isWanted = await confirm({
    title: LIVE_RECORDING_IN_PROGRESS_TITLE,
    message: LIVE_RECORDING_IN_PROGRESS_MESSAGE,
    yes: 'Return to activity',
    no: 'Stay here',
  });
  if (isWanted) navigation.push(RECORDER);
}

/**
 * Whether a new recording may begin. An unfinished one comes first: the user is offered the way back to it. Without
 * a known account, which `isAvailable` tells, the user is told so.
 */
export function mayStartRecording(isAvailable = true): boolean {
  if (hasRecoverableLiveRecordingSession(locationStore)) {
    void offerWayBack();
    return false;
  }
  if (!isAvailable) {
    void dialog.tell(LIVE_RECORDING_UNAVAILABLE_TITLE, LIVE_RECORDING_UNAVAILABLE_MESSAGE, 'Got it');
  }
  return isAvailable;
}

/** Opens the recorder, which starts at once: along the route, or freely without one. */
export function recordAlong(route: PlannedRoute | null, activityType: unknown) {
  const key = normalizeActivityType(activityType);
  locationStore.activeActivityTypeKey = key;
  if (route) {
    locationStore.plannedRoute = route;
    locationStore.plannedRouteDistM = route.distanceM;
  } else clearPlannedRouteContext();
  startedAt = performance.now();
  navigation.push(`${RECORDER}?activityType=${key}&autoStart=1`);
}

/** Opens the recorder along the plan on the map, which stays as it is, for whatever activity it was planned. */
export function recordPlan(activityType: unknown) {
  const { route, waypoints, routeName } = plannerState.getState();
  const planned = buildPlannedRouteFromLineAndWaypoints({
    lineSource: route.line,
    waypoints,
    routeName,
    distanceM: route.stats?.distance ?? null,
    source: 'map-planner',
  });
  recordAlong(planned, activityType);
}

interface RouteFigures {
  /** Metres, and seconds. */
  ascent?: number | null;
  descent?: number | null;
  duration?: number | null;
  activityType?: string | null;
  shortestRoute?: boolean;
  difficulty?: string | null;
}

/** Opens the map with the route as the one being planned. */
export function openOnMap(
  route: PlannedRoute,
  { ascent, descent, duration, activityType, shortestRoute = false, difficulty }: RouteFigures,
) {
  locationStore.pendingMapRoute = {
    ...route,
    source: 'planned-route-map',
    ascentM: ascent ?? 0,
    descentM: descent ?? 0,
    durationS: duration ?? 0,
    activityType: normalizeActivityType(activityType),
    shortestRoute,
    difficulty,
  };
  // Another text each time, or the map wouldn't notice that the same route is opened again.
  navigation.push(`/(tabs)/map?pendingMapRoute=${Date.now()}`);
}

/** The route that another screen has left for the map, once. */
export function takePendingMapRoute(): PendingMapRoute | null {
  const { pendingMapRoute } = locationStore;
  locationStore.pendingMapRoute = null;
  return pendingMapRoute;
}
