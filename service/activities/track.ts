import { Refusal } from '../core/http';
import { isFields } from '../core/input';

/** A recorded point as the app sends it. */
export interface TrackPoint {
  lat: number;
  lng: number;
  ele: number | null;
  /** Milliseconds since the epoch. */
  time: number;
  accuracy?: number;
  /** Nothing was recorded between the point before and this one. */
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

/** A track that a walk can have left: at least two points on the globe, in the order of their times. */
export function readTrack(value: unknown): TrackPoint[] {
  const points = Array.isArray(value) && value.length <= MAX_POINTS ? value.map(readPoint) : [];
  const isSound = points.every((point, at) => point && point.time >= (points[at - 1]?.time ?? 0));
  if (points.length < 2 || !isSound) throw new Refusal(422, 'The recorded track is incomplete or damaged.');
  return points as TrackPoint[];
}
