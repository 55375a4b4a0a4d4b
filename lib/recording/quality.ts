import { distanceM } from '@/lib/geo';
import type { TrackPoint } from './types';

/** After a silence this long, part of the track may be missing. */
export const LONG_GPS_GAP_SECONDS = 120;
const UNRECORDED_CONNECTOR_METRES = 100;
const MAX_RECORDING_RELOCATION_METRES = 100_000;
/** If the phone has delivered no position for this long, its subscription needs a restart. */
export const STALE_LOCATION_CALLBACK_MS = 30_000;

const ELEVATION_NOISE_FLOOR_M = 2;

const FIRST_RECOVERY_DELAY_MS = 30_000;
const LAST_RECOVERY_DELAY_MS = 300_000;

export const isExtremeRecordingRelocation = (distanceM: number) =>
  !Number.isFinite(distanceM) || distanceM > MAX_RECORDING_RELOCATION_METRES;

/** Whether the way between two positions is unknown. If so, no line joins them and no distance counts. */
export function isUnrecordedConnector(step: {
  hasPreviousPoint: boolean;
  elapsedSec: number;
  distanceM: number;
  forcedSegmentBreak: boolean;
}): boolean {
  if (!step.hasPreviousPoint) return false;
  if (step.forcedSegmentBreak) return true;
  return step.elapsedSec >= LONG_GPS_GAP_SECONDS && step.distanceM > UNRECORDED_CONNECTOR_METRES;
}

function maxSpeedMpsForActivity(activityKey: string | null | undefined): number {
  const key = (activityKey ?? '').toLowerCase();
  if (/walk|hik|dog/.test(key)) return 12;
  if (/run|canicross/.test(key)) return 15;
  return 40;
}

/** Climbers may stay in one place for hours. */
export const isClimb = (activityKey: string | null | undefined) => /climb/.test(activityKey ?? '');

/** Checks the speed only over short gaps: over a long one, it says nothing. */
export function speedCheckForActivity(step: {
  activityKey: string | null | undefined;
  distanceM: number;
  elapsedSec: number;
}) {
  const maxSpeedMps = maxSpeedMpsForActivity(step.activityKey);
  const applies = step.elapsedSec > 0 && step.elapsedSec < LONG_GPS_GAP_SECONDS;
  const speedMps = applies ? step.distanceM / step.elapsedSec : null;
  return { applies, maxSpeedMps, speedMps, exceedsLimit: speedMps !== null && speedMps > maxSpeedMps };
}

/** Ignores a change of altitude until it is larger than the noise. Then all of it counts. */
export function elevationChangeFromReference({
  referenceM,
  currentM,
  noiseFloorM = ELEVATION_NOISE_FLOOR_M,
}: {
  referenceM: number | null;
  currentM: number;
  noiseFloorM?: number;
}) {
  if (referenceM === null || !Number.isFinite(referenceM)) {
    return { nextReferenceM: currentM, gainM: 0, lossM: 0 };
  }
  const climbM = currentM - referenceM;
  if (Math.abs(climbM) < noiseFloorM) return { nextReferenceM: referenceM, gainM: 0, lossM: 0 };
  return { nextReferenceM: currentM, gainM: Math.max(0, climbM), lossM: Math.max(0, -climbM) };
}

/** The wait before the next restart. It doubles after each restart that didn't help. */
export function locationRecoveryDelayMs(attempt: number): number {
  const doublings = Math.min(4, Math.max(0, Math.floor(attempt)));
  return Math.min(LAST_RECOVERY_DELAY_MS, FIRST_RECOVERY_DELAY_MS * 2 ** doublings);
}

export function largestTrackGapSeconds(points: readonly TrackPoint[]): number {
  let largestMs = 0;
  for (let index = 1; index < points.length; index++) {
    const stepMs = points[index]!.time - points[index - 1]!.time;
    if (stepMs > largestMs && Number.isFinite(stepMs)) largestMs = stepMs;
  }
  return largestMs / 1000;
}

/**
 * The longest gap in the track and the index of the point after it, or null. A rest or a pause is no gap if
 * the user is still in the same place afterwards.
 */
export function longestUnrecordedGap(points: readonly TrackPoint[]): { at: number; seconds: number } | null {
  let longest = { at: 0, seconds: 0 };
  for (let at = 1; at < points.length; at++) {
    const [from, to] = [points[at - 1]!, points[at]!];
    const elapsedSec = largestTrackGapSeconds([from, to]);
    if (elapsedSec <= longest.seconds) continue;
    const step = { hasPreviousPoint: true, elapsedSec, distanceM: distanceM(from, to) };
    if (isUnrecordedConnector({ ...step, forcedSegmentBreak: false })) longest = { at, seconds: elapsedSec };
  }
  return longest.at > 0 ? longest : null;
}

/** Whether the user has stayed near this point of the track ever since. */
export function hasStayedSince(points: readonly TrackPoint[], at: number): boolean {
  const place = points[at];
  return points.slice(at).every((point) => distanceM(place!, point) <= UNRECORDED_CONNECTOR_METRES);
}

/** Splits the track at its gaps, and leaves out estimated points. */
export function splitObservedTrackSegments(points: readonly TrackPoint[]): TrackPoint[][] {
  const segments: TrackPoint[][] = [];
  for (const point of points) {
    if (point.estimated) continue;
    const current = segments.at(-1);
    if (current && !point.segmentBreak) current.push(point);
    else segments.push([point]);
  }
  return segments;
}
