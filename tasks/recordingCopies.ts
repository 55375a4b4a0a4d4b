import { asObject, parseJson, readNumber } from '@/lib/api/read';
import {
  type CopyKind,
  recordingRecoveryStatus,
  type SavedState,
  selectNewestRecordingCheckpointCandidate,
} from '@/lib/recording/recovery';
import { normaliseAccountStorageOwner } from '@/lib/storage/accountKeys';
import { files } from '@/platform/files';
import { RECORDING_LEDGER_MAX_AGE_MS, type RecordingLedger } from './recordingLedger';
import { logFailure } from './recordingLog';

const MAX_CHECKPOINT_BYTES = 67_108_864;

export function recordingFilesForOwner(ownerId: string): Record<CopyKind, string> {
  const owner = normaliseAccountStorageOwner(ownerId);
  if (!owner) throw new Error('RECORDING_OWNER_INVALID');
  const name = `${files.documents}active-recording-${owner}`;
  return { checkpoint: `${name}.json`, temporary: `${name}.tmp.json`, backup: `${name}.backup.json` };
}

/** The folder for stopped walks that wait for signal while the user records others. */
export const postponedRecordingsFolder = (owner: string) => `${files.documents}waiting-recordings-${owner}/`;

/** Files in format 1, which belong to no account. */
const unownedFiles = () => ({
  checkpoint: `${files.documents}active-recording.json`,
  temporary: `${files.documents}active-recording.tmp.json`,
});

export async function removeUnownedFiles() {
  for (const file of Object.values(unownedFiles())) await files.remove(file);
}

interface RecordingCheckpointCandidate {
  kind: CopyKind;
  savedAt: number;
  state: SavedState;
}

/** Returns the copy if it is worth restoring, or null. Rejects if reading it should be tried again. */
async function readCopy(
  kind: CopyKind,
  file: string,
  owner: string | null,
  isLastTry: boolean,
): Promise<RecordingCheckpointCandidate | null> {
  const { exists, size } = await files.info(file);
  if (!exists) return null;
  if (size > MAX_CHECKPOINT_BYTES) {
    await files.remove(file);
    return null;
  }
  const { version, ownerUserId, savedAt, state } = asObject(parseJson(await files.read(file)));
  const isOurs =
    owner === null ? version === 1 : version === 2 && normaliseAccountStorageOwner(ownerUserId) === owner;
  const saved: SavedState = asObject(state);
  const points = Array.isArray(saved.points) ? saved.points : [];
  const savedMs = typeof savedAt === 'number' ? savedAt : 0;
  // The phone's clock may be days slow, so the GPS time of the last point counts, too.
  const ageMs = Date.now() - Math.max(savedMs, readNumber(points.at(-1)?.time) ?? 0);
  const isKept = points.length > 1 || ageMs <= RECORDING_LEDGER_MAX_AGE_MS;
  if (!isOurs || !isKept || recordingRecoveryStatus(saved) === 'none') return null;
  // The clock may be put right in a moment, so try again. In the end accept the copy: it may be the only one.
  if (savedMs > Date.now() && !isLastTry) throw new Error('The clock was set back since.');
  return { kind, savedAt: Number(savedAt), state: saved };
}

/** Finds everything that the phone has of an owner's unfinished recording. */
export async function findRecordingCopies(
  ledger: RecordingLedger,
  owner: string,
  {
    finishedId,
    includeUnowned,
    isLastTry,
  }: { finishedId: string | null; includeUnowned: boolean; isLastTry: boolean },
) {
  let isComplete = true;
  const read = async <Result>(
    work: () => Promise<Result | null>,
    failure: string,
  ): Promise<Result | null> => {
    try {
      return await work();
    } catch (error) {
      isComplete = false;
      logFailure(failure, error);
      return null;
    }
  };

  // The database is slow to open, so read the files meanwhile.
  let isLedgerRead = false;
  const loadingSession = read(async () => {
    if (finishedId) await ledger.clearRecordingLedger(owner, finishedId);
    const newest = await ledger.loadLatestRecordingLedger(owner);
    isLedgerRead = true;
    return newest;
  }, '[recording-ledger] Could not read durable recording ledger');

  const candidates: RecordingCheckpointCandidate[] = [];
  const collect = async (kind: CopyKind, file: string, fileOwner: string | null) => {
    const unreadable = '[recording-checkpoint] Could not read recovery state';
    const candidate = await read(() => readCopy(kind, file, fileOwner, isLastTry), unreadable);
    if (candidate && (!finishedId || candidate.state.recoverySessionId !== finishedId)) {
      candidates.push(candidate);
    }
  };
  const { checkpoint, backup, temporary } = recordingFilesForOwner(owner);
  await collect('checkpoint', checkpoint, owner);
  await collect('backup', backup, owner);
  await collect('temporary', temporary, owner);
  if (includeUnowned) {
    await collect('checkpoint', unownedFiles().checkpoint, null);
    await collect('temporary', unownedFiles().temporary, null);
  }

  const session = await loadingSession;
  return { isComplete, isLedgerRead, file: selectNewestRecordingCheckpointCandidate(candidates), session };
}
