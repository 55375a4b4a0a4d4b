import { messageOf } from '@/lib/messageOf';
import { openSignIn } from '@/lib/navigation/signIn';
import type { RecordingActivityType } from '@/lib/recording/activityTable';
import { createRecordingRecoverySessionId } from '@/lib/recording/recovery';
import { currentAccountStorageOwner, readSessionToken } from '@/lib/storage/accountKeys';
import { build } from '@/platform/build';
import { dialog } from '@/platform/dialog';
import { location } from '@/platform/location';
import { recorderLock } from '@/platform/recorderLock';
import { locationSession } from './locationSession';
import {
  appendRecordingDebugEvent,
  clearPlannedRouteContext,
  locationStore,
  resetStore,
  setRecordingSessionActive,
} from './locationStore';
import { preStartChecks } from './preStartChecks';
import { abortRecordingDiagnostics, startRecordingDiagnostics } from './recordingDiagnostics';
import { logFailure, logRecordingFailure } from './recordingLog';
import {
  clearRecordingCheckpoint,
  hydrateRecordingCheckpoint,
  scheduleRecordingCheckpoint,
  waitForRecordingSaves,
} from './recordingPersistence';

const log = (message: string, level?: 'info' | 'warn', detail?: Record<string, unknown>) =>
  appendRecordingDebugEvent('recording-start', message, level, detail);

/** Replaces the live state with a new recording. It follows the planned route, if another screen set one. */
function seed(type: RecordingActivityType, ownerUserId: string) {
  resetStore();
  const { plannedRoute } = locationStore;
  if (!plannedRoute?.line.length) clearPlannedRouteContext();
  const recoverySessionId = createRecordingRecoverySessionId();
  Object.assign(locationStore, {
    ownerUserId,
    recoverySessionId,
    startWallMs: Date.now(),
    activityLabel: type.label,
    activityColor: type.color,
    activeActivityTypeKey: type.key,
    plannedRouteDistM: locationStore.plannedRoute?.distanceM ?? null,
  });
  log('Planned route context loaded', 'info', {
    plannedRoute: locationStore.plannedRoute !== null,
    plannedDistanceM: locationStore.plannedRouteDistM,
    plannedSource: locationStore.plannedRoute?.source ?? null,
    waypoints: locationStore.plannedRoute?.waypoints.length ?? 0,
  });
  setRecordingSessionActive(true);
  scheduleRecordingCheckpoint(true);
  return recoverySessionId;
}

/** Starts GPS and the diagnostics. Rejects if no source of positions starts. */
async function begin(type: RecordingActivityType, token: string) {
  const { recoverySessionId: id } = locationStore;
  const { backgroundTaskStarted, backgroundPermissionGranted } = await locationSession.begin(type);
  // The user may have signed out meanwhile, which clears the recording.
  if (locationStore.recoverySessionId !== id) return;
  locationStore.diagnosticBackgroundPermissionGranted = backgroundPermissionGranted;
  const backgroundTaskAvailable = location.isBackgroundAvailable;
  const backgroundFallbackInUse = backgroundTaskAvailable && !backgroundTaskStarted;
  if (!backgroundTaskStarted) {
    const detail = { backgroundAvailable: backgroundTaskAvailable, backgroundPermissionGranted };
    log('Foreground recording used (no background task running)', 'warn', detail);
  }
  log('Recording session active', 'info', {
    plannedRoute: locationStore.plannedRoute !== null,
    plannedDistanceM: locationStore.plannedRouteDistM,
    activeType: type.key,
    backgroundTaskStarted,
    backgroundFallbackInUse,
  });
  void startRecordingDiagnostics(token, {
    app: 'ScarrowdenApp',
    platform: build.system,
    appVersion: build.version,
    activityType: type.label,
    backgroundTaskAvailable,
    backgroundTaskStarted,
    backgroundFallbackInUse,
    backgroundPermissionGranted,
    startedAt: locationStore.startWallMs,
  });
}

/** Cleans up after a failed start. The planned route stays for another try. */
async function undo(error: unknown) {
  abortRecordingDiagnostics({ reason: 'start-failed', stoppedAt: Date.now(), message: messageOf(error) });
  setRecordingSessionActive(false);
  try {
    await locationSession.stopLocationRuntime();
    await clearRecordingCheckpoint();
  } catch (failure) {
    logFailure('[recording] Failed to reset after start error', failure);
  }
  resetStore();
  logRecordingFailure('recording-error', 'Failed to start recording', error);
}

/** Starts a recording if all checks pass. Otherwise tells the user what is wrong. */
export async function startRecording(type: RecordingActivityType, isAutomatic: boolean): Promise<void> {
  const [token, owner] = await Promise.all([readSessionToken(), currentAccountStorageOwner()]);
  if (!token || !owner) return openSignIn('/(tabs)/record');
  if (!(await recorderLock.tryAcquire())) {
    return void dialog.tell(
      'Scarrowden is open in another tab',
      'Only one tab can record. Carry on in the other tab, or close it and try again here.',
    );
  }
  // An unfinished recording may still be on disk. A new one would overwrite it.
  if ((await hydrateRecordingCheckpoint(owner, false, false)) !== 'none') return;
  log('Start requested', 'info', { requestedActivity: type.key, requestedAutoStart: isAutomatic });
  let id: string | null = null;
  try {
    if (!(await preStartChecks.checkBatteryBeforeRecord())) {
      return void log('Start cancelled by battery safety check', 'warn');
    }
    if (!(await preStartChecks.requestPerms())) {
      return void log('Start cancelled by location permission check', 'warn');
    }
    if (!(await locationSession.stopLocationRuntime()))
      throw new Error('Previous background location service did not stop');
    // Another user may have signed in meanwhile.
    if ((await currentAccountStorageOwner()) !== owner) return;
    // Look again right before the start: a postponed walk may be coming back from disk, and the new
    // one would overwrite it.
    if ((await hydrateRecordingCheckpoint(owner, false, false)) !== 'none') return;
    id = seed(type, owner);
    await begin(type, token);
    // The user puts the phone away once the screen says that it records. By then, the walk must be on disk.
    await waitForRecordingSaves();
  } catch (error) {
    logFailure('[recording] Failed to start location tracking', error);
    if (locationStore.recoverySessionId === id) await undo(error);
    void dialog.tell(
      'Could not start recording',
      'Scarrowden could not start GPS tracking. Check your location permission and try again.',
    );
  }
}
