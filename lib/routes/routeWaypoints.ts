import { asObject, asText, isObject, type JsonObject, readNumber, readText } from '@/lib/api/read';
import { distanceM, type LatLng, type LngLat } from '@/lib/geo';
import type { FellClassificationFlag } from '@/lib/hills/classifications';
import { normaliseRawPayload } from './routePayload';
import { evenlySample, parseCoordinateCandidate, parseCoordinatePair } from './routePositions';

/** The maximum number of waypoints read from a list: 30, and one more for the return to the start. */
export const MAX_PARSED_ROUTE_WAYPOINTS = 31;

const END_TOLERANCE_M = 750;

export const ROUTE_FELL_FLAGS = [
  'isWainwright',
  'isWainwrightOutlying',
  'isMunro',
  'isBirkett',
  'isHewitt',
  'isNuttall',
  'isMarilyn',
  'isCorbett',
  'isGraham',
  'isDonald',
  'isFellranger',
  'isSynge',
  'isSimm',
  'isHump',
  'isDewey',
  'isTump',
] as const satisfies FellClassificationFlag[];

const HEIGHTS = ['metres', 'height', 'heightM', 'fellHeight'] as const;

/** A waypoint of a route. On a hill, it also has the hill's details. */
export interface PlannedRouteWaypoint
  extends LatLng,
    Partial<Record<(typeof ROUTE_FELL_FLAGS)[number], true>>,
    Partial<Record<(typeof HEIGHTS)[number], number>> {
  name: string;
  isFell?: boolean;
  id?: string;
  fellId?: string;
  slug?: string;
  classification?: string;
  color?: string;
  /** How the leg that leads to this waypoint runs: "magnet" follows paths, "direct" is a straight line. */
  routingMode?: 'direct' | 'magnet';
}

/** A hex colour that maps accept, or null. */
export function readHexColour(value: unknown): string | null {
  const text = asText(value)?.trim();
  return text && /^#[0-9a-f]{3}(?:[0-9a-f]{3}(?:[0-9a-f]{2})?)?$/i.test(text) ? text : null;
}

export const readCutId = (value: unknown) =>
  typeof value === 'string' || typeof value === 'number' ? String(value).slice(0, 200) : null;

/** The record without its null and undefined members. */
const withoutBlanks = (record: JsonObject): JsonObject =>
  Object.fromEntries(Object.entries(record).filter(([, value]) => value !== null && value !== undefined));

function parseWaypointPoint(value: unknown): (Partial<PlannedRouteWaypoint> & LatLng) | null {
  if (Array.isArray(value)) {
    const pair = parseCoordinatePair(value);
    return pair && { lng: pair[0], lat: pair[1] };
  }
  const found = parseCoordinateCandidate(value);
  if (!found || !isObject(value)) return null;
  const amounts = HEIGHTS.map((key) => [key, readNumber(value[key])] as const);
  const { routingMode } = value;
  return {
    lng: found[0],
    lat: found[1],
    ...(value.isFell === true && { isFell: true }),
    ...withoutBlanks({
      name: readText(value.name, 500),
      id: readCutId(value.id),
      fellId: readCutId(value.fellId),
      slug: asText(value.slug)?.slice(0, 500),
      classification: asText(value.classification)?.slice(0, 200),
      color: readHexColour(value.color),
      routingMode: routingMode === 'direct' || routingMode === 'magnet' ? routingMode : null,
    }),
    ...Object.fromEntries(amounts.filter(([, amount]) => (amount ?? -1) >= 0)),
    ...Object.fromEntries(
      ROUTE_FELL_FLAGS.filter((flag) => value[flag] === true).map((flag) => [flag, true]),
    ),
  };
}

function readWaypointList(list: unknown[]): PlannedRouteWaypoint[] {
  return evenlySample(list, MAX_PARSED_ROUTE_WAYPOINTS).flatMap((entry, i) => {
    const waypoint = parseWaypointPoint(entry);
    return waypoint ? [{ ...waypoint, name: waypoint.name ?? `Waypoint ${i + 1}` }] : [];
  });
}

const isNear = (waypoint: LatLng, [lng, lat]: LngLat, toleranceM: number) =>
  distanceM(waypoint, { lng, lat }) <= toleranceM;

/** Whether the waypoints start and end near the ends of the line. True if there is no line to compare with. */
export function routeWaypointsMatchLine(
  waypoints: LatLng[],
  line: LngLat[],
  toleranceM = END_TOLERANCE_M,
): boolean {
  const [start, finish] = [line[0], line.at(-1)];
  if (!start || !finish || line.length < 2) return true;
  const [first, last] = [waypoints[0], waypoints.at(-1)];
  if (!first || !last || waypoints.length < 2) return false;
  return isNear(first, start, toleranceM) && isNear(last, finish, toleranceM);
}

/** Waypoints at the start and finish of a line. Empty without a line. */
export function lineEnds(line: LngLat[]): PlannedRouteWaypoint[] {
  const [start, finish] = [line[0], line.at(-1)];
  if (!start || !finish || line.length < 2) return [];
  return [
    { name: 'Start', lng: start[0], lat: start[1] },
    { name: 'Finish', lng: finish[0], lat: finish[1] },
  ];
}

function firstFilledList(values: unknown[]): unknown[] | null {
  for (const value of values) {
    const list = normaliseRawPayload(value);
    if (Array.isArray(list) && list.length > 0) return list;
  }
  return null;
}

/** Reads a route's waypoints from any supported format. If none fit the line, the line's two ends are returned. */
export function parseRouteWaypoints(payload: unknown, line: LngLat[]): PlannedRouteWaypoint[] {
  const record = asObject(normaliseRawPayload(payload));
  const route = asObject(normaliseRawPayload(record.route));
  const mapPoints = asObject(normaliseRawPayload(record.mapPoints));
  const properties = asObject(record.properties);
  const isFeature = record.type === 'Feature' && asObject(record.geometry).coordinates != null;
  const sources = [
    firstFilledList([
      record.waypoints,
      route.waypoints,
      mapPoints.waypoints,
      properties.waypoints,
      record.points,
      route.points,
      mapPoints.points,
    ]),
    isFeature ? firstFilledList([properties.waypoints]) : null,
  ];
  for (const source of sources) {
    const waypoints = source ? readWaypointList(source) : [];
    if (waypoints.length >= 2 && routeWaypointsMatchLine(waypoints, line)) return waypoints;
  }
  return lineEnds(line);
}

export const normalisePlannedWaypoints = (list: unknown[]): PlannedRouteWaypoint[] =>
  list
    .map(parseWaypointPoint)
    .filter((waypoint) => waypoint !== null)
    .map((waypoint) => ({ ...waypoint, name: waypoint.name ?? 'Waypoint' }));
