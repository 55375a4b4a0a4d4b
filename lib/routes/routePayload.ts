import type { LineString, MultiLineString } from 'geojson';
import { asObject, isObject, parseJson } from '@/lib/api/read';
import type { LngLat } from '@/lib/geo';
import {
  evenlySample,
  MAX_PARSED_ROUTE_LINE_POINTS,
  parseCoordinatePair,
  pickFromKnownKeys,
  routeLineDistanceMetres,
} from './routePositions';

/** Longer texts aren't parsed. */
export const MAX_SERIALIZED_ROUTE_PAYLOAD_CHARS = 16 * 1024 ** 2;

const MAX_SECTIONS = 512;

// No map format nests lines deeper than this. The limit keeps malicious data from exhausting the stack.
const MAX_LINE_NESTING = 8;

/** Decodes a route, which may be a JSON text, a list or a record. Undefined if it can't be read. */
export function normaliseRawPayload(payload: unknown): unknown {
  if (typeof payload !== 'string') return payload || undefined;
  return payload.length <= MAX_SERIALIZED_ROUTE_PAYLOAD_CHARS ? parseJson(payload) || undefined : undefined;
}

const parsePoint = (entry: unknown): LngLat | null =>
  Array.isArray(entry) ? parseCoordinatePair(entry) : isObject(entry) ? pickFromKnownKeys(entry) : null;

const parsePoints = (list: unknown[]) => list.map(parsePoint).filter((point) => point !== null);

const isSame = (a: LngLat | undefined, b: LngLat | undefined) => a?.[0] === b?.[0] && a?.[1] === b?.[1];

/** Reads a line from a list of points. If the list contains further lists, their lines are joined. */
function parseLineFromNode(node: unknown, depth = 0): LngLat[] {
  if (!Array.isArray(node) || depth > MAX_LINE_NESTING) return [];
  const entries = evenlySample(node, MAX_PARSED_ROUTE_LINE_POINTS);
  const points = parsePoints(entries);
  if (points.length >= 2) return points;
  const joined: LngLat[] = [];
  for (const entry of entries) {
    const part = parseLineFromNode(entry, depth + 1);
    if (part.length < 2) continue;
    const isJoint = isSame(part[0], joined.at(-1));
    for (let i = isJoint ? 1 : 0; i < part.length; i++) joined.push(part[i] as LngLat);
  }
  return evenlySample(joined, MAX_PARSED_ROUTE_LINE_POINTS);
}

/** Every place where a payload may hold its line, the most likely first. */
function candidateLinesFromPayload(payload: unknown): unknown[] {
  if (Array.isArray(payload)) return [payload];
  const record = asObject(payload);
  const activity = asObject(record.activity);
  const route = asObject(record.route);
  const candidates = [
    record.line,
    record.path,
    record.coordinates,
    record.waypoints,
    record.routeLine,
    record.mapPoints,
    activity.mapPoints,
    route.line,
    asObject(activity.route).line,
    route.coordinates,
    asObject(route.geometry).coordinates,
    route.path,
    asObject(record.geometry).coordinates,
    asObject(record.routeData).coordinates,
  ];
  if (record.type !== 'FeatureCollection' || !Array.isArray(record.features)) return candidates;
  const features = record.features.slice(0, MAX_PARSED_ROUTE_LINE_POINTS);
  return candidates.concat(features.map((feature) => asObject(asObject(feature).geometry).coordinates));
}

const isBetter = (line: LngLat[], best: LngLat[]) =>
  line.length > best.length ||
  (line.length === best.length && routeLineDistanceMetres(line) > routeLineDistanceMetres(best));

const keyOf = ([lng, lat]: LngLat) => `${lng.toFixed(7)},${lat.toFixed(7)}`;

// Formatting numbers is slow, so compare the keys only of points that are close enough to share one.
const isRepeat = (a: LngLat, b: LngLat) =>
  Math.abs(a[0] - b[0]) < 2e-7 && Math.abs(a[1] - b[1]) < 2e-7 && keyOf(a) === keyOf(b);

/**
 * Reads a route's line from any supported format. If there are several lines, the one with the most points counts.
 * Empty if there is none. A route that never leaves its first point gives that single point.
 */
export function parseRouteLine(payload: unknown): LngLat[] {
  let best: LngLat[] = [];
  for (const candidate of new Set(candidateLinesFromPayload(normaliseRawPayload(payload)))) {
    const line = parseLineFromNode(candidate);
    if (line.length >= 2 && isBetter(line, best)) best = line;
  }
  const kept: LngLat[] = [];
  for (const point of best) {
    const last = kept.at(-1);
    if (!last || !isRepeat(last, point)) kept.push(point);
  }
  return kept;
}

/** The sections of a track that was recorded with gaps. Empty for any other track. */
export function parseRouteSegments(payload: unknown): LngLat[][] {
  const { segments } = asObject(normaliseRawPayload(payload));
  if (!Array.isArray(segments) || segments.length < 2 || segments.length > MAX_SECTIONS) return [];
  const share = Math.max(2, Math.floor(MAX_PARSED_ROUTE_LINE_POINTS / segments.length));
  const sections = segments
    .filter((segment) => Array.isArray(segment))
    .map((segment) => parsePoints(evenlySample(segment, share)))
    .filter((section) => section.length > 0);
  return sections.length >= 2 ? sections : [];
}

/** The geometry to draw: separate sections for a track with gaps, otherwise one line. */
export function routeGeometryForDisplay(line: LngLat[], segments: LngLat[][]): LineString | MultiLineString {
  return segments.length >= 2
    ? { type: 'MultiLineString', coordinates: segments }
    : { type: 'LineString', coordinates: line };
}
