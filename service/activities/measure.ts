import { metresBetween } from '../country/distances';
import type { TrackPoint } from './track';

/** A single GPS height is off by metres. The average over a point and its neighbours hardly is. */
const NEIGHBOURS = 5;
const BESIDE_M = 15;
/** How far the position and the smoothed height still drift while the walker stands still. */
const PLACE_NOISE_M = 4;
const HEIGHT_NOISE_M = 2;

export const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);
const mean = (values: readonly number[]) => sum(values) / values.length;

const metresApart = (from: TrackPoint, to: TrackPoint) =>
  metresBetween([from.lng, from.lat], [to.lng, to.lat]);

/** The track with smoothed heights. All figures are measured on it. */
export const smoothHeights = (track: readonly TrackPoint[]): TrackPoint[] =>
  track.map((point, at) => {
    if (point.ele === null) return point;
    const heights = track
      .slice(Math.max(0, at - NEIGHBOURS), at + NEIGHBOURS + 1)
      .flatMap((other) => (metresApart(point, other) <= BESIDE_M ? (other.ele ?? []) : []));
    return { ...point, ele: mean(heights) };
  });

/** The way from one point of a track to the next. For a gap in the recording only the time is known. */
export interface Step {
  metres: number;
  seconds: number;
  gapSeconds: number;
  /** Negative on the way down. */
  climb: number;
  to: TrackPoint;
}

/**
 * For each point, the distance or climb since the point before it, without the noise. A change only counts
 * once it is larger than `noiseM`. It is then spread evenly over the points where it built up. Where
 * `between` returns null, nothing counts.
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

export const totalClimb = (steps: readonly Step[]) => sum(steps.map(({ climb }) => Math.max(0, climb)));
export const totalDescent = (steps: readonly Step[]) => sum(steps.map(({ climb }) => Math.max(0, -climb)));

/** Distance, climb and duration of a recorded track. A gap adds time, but no distance and no climb. */
export function measureTrack(track: readonly TrackPoint[]) {
  const steps = stepsOf(smoothHeights(track));
  return {
    distanceM: Math.round(sum(steps.map(({ metres }) => metres))),
    ascentM: Math.round(totalClimb(steps)),
    descentM: Math.round(totalDescent(steps)),
    durationSecs: Math.round(sum(steps.map(({ seconds, gapSeconds }) => seconds + gapSeconds))),
  };
}
