import { pendingPhotosOf, queuePhotosForUpload, uploadPendingPhotos } from '@/lib/activities/pendingPhotos';
import type { ActivityTypeKey } from '@/lib/activityTypes';
import { apiErrorMessage, apiJson, apiRequest, jsonBody } from '@/lib/api/client';
import { isTemporaryError } from '@/lib/api/errors';
import { asObject, readNumber, readText } from '@/lib/api/read';
import { activityAdded } from '@/lib/changes/activityEdits';
import { safeTrackPoints } from '@/lib/recording/points';
import { recordingRecoveryStatus } from '@/lib/recording/recovery';
import type { ActivityForm, TrackPoint } from '@/lib/recording/types';
import {
  currentAccountStorageOwner,
  normaliseAccountStorageOwner,
  readSessionToken,
} from '@/lib/storage/accountKeys';
import { roundHalfUp } from '@/lib/ui/format';
import { build } from '@/platform/build';
import { dialog } from '@/platform/dialog';
import { location } from '@/platform/location';
import { navigation } from '@/platform/navigation';
import {
  appendRecordingDebugEvent,
  clearPlannedRouteContext,
  computeElapsed,
  locationStore,
  resetStore,
} from './locationStore';
import { alertSavePostponed, alertSaveProblem, askToPostponeSave } from './recordingAlerts';
import { finishRecordingDiagnostics } from './recordingDiagnostics';
import { logRecordingFailure } from './recordingLog';
import {
  postponeRecording,
  restorePostponedRecording,
  scheduleRecordingCheckpoint,
} from './recordingPersistence';
import { deleteRecordingCopies, forgetRecording } from './stopRecording';

const SAVE_TIMEOUT_MS = 30_000;
/** The upload speed to expect on a hill: almost a minute for a megabyte. A day's track has several. */
const SLOW_LINE_BYTES_PER_MS = 20;

/** Asks the service to suggest a name for the stopped recording. Null if there is none. */
export async function suggestActivityName(
  activityType: ActivityTypeKey,
  token: string,
): Promise<string | null> {
  const { summitedFells, points } = locationStore;
  const request = jsonBody({
    activityType,
    mapPoints: safeTrackPoints(points, false),
    matchedFells: summitedFells.map((fell) => fell.name),
  });
  try {
    const reply = await apiJson('/activity/name', { ...request, token, redirectOnUnauthorized: false });
    return readText(asObject(reply).name, 200);
  } catch {
    return null;
  }
}

interface ActivitySaveRequest {
  name: string;
  /** Whether the service may replace the name with one that it generates. */
  generateName: boolean;
  matchedFells: string[];
  activityType: ActivityTypeKey;
  durationSecs: number;
  distanceMetres: number;
  ascentMetres: number;
  descentMetres: number;
  isPrivate: boolean;
  mapPoints: TrackPoint[];
  description?: string;
}

/** Sends the stopped recording and returns the activity's id. Rejects unless the service confirms it. */
async function postActivity(
  { name, isPrivate, journal, nameEdited }: ActivityForm,
  activityType: ActivityTypeKey,
  token: string,
): Promise<number> {
  const { recoverySessionId, summitedFells, points } = locationStore;
  const description = journal.trim();
  const request = jsonBody({
    name,
    generateName: !nameEdited,
    matchedFells: summitedFells.map((fell) => fell.name),
    activityType,
    durationSecs: locationStore.stoppedElapsedSecs ?? computeElapsed(),
    distanceMetres: roundHalfUp(locationStore.distanceM),
    ascentMetres: roundHalfUp(locationStore.elevGainM),
    descentMetres: roundHalfUp(locationStore.elevLossM),
    isPrivate,
    mapPoints: safeTrackPoints(points, false),
    ...(description && { description }),
  } satisfies ActivitySaveRequest);
  const headers: Record<string, string> = { ...request.headers };
  // The reply may get lost. Trying again must not create a second activity.
  if (recoverySessionId) headers['Idempotency-Key'] = recoverySessionId;
  const reply = await apiRequest('/activity/save', {
    ...request,
    headers,
    token,
    timeoutMs: SAVE_TIMEOUT_MS + request.body.length / SLOW_LINE_BYTES_PER_MS,
  });
  const id = readNumber(asObject(await reply.json().catch(() => null)).id) ?? 0;
  if (!Number.isSafeInteger(id) || id < 1) {
    throw new Error('Scarrowden did not confirm that your activity was saved. Please try again.');
  }
  return id;
}

/** Postpones the save, so that the user can record another before there is signal. */
async function postponeSave(isHeld: () => boolean) {
  try {
    await postponeRecording();
  } catch (error) {
    logRecordingFailure('recording-save', 'Could not put the activity aside', error);
    return alertSavePostponed(false);
  }
  if (!isHeld()) return;
  clearPlannedRouteContext();
  resetStore();
  alertSavePostponed(true);
}

/**
 * Saves the stopped recording, removes it from the phone, and opens the user's activities unless the user has
 * left the screen. If the save fails, the recording stays.
 */
export async function saveActivity(
  form: ActivityForm,
  activityType: ActivityTypeKey,
  isAwaited: () => boolean,
): Promise<void> {
  const { recoverySessionId, ownerUserId, points, distanceM } = locationStore;
  if (recordingRecoveryStatus(locationStore) !== 'stopped') return;
  const [token, owner] = await Promise.all([readSessionToken(), currentAccountStorageOwner()]);
  if (!token) return void dialog.tell('Not Signed In', 'Please sign in to save your activity.');
  if (owner !== normaliseAccountStorageOwner(ownerUserId)) {
    const message = 'Another account recorded this activity. Sign in with that account to save it.';
    return void dialog.tell('Save Failed', message);
  }
  const detail = { hasPhotos: form.photos.length, pointCount: points.length, distanceM };
  appendRecordingDebugEvent('recording-save', 'Saving activity started', 'info', detail);
  // If the user signs out during the request, the recording is cleared, and another may have replaced it.
  const isHeld = () => locationStore.recoverySessionId === recoverySessionId;
  let activityId: number;
  // Save the form to disk first: signal may be hours away, and the user may close the app before then.
  Object.assign(locationStore, { unsentForm: form, activeActivityTypeKey: activityType });
  scheduleRecordingCheckpoint(true);
  try {
    activityId = await postActivity(form, activityType, token);
  } catch (error) {
    if (!isHeld()) return;
    logRecordingFailure('recording-save', 'Activity save failed', error);
    const message = apiErrorMessage(error, 'Could not save your activity. Please try again.');
    if (!isTemporaryError(error)) return void dialog.tell('Save Failed', message);
    if ((await askToPostponeSave(message)) && isHeld()) await postponeSave(isHeld);
    return;
  }
  const photos = form.photos.map((uri, number) => ({ uri, number }));
  const photoFailures = await queuePhotosForUpload(owner, activityId, photos);
  const isCleared = !isHeld() || (await deleteRecordingCopies());
  if (isHeld()) {
    finishRecordingDiagnostics(activityId, {
      savedAt: Date.now(),
      platform: build.system,
      appVersion: build.version,
      totalPoints: points.length,
      backgroundTaskAvailable: location.isBackgroundAvailable,
    });
  }
  photoFailures.push(...(await uploadPendingPhotos(activityId)));
  activityAdded.emit();
  if (!isHeld()) return;
  // The form's photos now belong to the upload, which may still need them.
  locationStore.unsentForm = null;
  forgetRecording();
  void restorePostponedRecording();
  alertSaveProblem({ photoFailures, pendingPhotoCount: pendingPhotosOf(activityId).length, isCleared });
  if (isAwaited()) navigation.push('/(tabs)/mytrails');
}
