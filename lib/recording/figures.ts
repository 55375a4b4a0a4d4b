import { distanceM } from '@/lib/geo';
import { roundHalfUp } from '@/lib/ui/format';
import { pausedMsAfter } from './pauses';
import { elevationChangeFromReference } from './quality';
import type { ElevationSample, KmSplit, LiveRecordingState, TrackPoint } from './types';

const ALTITUDE_MEDIAN_WINDOW = 5;
const ALTITUDE_BLEND_WEIGHT = 0.25;
const MAX_ELEVATION_SAMPLES = 300;

/** Recording time in whole seconds, pauses left out. */
export function elapsedSeconds(
  state: Pick<LiveRecordingState, 'startWallMs' | 'pauseStartMs' | 'pausedMs'>,
  nowMs: number,
): number {
  if (state.startWallMs === null) return 0;
  const pausedMs = state.pausedMs + (state.pauseStartMs === null ? 0 : nowMs - state.pauseStartMs);
  return Math.max(0, Math.floor((nowMs - state.startWallMs - pausedMs) / 1000));
}

/** The recording time at this point of the track. The point may be older than the last pause. */
export function elapsedSecondsAt(
  { time }: TrackPoint,
  state: Pick<LiveRecordingState, 'startWallMs' | 'pausedMs'> & Partial<LiveRecordingState>,
): number {
  const { finishedPauses = [], clockAheadMs } = state;
  const pausedMs = state.pausedMs - pausedMsAfter(time, finishedPauses);
  return elapsedSeconds({ ...state, pausedMs, pauseStartMs: null }, time + (clockAheadMs ?? 0));
}

export type ElevationFigures = Pick<
  LiveRecordingState,
  'elevGainM' | 'elevLossM' | 'altitudeM' | 'smoothedAlt' | 'elevationReferenceM' | '_altBuffer'
>;

/** If the number of altitudes is even, this is the upper of the two middle ones. */
export const medianAlt = (altitudes: readonly number[]): number =>
  [...altitudes].sort((a, b) => a - b)[Math.floor(altitudes.length / 2)]!;

/** Adds one point to the figures. Doesn't count the step across a gap, or a point without altitude. */
export function addElevation(before: ElevationFigures, point: TrackPoint): ElevationFigures {
  const { elevGainM, elevLossM, altitudeM } = before;
  const { _altBuffer, smoothedAlt, elevationReferenceM } = point.segmentBreak
    ? { _altBuffer: [], smoothedAlt: null, elevationReferenceM: null }
    : before;
  if (point.ele === null) {
    return { elevGainM, elevLossM, altitudeM, _altBuffer, smoothedAlt, elevationReferenceM };
  }
  const altitudes = [..._altBuffer, point.ele].slice(-ALTITUDE_MEDIAN_WINDOW);
  const median = medianAlt(altitudes);
  const smoothed =
    smoothedAlt === null
      ? median
      : ALTITUDE_BLEND_WEIGHT * median + (1 - ALTITUDE_BLEND_WEIGHT) * smoothedAlt;
  const change = elevationChangeFromReference({ referenceM: elevationReferenceM, currentM: smoothed });
  return {
    elevGainM: elevGainM + change.gainM,
    elevLossM: elevLossM + change.lossM,
    altitudeM: roundHalfUp(smoothed),
    _altBuffer: altitudes,
    smoothedAlt: smoothed,
    elevationReferenceM: change.nextReferenceM,
  };
}

/** Adds a smoothed altitude to the live chart, which shows only the newest ones. */
export function addSample(samples: ElevationSample[], point: TrackPoint, smoothedAlt: number | null) {
  if (point.ele === null || smoothedAlt === null) return;
  samples.push({ time: point.time, ele: smoothedAlt });
  if (samples.length > MAX_ELEVATION_SAMPLES) samples.shift();
}

/** Returns a split for each new kilometre. If one step completes several, all but the first have pace 0. */
export function newSplits(
  distanceM: number,
  { lastKm, splits }: Pick<LiveRecordingState, 'lastKm' | 'splits'>,
  elapsedSecs: number,
): KmSplit[] {
  const added: KmSplit[] = [];
  for (let km = lastKm + 1; km <= Math.floor(distanceM / 1000); km++) {
    const before = (added.at(-1) ?? splits.at(-1))?.elapsedAtSplit ?? 0;
    // If the phone's clock was set back a little, the recording time may be less than at the last split.
    const elapsedAtSplit = Math.max(before, elapsedSecs);
    added.push({ km, paceSecPerKm: elapsedAtSplit - before, distAtSplitM: km * 1000, elapsedAtSplit });
  }
  return added;
}

/**
 * Recalculates all figures from the track, with the same result as while it was recorded. Known splits are
 * kept, because the phone's clock may have been set since.
 */
export function recalculateFigures(
  points: readonly TrackPoint[],
  known: Pick<LiveRecordingState, 'lastKm' | 'splits' | 'startWallMs' | 'pausedMs'> &
    Partial<LiveRecordingState>,
) {
  let distance = 0;
  let elevation: ElevationFigures = {
    elevGainM: 0,
    elevLossM: 0,
    altitudeM: null,
    smoothedAlt: null,
    elevationReferenceM: null,
    _altBuffer: [],
  };
  let { lastKm, splits } = known;
  const elvSamples: ElevationSample[] = [];
  points.forEach((point, index) => {
    const previous = points[index - 1];
    if (previous && !point.segmentBreak) distance += distanceM(previous, point);
    elevation = addElevation(elevation, point);
    addSample(elvSamples, point, elevation.smoothedAlt);
    if (distance < (lastKm + 1) * 1000) return;
    const elapsedSecs = elapsedSecondsAt(point, known);
    splits = [...splits, ...newSplits(distance, { lastKm, splits }, elapsedSecs)];
    lastKm = Math.floor(distance / 1000);
  });
  return { distanceM: distance, ...elevation, elvSamples, splits, lastKm };
}
