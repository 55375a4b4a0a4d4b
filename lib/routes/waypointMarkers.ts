const MOST_MARKERS_OF_A_TRACK = 8;

/** "S" for the start, "F" for the finish, "S/F" where they are one, else the number. */
export function routeWaypointMarkerLabel(index: number, count: number, isLoop = false): string {
  if (index === 0) return isLoop ? 'S/F' : 'S';
  return index === count - 1 ? 'F' : String(index);
}

/** A track keeps few of its markers, since its own line tells the way. */
export function showRouteWaypointMarker(index: number, count: number, isThinned: boolean): boolean {
  if (!isThinned || count <= MOST_MARKERS_OF_A_TRACK) return true;
  return index === count - 1 || index % Math.ceil((count - 1) / 3) === 0;
}

/** Changes with the label: the map draws a marker anew only under another name. */
export const routeWaypointAnnotationId = (id: string, index: number, count: number, isLoop = false) =>
  `route-waypoint-${id}-${routeWaypointMarkerLabel(index, count, isLoop).toLowerCase().replace('/', '-')}`;
