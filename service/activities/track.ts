import { Refusal } from '../core/http';
import { isFields } from '../core/input';
import type { Position } from '../country/grid';
import type { Hill } from '../country/hills';
import { hillsAlong } from '../country/hillsAlong';

/** A recorded point as the app sends it. */
export interface TrackPoint {
  lat: number;
  lng: number;
  ele: number | null;
  /** Milliseconds since the epoch. */
  time: number;
  accuracy?: number;
  /** Heart rate in beats per minute. Only imported files have it, the app's own recorder doesn't. */
  hr?: number;
  /** The recording has a gap between the previous point and this one. */
  segmentBreak?: true;
}

const MAX_POINTS = 200_000;

const isWithin = (value: unknown, limit: number): value is number =>
  typeof value === 'number' && Math.abs(value) <= limit;

function readPoint(value: unknown): TrackPoint | null {
  if (!isFields(value)) return null;
  const { lat, lng, ele = null, time, accuracy, segmentBreak } = value;
  if (!isWithin(lat, 90) || !isWithin(lng, 180)) return null;
  if (ele !== null && !isWithin(ele, 10_000)) return null;
  if (!isWithin(time, 8.64e15) || time <= 0) return null;
  return {
    lat,
    lng,
    ele,
    time,
    ...(isWithin(accuracy, 1e6) && { accuracy }),
    ...(segmentBreak === true && { segmentBreak }),
  };
}

/** Reads a track with at least two valid points whose times never go back. */
export function readTrack(value: unknown): TrackPoint[] {
  const points = Array.isArray(value) && value.length <= MAX_POINTS ? value.map(readPoint) : [];
  const isSound = points.every((point, at) => point && point.time >= (points[at - 1]?.time ?? 0));
  if (points.length < 2 || !isSound) throw new Refusal(422, 'The recorded track is incomplete or damaged.');
  return points as TrackPoint[];
}

type Place = Pick<TrackPoint, 'lat' | 'lng'>;

export const lineOf = (track: readonly Place[]) => track.map(({ lat, lng }): Position => [lng, lat]);

/** The names of the hills that a track crosses. */
export const hillsOn = (track: readonly TrackPoint[], hills: Hill[]) =>
  hillsAlong(lineOf(track), hills).map(({ hill }) => hill.name);

const SKETCH_POINTS = 240;

type Pair = [lat: number, lng: number];

/** Splits a track at its gaps. */
export function stretchesOf<Point extends Pick<TrackPoint, 'segmentBreak'>>(track: Point[]): Point[][] {
  const stretches: Point[][] = [];
  for (const point of track) {
    if (point.segmentBreak || stretches.length === 0) stretches.push([]);
    stretches.at(-1)!.push(point);
  }
  return stretches;
}

/** The points of a track in a reply. A track with gaps also has the line of each stretch. */
export function mapPointsOf<Point extends Place>(stretches: Point[][]) {
  const line = stretches.flat();
  return stretches.length > 1 ? { line, segments: stretches.map(lineOf) } : line;
}

/** A simplified track for the small maps on cards, with a list of points for each stretch without a gap. */
export function sketchOf(track: TrackPoint[]): Pair[][] {
  return stretchesOf(track).map((stretch) => {
    const count = Math.max(2, Math.round((SKETCH_POINTS * stretch.length) / track.length));
    const step = Math.max(1, (stretch.length - 1) / (count - 1));
    const pairs: Pair[] = [];
    for (let at = 0; at < stretch.length - 0.5; at += step) {
      const { lat, lng } = stretch[Math.round(at)]!;
      pairs.push([lat, lng]);
    }
    return pairs;
  });
}

/** The stretches of a track that lie outside the owner's hidden places. */
export function visibleStretches<Point>(
  points: Point[],
  placeOf: (point: Point) => Pair,
  isHidden: (lat: number, lng: number) => boolean,
): Point[][] {
  const stretches: Point[][] = [[]];
  for (const point of points) {
    if (!isHidden(...placeOf(point))) stretches.at(-1)!.push(point);
    else if (stretches.at(-1)!.length > 0) stretches.push([]);
  }
  return stretches.filter(({ length }) => length > 0);
}
