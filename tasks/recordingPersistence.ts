import { mayGetThrough } from '@/lib/api/line';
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
import { rememberAccount } from '@/lib/session/accountForgotten';
import { currentAccountStorageOwner, normaliseAccountStorageOwner } from '@/lib/storage/accountKeys';
import { appState } from '@/platform/appState';
import { files } from '@/platform/files';
import { recorderSeat } from '@/platform/recorderSeat';
import { secureStore } from '@/platform/secureStore';
import { locationStore, notifyRecordingSessionChanged, setRecordingSessionActive } from './locationStore';
import {
  findCopies,
  movePhotos,
  recordingFilesForOwner,
  removeUnownedFiles,
  shelfOf,
} from './recordingCopies';
import { RECORDING_LEDGER_MAX_AGE_MS, type RecordingLedger, recordingLedger } from './recordingLedger';
import { logFailure } from './recordingLog';
import { createRecordingWriter, finishedKey } from './recordingWriter';

/** Delays before trying again when something on disk can't be read. */
const LOOK_AGAIN_AFTER_MS = [250, 1000];

/** After three days without a point, nobody is still walking. Stops the recording at its last point. */
function endForgotten(state: SavedState): SavedState {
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
  /** Whether a walk that was set aside may come back if nothing else is unfinished. */
  takesNext: boolean;
  isSameAccount: () => boolean;
}

/** Keeps the live recording on disk, and brings it back after a restart. */
export function createRecordingPersistence(ledger: RecordingLedger, lookAgainAfterMs = LOOK_AGAIN_AFTER_MS) {
  const { inTurn, takeOver, ...writer } = createRecordingWriter(ledger);
  let isWaitingForSeat = false;

  /** Makes the oldest walk that was set aside the unfinished recording again. False if there is none. */
  async function takeFromShelf(owner: string): Promise<boolean> {
    const [oldest] = (await files.list(shelfOf(owner))).sort();
    if (oldest) await files.move(shelfOf(owner) + oldest, recordingFilesForOwner(owner).checkpoint);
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
    const { ownerId, includeUnowned, takesNext, isSameAccount } = search;
    const owner =
      normaliseAccountStorageOwner(ownerId) ?? normaliseAccountStorageOwner(await secureStore.get('user_id'));
    if (!owner) {
      if (includeUnowned) await removeUnownedFiles();
      return 'none';
    }
    const held = recordingRecoveryStatus(locationStore);
    if (held !== 'none' && normaliseAccountStorageOwner(locationStore.ownerUserId) === owner) return held;

    const finishedId = await secureStore.get(finishedKey(owner));
    const copies = await findCopies(ledger, owner, { finishedId, includeUnowned, isLastTry });
    const { file, session, isComplete, isLedgerRead } = copies;
    // Another user may have signed in while the disk was slow. The walk stays on disk for its owner.
    if (!isSameAccount()) return 'none';
    const recovered = selectRecordingRecoveryState(file, session);
    const isFound = recovered && recordingRecoveryStatus(recovered.state) !== 'none';
    if (!isComplete && !(isFound && isLastTry)) throw new Error('Not all copies could be read.');
    if (!isFound) {
      for (const copy of Object.values(recordingFilesForOwner(owner))) await files.remove(copy);
      if (includeUnowned) await removeUnownedFiles();
      // Leave a walk aside that still can't be saved: it would only keep the user from recording today's.
      const mayTake = takesNext && mayGetThrough() && locationStore.startWallMs === null;
      const isNext = mayTake && (await takeFromShelf(owner));
      return isNext ? recover({ ...search, includeUnowned: false, takesNext: false }, isLastTry) : 'none';
    }

    await movePhotos(owner, recovered.state, 'back');
    // A new walk may have begun while the disk was slow. The older one must not overwrite it.
    if (locationStore.startWallMs !== null) return recordingRecoveryStatus(locationStore);
    load(endForgotten(recovered.state), owner);
    const absenceMs = Date.now() - recovered.savedAt;
    if (locationStore.isRecording && !locationStore.pauseStartMs && absenceMs > LONG_GPS_GAP_SECONDS * 1000) {
      locationStore.absences.push(locationStore.points.length);
    }
    const id = locationStore.recoverySessionId;
    // The ledger may lack some points, or the whole recording if only a file had it.
    const pointsInLedger = session?.sessionId === id ? session.points.length : 0;
    const isInFile = file?.kind === 'checkpoint' && file.state.recoverySessionId === id;
    const writeMissing = takeOver({
      inLedger: isLedgerRead ? pointsInLedger : null,
      inFile: isInFile ? (file.state.points?.length ?? 0) : 0,
    });
    // Don't wait for this: the app's first screen needs the status, and writing a day's walk takes seconds.
    void inTurn(async () => {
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
    takesNext = true,
  ): Promise<RecoveryStatus> {
    const search = { ownerId, includeUnowned, takesNext, isSameAccount: rememberAccount() };
    // In a browser, another tab may be recording this very walk.
    if (!(await recorderSeat.take())) {
      if (!isWaitingForSeat) void recorderSeat.taken().then(() => hydrateRecordingCheckpoint());
      isWaitingForSeat = true;
      return 'none';
    }
    const status = await inTurn(async () => {
      for (const pauseMs of [...lookAgainAfterMs, null]) {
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

  /** Brings back the next walk that was set aside, unless another recording is unfinished. */
  async function takeUpWaitingRecording(): Promise<void> {
    if (recordingRecoveryStatus(locationStore) !== 'none') return;
    const owner = await currentAccountStorageOwner();
    const waiting = owner ? await files.list(shelfOf(owner)).catch(() => []) : [];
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
    takeUpWaitingRecording,
    hydrateRecordingCheckpoint,
    recordingHydrationPromise,
    startRecordingRecovery,
  };
}

export const {
  subscribeNothingKept,
  scheduleRecordingCheckpoint,
  flushRecordingCheckpoint,
  recordingWritten,
  clearRecordingCheckpoint,
  putRecordingAside,
  takeUpWaitingRecording,
  hydrateRecordingCheckpoint,
  recordingHydrationPromise,
  startRecordingRecovery,
} = createRecordingPersistence(recordingLedger);
