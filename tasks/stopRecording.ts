import { withTimeout } from '@/lib/async';
import { distanceM } from '@/lib/geo';
import { elapsedSecondsAt, recalculateFigures } from '@/lib/recording/figures';
import { findSummitsOnTrack } from '@/lib/recording/liveSummits';
import { safeTrackPoints } from '@/lib/recording/points';
import {
  hasStayedSince,
  isClimb,
  LONG_GPS_GAP_SECONDS,
  largestTrackGapSeconds,
  longestUnrecordedGap,
} from '@/lib/recording/quality';
import type { LiveRecordingState } from '@/lib/recording/types';
import { deleteTemporaryCacheFiles } from '@/lib/storage/temporaryFiles';
import { roundHalfUp } from '@/lib/ui/format';
import { location } from '@/platform/location';
import type { LocationFix } from '@/platform/location.types';
import { waitForLateFixes } from './deliveries';
import { locationSession } from './locationSession';
import {
  appendRecordingDebugEvent,
  clearPlannedRouteContext,
  computeElapsed,
  locationStore,
  resetStore,
  setRecordingSessionActive,
} from './locationStore';
import { processLocationUpdate } from './locationTask';
import {
  alertDiscardProblem,
  alertStopProblem,
  askToDiscardEmpty,
  askToStopWithGap,
} from './recordingAlerts';
import { abortRecordingDiagnostics } from './recordingDiagnostics';
import { logFailure, logRecordingFailure } from './recordingLog';
import {
  clearRecordingCheckpoint,
  flushRecordingCheckpoint,
  scheduleRecordingCheckpoint,
} from './recordingPersistence';

const MIN_DISTANCE_M = 5;
const FINAL_FIX_LIMIT_MS = 5000;
const LONG_QUESTION_MS = 60_000;

/** Whether a question was open for so long that the phone may have been put away, and holds positions back. */
const wasPutAway = (askedMs: number) => Date.now() - askedMs > LONG_QUESTION_MS;

/** Whether there is a walk to save. A step across a gap adds no distance, but shows that the user moved. */
export function hasMoved({ points, distanceM: totalM }: Pick<LiveRecordingState, 'points' | 'distanceM'>) {
  if (points.length < 2) return false;
  return (
    totalM >= MIN_DISTANCE_M ||
    points.some((point, at) => at > 0 && distanceM(points[at - 1]!, point) >= MIN_DISTANCE_M)
  );
}

/** Asks the phone for one last fix, which may make a very short track worth saving. Never rejects. */
const requestFinalLocationFix = () =>
  withTimeout(location.currentPosition(), FINAL_FIX_LIMIT_MS, null).catch(() => null);

/** The two most frequent reasons why fixes were rejected. */
function summarizeRejectReasons(rejections: LiveRecordingState['diagnosticRejections']): string {
  const reasons = Object.entries(rejections)
    .sort(([, a], [, b]) => b - a)
    .slice(0, 2)
    .map(([reason, count]) => `${count} rejected as ${reason}`);
  return reasons.join(', ') || 'No location fixes were accepted yet.';
}

const recordedSoFar = () => ({
  pointCount: locationStore.points.length,
  distanceM: locationStore.distanceM,
  elapsedSeconds: locationStore.stoppedElapsedSecs ?? computeElapsed(),
});

/** Stops all sources of positions, with a second try. Returns whether that worked. */
async function stopLocationSources(): Promise<boolean> {
  for (const failure of ['Stop failed', 'Runtime cleanup also failed']) {
    try {
      if (await locationSession.stopLocationRuntime()) return true;
      throw new Error('Android background location service remained registered after cleanup');
    } catch (error) {
      logRecordingFailure('recording-stop', failure, error);
    }
  }
  return false;
}

async function saveStoppedRecording(): Promise<boolean> {
  try {
    await flushRecordingCheckpoint();
    return true;
  } catch (error) {
    logRecordingFailure('recording-checkpoint', 'Could not keep the stopped recording on the phone', error);
    return false;
  }
}

/** The length of the walk. Leaves out the time after the app was closed if the user hasn't moved since. */
function walkedSeconds(): number {
  const { points, absences, activeActivityTypeKey } = locationStore;
  const hasStayed = (at: number) =>
    at > 0 && !isClimb(activeActivityTypeKey) && hasStayedSince(points, at - 1);
  const end = absences.find(hasStayed);
  return end ? truncateRecording(end).stoppedElapsedSecs : computeElapsed();
}

/** Stops the recording even if a step fails, and tells the user what failed. */
async function finish() {
  const { pointCount, distanceM } = recordedSoFar();
  const detail = { pointCount, distanceM };
  appendRecordingDebugEvent('recording-stop', 'User stopped recording', 'info', detail);
  locationStore.stoppedElapsedSecs ??= walkedSeconds();
  setRecordingSessionActive(false);
  // Save at once, not after closing GPS: if the phone died in between, the walk would come back as running.
  const [isKept, isClosed] = await Promise.all([saveStoppedRecording(), stopLocationSources()]);
  alertStopProblem({ isClosed, isKept });
}

/** The recording as it was before the point with this index. */
function truncateRecording(at: number) {
  const points = locationStore.points.slice(0, at);
  const { distanceM } = recalculateFigures(points, locationStore);
  const splits = locationStore.splits.filter(({ distAtSplitM }) => distAtSplitM <= distanceM);
  const known = { ...locationStore, splits, lastKm: splits.length };
  const stoppedElapsedSecs = elapsedSecondsAt(points.at(-1)!, known);
  const track = safeTrackPoints(points, false);
  const summitedFells = findSummitsOnTrack(locationStore.summitedFells, track, new Map(), new Set());
  return {
    points,
    keptPoints: at,
    ...recalculateFigures(points, known),
    stoppedElapsedSecs,
    summitedFells,
  };
}

/** Deletes the recording's copies from the phone. Returns whether that worked. */
export async function deleteRecordingCopies(): Promise<boolean> {
  try {
    await clearRecordingCheckpoint();
    return true;
  } catch (error) {
    logFailure('[recording-checkpoint] Could not clear recovery state', error);
    return false;
  }
}

/** Clears the recording from memory, with its copies of photos and the route that it followed. */
export function forgetRecording() {
  void deleteTemporaryCacheFiles(locationStore.unsentForm?.photos ?? []);
  clearPlannedRouteContext();
  resetStore();
}

/** Discards the recording even if a step fails, and tells the user what failed. */
export async function discardRecording(
  reason: 'user-discarded' | 'insufficient-data-at-stop',
): Promise<void> {
  abortRecordingDiagnostics({ stoppedAt: Date.now(), reason, ...recordedSoFar() });
  setRecordingSessionActive(false);
  const isClosed = await stopLocationSources();
  const isCleared = await deleteRecordingCopies();
  forgetRecording();
  alertDiscardProblem({ isClosed, isCleared });
}

/**
 * Pauses the recording, and waits for the positions from before this moment that the phone has yet to deliver.
 * Resolves to a function that ends this pause as if it had never been.
 */
async function hold(): Promise<() => void> {
  const { pauseStartMs } = locationStore;
  locationStore.pauseStartMs ??= Date.now();
  await waitForLateFixes(locationStore.pauseStartMs);
  return () => {
    if (pauseStartMs === null) locationStore.pauseStartMs = null;
    // If the phone was locked meanwhile, the pause is also on disk.
    scheduleRecordingCheckpoint(true);
  };
}

/** Resolves to whether there is a walk to save after all. If not, offers to discard the recording. */
async function isWorthStopping(finalFix: LocationFix | null): Promise<boolean> {
  if (finalFix) {
    processLocationUpdate(finalFix);
    const detail = { pointCount: locationStore.points.length };
    appendRecordingDebugEvent('recording-stop', 'Final GPS fix fetched before save guard', 'info', detail);
    if (hasMoved(locationStore)) return true;
  }
  const soFar = recordedSoFar();
  const { diagnosticAcceptedPoints: acceptedPoints, diagnosticRejectedPoints: rejectedPoints } =
    locationStore;
  const detail = { ...soFar, acceptedPoints, rejectedPoints };
  appendRecordingDebugEvent('recording-stop', 'Stop blocked by insufficient movement', 'warn', detail);
  const reasons = summarizeRejectReasons(locationStore.diagnosticRejections);
  const askedMs = Date.now();
  const isUnwanted = await askToDiscardEmpty(soFar.elapsedSeconds, reasons);
  if (!isUnwanted) return false;
  if (wasPutAway(askedMs)) await hold();
  // The question may have stayed open in a pocket for a whole walk. The user never agreed to discard that.
  if (hasMoved(locationStore)) return true;
  if (locationStore.isRecording) await discardRecording('insufficient-data-at-stop');
  return false;
}

interface Gap {
  /** The index of the point after it. After a pause or a rest, the track's length: no part can be left out. */
  at: number;
  seconds: number;
}

/** The longest gap in the track. Prefers one in which the user has moved, since part of the walk is missing there. */
function findGap(): Gap | null {
  const { points } = locationStore;
  const seconds = largestTrackGapSeconds(points);
  const rest = seconds >= LONG_GPS_GAP_SECONDS ? { at: points.length, seconds } : null;
  return longestUnrecordedGap(points) ?? rest;
}

/** Asks what to do about a gap in the track. Resolves to whether to stop the recording. */
async function confirmGap({ at, seconds }: Gap): Promise<boolean> {
  const { points, lastRawLocationTimeMs } = locationStore;
  const detail = { largestGpsGapSeconds: roundHalfUp(seconds), pointCount: points.length };
  const message = 'Stop paused because the route contains a major GPS gap';
  appendRecordingDebugEvent('recording-stop', message, 'warn', detail);
  const walk = truncateRecording(at);
  // Offer to leave out the part after the gap only if it is the shorter one, so that a wrong tap can't lose
  // a whole afternoon. If the user hasn't moved since the gap, always offer it.
  const isShorter = points.length < 2 * at || hasStayedSince(points, at);
  const mayEndBefore = at < points.length && hasMoved(walk) && isShorter;
  const secondsSince = mayEndBefore ? (lastRawLocationTimeMs - points[at]!.time) / 1000 : null;
  const askedMs = Date.now();
  const answer = await askToStopWithGap(seconds, secondsSince);
  if (answer === 'go on') {
    if (wasPutAway(askedMs)) await hold();
    return true;
  }
  if (answer === 'end before' && locationStore.isRecording) {
    Object.assign(locationStore, walk);
    return true;
  }
  void locationSession.recoverLocationSubscription({ forceRestart: true, bypassThrottle: true });
  return false;
}

/** Stops the recording. Asks first if there is nothing to save, or if part of the walk may be missing. */
export async function stopRecording(): Promise<void> {
  const finalFix = hasMoved(locationStore) ? null : requestFinalLocationFix();
  const goOn = await hold();
  // The user may have signed out meanwhile, which clears the recording.
  if (!locationStore.isRecording) return;
  if (!hasMoved(locationStore)) {
    goOn();
    if (!(await isWorthStopping(await finalFix))) return;
  }
  const gap = findGap();
  if (gap) {
    goOn();
    if (!(await confirmGap(gap))) return;
  }
  if (locationStore.isRecording) await finish();
}
