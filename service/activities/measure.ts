import { metresBetween } from '../country/distances';
import type { TrackPoint } from './track';

/** A single height is off by metres, the average of a point and its neighbours hardly. */
const NEIGHBOURS = 5;
const BESIDE_M = 15;
/** What still wanders, about or up and down, while a walker stands still. */
const PLACE_NOISE_M = 4;
const HEIGHT_NOISE_M = 2;

export const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);
const mean = (values: readonly number[]) => sum(values) / values.length;

const metresApart = (from: TrackPoint, to: TrackPoint) =>
  metresBetween([from.lng, from.lat], [to.lng, to.lat]);

/** The same track with steady heights, from which every figure is taken. */
export const steady = (track: readonly TrackPoint[]): TrackPoint[] =>
  track.map((point, at) => {
    if (point.ele === null) return point;
    const heights = track
      .slice(Math.max(0, at - NEIGHBOURS), at + NEIGHBOURS + 1)
      .flatMap((other) => (metresApart(point, other) <= BESIDE_M ? (other.ele ?? []) : []));
    return { ...point, ele: mean(heights) };
  });

/** What lies between neighbouring points of a track. Of a gap nothing is known but how long it took. */
export interface Step {
  metres: number;
  seconds: number;
  gapSeconds: number;
  /** Below zero on the way down. */
  climb: number;
  to: TrackPoint;
}

/**
 * For each point, how far the track comes on the way to it. What lies between two points that differ for certain is
 * shared out evenly among those between them; of the way to a point without an answer nothing is known.
 */
function wayTo(
  track: readonly TrackPoint[],
  noiseM: number,
  between: (from: TrackPoint, to: TrackPoint) => number | null,
) {
  const ways = track.map(() => 0);
  let from = 0;
  for (const [at, point] of track.entries()) {
    const metres = point.segmentBreak ? null : between(track[from]!, point);
    if (metres !== null && Math.abs(metres) < noiseM) continue;
    if (metres !== null) ways.fill(metres / (at - from), from + 1, at + 1);
    from = at;
  }
  return ways;
}

export function stepsOf(track: readonly TrackPoint[]): Step[] {
  const metres = wayTo(track, PLACE_NOISE_M, metresApart);
  const climbs = wayTo(track, HEIGHT_NOISE_M, (from, to) =>
    from.ele === null ? null : (to.ele ?? from.ele) - from.ele,
  );
  return track.slice(1).map((to, before): Step => {
    const secs = (to.time - track[before]!.time) / 1000;
    const [seconds, gapSeconds] = to.segmentBreak ? [0, secs] : [secs, 0];
    return { metres: metres[before + 1]!, seconds, gapSeconds, climb: climbs[before + 1]!, to };
  });
}

export const climbed = (steps: readonly Step[]) => sum(steps.map(({ climb }) => Math.max(0, climb)));
export const descended = (steps: readonly Step[]) => sum(steps.map(({ climb }) => Math.max(0, -climb)));

/** What a recorded track measures. Gaps in it count for nothing but time. */
export function measureTrack(track: readonly TrackPoint[]) {
  const steps = stepsOf(steady(track));
  return {
    distanceM: Math.round(sum(steps.map(({ metres }) => metres))),
    ascentM: Math.round(climbed(steps)),
    descentM: Math.round(descended(steps)),
    durationSecs: Math.round(sum(steps.map(({ seconds, gapSeconds }) => seconds + gapSeconds))),
  };
}
