import { metresBetween } from '../country/distances';
import type { TrackPoint } from './track';

/** A single position is off by metres, the average of a point and its neighbours hardly. */
const NEIGHBOURS = 5;
const BESIDE_M = 15;
/** What still wanders up and down while a walker stands still. */
const HEIGHT_NOISE_M = 2;

export const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0);
const mean = (values: readonly number[]) => sum(values) / values.length;

const metresApart = (from: TrackPoint, to: TrackPoint) =>
  metresBetween([from.lng, from.lat], [to.lng, to.lat]);

/** The same track without that wandering, from which every figure is taken. */
export const steady = (track: readonly TrackPoint[]): TrackPoint[] =>
  track.map((point, at) => {
    const beside = track
      .slice(Math.max(0, at - NEIGHBOURS), at + NEIGHBOURS + 1)
      .filter((other) => metresApart(point, other) <= BESIDE_M);
    // The app's recorder, which tells how accurate its points are, has steadied their places already.
    const place =
      point.accuracy === undefined
        ? { lat: mean(beside.map(({ lat }) => lat)), lng: mean(beside.map(({ lng }) => lng)) }
        : {};
    const ele = point.ele === null ? null : mean(beside.flatMap((other) => other.ele ?? []));
    return { ...point, ...place, ele };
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

/** What lies between two heights that differ for certain is shared out evenly. */
export function stepsOf(track: readonly TrackPoint[]): Step[] {
  const steps = track.slice(1).map((to, at): Step => {
    const from = track[at]!;
    const seconds = (to.time - from.time) / 1000;
    return to.segmentBreak
      ? { metres: 0, seconds: 0, gapSeconds: seconds, climb: 0, to }
      : { metres: metresApart(from, to), seconds, gapSeconds: 0, climb: 0, to };
  });
  let known: { at: number; ele: number } | null = null;
  for (const [at, { ele, segmentBreak }] of track.entries()) {
    if (segmentBreak) known = null;
    if (ele === null) continue;
    known ??= { at, ele };
    const climb = ele - known.ele;
    if (Math.abs(climb) < HEIGHT_NOISE_M) continue;
    for (const step of steps.slice(known.at, at)) step.climb = climb / (at - known.at);
    known = { at, ele };
  }
  return steps;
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
