import { createQueue } from '@/lib/async';
import {
  checkpointText,
  copyRecording,
  createTrackWriter,
  type RecordingCopy,
} from '@/lib/recording/checkpoint';
import { recalculateFigures } from '@/lib/recording/figures';
import { mergeTracks, recordingRecoveryStatus } from '@/lib/recording/recovery';
import type { TrackPoint } from '@/lib/recording/types';
import { createSignal } from '@/lib/signal';
import { accountScopedStorageKey, normaliseAccountStorageOwner } from '@/lib/storage/accountKeys';
import { writeAtomicFile } from '@/lib/storage/atomicFile';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import { locationStore } from './locationStore';
import { postponedRecordingsFolder, recordingFilesForOwner } from './recordingCopies';
import type { RecordingLedger } from './recordingLedger';
import { logFailure } from './recordingLog';

const CHECKPOINT_INTERVAL_MS = 10_000;

/**
 * A day's track makes a file of several megabytes. The ledger has every point, so while it works, the file is
 * rewritten only after the track has grown by this fraction. In the first minutes, that's every checkpoint.
 */
const FILE_GROWTH = 1 / 25;

/** Where the id of the last saved or discarded recording is kept, so that no leftover copy is restored. */
export const finishedRecordingKey = (owner: string) =>
  accountScopedStorageKey(owner, 'finished-recording') ?? '';

interface RecordingCheckpoint extends RecordingCopy {
  /** The live track, which keeps growing. Only its first `pointCount` points belong to this checkpoint. */
  points: readonly TrackPoint[];
  pointCount: number;
}

/** Saves the live recording to disk: every point to the ledger, and now and then everything to a file. */
export function createRecordingWriter(ledger: RecordingLedger) {
  const enqueue = createQueue();
  const writeTrack = createTrackWriter();
  /** Ids of recordings that are over. A late write must not save them again. */
  const finished = new Set<string | null>();
  let lastStartMs = Number.NEGATIVE_INFINITY;
  let isWriting = false;
  let mustWriteAgain = false;
  let pointsInFile = 0;
  let isKept = true;
  const storageFailed = createSignal();

  /** A snapshot of the recording, which later changes to the live state don't affect. */
  function takeCheckpoint(): RecordingCheckpoint | null {
    const { ownerUserId, points } = locationStore;
    if (!ownerUserId || recordingRecoveryStatus(locationStore) === 'none') return null;
    const copy = copyRecording(locationStore, ownerUserId, Date.now());
    return { ...copy, points, pointCount: points.length };
  }

  /**
   * If the ledger couldn't be read when the app started, reads it now. Its points go between those restored
   * from the file and those recorded since.
   */
  async function mergeLedger(owner: string) {
    if (!ledger.areWritesPaused()) return;
    const session = await ledger.loadLatestRecordingLedger(owner);
    ledger.setWritesPaused(false);
    // By now this may be another recording, which the ledger doesn't have yet.
    const inLedger = session?.sessionId === locationStore.recoverySessionId ? session.points : [];
    const { points, keptPoints } = locationStore;
    const joined = mergeTracks(inLedger, points).slice(0, keptPoints ?? undefined);
    if (joined.length > points.length) {
      // This must be a new array: `writeTrack` reuses the text of an array that it has written before.
      locationStore.points = joined;
      Object.assign(locationStore, recalculateFigures(joined, locationStore));
    }
    addToLedger(inLedger.length);
  }

  /** Adds the points that the ledger lacks, from this index on. */
  function addToLedger(from: number) {
    locationStore.points.forEach((point, index) => {
      if (index >= from) ledger.appendAcceptedPointToRecordingLedger(point, index);
    });
  }

  async function writeToLedger(checkpoint: RecordingCheckpoint): Promise<boolean> {
    try {
      await mergeLedger(checkpoint.ownerUserId);
      await ledger.persistRecordingLedgerSnapshot(checkpoint);
      return true;
    } catch (error) {
      logFailure('[recording-ledger] Could not persist session metadata', error);
      return false;
    }
  }

  async function write(checkpoint: RecordingCheckpoint, isFileDue: boolean) {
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
      // Warn once, when saving starts to fail. All that the user can do is free some space.
      if (!isInLedger && isKept && state.isRecording) storageFailed.emit();
      isKept = isInLedger;
      throw error;
    }
  }

  async function writeFile(checkpoint: RecordingCheckpoint) {
    const { points, pointCount } = checkpoint;
    const { checkpoint: path, temporary, backup } = recordingFilesForOwner(checkpoint.ownerUserId);
    const siblings = { pending: temporary, previous: backup };
    const text = checkpointText(checkpoint, writeTrack(points, pointCount));
    // If the write fails, this makes the next checkpoint try again.
    pointsInFile = 0;
    await writeAtomicFile(path, text, { siblings, verify: false });
    pointsInFile = pointCount;
  }

  async function persistRecordingCheckpoint(isFileDue = true): Promise<void> {
    const checkpoint = takeCheckpoint();
    if (checkpoint) await enqueue(() => write(checkpoint, isFileDue));
  }

  /** Saves the recording, but at most every ten seconds unless forced. Never throws. */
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

  /** Saves the recording as it is now. Rejects if that fails. */
  async function flushRecordingCheckpoint(): Promise<void> {
    await persistRecordingCheckpoint();
    lastStartMs = Date.now();
  }

  /** Resolves once all saves requested so far have succeeded or failed. */
  const waitForRecordingSaves = (): Promise<void> => enqueue(async () => {});

  /** Permanently deletes all saved copies of the current recording. Rejects if one of them remains. */
  async function clearRecordingCheckpoint(): Promise<void> {
    const { recoverySessionId: id } = locationStore;
    const owner = normaliseAccountStorageOwner(locationStore.ownerUserId);
    // If no recording is in memory, the files may hold a walk that hasn't been restored yet.
    if (!id || !owner) return;
    finished.add(id);
    mustWriteAgain = false;
    lastStartMs = Number.NEGATIVE_INFINITY;
    const outcomes = await enqueue(async () => {
      await secureStore.set(finishedRecordingKey(owner), id).catch(() => {});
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
   * Postpones saving the stopped walk, so that the user can record another before there is signal to save this one.
   * It comes back once there is signal and nothing else is unfinished.
   */
  async function postponeRecording(): Promise<void> {
    const { recoverySessionId: id, startWallMs } = locationStore;
    const owner = normaliseAccountStorageOwner(locationStore.ownerUserId);
    if (!id || !owner || recordingRecoveryStatus(locationStore) !== 'stopped') return;
    // From now on the file is the only copy, so it needs all the points of the ledger.
    await enqueue(() => mergeLedger(owner));
    await persistRecordingCheckpoint();
    await enqueue(async () => {
      const { checkpoint, temporary, backup } = recordingFilesForOwner(owner);
      // Move the file last: if a step before it fails or the app is killed, the walk is still where it was.
      await ledger.clearRecordingLedger(owner, id);
      for (const copy of [temporary, backup]) await files.remove(copy);
      await files.makeFolder(postponedRecordingsFolder(owner));
      await files.move(checkpoint, `${postponedRecordingsFolder(owner)}${startWallMs}.json`);
      finished.add(id);
    });
  }

  /**
   * Continues a recording that was restored from disk. `inLedger` and `inFile` say how many of its points
   * each copy has; null means that the ledger couldn't be read. Returns a function that writes the rest.
   */
  function adoptRestored({
    inLedger,
    inFile,
  }: {
    inLedger: number | null;
    inFile: number;
  }): () => Promise<void> {
    finished.delete(locationStore.recoverySessionId);
    ledger.setWritesPaused(inLedger === null);
    if (inLedger !== null) addToLedger(inLedger);
    pointsInFile = inFile;
    const checkpoint = takeCheckpoint();
    // In the background, the app may start every few seconds. Don't rewrite a running walk's file each time.
    const isFileDue = !locationStore.isRecording;
    return async () => {
      if (checkpoint) await write(checkpoint, isFileDue);
    };
  }

  return {
    /** The queue for everything that is written, read and deleted, in the order of the calls. */
    enqueue,
    /**
     * Calls the listener when a running recording can be saved neither to the ledger nor to the file. Calls
     * it again only if saving has worked in between.
     */
    subscribeStorageFailure: storageFailed.subscribe,
    scheduleRecordingCheckpoint,
    flushRecordingCheckpoint,
    waitForRecordingSaves,
    clearRecordingCheckpoint,
    postponeRecording,
    adoptRestored,
  };
}
