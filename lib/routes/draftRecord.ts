import type { Feature, FeatureCollection, LineString } from 'geojson';
import { asObject, isObject, parseJson, readNumber } from '@/lib/api/read';
import { isLatitude, isLongitude } from '@/lib/geo';
import type { RouteStats } from './routeFigures';
import type { RouteWaypoint } from './waypoints';

type DrawnRoute = Feature<LineString> | FeatureCollection<LineString> | null;

/**
 * A route that is being planned and isn't saved to the library yet. The planner checks the `unknown` members itself.
 */
export interface RoutePlannerDraft {
  waypoints: RouteWaypoint[];
  routeName?: string;
  activityType?: unknown;
  routePriority?: unknown;
  nextLegMagnetEnabled?: unknown;
  importedTraceDraft?: boolean;
  routeGeoJSON?: DrawnRoute;
  confirmedRouteGeoJSON?: DrawnRoute;
  directRouteGeoJSON?: DrawnRoute;
  /** The waypoints and settings that the line was calculated for. */
  routeSignature?: unknown;
  routeSettings?: unknown;
  routedRuns?: unknown;
  routeStats?: RouteStats | null;
  routeFells?: unknown[];
  /** The user's own plan that this one replaced. Undo brings it back. */
  replaced?: RoutePlannerDraft;
  /** Milliseconds since the epoch. */
  savedAt: number;
}

/** A draft as it's stored on the phone. */
export interface StoredRouteDraft extends RoutePlannerDraft {
  ownerUserId?: string;
  version: 3;
}

const MAX_WAYPOINTS = 100;
const MAX_FELLS = 500;
const MAX_FEATURES = 100;
const MAX_LINE_POINTS = 20_000;
const MAX_PROFILE_HEIGHTS = 30_000;

const isList = (value: unknown, maxLength: number): value is unknown[] =>
  Array.isArray(value) && value.length <= maxLength;

const isWaypoint = (value: unknown) => {
  const { lat, lng } = asObject(value);
  return isLatitude(readNumber(lat)) && isLongitude(readNumber(lng));
};

const isPosition = (value: unknown) =>
  Array.isArray(value) && isLongitude(readNumber(value[0])) && isLatitude(readNumber(value[1]));

/** The number of points in a line, or 0 if it can't be drawn. */
function countLinePoints(feature: unknown): number {
  const { type, coordinates } = asObject(asObject(feature).geometry);
  const isLine =
    type === 'LineString' &&
    isList(coordinates, MAX_LINE_POINTS) &&
    coordinates.length >= 2 &&
    coordinates.every(isPosition);
  return isLine ? coordinates.length : 0;
}

function validRouteGeometry(value: unknown): boolean {
  if (value === undefined || value === null) return true;
  const { type, features } = asObject(value);
  if (type === 'Feature') return countLinePoints(value) > 0;
  if (type !== 'FeatureCollection' || !isList(features, MAX_FEATURES)) return false;
  const counts = features.map(countLinePoints);
  return !counts.includes(0) && counts.reduce((sum, count) => sum + count, 0) <= MAX_LINE_POINTS;
}

const isProfile = (value: unknown) =>
  value === undefined ||
  (isList(value, MAX_PROFILE_HEIGHTS) && value.every((height) => readNumber(height) !== undefined));

function validRouteStats(value: unknown): boolean {
  if (value === undefined || value === null) return true;
  if (!isObject(value)) return false;
  const { distance, duration, ascent, descent, elevationProfile, pendingLoopBaseProfile } = value;
  return (
    [distance, duration, ascent, descent].every((amount) => (readNumber(amount) ?? -1) >= 0) &&
    isProfile(elevationProfile) &&
    isProfile(pendingLoopBaseProfile)
  );
}

const isAbsentOr = (type: 'string' | 'boolean', value: unknown) =>
  value === undefined || typeof value === type;

function isSound(value: unknown): boolean {
  const draft = asObject(value);
  return (
    readNumber(draft.savedAt) !== undefined &&
    isList(draft.waypoints, MAX_WAYPOINTS) &&
    draft.waypoints.every(isWaypoint) &&
    isAbsentOr('string', draft.ownerUserId) &&
    isAbsentOr('string', draft.routeName) &&
    isAbsentOr('boolean', draft.importedTraceDraft) &&
    [draft.routeGeoJSON, draft.confirmedRouteGeoJSON, draft.directRouteGeoJSON].every(validRouteGeometry) &&
    validRouteStats(draft.routeStats) &&
    (draft.routeFells === undefined || isList(draft.routeFells, MAX_FELLS)) &&
    (draft.replaced === undefined || isSound(draft.replaced))
  );
}

/** Reads a stored draft. Null if the planner couldn't open it. */
export function validDraft(text: string): StoredRouteDraft | null {
  const draft = asObject(parseJson(text));
  const savedAt = readNumber(draft.savedAt);
  return isSound(draft) ? ({ ...draft, savedAt, version: 3 } as unknown as StoredRouteDraft) : null;
}
