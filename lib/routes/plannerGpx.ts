import { distanceM, isLatitude, isLongitude, type LatLng, type LngLat } from '@/lib/geo';
import { evenlySample } from './routePositions';

export const MAX_PLANNER_GPX_BYTES = 25 * 1024 ** 2;
export const MAX_PLANNER_GPX_SOURCE_POINTS = 50_000;
export const MAX_PLANNER_GPX_TRACE_POINTS = 20_000;
export const MAX_PLANNER_GPX_SEGMENT_GAP_METRES = 500;

const MAX_WAYPOINTS = 30;

interface GpxPoint extends LatLng {
  /** Metres. */
  elevation?: number;
}

export interface PlannerGpxWaypoint extends GpxPoint {
  name: string;
}

export interface PlannerGpxTrace {
  coordinates: LngLat[];
  /** One for each coordinate. Null if any is unknown. */
  elevations: number[] | null;
  largestSegmentGapMetres: number;
}

interface PlannerGpxImportResult {
  waypoints: PlannerGpxWaypoint[];
  trace: PlannerGpxTrace | null;
  /** The file has too many points and wasn't read. */
  tooManyRoutePoints: boolean;
}

/**
 * Positions of an XML element in the text: its attributes are between `from` and `start`, its content between `start`
 * and `end`.
 */
interface Element {
  from: number;
  start: number;
  end: number;
  /** The coordinates, if they're written in the way that nearly every file uses. */
  lat?: string;
  lon?: string;
}

const openTag = (name: string, more = '') => new RegExp(`<${name}(?=[\\s/>]|$)${more}`, 'gi');

const USUAL_POSITION = '(?:\\s+lat="([^"]*)"\\s+lon="([^"]*)")?';

/** Whether the tag closes itself: only blanks may stand between its "/" and its end. */
function closesItself(text: string, tagEnd: number): boolean {
  let last = tagEnd - 1;
  while (text.charCodeAt(last) <= 32) last--;
  return text[last] === '/';
}

/**
 * The elements with this name, in order. GPX files never nest them. The search ignores case by pattern, because a
 * lower-case copy of the text may have a different length. If closing tags are missing, they're searched for only once,
 * not for each element.
 */
function* elementsOf(text: string, name: string): Generator<Element> {
  const open = openTag(name, USUAL_POSITION);
  // Must not match a longer name: "</rte" is also the start of "</rtept>".
  const close = new RegExp(`</${name}(?!\\w)`, 'gi');
  let hasClosing = true;
  for (let found = open.exec(text); found; found = open.exec(text)) {
    const tagEnd = text.indexOf('>', open.lastIndex);
    if (tagEnd < 0) return;
    const start = tagEnd + 1;
    let end = start;
    open.lastIndex = start;
    if (hasClosing && !closesItself(text, tagEnd)) {
      close.lastIndex = start;
      const closing = close.exec(text);
      if (closing) {
        end = closing.index;
        open.lastIndex = close.lastIndex;
      } else hasClosing = false;
    }
    yield { from: found.index + name.length + 1, start, end, lat: found[1], lon: found[2] };
  }
}

const LATITUDE = /\blat\s*=\s*(?:"([^"]*)"|'([^']*)')/i;
const LONGITUDE = /\blon\s*=\s*(?:"([^"]*)"|'([^']*)')/i;
const HEIGHT = /<ele(?:\s[^<>]*)?>([^<]*)</gi;
/** Some devices write this if they don't know the height. */
const NO_HEIGHT_M = -32_768;
const HEIGHT_BEFORE_ANY = { at: -1, metres: 0 };

function readPlace(text: string, { lat, lon, from, start }: Element): LatLng {
  if (lat !== undefined && lon !== undefined) {
    return { lat: Number.parseFloat(lat), lng: Number.parseFloat(lon) };
  }
  const attributes = text.slice(from, start);
  const [latitude = Number.NaN, longitude = Number.NaN] = [LATITUDE, LONGITUDE].map((pattern) => {
    const found = pattern.exec(attributes);
    return Number.parseFloat(found?.[1] ?? found?.[2] ?? '');
  });
  return { lat: latitude, lng: longitude };
}

/**
 * Returns a function that reads the height between two positions in the text. Call it in the order of the text: a
 * height found further on is kept for a later call.
 */
function createHeightReader(text: string) {
  let next = HEIGHT_BEFORE_ANY;
  return (from: number, to: number): number | undefined => {
    if (next.at < from) {
      HEIGHT.lastIndex = from;
      const found = HEIGHT.exec(text);
      next = found ? { at: found.index, metres: Number.parseFloat(found[1]!) } : { at: Infinity, metres: 0 };
    }
    const isKnown = Number.isFinite(next.metres) && next.metres !== NO_HEIGHT_M;
    return next.at < to && isKnown ? next.metres : undefined;
  };
}

const isSamePlace = (a: LatLng | undefined, b: LatLng) => a?.lat === b.lat && a.lng === b.lng;

function extractPointType(text: string, name: string): GpxPoint[] {
  const points: GpxPoint[] = [];
  const readHeight = createHeightReader(text);
  for (const element of elementsOf(text, name)) {
    const point: GpxPoint = readPlace(text, element);
    if (!isLatitude(point.lat) || !isLongitude(point.lng) || isSamePlace(points.at(-1), point)) continue;
    const elevation = readHeight(element.start, element.end);
    if (elevation !== undefined) point.elevation = elevation;
    points.push(point);
  }
  return points;
}

/**
 * The points of the file's track or, failing that, of its route. If its sections have fewer than two points, points
 * outside them count too.
 */
function preferredPointSegments(text: string): GpxPoint[][] {
  for (const [container, point] of [
    ['trkseg', 'trkpt'],
    ['rte', 'rtept'],
  ] as const) {
    const sections = Array.from(elementsOf(text, container), ({ start, end }) =>
      extractPointType(text.slice(start, end), point),
    ).filter((section) => section.length > 0);
    if (sections.reduce((count, section) => count + section.length, 0) >= 2) return sections;
    const loose = extractPointType(text, point);
    if (loose.length >= 2) return [loose];
  }
  return [];
}

function largestSegmentGapMetres(sections: GpxPoint[][]): number {
  let largest = 0;
  for (let i = 1; i < sections.length; i++) {
    largest = Math.max(largest, distanceM(sections[i - 1]!.at(-1)!, sections[i]![0]!));
  }
  return largest;
}

/** Picks points at roughly equal distances, including the first and the last. */
function spreadPoints(points: GpxPoint[], max: number): GpxPoint[] {
  if (points.length <= max) return points;
  const reached = [0];
  for (let i = 1; i < points.length; i++) {
    reached.push((reached[i - 1] as number) + distanceM(points[i - 1]!, points[i]!));
  }
  const total = reached.at(-1) as number;
  if (total < 1) return [];
  const step = total / (max - 1);
  const kept = [points[0]!];
  for (let i = 1; i < points.length - 1 && kept.length < max - 1; i++) {
    if ((reached[i] as number) >= step * kept.length) kept.push(points[i]!);
  }
  return [...kept, points.at(-1)!];
}

const named = (points: GpxPoint[]): PlannerGpxWaypoint[] =>
  points.map((point, i) => ({
    ...point,
    name: i === 0 ? 'Start' : i === points.length - 1 ? 'Finish' : `Point ${i + 1}`,
  }));

/** The file's track or route, as one list of points and in its original sections. */
interface Way {
  points: GpxPoint[];
  sections: GpxPoint[][];
}

function readWay(text: string): Way {
  const sections = preferredPointSegments(text);
  const points: GpxPoint[] = [];
  for (const section of sections) {
    for (const point of section) if (!isSamePlace(points.at(-1), point)) points.push(point);
  }
  return { points, sections };
}

const waypointsFromPoints = ({ points }: Way, max = MAX_WAYPOINTS): PlannerGpxWaypoint[] =>
  points.length < 2 ? [] : named(spreadPoints(points, max));

function traceFromSegments(
  { points, sections }: Way,
  max = MAX_PLANNER_GPX_TRACE_POINTS,
): PlannerGpxTrace | null {
  if (points.length < 2) return null;
  const kept = evenlySample(points, max);
  const heights = kept.map(({ elevation }) => elevation);
  // Apps that don't know any heights may write 0 everywhere.
  const areKnown = !heights.includes(undefined) && heights.some((height) => height !== 0);
  return {
    coordinates: kept.map(({ lng, lat }): LngLat => [lng, lat]),
    elevations: areKnown ? (heights as number[]) : null,
    largestSegmentGapMetres: largestSegmentGapMetres(sections),
  };
}

function countOpenTags(text: string, name: string, max: number): number {
  const open = openTag(name);
  let count = 0;
  while (count <= max && open.exec(text)) count++;
  return count;
}

const isCount = (max: number) => Number.isInteger(max) && max >= 2;

export function plannerGpxHasTooManyRoutePoints(text: string, max = MAX_PLANNER_GPX_SOURCE_POINTS): boolean {
  if (!isCount(max)) return true;
  const inTracks = countOpenTags(text, 'trkpt', max);
  return (inTracks >= 2 ? inTracks : countOpenTags(text, 'rtept', max)) > max;
}

/** Reads the track or route in a GPX file, with waypoints along it. Skips what it can't read; never throws. */
export function parsePlannerGpxImport(text: string): PlannerGpxImportResult {
  if (plannerGpxHasTooManyRoutePoints(text)) return { waypoints: [], trace: null, tooManyRoutePoints: true };
  const way = readWay(text);
  return { waypoints: waypointsFromPoints(way), trace: traceFromSegments(way), tooManyRoutePoints: false };
}

export const parsePlannerGpxWaypoints = (text: string, max = MAX_WAYPOINTS): PlannerGpxWaypoint[] =>
  isCount(max) && !plannerGpxHasTooManyRoutePoints(text) ? waypointsFromPoints(readWay(text), max) : [];

export const parsePlannerGpxTrace = (
  text: string,
  max = MAX_PLANNER_GPX_TRACE_POINTS,
): PlannerGpxTrace | null =>
  isCount(max) && !plannerGpxHasTooManyRoutePoints(text) ? traceFromSegments(readWay(text), max) : null;

/** Whether the file contains only separate places, without a track or route. */
export const isWaypointOnlyPlannerGpx = (text: string): boolean =>
  /<wpt(?!\w)/i.test(text) && !/<(?:trkpt|rtept)(?!\w)/i.test(text);
