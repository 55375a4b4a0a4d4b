import { asObject, parseJson } from '@/lib/api/read';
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

/** Written by early versions of the app, which knew no accounts. */
const unownedFiles = () => ({
  checkpoint: `${files.documents}active-recording.json`,
  temporary: `${files.documents}active-recording.tmp.json`,
});

export async function removeUnownedFiles() {
  for (const file of Object.values(unownedFiles())) await files.remove(file);
}

interface Candidate {
  kind: CopyKind;
  savedAt: number;
  state: SavedState;
}

/** A copy worth bringing back, or null; rejects when there is a file that can't be read, or not yet. */
async function readCopy(kind: CopyKind, file: string, owner: string | null): Promise<Candidate | null> {
  const { exists, size } = await files.info(file);
  if (!exists) return null;
  if (size > MAX_CHECKPOINT_BYTES) {
    await files.remove(file);
    return null;
  }
  const { version, ownerUserId, savedAt, state } = asObject(parseJson(await files.read(file)));
  const isOurs =
    owner === null ? version === 1 : version === 2 && normaliseAccountStorageOwner(ownerUserId) === owner;
  const ageMs = Date.now() - (typeof savedAt === 'number' ? savedAt : 0);
  const saved: SavedState = asObject(state);
  if (!isOurs || ageMs > RECORDING_LEDGER_MAX_AGE_MS || recordingRecoveryStatus(saved) === 'none')
    return null;
  if (ageMs < 0) throw new Error('The clock was set back since.');
  return { kind, savedAt: Number(savedAt), state: saved };
}

/** All that the phone holds of an owner's unfinished recording. */
export async function findCopies(
  ledger: RecordingLedger,
  owner: string,
  { finishedId, includeUnowned }: { finishedId: string | null; includeUnowned: boolean },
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

  // The database takes its time to open: the files are read meanwhile.
  const loadingSession = read(async () => {
    if (finishedId) await ledger.clearRecordingLedger(owner, finishedId);
    return ledger.loadLatestRecordingLedger(owner);
  }, '[recording-ledger] Could not read durable recording ledger');

  const candidates: Candidate[] = [];
  const collect = async (kind: CopyKind, file: string, fileOwner: string | null) => {
    const unreadable = '[recording-checkpoint] Could not read recovery state';
    const candidate = await read(() => readCopy(kind, file, fileOwner), unreadable);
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
  return { isComplete, file: selectNewestRecordingCheckpointCandidate(candidates), session };
}
