import { wait } from '@/lib/async';
import { applyFix, filterFix } from '@/lib/recording/fixFilter';
import { location } from '@/platform/location';
import type {
  BackgroundLocationOptions,
  BackgroundUpdates,
  LocationBatch,
  LocationFix,
  LocationPermission,
} from '@/platform/location.types';
import { appendRecordingDebugEvent, locationStore } from './locationStore';
import { publishRecordingHeartbeat } from './recordingDiagnostics';
import { recordingLedger } from './recordingLedger';
import { recordingHydrationPromise, scheduleRecordingCheckpoint } from './recordingPersistence';

export const LOCATION_TASK_NAME = 'scarrowden-background-location';

/** The options of the updates that go on with the screen off, for the activity's recording label and colour. */
export const backgroundLocationOptions = (label: string, color: string): BackgroundLocationOptions => ({
  accuracy: 'navigation',
  distanceIntervalM: 0,
  timeIntervalMs: 1000,
  notice: { title: `🟢 Recording — ${label}`, body: 'GPS active — tap for live stats', color },
  endWithApp: false,
  pauseAutomatically: false,
  showIndicator: true,
  activity: 'fitness',
});

interface StopOptions {
  attempts?: number;
  verificationDelayMs?: number;
  waitFn?: (ms: number) => Promise<unknown>;
}

/** True once the updates are stopped, false when they stay started whatever is done. */
export async function stopLocationSubscriptionAndVerify(
  updates: BackgroundUpdates,
  task: string,
  { attempts = 3, verificationDelayMs = 120, waitFn = wait }: StopOptions = {},
): Promise<boolean> {
  if (!(await updates.hasStarted(task))) return true;
  for (let left = Math.max(1, attempts); left > 0; left--) {
    await updates.stop(task);
    if (!(await updates.hasStarted(task))) return true;
    if (left > 1) await waitFn(Math.max(0, verificationDelayMs));
  }
  return false;
}

interface EnsureOptions {
  restartDelayMs?: number;
  waitFn?: (ms: number) => Promise<unknown>;
}

/** Leaves running updates alone unless told to restart them; rejects when they don't stop or don't start. */
export async function ensureLocationSubscription(
  updates: BackgroundUpdates,
  task: string,
  taskOptions: BackgroundLocationOptions,
  forceRestart = false,
  { restartDelayMs = 500, waitFn = wait }: EnsureOptions = {},
): Promise<'already-running' | 'restarted' | 'started'> {
  const wasStarted = await updates.hasStarted(task);
  if (wasStarted && !forceRestart) return 'already-running';
  if (wasStarted) {
    if (!(await stopLocationSubscriptionAndVerify(updates, task, { waitFn }))) {
      throw new Error('Background location subscription did not stop');
    }
    if (restartDelayMs > 0) await waitFn(restartDelayMs);
  }
  await updates.start(task, taskOptions);
  if (!(await updates.hasStarted(task))) throw new Error('Background location subscription did not start');
  return wasStarted ? 'restarted' : 'started';
}

export const shouldStartForegroundLocationFallback = (recovery: {
  forceRestart: boolean;
  restartAttempts: number;
  alreadyWatching: boolean;
}) => recovery.forceRestart && recovery.restartAttempts >= 2 && !recovery.alreadyWatching;

/** Android lets its user allow an approximate position only, which may be kilometres off. */
export function hasRecordingAccuracy(
  platform: string,
  permission: LocationPermission | null | undefined,
): boolean {
  if (!permission?.granted) return false;
  return platform !== 'android' || (permission.accuracy ?? 'fine') === 'fine';
}

/** No answer is no reason to worry. */
export const locationServicesNeedAttention = (enabled: boolean | null | undefined) => enabled === false;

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
  if (!filtered.point) return;
  recordingLedger.appendAcceptedPointToRecordingLedger(filtered.point, locationStore.points.length - 1);
  scheduleRecordingCheckpoint();
}

export const messageOf = (error: unknown) => (error instanceof Error ? error.message : String(error));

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
  locationStore.lastLocationTimeMs = Date.now();
  locationStore.lastBackgroundLocationTimeMs = locationStore.lastLocationTimeMs;
  try {
    locationStore.onUpdate?.();
  } catch (failure) {
    const detail = { message: messageOf(failure) };
    appendRecordingDebugEvent('location-error', 'Location task failed', 'error', detail);
  }
}

// The phone hands over a batch as soon as the app's code has loaded. Without screens it closes the app two seconds
// after the last batch is done with, which may be sooner than a long walk is back from disk.
location.defineTask(LOCATION_TASK_NAME, async (batch) => {
  handleLocationBatch(batch);
  await recordingHydrationPromise;
  await recordingLedger.written();
});
