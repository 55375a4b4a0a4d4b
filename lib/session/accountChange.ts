import { attempt, withTimeout } from '@/lib/async';
import type { RecoveryStatus } from '@/lib/recording/types';
import { notifications } from '@/platform/notifications';
import { type AccountRecording, loadOfflineDownloads, loadRecording } from './accountServices';
import { hasRecoverableLiveRecordingSession } from './liveRecordingRole';
import { forgetAccount } from './onAccountChange';

const RECORDING_STEP_LIMIT_MS = 2000;
const CLEARING_LIMIT_MS = 1500;

async function suspendRecording(recording: AccountRecording) {
  const { store } = recording;
  // Wait until an unfinished walk has been restored. Otherwise it would go on recording after the sign-out.
  await attempt(recording.recovered, RECORDING_STEP_LIMIT_MS);
  if (hasRecoverableLiveRecordingSession(store)) {
    await attempt(() => recording.flushRecordingCheckpoint(), RECORDING_STEP_LIMIT_MS);
  }
  if (store.isRecording) {
    // If the phone doesn't answer, assume that it is still tracking the location.
    const mayRun = await withTimeout(
      recording.areLocationUpdatesRunning().catch(() => true),
      RECORDING_STEP_LIMIT_MS,
      true,
    );
    if (mayRun) await attempt(() => recording.stopLocationUpdates(), RECORDING_STEP_LIMIT_MS);
  }
  recording.resetAccountScopedStore();
}

async function resetOfflineDownloads() {
  const downloads = await loadOfflineDownloads();
  void downloads?.pauseOfflineHills().catch(() => {});
  await downloads?.resetForAccountChange();
}

async function clearNotifications() {
  await Promise.allSettled([
    notifications.setBadge(0),
    notifications.dismissAll(),
    notifications.forgetLastTap(),
  ]);
}

/** Stops and clears what the phone holds for the old account. It never fails, and never takes long. */
export async function prepareAuthSessionForAccountChange({
  keepRecording,
}: {
  keepRecording: boolean;
}): Promise<void> {
  forgetAccount();
  if (!keepRecording) {
    try {
      const recording = await loadRecording();
      if (recording) await suspendRecording(recording);
    } catch {}
  }
  await Promise.all([
    attempt(resetOfflineDownloads, CLEARING_LIMIT_MS),
    attempt(clearNotifications, CLEARING_LIMIT_MS),
  ]);
}

/** Restores the user's own unfinished recording, and returns whether there was one. Never rejects. */
export async function restoreAccountScopedRecordingForUser(userId: string): Promise<RecoveryStatus> {
  try {
    const recording = await loadRecording();
    if (!recording) return 'none';
    const { store } = recording;
    if (store.ownerUserId && store.ownerUserId !== userId) await suspendRecording(recording);
    if (store.isRecording || store.ownerUserId === userId) return 'none';
    recording.resetAccountScopedStore();
    return await recording.hydrateRecordingCheckpoint(userId, false);
  } catch {
    return 'none';
  }
}
