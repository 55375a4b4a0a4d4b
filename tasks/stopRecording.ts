import { withTimeout } from '@/lib/async';
import { distanceM } from '@/lib/geo';
import { elapsedSeconds, elapsedSecondsAt, recalculateFigures } from '@/lib/recording/figures';
import { isInVehicle } from '@/lib/recording/fixFilter';
import { findSummitsOnTrack } from '@/lib/recording/liveSummits';
import { safeTrackPoints } from '@/lib/recording/points';
import { hasStayedSince, isClimb, longestUnrecordedGap } from '@/lib/recording/quality';
import type { LiveRecordingState } from '@/lib/recording/types';
import { deleteTemporaryCacheFiles } from '@/lib/storage/temporaryFiles';
import { roundHalfUp } from '@/lib/ui/format';
import { location } from '@/platform/location';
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
import { clearRecordingCheckpoint, flushRecordingCheckpoint } from './recordingPersistence';

const MIN_DISTANCE_M = 5;
const FINAL_FIX_LIMIT_MS = 5000;

/** Whether there is a walk to save. A step across a gap adds no distance, but shows that the user moved. */
export function hasMoved({ points, distanceM: totalM }: Pick<LiveRecordingState, 'points' | 'distanceM'>) {
  if (points.length < 2) return false;
  return (
    totalM >= MIN_DISTANCE_M ||
    points.some((point, at) => at > 0 && distanceM(points[at - 1]!, point) >= MIN_DISTANCE_M)
  );
}

/** Asks the phone for one last fix, which may make a very short track worth saving. Late fixes go first. */
async function requestFinalLocationFix(lateFixes: Promise<void>) {
  try {
    const fix = await withTimeout(location.currentPosition(), FINAL_FIX_LIMIT_MS, null);
    await lateFixes;
    if (!fix) return;
    processLocationUpdate(fix);
    const detail = { pointCount: locationStore.points.length };
    appendRecordingDebugEvent('recording-stop', 'Final GPS fix fetched before save guard', 'info', detail);
  } catch {}
}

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

/**
 * The length of the walk until this time, rests included. Leaves out the drive home, and the time after the app
 * was closed if the user hasn't moved since.
 */
function walkedSeconds(untilMs: number): number {
  const { points, absences, pace, activeActivityTypeKey } = locationStore;
  const hasStayed = (at: number) =>
    at > 0 && !isClimb(activeActivityTypeKey) && hasStayedSince(points, at - 1);
  const lastSeen = absences.find(hasStayed);
  const end = isInVehicle(pace) ? points.length : lastSeen;
  return end ? truncateRecording(end).stoppedElapsedSecs : elapsedSeconds(locationStore, untilMs);
}

/** Stops the recording even if a step fails, and tells the user what failed. */
async function finish(pressedMs: number) {
  const { pointCount, distanceM } = recordedSoFar();
  const detail = { pointCount, distanceM };
  appendRecordingDebugEvent('recording-stop', 'User stopped recording', 'info', detail);
  locationStore.stoppedElapsedSecs ??= walkedSeconds(pressedMs);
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

/** Gets the positions of the walk until now. Resolves to the time of the call. */
async function completeTrack(): Promise<number> {
  const nowMs = Date.now();
  const lateFixes = waitForLateFixes(locationStore.pauseStartMs ?? nowMs);
  if (!hasMoved(locationStore)) await requestFinalLocationFix(lateFixes);
  await lateFixes;
  return nowMs;
}

/** Stops the recording. Asks first if there is nothing to save, or if part of the walk may be missing. */
export async function stopRecording(): Promise<void> {
  let pressedMs = await completeTrack();
  // The user may have signed out meanwhile, which clears the recording.
  if (!locationStore.isRecording) return;
  const soFar = recordedSoFar();
  if (!hasMoved(locationStore)) {
    const { diagnosticAcceptedPoints: acceptedPoints, diagnosticRejectedPoints: rejectedPoints } =
      locationStore;
    const detail = { ...soFar, acceptedPoints, rejectedPoints };
    appendRecordingDebugEvent('recording-stop', 'Stop blocked by insufficient movement', 'warn', detail);
    const reasons = summarizeRejectReasons(locationStore.diagnosticRejections);
    const isUnwanted = await askToDiscardEmpty(soFar.elapsedSeconds, reasons);
    if (!isUnwanted) return;
    // The question may have stayed open in a pocket for a whole walk. The user never agreed to discard that.
    pressedMs = await completeTrack();
    if (!locationStore.isRecording) return;
    if (!hasMoved(locationStore)) return discardRecording('insufficient-data-at-stop');
  }
  const { points } = locationStore;
  const gap = longestUnrecordedGap(points);
  if (gap) {
    const detail = { largestGpsGapSeconds: roundHalfUp(gap.seconds), pointCount: soFar.pointCount };
    const message = 'Stop paused because the route contains a major GPS gap';
    appendRecordingDebugEvent('recording-stop', message, 'warn', detail);
    const walk = truncateRecording(gap.at);
    // Offer to leave out the part after the gap only if it is the shorter one, so that a wrong tap can't lose
    // a whole afternoon. If the user hasn't moved since the gap, always offer it.
    const mayEndBefore = hasMoved(walk) && (points.length < 2 * gap.at || hasStayedSince(points, gap.at));
    const sinceMs = locationStore.lastRawLocationTimeMs - points[gap.at]!.time;
    const secondsSince = mayEndBefore ? sinceMs / 1000 : null;
    const answer = await askToStopWithGap(gap.seconds, secondsSince);
    if (answer === 'end before' && locationStore.isRecording) {
      Object.assign(locationStore, walk);
    } else if (answer !== 'go on') {
      return void locationSession.recoverLocationSubscription({ forceRestart: true, now: true });
    } else {
      pressedMs = await completeTrack();
    }
  }
  if (locationStore.isRecording) await finish(pressedMs);
}
