import { distanceM, type LatLng } from '@/lib/geo';
import type { LocationFix } from '@/platform/location.types';
import {
  addElevation,
  addSample,
  type ElevationFigures,
  elapsedSecondsAt,
  medianAlt,
  newSplits,
  recalculateFigures,
} from './figures';
import { hasPauseBetween, toGpsTime, wasPausedAt } from './pauses';
import {
  isExtremeRecordingRelocation,
  isUnrecordedConnector,
  LONG_GPS_GAP_SECONDS,
  speedCheckForActivity,
} from './quality';
import type { DebugDetail, DebugLevel, KmSplit, LiveRecordingState, TrackPoint } from './types';

const POSITION_SMOOTHING_FACTOR = 0.15;
const MAX_FIX_ACCURACY_M = 50;
const MIN_MOVEMENT_M = 1;
const PRE_SESSION_FIX_TOLERANCE_MS = 5000;
const MAX_ALTITUDE_ACCURACY_M = 50;
/** If a point's time is further ahead than this, it is wrong, or the phone's clock was set back. */
const MAX_AHEAD_MS = 60_000;
/** Up to this many points may have a wrong time. If it seems to be more, the phone's clock was set back. */
const MAX_WRONG_TIMES = 120;
const FIX_INTERVAL_MS = 1000;
/** Times that differ by less than this may come from the same clock. */
const SAME_CLOCK_WITHIN_MS = 5000;

export type FixEvent = [event: string, message: string, level: DebugLevel, detail?: DebugDetail];

/** What one fix does to the recording. */
export interface FilteredFix {
  changes: Partial<LiveRecordingState>;
  /** Set when the fix was accepted: the track's next point. */
  point?: TrackPoint;
  splits?: KmSplit[];
  events: FixEvent[];
  /** What to tell the service about this fix. */
  heartbeat?: Record<string, unknown>;
  /** No recording is running, but one may still be loading from disk. */
  awaitsRecovery?: true;
}

type Position = LatLng & { time: number };

/** A fix whose values have been checked. */
interface Reading extends Position {
  accuracy: number | null;
  altitude: number | null;
  altitudeAccuracy: number | null;
}

interface Rejection {
  reason: string;
  /** What the log says beyond the reason. */
  why?: [text: string, level: DebugLevel, detail: DebugDetail];
  /** Not counted, because it says nothing about the quality of the signal. */
  uncounted?: true;
  changes?: Partial<LiveRecordingState>;
}

/** The step from the last point to a fix that can be accepted. */
interface Step {
  smoothed: LatLng;
  stepSec: number;
  stepM: number;
  rawGapSec: number;
  rawDistanceM: number;
  forcedSegmentBreak: boolean;
}

const finite = (value: unknown): number | null =>
  typeof value === 'number' && Number.isFinite(value) ? value : null;

const rounded = (value: number, decimals: number) => Number(value.toFixed(decimals));

const timeOf = (fix: LocationFix | null | undefined, { setBackMs }: LiveRecordingState, nowMs: number) => {
  const time = finite(fix?.timestamp) ?? 0;
  return (time > 0 ? time : nowMs) + setBackMs;
};

function read(fix: LocationFix | null | undefined, time: number): Reading | Rejection {
  const coords = fix?.coords;
  if (!fix || !coords) {
    const reason = 'missing-location';
    const detail = { reason, hasPayload: Boolean(fix) };
    return { reason, uncounted: true, why: ['missing location payload', 'warn', detail] };
  }
  const { latitude, longitude } = coords;
  const [lat, lng] = [finite(latitude), finite(longitude)];
  if (lat === null || lng === null) {
    const reason = 'invalid-coordinates';
    return { reason, uncounted: true, why: ['invalid coordinates', 'warn', { reason, latitude, longitude }] };
  }
  return {
    lat,
    lng,
    accuracy: finite(coords.accuracy),
    altitude: finite(coords.altitude),
    altitudeAccuracy: finite(coords.altitudeAccuracy),
    time,
  };
}

/** The newest plausible fix before smoothing, or null if there is none to measure from. */
function rawReference(state: LiveRecordingState): Position | null {
  const [lat, lng] = [finite(state.lastRawLat), finite(state.lastRawLng)];
  const time = state.lastRawLocationTimeMs;
  return state.points.length > 0 && lat !== null && lng !== null && time > 0 ? { lat, lng, time } : null;
}

/** The time that the next fix must be later than. */
const newestTimeMs = (state: LiveRecordingState) =>
  Math.max(state.points.at(-1)?.time ?? 0, rawReference(state)?.time ?? 0);

const speedSince = (from: Position, to: Position, { activeActivityTypeKey }: LiveRecordingState) =>
  speedCheckForActivity({
    activityKey: activeActivityTypeKey,
    distanceM: distanceM(from, to),
    elapsedSec: (to.time - from.time) / 1000,
  });

/** The checks that need no smoothing. The next fix isn't measured from one that is rejected here. */
function judgeAlone(state: LiveRecordingState, startWallMs: number, fix: Reading): Rejection | null {
  const last = state.points.at(-1);
  const { accuracy, time } = fix;
  const startMs = toGpsTime(startWallMs, state);
  if (!last && startMs - time > PRE_SESSION_FIX_TOLERANCE_MS) {
    const reason = 'pre-session-fix';
    const detail = { reason, fixAgeAtStartMs: startMs - time };
    return { reason, why: ['predates recording start', 'warn', detail] };
  }
  const isFar = last !== undefined && isExtremeRecordingRelocation(distanceM(last, fix));
  if (accuracy !== null && accuracy > MAX_FIX_ACCURACY_M) {
    const detail = { accuracy, threshold: MAX_FIX_ACCURACY_M };
    // A vague fix still shows whether the user is near the track.
    const changes = isFar ? {} : { farSinceMs: null };
    return { reason: 'accuracy', why: ['accuracy threshold', 'warn', detail], changes };
  }
  const lastLocationTime = newestTimeMs(state);
  if (time <= lastLocationTime) {
    const detail = { locationTime: time, lastLocationTime };
    const why: Rejection['why'] = ['stale timestamp', 'warn', detail];
    return { reason: 'stale-timestamp', uncounted: true, why };
  }
  if (isFar) {
    const farSinceMs = state.farSinceMs ?? time;
    // Stray fixes are soon over. If all fixes are far away for longer, the user has travelled.
    const isStray = time - farSinceMs < LONG_GPS_GAP_SECONDS * 1000;
    if (isStray) return { reason: 'extreme-relocation', changes: { farSinceMs } };
  }
  return null;
}

/** Returns the step from the last point to this fix, or the reason to reject it. */
function judgeStep(state: LiveRecordingState, fix: Reading): Step | Rejection {
  const last = state.points.at(-1);
  const raw = rawReference(state);
  const rawGapSec = raw ? (fix.time - raw.time) / 1000 : 0;
  const rawDistanceM = raw ? distanceM(raw, fix) : 0;
  // A restored track may lack the reference. Then the way to this fix is unknown, as after a break.
  const isWayUnknown = raw ? hasPauseBetween(raw.time, fix.time, state) : last !== undefined;
  const forcedSegmentBreak = state.segmentBreakPending || isWayUnknown;
  const isConnector = isUnrecordedConnector({
    hasPreviousPoint: last !== undefined,
    elapsedSec: rawGapSec,
    distanceM: rawDistanceM,
    forcedSegmentBreak,
  });
  const smooth = (before: number | null, now: number) =>
    isConnector || before === null ? now : before + POSITION_SMOOTHING_FACTOR * (now - before);
  const smoothed = { lat: smooth(state.smoothedLat, fix.lat), lng: smooth(state.smoothedLng, fix.lng) };
  const stepM = last ? distanceM(last, smoothed) : 0;

  if (state.points.length > 1 && stepM < MIN_MOVEMENT_M) {
    // Update the smoothed position anyway. This absorbs the drift of a phone at rest.
    const changes: Partial<LiveRecordingState> = { smoothedLat: smoothed.lat, smoothedLng: smoothed.lng };
    if (isConnector) changes.segmentBreakPending = false;
    const detail = { distanceM: rounded(stepM, 2), threshold: MIN_MOVEMENT_M };
    return { reason: 'minimum-movement', why: ['within minimum movement', 'info', detail], changes };
  }
  if (last && raw) {
    const speed = speedSince(raw, fix, state);
    // After a stray fix, the next good one looks like a jump back. Accept it if the last point is near.
    const sinceLast = speedSince(last, fix, state);
    const isBack = isConnector && sinceLast.applies && !sinceLast.exceedsLimit;
    if (speed.exceedsLimit && !isBack) {
      const detail = {
        speedMps: rounded(speed.speedMps ?? 0, 1),
        threshold: speed.maxSpeedMps,
        distanceM: rounded(rawDistanceM, 2),
        dtSec: rounded(rawGapSec, 1),
      };
      const changes = { segmentBreakPending: true };
      return { reason: 'speed', why: ['speed threshold', 'warn', detail], changes };
    }
  }
  const stepSec = last ? (fix.time - last.time) / 1000 : 0;
  return { smoothed, stepSec, stepM, rawGapSec, rawDistanceM, forcedSegmentBreak };
}

function reject(
  state: LiveRecordingState,
  fix: Reading | null,
  { reason, why, uncounted, changes = {} }: Rejection,
  nowMs: number,
): FilteredFix {
  const events: FixEvent[] = [];
  if (why) events.push(['location-rejected', `Location ignored (${why[0]})`, why[1], why[2]]);
  const heartbeat = { lastRejectedReason: reason, lastRejectedGpsMs: fix?.time ?? nowMs };
  if (uncounted || !fix) return { changes, events, heartbeat };
  const rejectionCount = state.diagnosticRejectedPoints + 1;
  const detail = {
    reason,
    accuracy: fix.accuracy,
    previousPointCount: state.points.length,
    rejectionCount,
    routeActive: state.isRecording,
    accuracyThreshold: MAX_FIX_ACCURACY_M,
    latitude: fix.lat,
    longitude: fix.lng,
  };
  events.push(['location-rejected', `Location rejected: ${reason}`, 'warn', detail]);
  const reasonCount = (state.diagnosticRejections[reason] ?? 0) + 1;
  return {
    events,
    heartbeat,
    changes: {
      ...changes,
      diagnosticRejectedPoints: rejectionCount,
      diagnosticRejections: { ...state.diagnosticRejections, [reason]: reasonCount },
    },
  };
}

const elevationStarted = (altitude: number): FixEvent => [
  'elevation-init',
  'Initialized smoothed altitude baseline',
  'info',
  { altitude: rounded(altitude, 2) },
];

const elevationMoved = (before: ElevationFigures, after: ElevationFigures): FixEvent => [
  'elevation-update',
  'Elevation sample updated',
  'info',
  {
    raw: rounded(medianAlt(after._altBuffer), 2),
    smoothed: rounded(after.smoothedAlt ?? 0, 2),
    gain: rounded(after.elevGainM - before.elevGainM, 2),
    loss: rounded(after.elevLossM - before.elevLossM, 2),
  },
];

function accept(state: LiveRecordingState, fix: Reading, step: Step): FilteredFix {
  const { accuracy, altitude, altitudeAccuracy, time } = fix;
  const { smoothed, stepSec, stepM, rawGapSec, rawDistanceM, forcedSegmentBreak } = step;
  const events: FixEvent[] = [];
  const elevationUsable =
    altitude !== null && (altitudeAccuracy === null || altitudeAccuracy < MAX_ALTITUDE_ACCURACY_M);
  const point: TrackPoint = { ...smoothed, ele: elevationUsable ? altitude : null, time };
  if (accuracy !== null) point.accuracy = accuracy;
  // `judgeStep` asked this about the raw positions. Here it is about the step that the track will show.
  const isBreak = isUnrecordedConnector({
    hasPreviousPoint: state.points.length > 0,
    elapsedSec: stepSec,
    distanceM: stepM,
    forcedSegmentBreak,
  });
  if (isBreak) {
    point.segmentBreak = true;
    const detail = { gapSeconds: rounded(stepSec, 1), connectorDistanceM: rounded(stepM, 2) };
    events.push(['location-gap', 'GPS resumed after an unrecorded section', 'warn', detail]);
  }
  const addedM = isBreak ? 0 : stepM;
  const totalM = state.distanceM + addedM;
  const detail = {
    ...smoothed,
    rawLat: fix.lat,
    rawLng: fix.lng,
    altitude,
    altitudeAccuracy,
    elevationUsable,
    speedCheckMps: rawGapSec > 0 ? rounded(rawDistanceM / rawGapSec, 2) : null,
    pointCount: state.points.length + 1,
    distanceM: rounded(addedM, 2),
  };
  events.push(['location-accepted', 'Location accepted into track', 'info', detail]);

  const elevation = addElevation(state, point);
  if (isBreak) {
    events.push(['elevation-reset', 'Reset elevation baseline after unrecorded section', 'info']);
  }
  if (altitude !== null && elevationUsable) {
    const isFirst = isBreak || state.smoothedAlt === null;
    events.push(isFirst ? elevationStarted(altitude) : elevationMoved(state, elevation));
  }
  const splits = newSplits(totalM, state, elapsedSecondsAt(point, state));
  const lastKm = splits.at(-1)?.km ?? state.lastKm;
  if (splits.length) {
    const reached = { splitTo: lastKm, totalDistanceM: rounded(totalM, 2) };
    events.push(['split-created', 'Kilometre split reached', 'info', reached]);
  }
  return {
    point,
    splits,
    events,
    heartbeat: { lastFixAccuracyM: accuracy, lastFixGpsMs: time },
    changes: {
      ...elevation,
      smoothedLat: smoothed.lat,
      smoothedLng: smoothed.lng,
      distanceM: totalM,
      lastKm,
      lastAcceptedLocationTimeMs: time,
      segmentBreakPending: false,
      diagnosticAcceptedPoints: state.diagnosticAcceptedPoints + 1,
    },
  };
}

/**
 * Corrects the recording if its newest time lies ahead of both this fix and the phone's clock. All later fixes would
 * look old otherwise. Returns what changes, or null.
 */
function correctTimes(
  state: LiveRecordingState,
  time: number,
  nowMs: number,
): Partial<LiveRecordingState> | null {
  const { isRecording, startWallMs, setBackMs } = state;
  if (!isRecording || startWallMs === null) return null;
  if (state.points.length === 0) {
    // The clock was set back after Start was pressed. How far it is ahead of GPS time is no longer known.
    return startWallMs > nowMs + MAX_AHEAD_MS ? { startWallMs: nowMs, clockAheadMs: null } : null;
  }

  const newestMs = newestTimeMs(state);
  // The clock has been put right again.
  if (setBackMs > 0 && time - setBackMs > newestMs - SAME_CLOCK_WITHIN_MS) return { setBackMs: 0 };
  const latestMs = Math.max(time, toGpsTime(nowMs, state)) + MAX_AHEAD_MS;
  if (newestMs <= latestMs) return null;
  const points = state.points.filter((point) => point.time <= latestMs);
  const isRestOlder = (points.at(-1)?.time ?? toGpsTime(startWallMs, state)) <= time;
  if (isRestOlder && state.points.length - points.length <= MAX_WRONG_TIMES) {
    // Only these points had a wrong time, so leave them out.
    const figures = recalculateFigures(points, { ...state, lastKm: 0, splits: [] });
    return { points, ...figures, lastRawLocationTimeMs: points.at(-1)?.time ?? 0 };
  }
  // The clock was set back, and fixes carry its time. The track is right, so go on from its newest point.
  return { setBackMs: setBackMs + newestMs + FIX_INTERVAL_MS - time };
}

function judge(state: LiveRecordingState, reading: Reading | Rejection, nowMs: number): FilteredFix {
  if ('reason' in reading) return reject(state, null, reading, nowMs);
  if (!state.isRecording || state.startWallMs === null) {
    const detail = { recording: state.isRecording, sessionStarted: state.startWallMs !== null };
    const event: FixEvent = ['location-ignored', 'Location ignored (not recording session)', 'warn', detail];
    return { changes: {}, events: [event], awaitsRecovery: true };
  }
  const fault = judgeAlone(state, state.startWallMs, reading);
  if (fault) return reject(state, reading, fault, nowMs);
  const step = judgeStep(state, reading);
  const result = 'reason' in step ? reject(state, reading, step, nowMs) : accept(state, reading, step);
  // The next fix is measured from this one, even if it wasn't accepted.
  const reference = { lastRawLat: reading.lat, lastRawLng: reading.lng, lastRawLocationTimeMs: reading.time };
  return { ...result, changes: { ...result.changes, ...reference, farSinceMs: null } };
}

/** Decides whether a fix belongs to the track. Returns the changes, which `applyFix` then makes. */
export function filterFix(
  state: LiveRecordingState,
  fix: LocationFix | null | undefined,
  nowMs: number,
): FilteredFix {
  const time = timeOf(fix, state, nowMs);
  const corrected = fix?.coords ? correctTimes(state, time, nowMs) : null;
  if (corrected) {
    const result = filterFix({ ...state, ...corrected }, fix, nowMs);
    return { ...result, changes: { ...corrected, ...result.changes } };
  }
  // Ignore fixes from a pause, whenever they arrive. Those from before it may still come, and count.
  if (wasPausedAt(time, state)) return { changes: {}, events: [] };
  const given = { hasFix: Boolean(fix?.coords), coordsAvailable: Boolean(fix?.coords) };
  const result = judge(state, read(fix, time), nowMs);
  const received: FixEvent = ['location-update', 'Processing incoming location', 'info', given];
  return { ...result, events: [received, ...result.events] };
}

/** Applies a filtered fix to the recording. Lists grow in place, because copying long ones takes time. */
export function applyFix(state: LiveRecordingState, { changes, point, splits = [] }: FilteredFix) {
  Object.assign(state, changes);
  if (!point) return;
  state.points.push(point);
  state.splits.push(...splits);
  addSample(state.elvSamples, point, state.smoothedAlt);
}
