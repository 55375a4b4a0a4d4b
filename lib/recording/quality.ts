import { distanceM } from '@/lib/geo';
import type { TrackPoint } from './types';

/** From this silence on, a stretch may be missing from the track. */
export const LONG_GPS_GAP_SECONDS = 120;
const UNRECORDED_CONNECTOR_METRES = 100;
const MAX_RECORDING_RELOCATION_METRES = 100_000;
/** A phone that hasn't called back for so long needs its subscription renewed. */
export const STALE_LOCATION_CALLBACK_MS = 30_000;

const ELEVATION_NOISE_FLOOR_M = 2;

const FIRST_RECOVERY_DELAY_MS = 30_000;
const LAST_RECOVERY_DELAY_MS = 300_000;

export const isExtremeRecordingRelocation = (distanceM: number) =>
  !Number.isFinite(distanceM) || distanceM > MAX_RECORDING_RELOCATION_METRES;

/** Whether the way between two positions is unknown, so that no line and no distance may join them. */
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

/** Climbers stay where they are for hours. */
export const isClimb = (activityKey: string | null | undefined) => /climb/.test(activityKey ?? '');

/** Who keeps this up for half a minute is in a car, a train or a ferry. Climbers have a high limit, but are on foot. */
export const rideSpeedMpsForActivity = (activityKey: string | null | undefined) =>
  maxSpeedMpsForActivity(isClimb(activityKey) ? 'running' : activityKey) / 2;

/** Over a long gap the speed says nothing, so it is tested over short ones only. */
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

/** Counts a change of altitude only once it has left the noise, and then all of it. */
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

/** Each restart that brought nothing doubles the wait for the next. */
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
 * The longest stretch that is missing, and the point after it by its place in the track; null when none is. After a
 * rest or a pause the walker is still there.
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

/** Whether nobody has gone anywhere since this point of the track. */
export function hasStayedSince(points: readonly TrackPoint[], at: number): boolean {
  const place = points[at];
  return points.slice(at).every((point) => distanceM(place!, point) <= UNRECORDED_CONNECTOR_METRES);
}

/** The sections of a track that were observed without a gap. */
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
