import { messageOf } from '@/lib/messageOf';
import { applyFix, filterFix } from '@/lib/recording/fixFilter';
import { location } from '@/platform/location';
import type { LocationBatch, LocationFix } from '@/platform/location.types';
import { onDelivery } from './deliveries';
import { appendRecordingDebugEvent, locationStore } from './locationStore';
import { publishRecordingHeartbeat } from './recordingDiagnostics';
import { recordingLedger } from './recordingLedger';
import { logRecordingFailure } from './recordingLog';
import { recordingHydrationPromise, scheduleRecordingCheckpoint } from './recordingPersistence';

export const LOCATION_TASK_NAME = 'scarrowden-background-location';

/** Adds a fix to the recording if it is good enough. All sources of positions use this. */
export function processLocationUpdate(fix: LocationFix | null | undefined): void {
  const filtered = filterFix(locationStore, fix, Date.now());
  applyFix(locationStore, filtered);
  for (const event of filtered.events) appendRecordingDebugEvent(...event);
  if (filtered.heartbeat) publishRecordingHeartbeat(filtered.heartbeat);
  if (filtered.awaitsRecovery) {
    // The phone may start the app just for this fix, before the recording has been restored from disk.
    void recordingHydrationPromise.then((status) => {
      if (status === 'live' && locationStore.isRecording) processLocationUpdate(fix);
    });
  }
  if (!filtered.point) return;
  recordingLedger.appendAcceptedPointToRecordingLedger(filtered.point, locationStore.points.length - 1);
  scheduleRecordingCheckpoint();
}

/** Handles the whole batch synchronously, so that no screen shows half of it. Never throws. */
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
  onDelivery(fixes.at(-1));
  locationStore.lastBackgroundLocationTimeMs = locationStore.lastLocationTimeMs;
  try {
    locationStore.onUpdate?.();
  } catch (failure) {
    logRecordingFailure('location-error', 'Location task failed', failure);
  }
}

// The phone delivers a batch as soon as the app's code has loaded. In the background, it closes the app two
// seconds after the last batch is handled. So first wait until the recording is restored and its points are
// saved.
location.defineTask(LOCATION_TASK_NAME, async (batch) => {
  handleLocationBatch(batch);
  await recordingHydrationPromise;
  await recordingLedger.written();
});
