import type { LngLat } from '@/lib/maps/geo';

export interface PlannedRouteWaypoint {
  lat: number;
  lng: number;
  /** May be empty. */
  name: string;
}

/** A route to follow, as the recorder and the map take it over. */
export interface PlannedRoute {
  name: string;
  distanceM: number | null;
  line: LngLat[];
  waypoints: PlannedRouteWaypoint[];
  source: 'planned-route' | 'planned-route-map' | 'map-planner' | 'activity-detail';
}

/** A planned route left for the map to open once. */
export interface PendingMapRoute extends PlannedRoute {
  source: 'planned-route-map';
  ascentM: number | null;
  descentM: number | null;
  durationS: number | null;
  activityType: string;
}
