import { isServiceReachable } from '@/lib/api/connection';
import { wait } from '@/lib/async';
import { elapsedSecondsAt } from '@/lib/recording/figures';
import { LONG_GPS_GAP_SECONDS } from '@/lib/recording/quality';
import {
  createRecordingRecoverySessionId,
  recordingRecoveryStatus,
  type SavedState,
  selectRecordingRecoveryState,
} from '@/lib/recording/recovery';
import type { RecoveryStatus } from '@/lib/recording/types';
import { createAccountCheck } from '@/lib/session/onAccountChange';
import { currentAccountStorageOwner, normaliseAccountStorageOwner } from '@/lib/storage/accountKeys';
import { appState } from '@/platform/appState';
import { files } from '@/platform/files';
import { recorderLock } from '@/platform/recorderLock';
import { secureStore } from '@/platform/secureStore';
import { locationStore, notifyRecordingSessionChanged, setRecordingSessionActive } from './locationStore';
import {
  findRecordingCopies,
  postponedRecordingsFolder,
  recordingFilesForOwner,
  removeUnownedFiles,
} from './recordingCopies';
import { RECORDING_LEDGER_MAX_AGE_MS, type RecordingLedger, recordingLedger } from './recordingLedger';
import { logFailure } from './recordingLog';
import { createRecordingWriter, finishedRecordingKey } from './recordingWriter';

/** Delays before trying again when something on disk can't be read. */
const RETRY_DELAYS_MS = [250, 1000];

/** After three days without a point, nobody is still walking. Stops the recording at its last point. */
function stopAbandoned(state: SavedState): SavedState {
  const { isRecording, points = [], startWallMs = null, pausedMs = 0 } = state;
  const last = points.at(-1);
  const isOver = last && points.length > 1 && Date.now() - last.time > RECORDING_LEDGER_MAX_AGE_MS;
  if (!isRecording || !isOver) return state;
  const stoppedElapsedSecs = elapsedSecondsAt(last, { ...state, startWallMs, pausedMs });
  return { ...state, isRecording: false, stoppedElapsedSecs };
}

interface Search {
  /** Defaults to the signed-in user. */
  ownerId?: string;
  /** Also looks at files that belong to no account. */
  includeUnowned: boolean;
  /** Whether a postponed walk may come back if nothing else is unfinished. */
  includePostponed: boolean;
  isSameAccount: () => boolean;
}

/** Keeps the live recording on disk, and brings it back after a restart. */
export function createRecordingPersistence(ledger: RecordingLedger, retryDelaysMs = RETRY_DELAYS_MS) {
  const { enqueue, adoptRestored, ...writer } = createRecordingWriter(ledger);
  let isWaitingForLock = false;

  /** Makes the oldest postponed walk the unfinished recording again. False if there is none. */
  async function restoreOldestPostponed(owner: string): Promise<boolean> {
    const [oldest] = (await files.list(postponedRecordingsFolder(owner))).sort();
    if (oldest)
      await files.move(postponedRecordingsFolder(owner) + oldest, recordingFilesForOwner(owner).checkpoint);
    return oldest !== undefined;
  }

  function load({ isRecording, onUpdate: _, diagnosticToken: __, ...saved }: SavedState, owner: string) {
    const known = Object.entries(saved).filter(([name]) => Object.hasOwn(locationStore, name));
    Object.assign(locationStore, Object.fromEntries(known), { ownerUserId: owner });
    locationStore.recoverySessionId ??= createRecordingRecoverySessionId();
    if (isRecording === true) setRecordingSessionActive(true);
    // For a stopped walk, `isRecording` stays false. The screens must still learn that the walk is there.
    else notifyRecordingSessionChanged();
  }

  async function recover(search: Search, isLastTry: boolean): Promise<RecoveryStatus> {
    const { ownerId, includeUnowned, includePostponed, isSameAccount } = search;
    const owner =
      normaliseAccountStorageOwner(ownerId) ?? normaliseAccountStorageOwner(await secureStore.get('user_id'));
    if (!owner) {
      if (includeUnowned) await removeUnownedFiles();
      return 'none';
    }
    const held = recordingRecoveryStatus(locationStore);
    if (held !== 'none' && normaliseAccountStorageOwner(locationStore.ownerUserId) === owner) return held;

    const finishedId = await secureStore.get(finishedRecordingKey(owner));
    const copies = await findRecordingCopies(ledger, owner, { finishedId, includeUnowned, isLastTry });
    const { file, session, isComplete, isLedgerRead } = copies;
    // Another user may have signed in while the disk was slow. The walk stays on disk for its owner.
    if (!isSameAccount()) return 'none';
    const recovered = selectRecordingRecoveryState(file, session);
    const isFound = recovered && recordingRecoveryStatus(recovered.state) !== 'none';
    if (!isComplete && !(isFound && isLastTry)) throw new Error('Not all copies could be read.');
    if (!isFound) {
      for (const copy of Object.values(recordingFilesForOwner(owner))) await files.remove(copy);
      if (includeUnowned) await removeUnownedFiles();
      // Don't bring back a walk that still can't be saved: it would only keep the user from recording today's.
      const mayTake = includePostponed && isServiceReachable() && locationStore.startWallMs === null;
      const isNext = mayTake && (await restoreOldestPostponed(owner));
      return isNext
        ? recover({ ...search, includeUnowned: false, includePostponed: false }, isLastTry)
        : 'none';
    }

    // A new walk may have begun while the disk was slow. The older one must not overwrite it.
    if (locationStore.startWallMs !== null) return recordingRecoveryStatus(locationStore);
    load(stopAbandoned(recovered.state), owner);
    const absenceMs = Date.now() - recovered.savedAt;
    if (locationStore.isRecording && !locationStore.pauseStartMs && absenceMs > LONG_GPS_GAP_SECONDS * 1000) {
      locationStore.absences.push(locationStore.points.length);
    }
    const id = locationStore.recoverySessionId;
    // The ledger may lack some points, or the whole recording if only a file had it.
    const pointsInLedger = session?.sessionId === id ? session.points.length : 0;
    const isInFile = file?.kind === 'checkpoint' && file.state.recoverySessionId === id;
    const writeMissing = adoptRestored({
      inLedger: isLedgerRead ? pointsInLedger : null,
      inFile: isInFile ? (file.state.points?.length ?? 0) : 0,
    });
    // Don't wait for this: the app's first screen needs the status, and writing a day's walk takes seconds.
    void enqueue(async () => {
      try {
        await writeMissing();
        if (includeUnowned) await removeUnownedFiles();
      } catch (error) {
        logFailure('[recording-checkpoint] Could not persist recovery state', error);
      }
      ledger.pruneExpiredRecordingLedgers().catch(() => {});
    });
    return recordingRecoveryStatus(locationStore);
  }

  /** Brings an account's unfinished recording back into the live state. Never rejects. */
  async function hydrateRecordingCheckpoint(
    ownerId?: string,
    includeUnowned = false,
    includePostponed = true,
  ): Promise<RecoveryStatus> {
    const search = { ownerId, includeUnowned, includePostponed, isSameAccount: createAccountCheck() };
    // In a browser, another tab may be recording this very walk.
    if (!(await recorderLock.tryAcquire())) {
      if (!isWaitingForLock) void recorderLock.acquire().then(() => hydrateRecordingCheckpoint());
      isWaitingForLock = true;
      return 'none';
    }
    const status = await enqueue(async () => {
      for (const pauseMs of [...retryDelaysMs, null]) {
        try {
          return await recover(search, pauseMs === null);
        } catch (error) {
          logFailure('[recording-checkpoint] Could not hydrate recovery state', error);
          if (pauseMs !== null) await wait(pauseMs);
        }
      }
      return null;
    });
    if (status) return status;
    // The walk is still on disk. The phone may only have been busy, so try again when the app is next opened.
    const forget = appState.subscribe((state) => {
      if (state !== 'active') return;
      forget();
      // Name no owner here: another account may be signed in by then.
      void hydrateRecordingCheckpoint(undefined, includeUnowned);
    });
    return 'none';
  }

  /** Brings back the next postponed walk, unless another recording is unfinished. */
  async function restorePostponedRecording(): Promise<void> {
    if (recordingRecoveryStatus(locationStore) !== 'none') return;
    const owner = await currentAccountStorageOwner();
    const waiting = owner ? await files.list(postponedRecordingsFolder(owner)).catch(() => []) : [];
    if (waiting.length > 0) await hydrateRecordingCheckpoint();
  }

  let settleLaunch: (status: RecoveryStatus) => void;
  /** Resolves once the app has looked for an unfinished recording after its start. Never rejects. */
  const recordingHydrationPromise = new Promise<RecoveryStatus>((resolve) => {
    settleLaunch = resolve;
  });
  let isStarted = false;

  /** Looks for an unfinished recording. The app's entry calls this; further calls return the same promise. */
  function startRecordingRecovery(): Promise<RecoveryStatus> {
    if (!isStarted) void hydrateRecordingCheckpoint(undefined, true).then(settleLaunch);
    isStarted = true;
    return recordingHydrationPromise;
  }

  return {
    ...writer,
    restorePostponedRecording,
    hydrateRecordingCheckpoint,
    recordingHydrationPromise,
    startRecordingRecovery,
  };
}

export const {
  subscribeStorageFailure,
  scheduleRecordingCheckpoint,
  flushRecordingCheckpoint,
  waitForRecordingSaves,
  clearRecordingCheckpoint,
  postponeRecording,
  restorePostponedRecording,
  hydrateRecordingCheckpoint,
  recordingHydrationPromise,
  startRecordingRecovery,
} = createRecordingPersistence(recordingLedger);
