import { keepPhotos, photosOf, sendWaitingPhotos } from '@/lib/activities/waitingPhotos';
import type { ActivityTypeKey } from '@/lib/activityTypes';
import { apiErrorMessage, apiJson, apiRequest, jsonBody } from '@/lib/api/client';
import { hadNoReply } from '@/lib/api/errors';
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
import { askToSaveLater, tellKeptForLater, tellSaved } from './recordingAlerts';
import { finishRecordingDiagnostics } from './recordingDiagnostics';
import { noteFailure } from './recordingLog';
import {
  putRecordingAside,
  scheduleRecordingCheckpoint,
  takeUpWaitingRecording,
} from './recordingPersistence';
import { clearCopies, forgetRecording } from './stopRecording';

const SAVE_TIMEOUT_MS = 30_000;
/** A day's track is megabytes, and on a hill each of them takes the better part of a minute. */
const SLOW_LINE_BYTES_PER_MS = 20;

/** The service's idea of a name for the stopped recording, or null. */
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
  /** Whether the service may better the name. */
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

/** Sends the stopped recording and gives the activity's id; rejects unless the service confirms it. */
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
  // The reply may get lost on the hill. The next try must not make a second activity.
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

/** Makes room for another recording: tomorrow there may be a walk, and still no signal. */
async function keepForLater(isHeld: () => boolean) {
  try {
    await putRecordingAside();
  } catch (error) {
    noteFailure('recording-save', 'Could not put the activity aside', error);
    return tellKeptForLater(false);
  }
  if (!isHeld()) return;
  clearPlannedRouteContext();
  resetStore();
  tellKeptForLater(true);
}

/**
 * Saves the stopped recording, forgets it and opens the walker's activities, unless they have gone on to another screen
 * meanwhile. A failed save leaves all as it was.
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
  // A sign-out during the request takes the recording away, and another may have taken its place.
  const isHeld = () => locationStore.recoverySessionId === recoverySessionId;
  let activityId: number;
  // Kept on disk first: the walker may close the form to look at the map, and be hours away from signal.
  Object.assign(locationStore, { unsentForm: form, activeActivityTypeKey: activityType });
  scheduleRecordingCheckpoint(true);
  try {
    activityId = await postActivity(form, activityType, token);
  } catch (error) {
    if (!isHeld()) return;
    noteFailure('recording-save', 'Activity save failed', error);
    const message = apiErrorMessage(error, 'Could not save your activity. Please try again.');
    if (!hadNoReply(error)) return void dialog.tell('Save Failed', message);
    if ((await askToSaveLater(message)) && isHeld()) await keepForLater(isHeld);
    return;
  }
  const photoFailures = await keepPhotos(owner, activityId, form.photos);
  const isCleared = !isHeld() || (await clearCopies());
  if (isHeld()) {
    finishRecordingDiagnostics(activityId, {
      savedAt: Date.now(),
      platform: build.system,
      appVersion: build.version,
      totalPoints: points.length,
      backgroundTaskAvailable: location.isBackgroundAvailable,
    });
  }
  photoFailures.push(...(await sendWaitingPhotos(activityId)));
  activityAdded.emit();
  if (!isHeld()) return;
  forgetRecording();
  void takeUpWaitingRecording();
  tellSaved({ photoFailures, photosWaiting: photosOf(activityId).length, isCleared });
  if (isAwaited()) navigation.push('/(tabs)/mytrails');
}
