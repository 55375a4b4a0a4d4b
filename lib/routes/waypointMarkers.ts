const MAX_MARKERS_OF_A_TRACK = 8;

/** "S" for the start, "F" for the finish, "S/F" if they're the same place, otherwise the number. */
export function routeWaypointMarkerLabel(index: number, count: number, isLoop = false): string {
  if (index === 0) return isLoop ? 'S/F' : 'S';
  return index === count - 1 ? 'F' : String(index);
}

/** A track shows only some of its markers, because its line already shows the way. */
export function showRouteWaypointMarker(index: number, count: number, isThinned: boolean): boolean {
  if (!isThinned || count <= MAX_MARKERS_OF_A_TRACK) return true;
  return index === count - 1 || index % Math.ceil((count - 1) / 3) === 0;
}

/** Includes the label, because the map redraws a marker only if its id changes. */
export const routeWaypointAnnotationId = (id: string, index: number, count: number, isLoop = false) =>
  `route-waypoint-${id}-${routeWaypointMarkerLabel(index, count, isLoop).toLowerCase().replace('/', '-')}`;
