import { readLatitude, readLongitude } from '@/lib/geo';

/** Latitude first, as cards use it. Maps and routes put the longitude first. */
export type TracePoint = [lat: number, lng: number];

const MAX_SEGMENTS = 100;
const MAX_POINTS = 20_000;

export function readTracePoint(value: unknown): TracePoint | null {
  if (!Array.isArray(value)) return null;
  const [lat, lng] = [readLatitude(value[0]), readLongitude(value[1])];
  return lat === null || lng === null ? null : [lat, lng];
}

/** The recorded sections of a track with gaps. Null if there are no gaps, or if any point is invalid. */
export function normaliseTraceSegments(value: unknown): TracePoint[][] | null {
  if (!Array.isArray(value) || value.length < 2 || value.length > MAX_SEGMENTS) return null;
  const segments: TracePoint[][] = [];
  let total = 0;
  for (const segment of value) {
    if (!Array.isArray(segment) || segment.length === 0) return null;
    total += segment.length;
    if (total > MAX_POINTS) return null;
    const points = segment.map(readTracePoint).filter((point) => point !== null);
    if (points.length < segment.length) return null;
    segments.push(points);
  }
  return segments;
}
