import { mayGetThrough } from '@/lib/api/line';
import { createQueue, wait } from '@/lib/async';
import {
  checkpointText,
  copyRecording,
  createTrackWriter,
  type RecordingCopy,
} from '@/lib/recording/checkpoint';
import { elapsedSeconds, elapsedSecondsAt, figuresOf } from '@/lib/recording/figures';
import { LONG_GPS_GAP_SECONDS } from '@/lib/recording/quality';
import {
  createRecordingRecoverySessionId,
  joinTracks,
  recordingRecoveryStatus,
  type SavedState,
  selectRecordingRecoveryState,
} from '@/lib/recording/recovery';
import type { RecoveryStatus, TrackPoint } from '@/lib/recording/types';
import { rememberAccount } from '@/lib/session/accountForgotten';
import { createSignal } from '@/lib/signal';
import {
  accountScopedStorageKey,
  currentAccountStorageOwner,
  normaliseAccountStorageOwner,
} from '@/lib/storage/accountKeys';
import { replaceFile } from '@/lib/storage/replaceFile';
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

const CHECKPOINT_INTERVAL_MS = 10_000;

/** Waits before another look when something on disk could not be read. */
const LOOK_AGAIN_AFTER_MS = [250, 1000];

/**
 * A day's track makes a file of megabytes. While the ledger takes every point, and at each checkpoint all the rest,
 * the file is written again only once the track has grown by this part: for the first minutes at every checkpoint.
 */
const FILE_GROWTH = 1 / 25;

/** The account's last recording that was saved or discarded: a copy left behind must not bring it back. */
const finishedKey = (owner: string) => accountScopedStorageKey(owner, 'finished-recording') ?? '';

interface Checkpoint extends RecordingCopy {
  /** The live track, of which the first points belong to this copy. */
  points: readonly TrackPoint[];
  pointCount: number;
}

/** Nobody is still out there after three days: the walk comes back to be saved, as it stood at its last point. */
function endForgotten(state: SavedState): SavedState {
  const { isRecording, points = [], startWallMs = null, pausedMs = 0 } = state;
  const last = points.at(-1);
  const isOver = last && points.length > 1 && Date.now() - last.time > RECORDING_LEDGER_MAX_AGE_MS;
  if (!isRecording || !isOver) return state;
  const stoppedElapsedSecs = elapsedSecondsAt(last, { ...state, startWallMs, pausedMs });
  return { ...state, isRecording: false, stoppedElapsedSecs };
}

/** One chain for all that is written, read and deleted, in the order of the calls. */
export function createRecordingPersistence(ledger: RecordingLedger, lookAgainAfterMs = LOOK_AGAIN_AFTER_MS) {
  const inTurn = createQueue();
  const writeTrack = createTrackWriter();
  /** Recordings that were cleared: a late write must not bring a copy back. */
  const finished = new Set<string | null>();
  let lastStartMs = Number.NEGATIVE_INFINITY;
  let isWriting = false;
  let mustWriteAgain = false;
  let pointsInFile = 0;
  /** The ledger couldn't be read yet, and may hold newer points of the recording than the file did. */
  let isUnjoined = false;
  let isKept = true;
  let isWaitingForSeat = false;
  const nothingKept = createSignal();

  /** The recording as it stands, whatever becomes of the live state before it is written. */
  function takeCheckpoint(): Checkpoint | null {
    const { ownerUserId, points } = locationStore;
    if (!ownerUserId || recordingRecoveryStatus(locationStore) === 'none') return null;
    const copy = copyRecording(locationStore, ownerUserId, Date.now());
    return { ...copy, points, pointCount: points.length };
  }

  function setUnjoined(isSo: boolean) {
    isUnjoined = isSo;
    ledger.holdBack(isSo);
  }

  /** Puts the ledger's newer points between those of the file and those that were recorded since. */
  async function joinLedger(owner: string) {
    if (!isUnjoined) return;
    const session = await ledger.loadLatestRecordingLedger(owner);
    setUnjoined(false);
    // By now this may be another recording, of which the ledger has nothing yet.
    const inLedger = session?.sessionId === locationStore.recoverySessionId ? session.points : [];
    const { points, keptPoints } = locationStore;
    const joined = joinTracks(inLedger, points).slice(0, keptPoints ?? undefined);
    if (joined.length > points.length) {
      // A new list, since whoever writes the old one down counts on its points to stay where they are.
      locationStore.points = joined;
      Object.assign(locationStore, figuresOf(joined, locationStore));
    }
    addToLedger(inLedger.length);
  }

  /** Points that the ledger has missed. */
  function addToLedger(from: number) {
    locationStore.points.forEach((point, index) => {
      if (index >= from) ledger.appendAcceptedPointToRecordingLedger(point, index);
    });
  }

  async function writeToLedger(checkpoint: Checkpoint): Promise<boolean> {
    try {
      await joinLedger(checkpoint.ownerUserId);
      await ledger.persistRecordingLedgerSnapshot(checkpoint);
      return true;
    } catch (error) {
      logFailure('[recording-ledger] Could not persist session metadata', error);
      return false;
    }
  }

  async function write(checkpoint: Checkpoint, isFileDue: boolean) {
    const { pointCount, state } = checkpoint;
    if (finished.has(state.recoverySessionId)) return;
    const isInLedger = await writeToLedger(checkpoint);
    if (isInLedger && !isFileDue && pointCount - pointsInFile < pointCount * FILE_GROWTH) {
      isKept = true;
      return;
    }
    try {
      await writeFile(checkpoint);
      isKept = true;
    } catch (error) {
      // Once: a walker on the hill can't do more about it than free some space.
      if (!isInLedger && isKept && state.isRecording) nothingKept.emit();
      isKept = isInLedger;
      throw error;
    }
  }

  async function writeFile(checkpoint: Checkpoint) {
    const { points, pointCount } = checkpoint;
    const { checkpoint: path, temporary, backup } = recordingFilesForOwner(checkpoint.ownerUserId);
    const siblings = { pending: temporary, previous: backup };
    const text = checkpointText(checkpoint, writeTrack(points, pointCount));
    // Should this fail, the next checkpoint tries again.
    pointsInFile = 0;
    await replaceFile(path, text, { siblings, verify: false });
    pointsInFile = pointCount;
  }

  async function persistRecordingCheckpoint(isFileDue = true): Promise<void> {
    const checkpoint = takeCheckpoint();
    if (checkpoint) await inTurn(() => write(checkpoint, isFileDue));
  }

  /** Asks for a copy on disk: at most one in ten seconds, or at once when forced. Never fails. */
  function scheduleRecordingCheckpoint(force = false): void {
    const now = Date.now();
    const isRecent = now >= lastStartMs && now - lastStartMs < CHECKPOINT_INTERVAL_MS;
    if (isWriting || (isRecent && !force)) {
      mustWriteAgain ||= force;
      return;
    }
    lastStartMs = now;
    isWriting = true;
    persistRecordingCheckpoint(force)
      .catch((error) => logFailure('[recording-checkpoint] Could not persist recovery state', error))
      .finally(() => {
        isWriting = false;
        if (!mustWriteAgain) return;
        mustWriteAgain = false;
        scheduleRecordingCheckpoint(true);
      });
  }

  /** Writes the recording as it stands at the call; rejects when that fails. */
  async function flushRecordingCheckpoint(): Promise<void> {
    await persistRecordingCheckpoint();
    lastStartMs = Date.now();
  }

  /** Settles once the copies asked for before the call are on disk, or were refused. */
  const recordingWritten = (): Promise<void> => inTurn(async () => {});

  /** Deletes the copies of the recording in the live state, for good. Rejects when one remains. */
  async function clearRecordingCheckpoint(): Promise<void> {
    const { recoverySessionId: id } = locationStore;
    const owner = normaliseAccountStorageOwner(locationStore.ownerUserId);
    // What this process doesn't hold may be a walk that is still to be recovered.
    if (!id || !owner) return;
    finished.add(id);
    mustWriteAgain = false;
    lastStartMs = Number.NEGATIVE_INFINITY;
    const outcomes = await inTurn(async () => {
      await secureStore.set(finishedKey(owner), id).catch(() => {});
      return Promise.allSettled([
        ...Object.values(recordingFilesForOwner(owner)).map((file) => files.remove(file)),
        ledger.clearRecordingLedger(owner, id),
        ledger.removeDamaged(),
      ]);
    });
    const failure = outcomes.find((outcome) => outcome.status === 'rejected');
    if (failure) throw failure.reason;
  }

  /**
   * Puts the stopped walk aside: without signal it can't be saved, and tomorrow there is another one to record. It comes
   * back with the signal, when nothing else is unfinished.
   */
  async function putRecordingAside(): Promise<void> {
    const { recoverySessionId: id, startWallMs, unsentForm } = locationStore;
    const owner = normaliseAccountStorageOwner(locationStore.ownerUserId);
    if (!id || !owner || recordingRecoveryStatus(locationStore) !== 'stopped') return;
    // From now on the file is the only copy.
    await inTurn(() => joinLedger(owner));
    await persistRecordingCheckpoint();
    await inTurn(async () => {
      const { checkpoint, temporary, backup } = recordingFilesForOwner(owner);
      // Its file goes last: should one of the steps fail, or the app be killed, the walk is where it was.
      await ledger.clearRecordingLedger(owner, id);
      for (const copy of [temporary, backup]) await files.remove(copy);
      await files.makeFolder(shelfOf(owner));
      await files.move(checkpoint, `${shelfOf(owner)}${startWallMs}.json`);
      finished.add(id);
      await movePhotos(owner, { startWallMs, unsentForm }, 'aside');
    });
  }

  /** The oldest walk that was put aside is the unfinished one again; false when there is none. */
  async function takeFromShelf(owner: string): Promise<boolean> {
    const [oldest] = (await files.list(shelfOf(owner))).sort();
    if (oldest) await files.move(shelfOf(owner) + oldest, recordingFilesForOwner(owner).checkpoint);
    return oldest !== undefined;
  }

  function load({ isRecording, onUpdate: _, diagnosticToken: __, ...saved }: SavedState, owner: string) {
    const known = Object.entries(saved).filter(([name]) => Object.hasOwn(locationStore, name));
    Object.assign(locationStore, Object.fromEntries(known), { ownerUserId: owner });
    locationStore.recoverySessionId ??= createRecordingRecoverySessionId();
    finished.delete(locationStore.recoverySessionId);
    if (isRecording === true) setRecordingSessionActive(true);
    // A stopped walk changes what there is to return to, though not whether one is being recorded.
    else notifyRecordingSessionChanged();
  }

  async function recover(
    ownerId: string | undefined,
    includeUnowned: boolean,
    isLastTry: boolean,
    isSameAccount: () => boolean,
    /** Whether a walk that was put aside may come back. */
    takesNext: boolean,
  ): Promise<RecoveryStatus> {
    const owner =
      normaliseAccountStorageOwner(ownerId) ?? normaliseAccountStorageOwner(await secureStore.get('user_id'));
    if (!owner) {
      if (includeUnowned) await removeUnownedFiles();
      return 'none';
    }
    const held = recordingRecoveryStatus(locationStore);
    if (held !== 'none' && normaliseAccountStorageOwner(locationStore.ownerUserId) === owner) return held;

    const finishedId = await secureStore.get(finishedKey(owner));
    const search = { finishedId, includeUnowned, isLastTry };
    const { file, session, isComplete, isLedgerRead } = await findCopies(ledger, owner, search);
    // Whoever signed in while the disk was slow must not go on with this walk. It waits for its own account.
    if (!isSameAccount()) return 'none';
    const recovered = selectRecordingRecoveryState(file, session);
    const isFound = recovered && recordingRecoveryStatus(recovered.state) !== 'none';
    if (!isComplete && !(isFound && isLastTry)) throw new Error('Not all copies could be read.');
    if (!isFound) {
      for (const copy of Object.values(recordingFilesForOwner(owner))) await files.remove(copy);
      if (includeUnowned) await removeUnownedFiles();
      // Where it can't be saved, it would only stand in the way of today's.
      const mayTake = takesNext && mayGetThrough() && locationStore.startWallMs === null;
      const isNext = mayTake && (await takeFromShelf(owner));
      return isNext ? recover(ownerId, false, isLastTry, isSameAccount, false) : 'none';
    }

    await movePhotos(owner, recovered.state, 'back');
    // A walk that began while the disk was slow is not to be overwritten by an older one.
    if (locationStore.startWallMs !== null) return recordingRecoveryStatus(locationStore);
    load(endForgotten(recovered.state), owner);
    const absenceMs = Date.now() - recovered.savedAt;
    if (locationStore.isRecording && !locationStore.pauseStartMs && absenceMs > LONG_GPS_GAP_SECONDS * 1000) {
      const elapsedSecs = elapsedSeconds(locationStore, recovered.savedAt);
      locationStore.absences.push({ at: locationStore.points.length, elapsedSecs });
    }
    // The ledger may have missed points, or not know a recording that only a file held.
    const inLedger = session?.sessionId === locationStore.recoverySessionId ? session.points.length : 0;
    setUnjoined(!isLedgerRead);
    if (isLedgerRead) addToLedger(inLedger);
    // Without screens the phone may start the app every few seconds: the file that is there will do for a while.
    const isInFile =
      file?.kind === 'checkpoint' && file.state.recoverySessionId === locationStore.recoverySessionId;
    pointsInFile = isInFile ? (file.state.points?.length ?? 0) : 0;
    const checkpoint = takeCheckpoint();
    const isFileDue = !locationStore.isRecording;
    // The app opens with the answer, and a day's walk takes seconds to write.
    void inTurn(async () => {
      try {
        if (checkpoint) await write(checkpoint, isFileDue);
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
    const isSameAccount = rememberAccount();
    // In a browser another tab may be recording that very walk.
    if (!(await recorderSeat.take())) {
      if (!isWaitingForSeat) void recorderSeat.taken().then(() => hydrateRecordingCheckpoint());
      isWaitingForSeat = true;
      return 'none';
    }
    const status = await inTurn(async () => {
      for (const pauseMs of [...lookAgainAfterMs, null]) {
        try {
          return await recover(ownerId, includeUnowned, pauseMs === null, isSameAccount, takesNext);
        } catch (error) {
          logFailure('[recording-checkpoint] Could not hydrate recovery state', error);
          if (pauseMs !== null) await wait(pauseMs);
        }
      }
      return null;
    });
    if (status) return status;
    // The walk is still on disk; a phone that was just starting may answer later.
    const forget = appState.subscribe((state) => {
      if (state !== 'active') return;
      forget();
      // By then another account may be signed in.
      void hydrateRecordingCheckpoint(undefined, includeUnowned);
    });
    return 'none';
  }

  /** Brings the next walk back that was put aside, unless another is unfinished. */
  async function takeUpWaitingRecording(): Promise<void> {
    if (recordingRecoveryStatus(locationStore) !== 'none') return;
    const owner = await currentAccountStorageOwner();
    const waiting = owner ? await files.list(shelfOf(owner)).catch(() => []) : [];
    if (waiting.length > 0) await hydrateRecordingCheckpoint();
  }

  let settleLaunch: (status: RecoveryStatus) => void;
  /** Settles once the last recording has been looked for after the app's start. Never rejects. */
  const recordingHydrationPromise = new Promise<RecoveryStatus>((resolve) => {
    settleLaunch = resolve;
  });
  let isStarted = false;

  /** Looks for the last recording, once per process; the app's entry calls it. */
  function startRecordingRecovery(): Promise<RecoveryStatus> {
    if (!isStarted) void hydrateRecordingCheckpoint(undefined, true).then(settleLaunch);
    isStarted = true;
    return recordingHydrationPromise;
  }

  return {
    /** Tells once when neither copy of a running recording can be written, and again when that comes back. */
    subscribeNothingKept: nothingKept.subscribe,
    scheduleRecordingCheckpoint,
    flushRecordingCheckpoint,
    recordingWritten,
    clearRecordingCheckpoint,
    putRecordingAside,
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
