import { createStore } from 'zustand/vanilla';
import { webApi } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import { createIdempotencyKeys } from '@/lib/api/idempotencyKeys';
import { asObject, asText, readPositiveId } from '@/lib/api/read';
import { activityEdits } from '@/lib/changes/activityEdits';
import type { LngLat } from '@/lib/geo';
import { requestAsUser } from '@/lib/session/asUser';
import { onAccountChange } from '@/lib/session/onAccountChange';
import { createSignal } from '@/lib/signal';
import { buildPlannerGpx } from './gpxText';
import { isRouteReady, type PlannerState, plannerState } from './plannerState';
import { renewRouteLibrary } from './routeLibrary';
import { segmentRoutingMode } from './waypoints';

const SAVE_TIMEOUT_MS = 30_000;

/** Signature of the plan that was saved last. The current plan counts as saved while its signature is the same. */
export const savedPlan = createStore<{ signature: string | null }>(() => ({ signature: null }));
/** Its id in the library, if the service has told it. */
let savedId: number | null = null;

/** Emitted when a route has been added to the library. */
export const routeSaved = createSignal();

const requestKeys = createIdempotencyKeys();

onAccountChange(() => {
  requestKeys.renew();
  savedPlan.setState({ signature: null });
});

// If the saved plan was deleted, the user must be able to save it again.
activityEdits.removed.subscribe(() => {
  if (savedId && !activityEdits.exists(savedId)) savedPlan.setState({ signature: null });
});

/** Identifies a plan by everything that is saved. A plan saved without heights can be saved again once it has them. */
export const planSignature = ({ waypoints, route, routeName, activityType, routePriority }: PlannerState) =>
  JSON.stringify({
    name: routeName.trim(),
    activityType,
    routePriority,
    hasHeights: !route.stats?.elevationUnavailable,
    waypoints: waypoints.map((waypoint) => ({
      lat: waypoint.lat,
      lng: waypoint.lng,
      name: waypoint.name,
      routingMode: segmentRoutingMode(waypoint),
    })),
  });

/** The path preference that the line really follows. Some or all of its legs may be straight. */
function priorityUsed({ waypoints, routePriority }: PlannerState): string {
  const modes = new Set(waypoints.slice(1).map(segmentRoutingMode));
  if (modes.size > 1) return 'mixed';
  return modes.has('direct') ? 'direct' : routePriority;
}

/** The plan as a GPX document. Without a line, it leads straight from waypoint to waypoint. */
export function gpxOfPlan({ waypoints, route, routeName, activityType }: PlannerState): string {
  const points = waypoints.map(({ lng, lat }): LngLat => [lng, lat]);
  return buildPlannerGpx({ name: routeName, activityType, line: route.line.length ? route.line : points });
}

/** Adds the plan to the user's library. False if the route isn't ready; rejects if the service refuses. */
export async function saveRoute(): Promise<boolean> {
  const planner = plannerState.getState();
  const { waypoints, route, activityType, routePriority } = planner;
  if (!isRouteReady(planner) || !route.stats) return false;
  const { distance, ascent, descent, duration } = route.stats;
  // The plan may be changed while the request is on its way.
  const signature = planSignature(planner);
  const request = jsonBody({
    // The library leaves out routes without a name.
    name: planner.routeName.trim() ? planner.routeName : 'Scarrowden Route',
    description: `Custom ${activityType} route`,
    distance,
    ascent,
    descent,
    duration,
    activityType,
    mapPoints: route.line,
    waypoints,
    gpxData: gpxOfPlan(planner),
    shortestRoute: routePriority === 'shortest',
    routePriorityUsed: priorityUsed(planner),
  });
  const options = { ...request, timeoutMs: SAVE_TIMEOUT_MS, throwOnHttpError: false };
  const reply = await requestAsUser(webApi('/route/save'), await requestKeys.add(options, signature));
  // Pass on only the service's own reason. With an empty message, the caller shows its general one.
  if (!reply.ok) throw new Error(asText(asObject(await reply.json()).error) ?? '');
  savedId = readPositiveId(asObject(await reply.json().catch(() => null)).id);
  requestKeys.renew();
  savedPlan.setState({ signature });
  routeSaved.emit();
  renewRouteLibrary();
  return true;
}
