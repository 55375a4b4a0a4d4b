import { createStore } from 'zustand/vanilla';
import { webApi } from '@/lib/api/address';
import { jsonBody } from '@/lib/api/client';
import { asObject, asText } from '@/lib/api/read';
import { createRequestKeys } from '@/lib/api/requestKey';
import type { LngLat } from '@/lib/geo';
import { whenAccountChanges } from '@/lib/session/accountForgotten';
import { requestAsUser } from '@/lib/session/asUser';
import { createSignal } from '@/lib/signal';
import { buildPlannerGpx } from './gpxText';
import { isRouteReady, type PlannerState, plannerState } from './plannerState';
import { loadRouteLibrary } from './routeLibrary';
import { segmentRoutingMode } from './waypoints';

const SAVE_TIMEOUT_MS = 30_000;

/** What was saved last: the plan counts as saved while it is the same. */
export const savedPlan = createStore<{ signature: string | null }>(() => ({ signature: null }));

/** The library has one more route. */
export const routeSaved = createSignal();

const requestKeys = createRequestKeys();

whenAccountChanges(() => {
  requestKeys.renew();
  savedPlan.setState({ signature: null });
});

/** Names a plan by all that is saved of it. Figures that were still missing are worth saving again. */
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

/** The preference that the line really followed. */
function priorityUsed({ waypoints, routePriority }: PlannerState): string {
  const modes = new Set(waypoints.slice(1).map(segmentRoutingMode));
  if (modes.size > 1) return 'mixed';
  return modes.has('direct') ? 'direct' : routePriority;
}

/** The plan as a GPX document: without a line, from point to point. */
export function gpxOfPlan({ waypoints, route, routeName, activityType }: PlannerState): string {
  const points = waypoints.map(({ lng, lat }): LngLat => [lng, lat]);
  return buildPlannerGpx({ name: routeName, activityType, line: route.line.length ? route.line : points });
}

/** Adds the plan to the user's library. Rejects when the service doesn't agree. */
export async function saveRoute(): Promise<boolean> {
  const planner = plannerState.getState();
  const { waypoints, route, activityType, routePriority } = planner;
  if (!isRouteReady(planner) || !route.stats) return false;
  const { distance, ascent, descent, duration, difficulty } = route.stats;
  // The plan may be changed while the request is on its way.
  const signature = planSignature(planner);
  const request = jsonBody({
    name: planner.routeName.trim() || 'Scarrowden Route',
    description: `Custom ${activityType} route`,
    distance,
    ascent,
    descent,
    duration,
    difficulty,
    activityType,
    mapPoints: route.line,
    waypoints,
    gpxData: gpxOfPlan(planner),
    shortestRoute: routePriority === 'shortest',
    routePriorityUsed: priorityUsed(planner),
  });
  const options = { ...request, timeoutMs: SAVE_TIMEOUT_MS, throwOnHttpError: false };
  const reply = await requestAsUser(webApi('/route/save'), await requestKeys.add(options, signature));
  // Only a reason of the service's own says more than that it didn't work.
  if (!reply.ok) throw new Error(asText(asObject(await reply.json()).error) ?? '');
  requestKeys.renew();
  savedPlan.setState({ signature });
  routeSaved.emit();
  // Tomorrow there may be no signal: the phone keeps the library with the new route in it.
  void loadRouteLibrary().catch(() => {});
  return true;
}
