import { messageOf } from '@/lib/messageOf';
import { applyFix, filterFix } from '@/lib/recording/fixFilter';
import { location } from '@/platform/location';
import type { LocationBatch, LocationFix } from '@/platform/location.types';
import { appendRecordingDebugEvent, locationStore } from './locationStore';
import { publishRecordingHeartbeat } from './recordingDiagnostics';
import { recordingLedger } from './recordingLedger';
import { noteFailure } from './recordingLog';
import { recordingHydrationPromise, scheduleRecordingCheckpoint } from './recordingPersistence';

export const LOCATION_TASK_NAME = 'scarrowden-background-location';

/** With the display off, positions may come minutes late. */
const MOST_DELAY_MS = 1_800_000;
/** Those that were held back for longer come in quick succession, each less late than the one before. */
const STEADY_WITHIN_MS = 500;

/** By how much the phone's clock was ahead of the newest position as it came. */
let lastAheadMs = 0;

/** Takes one fix into the recording. Every source of positions ends here. */
export function processLocationUpdate(fix: LocationFix | null | undefined): void {
  const filtered = filterFix(locationStore, fix, Date.now());
  applyFix(locationStore, filtered);
  for (const event of filtered.events) appendRecordingDebugEvent(...event);
  if (filtered.heartbeat) publishRecordingHeartbeat(filtered.heartbeat);
  if (filtered.early) {
    // The phone may start the app for this fix alone; its recording is then still on the way from disk.
    void recordingHydrationPromise.then((status) => {
      if (status === 'live' && locationStore.isRecording) processLocationUpdate(fix);
    });
  }
  const { length } = locationStore.points;
  if (filtered.corrected) {
    const at = filtered.point ? length - 2 : length - 1;
    recordingLedger.appendAcceptedPointToRecordingLedger(filtered.corrected, at);
  }
  if (!filtered.point) return;
  recordingLedger.appendAcceptedPointToRecordingLedger(filtered.point, length - 1);
  scheduleRecordingCheckpoint();
}

/** To be called after each delivery, with its newest fix. */
export function noteDelivery(newest: LocationFix | undefined) {
  const nowMs = Date.now();
  locationStore.lastLocationTimeMs = nowMs;
  const { points, startWallMs, pauseStartMs } = locationStore;
  // The first position may be hours old.
  if (points.length === 0 || startWallMs === null || !newest?.timestamp) return;
  const aheadMs = nowMs - newest.timestamp;
  const isSteady = Math.abs(aheadMs - lastAheadMs) < STEADY_WITHIN_MS;
  lastAheadMs = aheadMs;
  const before = locationStore.clockAheadMs ?? aheadMs;
  const changeMs = aheadMs - before;
  if (Math.abs(changeMs) <= MOST_DELAY_MS) {
    locationStore.clockAheadMs = Math.min(before, aheadMs);
  } else if (isSteady) {
    // Somebody has set the phone's clock: the start moves along, or the walk would seem an hour longer.
    locationStore.clockAheadMs = aheadMs;
    locationStore.startWallMs = startWallMs + changeMs;
    if (pauseStartMs !== null) locationStore.pauseStartMs = pauseStartMs + changeMs;
  }
}

/** Handles a batch to its end in one turn, so that no screen sees half of it. Never fails. */
export function handleLocationBatch({ fixes = [], error }: LocationBatch): void {
  if (error) {
    console.warn('[LocationTask]', error.message);
    return;
  }
  if (fixes.length === 0) return;
  fixes.forEach((fix, locationIndex) => {
    try {
      processLocationUpdate(fix);
    } catch (failure) {
      const detail = { message: messageOf(failure), locationIndex };
      const message = 'Failed to process one background location point';
      appendRecordingDebugEvent('location-error', message, 'warn', detail);
    }
  });
  noteDelivery(fixes.at(-1));
  locationStore.lastBackgroundLocationTimeMs = locationStore.lastLocationTimeMs;
  try {
    locationStore.onUpdate?.();
  } catch (failure) {
    noteFailure('location-error', 'Location task failed', failure);
  }
}

// The phone hands over a batch as soon as the app's code has loaded. In the background it closes the app two seconds
// after the last batch has been handled: so none counts as handled before the walk is back from disk and written on.
location.defineTask(LOCATION_TASK_NAME, async (batch) => {
  handleLocationBatch(batch);
  await recordingHydrationPromise;
  await recordingLedger.written();
});
