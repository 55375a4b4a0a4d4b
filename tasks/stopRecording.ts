import { withLimit } from '@/lib/async';
import { distanceM } from '@/lib/geo';
import { elapsedSecondsAt, figuresOf } from '@/lib/recording/figures';
import { isRiding } from '@/lib/recording/fixFilter';
import { findSummitsOnTrack } from '@/lib/recording/liveSummits';
import { safeTrackPoints } from '@/lib/recording/points';
import { hasStayedSince, isClimb, longestUnrecordedGap } from '@/lib/recording/quality';
import type { LiveRecordingState } from '@/lib/recording/types';
import { deleteTemporaryCacheFiles } from '@/lib/storage/temporaryFiles';
import { roundHalfUp } from '@/lib/ui/format';
import { location } from '@/platform/location';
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
import { askToDiscardEmpty, askToStopWithGap, tellDiscarded, tellStopped } from './recordingAlerts';
import { abortRecordingDiagnostics } from './recordingDiagnostics';
import { logFailure, noteFailure } from './recordingLog';
import { clearRecordingCheckpoint, flushRecordingCheckpoint } from './recordingPersistence';

const LEAST_DISTANCE_M = 5;
const FINAL_FIX_LIMIT_MS = 5000;

/** Whether there is a walk to save. Sections without signal between them may add no distance, but are one. */
export function hasMoved({ points, distanceM: totalM }: Pick<LiveRecordingState, 'points' | 'distanceM'>) {
  if (points.length < 2) return false;
  return (
    totalM >= LEAST_DISTANCE_M ||
    points.some((point, at) => at > 0 && distanceM(points[at - 1]!, point) >= LEAST_DISTANCE_M)
  );
}

/** The last chance of a track that has hardly begun. */
async function requestFinalLocationFix() {
  try {
    const fix = await withLimit(location.currentPosition(), FINAL_FIX_LIMIT_MS, null);
    if (!fix) return;
    processLocationUpdate(fix);
    const detail = { pointCount: locationStore.points.length };
    appendRecordingDebugEvent('recording-stop', 'Final GPS fix fetched before save guard', 'info', detail);
  } catch {}
}

/** What kept the fixes out of the track, the two most frequent reasons. */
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

/** Ends the position sources, with a second try. */
async function closeSources(): Promise<boolean> {
  for (const failure of ['Stop failed', 'Runtime cleanup also failed']) {
    try {
      if (await locationSession.stopLocationRuntime()) return true;
      throw new Error('Android background location service remained registered after cleanup');
    } catch (error) {
      noteFailure('recording-stop', failure, error);
    }
  }
  return false;
}

async function keepCopies(): Promise<boolean> {
  try {
    await flushRecordingCheckpoint();
    return true;
  } catch (error) {
    noteFailure('recording-checkpoint', 'Could not keep the stopped recording on the phone', error);
    return false;
  }
}

/** Rests count. The drive home doesn't, nor does the time after a dead battery unless the walk went on. */
function walkedSeconds(): number {
  const { points, absences, pace, activeActivityTypeKey } = locationStore;
  const hasStayed = (at: number) =>
    at > 0 && !isClimb(activeActivityTypeKey) && hasStayedSince(points, at - 1);
  const lastSeen = absences.find(hasStayed);
  const end = isRiding(pace) ? points.length : lastSeen;
  return end ? recordedBefore(end).stoppedElapsedSecs : computeElapsed();
}

/** Stops the recording, whatever else fails, and tells what did. */
async function finish() {
  const { pointCount, distanceM } = recordedSoFar();
  const detail = { pointCount, distanceM };
  appendRecordingDebugEvent('recording-stop', 'User stopped recording', 'info', detail);
  locationStore.stoppedElapsedSecs ??= walkedSeconds();
  setRecordingSessionActive(false);
  // Written at once: if the phone died while closing GPS, the walk would still be running when it comes back.
  const [isKept, isClosed] = await Promise.all([keepCopies(), closeSources()]);
  tellStopped({ isClosed, isKept });
}

/** The recording as it stood before this point of its track. */
function recordedBefore(at: number) {
  const points = locationStore.points.slice(0, at);
  const { distanceM } = figuresOf(points, locationStore);
  const splits = locationStore.splits.filter(({ distAtSplitM }) => distAtSplitM <= distanceM);
  // A pause that no point followed ended after the last of them.
  const pausedMs = locationStore.pauses.findLast((pause) => pause.at < at)?.pausedMs ?? 0;
  const known = { ...locationStore, splits, lastKm: splits.length, pausedMs, pauseStartMs: null };
  const stoppedElapsedSecs = elapsedSecondsAt(points.at(-1)!, known);
  const track = safeTrackPoints(points, false);
  const summitedFells = findSummitsOnTrack(locationStore.summitedFells, track, new Map(), new Set());
  return { points, keptPoints: at, ...figuresOf(points, known), pausedMs, stoppedElapsedSecs, summitedFells };
}

/** Removes the copies of the recording from the phone; says whether they are gone. */
export async function clearCopies(): Promise<boolean> {
  try {
    await clearRecordingCheckpoint();
    return true;
  } catch (error) {
    logFailure('[recording-checkpoint] Could not clear recovery state', error);
    return false;
  }
}

/** Leaves nothing of the recording, nor of the route it followed. */
export function forgetRecording() {
  void deleteTemporaryCacheFiles(locationStore.unsentForm?.photos ?? []);
  clearPlannedRouteContext();
  resetStore();
}

/** Throws the recording away, whatever else fails, and tells what did. */
export async function discardRecording(
  reason: 'user-discarded' | 'insufficient-data-at-stop',
): Promise<void> {
  abortRecordingDiagnostics({ stoppedAt: Date.now(), reason, ...recordedSoFar() });
  setRecordingSessionActive(false);
  const isClosed = await closeSources();
  const isCleared = await clearCopies();
  forgetRecording();
  tellDiscarded({ isClosed, isCleared });
}

/** Stops a walk that is worth saving; asks first when it is none, or when part of it may be missing. */
export async function stopRecording(): Promise<void> {
  if (!hasMoved(locationStore)) await requestFinalLocationFix();
  const soFar = recordedSoFar();
  if (!hasMoved(locationStore)) {
    const { diagnosticAcceptedPoints: acceptedPoints, diagnosticRejectedPoints: rejectedPoints } =
      locationStore;
    const detail = { ...soFar, acceptedPoints, rejectedPoints };
    appendRecordingDebugEvent('recording-stop', 'Stop blocked by insufficient movement', 'warn', detail);
    const reasons = summarizeRejectReasons(locationStore.diagnosticRejections);
    const isUnwanted = await askToDiscardEmpty(soFar.elapsedSeconds, reasons);
    if (!isUnwanted || !locationStore.isRecording) return;
    // The question may have stayed open in a pocket for a whole walk. It never offered to throw that away.
    if (!hasMoved(locationStore)) return discardRecording('insufficient-data-at-stop');
  }
  const { points } = locationStore;
  const gap = longestUnrecordedGap(points);
  if (gap) {
    const detail = { largestGpsGapSeconds: roundHalfUp(gap.seconds), pointCount: soFar.pointCount };
    const message = 'Stop paused because the route contains a major GPS gap';
    appendRecordingDebugEvent('recording-stop', message, 'warn', detail);
    const walk = recordedBefore(gap.at);
    // Not after a gap at noon: one wrong press would throw the afternoon away. An evening at home may always go.
    const mayEndBefore = hasMoved(walk) && (points.length < 2 * gap.at || hasStayedSince(points, gap.at));
    const sinceMs = locationStore.lastRawLocationTimeMs - points[gap.at]!.time;
    const secondsSince = mayEndBefore ? sinceMs / 1000 : null;
    const answer = await askToStopWithGap(gap.seconds, secondsSince);
    if (answer === 'end before' && locationStore.isRecording) {
      Object.assign(locationStore, walk);
    } else if (answer !== 'go on') {
      return void locationSession.recoverLocationSubscription({ forceRestart: true, now: true });
    }
  }
  // The account may have signed out while the question was open. Its recording went with it.
  if (locationStore.isRecording) await finish();
}
