import { useStore } from 'zustand';
import { activityTypeColor } from '@/lib/activityTypes';
import { mapScreen, pressGuard } from '@/lib/mapScreen/mapScreen';
import { findHill, handleHillChoice, isPickingPoint } from '@/lib/mapScreen/presses';
import { plannerState } from '@/lib/routes/plannerState';
import { routePlanner } from '@/lib/routes/routePlanner';
import { routeWaypointAnnotationId, showRouteWaypointMarker } from '@/lib/routes/waypointMarkers';
import type { RouteWaypoint } from '@/lib/routes/waypoints';
import { isRouteLooped } from '@/lib/routes/waypoints';
import { MapMarker } from '@/platform/mapView';
import { useRouteIsShown } from './RouteSources';
import { RouteWaypointMarker } from './RouteWaypointMarker';

const AFTER_LOOP_OFFER_MS = 800;

/**
 * A press on the start of an open route offers to close the loop. A press on a hill's marker counts as a press on the
 * hill, unless the user is adding points to the route.
 */
function press(waypoint: RouteWaypoint, index: number, isLooped: boolean) {
  if (mapScreen.getState().overlay) return;
  const { planningActive, waypoints } = plannerState.getState();
  if (index === 0 && !isLooped && waypoints.length >= 2 && !isPickingPoint()) {
    pressGuard.suppressMapPresses(AFTER_LOOP_OFFER_MS);
    return void routePlanner.promptLoopBackToStart();
  }
  const isMeant = waypoint.isFell && (isPickingPoint() || !planningActive);
  const hill = isMeant && findHill(waypoint);
  if (hill) handleHillChoice(hill);
}

export function WaypointMarkers() {
  const { waypoints, route, activityType } = useStore(plannerState);
  const isShown = useRouteIsShown();
  const isLooped = isRouteLooped(waypoints);
  const total = waypoints.length;
  if (!isShown) return null;
  return waypoints.map((waypoint, index) => {
    // In a loop, the last point is at the same place as the first.
    const isHidden = isLooped && index === total - 1;
    if (isHidden || !showRouteWaypointMarker(index, total, route.loadedTraceMode)) return null;
    const { id, lng, lat, name, isFell } = waypoint;
    return (
      <MapMarker
        key={routeWaypointAnnotationId(id, index, total, isLooped)}
        position={[lng, lat]}
        label={`${isFell ? 'Hill' : 'Route'} waypoint: ${name}`}
        onPress={() => press(waypoint, index, isLooped)}
      >
        <RouteWaypointMarker
          {...waypoint}
          index={index}
          total={total}
          isLoop={isLooped}
          startColor={activityTypeColor(activityType)}
        />
      </MapMarker>
    );
  });
}
