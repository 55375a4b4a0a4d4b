import { createQueue } from '@/lib/async';
import {
  checkpointText,
  copyRecording,
  createTrackWriter,
  type RecordingCopy,
} from '@/lib/recording/checkpoint';
import { figuresOf } from '@/lib/recording/figures';
import { joinTracks, recordingRecoveryStatus } from '@/lib/recording/recovery';
import type { TrackPoint } from '@/lib/recording/types';
import { createSignal } from '@/lib/signal';
import { accountScopedStorageKey, normaliseAccountStorageOwner } from '@/lib/storage/accountKeys';
import { replaceFile } from '@/lib/storage/replaceFile';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import { locationStore } from './locationStore';
import { movePhotos, recordingFilesForOwner, shelfOf } from './recordingCopies';
import type { RecordingLedger } from './recordingLedger';
import { logFailure } from './recordingLog';

const CHECKPOINT_INTERVAL_MS = 10_000;

/**
 * A day's track makes a file of megabytes. As long as the ledger works, which holds every point, the file is only
 * written again once the track has grown by this part. In the first minutes that is at every checkpoint.
 */
const FILE_GROWTH = 1 / 25;

/** Where the account's last saved or discarded recording is noted, so that no forgotten copy brings it back. */
export const finishedKey = (owner: string) => accountScopedStorageKey(owner, 'finished-recording') ?? '';

interface Checkpoint extends RecordingCopy {
  /** The live track, of which the first points belong to this copy. */
  points: readonly TrackPoint[];
  pointCount: number;
}

/** Keeps copies of the live recording on disk: every point in the ledger, and now and then the whole in a file. */
export function createRecordingWriter(ledger: RecordingLedger) {
  const inTurn = createQueue();
  const writeTrack = createTrackWriter();
  /** Recordings that are over: a late write must not make a new copy of them. */
  const finished = new Set<string | null>();
  let lastStartMs = Number.NEGATIVE_INFINITY;
  let isWriting = false;
  let mustWriteAgain = false;
  let pointsInFile = 0;
  let isKept = true;
  const nothingKept = createSignal();

  /** The recording as it stands, whatever becomes of the live state before it is written. */
  function takeCheckpoint(): Checkpoint | null {
    const { ownerUserId, points } = locationStore;
    if (!ownerUserId || recordingRecoveryStatus(locationStore) === 'none') return null;
    const copy = copyRecording(locationStore, ownerUserId, Date.now());
    return { ...copy, points, pointCount: points.length };
  }

  /** Puts the ledger's newer points between those of the file and those that were recorded since. */
  async function joinLedger(owner: string) {
    if (!ledger.isHeldBack()) return;
    const session = await ledger.loadLatestRecordingLedger(owner);
    ledger.holdBack(false);
    // By now this may be another recording, of which the ledger has nothing yet.
    const inLedger = session?.sessionId === locationStore.recoverySessionId ? session.points : [];
    const { points, keptPoints } = locationStore;
    const joined = joinTracks(inLedger, points).slice(0, keptPoints ?? undefined);
    if (joined.length > points.length) {
      // A new list: the file's writer takes what it has written of a known list for unchanged.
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
      // Said once. All that a walker on the hill can do about it is to free some space.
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
    // If this fails, the next checkpoint tries again.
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
    // Without a recording in memory, the files may hold a walk that is still to be brought back.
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
   * Puts the stopped walk aside, so that another can be recorded before there is signal to save this one. It comes back
   * with the signal, as soon as nothing else is unfinished.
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
      // The file is moved last: if a step before it fails, or the app is killed, nothing has changed.
      await ledger.clearRecordingLedger(owner, id);
      for (const copy of [temporary, backup]) await files.remove(copy);
      await files.makeFolder(shelfOf(owner));
      await files.move(checkpoint, `${shelfOf(owner)}${startWallMs}.json`);
      finished.add(id);
      await movePhotos(owner, { startWallMs, unsentForm }, 'aside');
    });
  }

  /**
   * Goes on with a recording that has come back from disk. So many of its points are in the ledger, or null while that
   * can't be read, and so many in the file. Returns the operation that writes what is missing.
   */
  function takeOver({ inLedger, inFile }: { inLedger: number | null; inFile: number }): () => Promise<void> {
    finished.delete(locationStore.recoverySessionId);
    ledger.holdBack(inLedger === null);
    if (inLedger !== null) addToLedger(inLedger);
    pointsInFile = inFile;
    const checkpoint = takeCheckpoint();
    // In the background the phone may start the app every few seconds. A running walk's file needn't be new each time.
    const isFileDue = !locationStore.isRecording;
    return async () => {
      if (checkpoint) await write(checkpoint, isFileDue);
    };
  }

  return {
    /** One chain for all that is written, read and deleted, in the order of the calls. */
    inTurn,
    /** Tells once when neither copy of a running recording can be written, and again when that comes back. */
    subscribeNothingKept: nothingKept.subscribe,
    scheduleRecordingCheckpoint,
    flushRecordingCheckpoint,
    recordingWritten,
    clearRecordingCheckpoint,
    putRecordingAside,
    takeOver,
  };
}
