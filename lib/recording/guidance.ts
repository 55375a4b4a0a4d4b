import { bearingDeg, distanceM, type LatLng, type LngLat } from '@/lib/geo';
import type { PlannedRoute } from '@/lib/routes/plannedRoute';
import { formatDist, roundHalfUp } from '@/lib/ui/format';
import { latLngOf, normaliseLatLngPoint, safeLngLatLine } from './points';

const ROUTE_GUIDANCE_MAX_DEVIATION_M = 150;

export const HEADING_LOOKBACK_POINTS = 20;
/** A route out and back on one path has two lines side by side. This close, the user may be on either. */
const SAME_PATH_M = 20;
/** The cosine of 60°. A segment leads the user's way if it differs from their heading by less than that. */
const SAME_WAY_COS = 0.5;

const HEADING_MIN_BASELINE_M = 15;
const HEADING_MAX_STEP_M = 100;
const HEADING_MAX_STEP_MS = 120_000;
const HEADING_MAX_SPEED_MPS = 40;

const METRES_PER_DEGREE_LNG = 111_320;
const METRES_PER_DEGREE_LAT = 110_540;

interface RouteSegmentMatch {
  /** The segment runs from this point of the line to the next. */
  segmentIndex: number;
  /** How far along the segment, 0 to 1. */
  fraction: number;
  distanceM: number;
}

interface RoutePosition {
  /** Metres along the line. */
  completed: number;
  segmentIndex: number;
  fraction: number;
  /** The end of the closest segment. */
  nextWaypoint: LngLat;
  distanceFromRouteM: number;
}

export type RouteProgress =
  | { status: 'off-route'; distanceFromRouteM: number }
  | {
      status: 'on-route';
      completed: number;
      remaining: number;
      percent: number;
      segmentIndex: number;
      nextPoint: LngLat;
      nextWaypoint: { name: string; distanceM: number; bearing: number };
      /** The direction of the route a little further on; null at its end. */
      aheadBearing: number | null;
    };

export interface RouteInstruction {
  name: string;
  distanceText: string;
  direction: string;
  instruction: string | null;
}

const sinDeg = (degrees: number) => Math.sin((degrees * Math.PI) / 180);
const cosDeg = (degrees: number) => Math.cos((degrees * Math.PI) / 180);

/** Finds the closest segment. If several lie side by side, prefers one that leads the user's way. */
function closestRouteSegment(
  line: readonly LngLat[],
  position: LatLng,
  heading: number | null = null,
): RouteSegmentMatch | null {
  const origin = line[0];
  if (!origin || !Number.isFinite(position.lat) || !Number.isFinite(position.lng)) return null;
  // Over the length of a walk, the earth can be treated as flat.
  const [lng0, lat0] = origin;
  const metresPerLng = METRES_PER_DEGREE_LNG * cosDeg(lat0);
  const px = (position.lng - lng0) * metresPerLng;
  const py = (position.lat - lat0) * METRES_PER_DEGREE_LAT;

  const [hx, hy] = heading === null ? [0, 0] : [sinDeg(heading), cosDeg(heading)];

  let best: RouteSegmentMatch | null = null;
  let onTheWay: RouteSegmentMatch | null = null;
  let [ax, ay] = [0, 0];
  for (let end = 1; end < line.length; end++) {
    const [lng, lat] = line[end]!;
    const bx = (lng - lng0) * metresPerLng;
    const by = (lat - lat0) * METRES_PER_DEGREE_LAT;
    const [dx, dy] = [bx - ax, by - ay];
    const length = dx * dx + dy * dy;
    if (length > 0) {
      const fraction = Math.min(1, Math.max(0, ((px - ax) * dx + (py - ay) * dy) / length));
      const awayM = Math.hypot(px - ax - fraction * dx, py - ay - fraction * dy);
      const match = { segmentIndex: end - 1, fraction, distanceM: awayM };
      if (!best || awayM < best.distanceM) best = match;
      const isOnTheWay = dx * hx + dy * hy > SAME_WAY_COS * Math.sqrt(length);
      if (isOnTheWay && (!onTheWay || awayM < onTheWay.distanceM)) onTheWay = match;
    }
    [ax, ay] = [bx, by];
  }
  return best && onTheWay && onTheWay.distanceM <= best.distanceM + SAME_PATH_M ? onTheWay : best;
}

const measured = new WeakMap<readonly LngLat[], number[]>();

/** Metres from the start of the line to one of its points. Each line is measured only once. */
function routeDistanceAlong(line: readonly LngLat[], index: number): number {
  let lengthsM = measured.get(line);
  if (!lengthsM) {
    let total = 0;
    lengthsM = line.map((point, at) => {
      const previous = line[at - 1];
      if (previous) total += distanceM(latLngOf(previous), latLngOf(point));
      return total;
    });
    measured.set(line, lengthsM);
  }
  return lengthsM[index] ?? 0;
}

function locateDistanceAlongRoute(
  line: readonly LngLat[],
  position: LatLng,
  heading: number | null = null,
): RoutePosition | null {
  const match = closestRouteSegment(line, position, heading);
  if (!match) return null;
  const { segmentIndex, fraction } = match;
  const fromM = routeDistanceAlong(line, segmentIndex);
  return {
    completed: fromM + (routeDistanceAlong(line, segmentIndex + 1) - fromM) * fraction,
    segmentIndex,
    fraction,
    nextWaypoint: line[segmentIndex + 1]!,
    distanceFromRouteM: match.distanceM,
  };
}

/** What stays the same while the user moves: the line, its length, and where along it the waypoints are. */
function prepare(route: PlannedRoute) {
  const line = safeLngLatLine(route.line);
  const waypoints = (route.waypoints ?? []).flatMap((entry) => {
    const waypoint = normaliseLatLngPoint(entry);
    const place = waypoint && locateDistanceAlongRoute(line, waypoint);
    return waypoint && place ? [{ ...waypoint, completed: place.completed }] : [];
  });
  const givenM = route.distanceM ?? 0;
  const totalM = givenM > 0 ? givenM : routeDistanceAlong(line, line.length - 1);
  return { line, waypoints, totalM };
}

const prepared = new WeakMap<PlannedRoute, ReturnType<typeof prepare>>();

function preparedRoute(route: PlannedRoute) {
  const known = prepared.get(route) ?? prepare(route);
  prepared.set(route, known);
  return known;
}

/** How far ahead to look for the next turn. The line's next point may be only a step away, to one side. */
const TURN_AHEAD_M = 50;

/** The place this many metres along the line. */
function placeAlong(line: readonly LngLat[], alongM: number): LngLat {
  let end = 1;
  while (end < line.length - 1 && routeDistanceAlong(line, end) < alongM) end++;
  const fromM = routeDistanceAlong(line, end - 1);
  const lengthM = routeDistanceAlong(line, end) - fromM;
  const part = lengthM > 0 ? Math.min(1, Math.max(0, (alongM - fromM) / lengthM)) : 1;
  const [[lng, lat], [endLng, endLat]] = [line[end - 1]!, line[end]!];
  return [lng + (endLng - lng) * part, lat + (endLat - lat) * part];
}

export function deriveRouteProgress(
  route: PlannedRoute | null | undefined,
  position: LatLng | null | undefined,
  heading: number | null = null,
): RouteProgress | null {
  if (!route || !position) return null;
  const { line, waypoints, totalM } = preparedRoute(route);
  if (!Number.isFinite(totalM) || totalM <= 0) return null;
  const place = locateDistanceAlongRoute(line, position, heading);
  if (!place) return null;
  const { distanceFromRouteM, segmentIndex, nextWaypoint: nextPoint } = place;
  if (distanceFromRouteM > ROUTE_GUIDANCE_MAX_DEVIATION_M) return { status: 'off-route', distanceFromRouteM };

  const completed = Math.min(totalM, place.completed);
  let next = { name: 'Next point', ...latLngOf(nextPoint), distanceM: Number.POSITIVE_INFINITY };
  for (const waypoint of waypoints) {
    if (waypoint.completed <= place.completed) continue;
    const awayM = distanceM(position, waypoint);
    if (awayM < next.distanceM) next = { ...waypoint, distanceM: awayM };
  }
  const ahead = latLngOf(placeAlong(line, place.completed + TURN_AHEAD_M));
  return {
    status: 'on-route',
    completed,
    remaining: Math.max(0, totalM - completed),
    percent: Math.min(100, Math.max(0, (completed / totalM) * 100)),
    segmentIndex,
    nextPoint,
    nextWaypoint: {
      name: next.name,
      distanceM: distanceM(position, next),
      bearing: bearingDeg(position, next),
    },
    // This close, the direction is unreliable: a user who has arrived would be told to turn back.
    aheadBearing: distanceM(position, ahead) < HEADING_MIN_BASELINE_M ? null : bearingDeg(position, ahead),
  };
}

/** The direction of the last metres walked, or null after a gap, a jump or a long rest. */
export function bearingFromRecentMovement(points: readonly (LatLng & { time?: number })[]): number | null {
  const newest = points.at(-1);
  if (!newest) return null;
  const oldest = Math.max(0, points.length - HEADING_LOOKBACK_POINTS);
  for (let index = points.length - 2; index >= oldest; index--) {
    const [from, to] = [points[index]!, points[index + 1]!];
    const stepM = distanceM(from, to);
    if (stepM > HEADING_MAX_STEP_M) return null;
    const stepMs = Number(to.time) - Number(from.time);
    if (Number.isFinite(stepMs)) {
      const isContinuous = stepMs > 0 && stepMs < HEADING_MAX_STEP_MS;
      if (!isContinuous || stepM / (stepMs / 1000) > HEADING_MAX_SPEED_MPS) return null;
    }
    if (distanceM(from, newest) >= HEADING_MIN_BASELINE_M) return bearingDeg(from, newest);
  }
  return null;
}

export function routeTurnInstruction(heading: number | null, bearing: number | null): string | null {
  if (heading === null || bearing === null) return null;
  const delta = ((bearing - heading + 540) % 360) - 180;
  const side = delta > 0 ? 'right' : 'left';
  const turn = Math.abs(delta);
  if (turn <= 15) return 'Keep straight';
  if (turn <= 45) return `Turn slightly ${side}`;
  return turn <= 90 ? `Turn ${side}` : `Take a sharp ${side}`;
}

const COMPASS = ['N', 'NE', 'E', 'SE', 'S', 'SW', 'W', 'NW'];

export const compassDir = (bearing: number | null): string =>
  bearing === null ? '—' : (COMPASS[roundHalfUp(bearing / 45) % 8] ?? '—');

export function formatRouteInstruction(
  progress: RouteProgress | null,
  heading: number | null,
): RouteInstruction | null {
  if (progress?.status !== 'on-route') return null;
  const { name, distanceM, bearing } = progress.nextWaypoint;
  return {
    name,
    distanceText: formatDist(distanceM),
    direction: compassDir(bearing),
    instruction: routeTurnInstruction(heading, progress.aheadBearing),
  };
}
