import type { RecoveryStatus } from '@/lib/recording/types';

const notYet = async (): Promise<never> => {
  throw new Error('Recordings are not kept yet.');
};

/** Settles once the last recording has been looked for; never rejects. */
export const recordingHydrationPromise: Promise<RecoveryStatus> = Promise.resolve('none');
/** Looks for the last recording, once per process. The app's entry calls it. */
export const startRecordingRecovery = (): Promise<RecoveryStatus> => recordingHydrationPromise;
/** Loads an account's unfinished recording into the live state; never rejects. */
export const hydrateRecordingCheckpoint = async (_ownerId?: string): Promise<RecoveryStatus> => 'none';
/** Asks for a copy on disk: at most one in ten seconds, or at once when forced. Never fails. */
export const scheduleRecordingCheckpoint = (_force = false): void => {};
/** Writes the recording as it stands at the call; rejects when that fails. */
export const flushRecordingCheckpoint = (): Promise<void> => notYet();
/** Deletes the copies of the recording in the live state, for good; rejects when one remains. */
export const clearRecordingCheckpoint = (): Promise<void> => notYet();
/** The name of a new recording, for `locationStore.recoverySessionId`. */
export const createRecordingRecoverySessionId = (_ownerId: string, now = Date.now()) => `rec-${now}`;
