import { isClassifiedFell } from '@/lib/hills/classifications';
import {
  buildPlannedRouteFromLineAndWaypoints,
  buildPlannedRouteFromRawRoutePoints,
  type PlannedRoute,
} from '@/lib/routes/plannedRoute';
import { formatDate, formatDistance, formatDuration, roundHalfUp } from '@/lib/ui/format';
import type { ActivityDetail } from './activityDetail';
import type { ActivityRecords } from './activityParts';
import type { ActivityFell } from './activityPlaces';
import { ROUTE_COLOUR } from './cardContent';
import { activityBadge, isJournalActivity } from './labels';

/** Values for an activity's page that are derived from its records. */
export function pageFacts(activity: ActivityDetail, { gpx }: ActivityRecords) {
  const badge = activityBadge(activity.activityType);
  return {
    badge,
    accentColour: badge?.color ?? ROUTE_COLOUR,
    isJournal: isJournalActivity(activity),
    hasRouteLine: activity.mapPoints !== null || gpx?.mapPoints != null || activity.hasGpx,
    dateLabel: (formatDate(activity.startTime || activity.createdAt) ?? '—').toUpperCase(),
    peaks: activity.baggedFells.filter(isClassifiedFell),
    visited: activity.taggedFells.filter(isClassifiedFell),
    locatedPeaks: activity.baggedFells.filter(isLocated),
  };
}

export type PageFacts = ReturnType<typeof pageFacts>;

const isLocated = ({ lat, lng }: ActivityFell) => lat !== null && lng !== null;

/** The main figures with their labels. Those that are 0 or unknown are left out. */
export const heroStats = ({ distance, ascent, duration, pace }: ActivityDetail) =>
  [
    { label: 'Distance', value: distance > 0 && formatDistance(distance, { m: null }) },
    { label: 'Ascent', value: ascent > 0 && `${roundHalfUp(ascent)}m` },
    { label: 'Time', value: duration > 0 && formatDuration(duration) },
    { label: 'Pace', value: pace },
  ].filter((figure): figure is { label: string; value: string } => Boolean(figure.value));

/** The route for the recorder, with the places that it names on the way. Null without a line. */
export function routeToRecord(activity: ActivityDetail, { gpx }: ActivityRecords): PlannedRoute | null {
  return buildPlannedRouteFromRawRoutePoints({
    rawRoutePoints: gpx?.mapPoints ?? activity.mapPoints,
    extraWaypoints: [
      activity.waypoints,
      gpx?.waypoints,
      activity.route?.waypoints,
      gpx?.route?.waypoints,
      activity.baggedFells,
      gpx?.baggedFells,
    ].flatMap((places): unknown[] => places ?? []),
    fallbackName: activity.name,
    activityDistanceM: activity.distance,
    source: 'activity-detail',
  });
}

/** The route for the planner. It contains only the route's own waypoints, not the hills on the way. */
export function routeToPlan(activity: ActivityDetail, { gpx }: ActivityRecords): PlannedRoute | null {
  const waypoints = [
    activity.waypoints,
    activity.route?.waypoints,
    gpx?.waypoints,
    gpx?.route?.waypoints,
  ].find((places) => places?.length);
  return buildPlannedRouteFromLineAndWaypoints({
    lineSource: gpx?.mapPoints ?? activity.mapPoints,
    waypoints: waypoints ?? [],
    routeName: activity.name,
    distanceM: activity.distance,
    source: 'planned-route-map',
  });
}
