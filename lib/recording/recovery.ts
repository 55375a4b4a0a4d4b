import { newestCopy } from '@/lib/storage/newestCopy';
import { recalculateFigures } from './figures';
import { endPause, wasPausedAt } from './pauses';
import type { LiveRecordingState, RecoveryStatus, TrackPoint } from './types';

/** The live state as a copy on disk has it. Some copies lack fields. */
export type SavedState = Partial<LiveRecordingState>;

export type CopyKind = 'checkpoint' | 'temporary' | 'backup';

export const createRecordingRecoverySessionId = () =>
  `rec-${Date.now().toString(36)}-${Math.random().toString(36).slice(2, 12)}`;

/** Whether a recording runs, waits to be saved, or isn't worth keeping. */
export function recordingRecoveryStatus(state: SavedState | null | undefined): RecoveryStatus {
  if (typeof state?.startWallMs !== 'number' || !Array.isArray(state.points)) return 'none';
  if (state.isRecording === true) return 'live';
  return typeof state.stoppedElapsedSecs === 'number' && state.points.length >= 2 ? 'stopped' : 'none';
}

/** The newest copy. If two are equally old, the one that was written last. */
export const selectNewestRecordingCheckpointCandidate = <
  Candidate extends { kind: CopyKind; savedAt: number },
>(
  candidates: readonly Candidate[],
) => newestCopy(candidates, ['temporary', 'checkpoint', 'backup']);

interface SavedFile {
  savedAt: number;
  state: SavedState;
}

/** What the ledger holds of one recording. */
export interface RecordingLedgerSession {
  sessionId: string;
  ownerUserId: string;
  updatedAt: number;
  /** The live state without its points. */
  state: SavedState;
  points: TrackPoint[];
}

/** No point is from a pause. So if one seems to be, the pause ended after the copy was made. */
function withoutEndedPause(copy: SavedState, points: TrackPoint[]): SavedState {
  const { pausedMs = 0, pauseStartMs = null, finishedPauses = [], clockAheadMs = null } = copy;
  const state = { pausedMs, pauseStartMs, finishedPauses, clockAheadMs };
  const { lastAcceptedLocationTimeMs = 0 } = copy;
  const next = points.find(({ time }) => time > lastAcceptedLocationTimeMs && wasPausedAt(time, state));
  return next ? { ...copy, ...endPause(state, next.time + (clockAheadMs ?? 0)) } : copy;
}

/** Points reach the ledger at once, the rest of the state later. So the figures come from the points. */
function caughtUp(copy: SavedState, points: TrackPoint[]): SavedState {
  const state = withoutEndedPause(copy, points);
  const { lastKm = 0, splits = [], startWallMs = null, pausedMs = 0 } = state;
  const figures = recalculateFigures(points, { ...state, lastKm, splits, startWallMs, pausedMs });
  const last = points.at(-1);
  if (!last || last.time <= (state.lastAcceptedLocationTimeMs ?? 0)) return { ...state, points, ...figures };
  return {
    ...state,
    points,
    ...figures,
    smoothedLat: last.lat,
    smoothedLng: last.lng,
    // An older reference is just as good, because it has its own time.
    ...(!state.lastRawLocationTimeMs && {
      lastRawLat: last.lat,
      lastRawLng: last.lng,
      lastRawLocationTimeMs: last.time,
    }),
    segmentBreakPending: false,
    lastAcceptedLocationTimeMs: last.time,
    diagnosticAcceptedPoints: points.length,
  };
}

/**
 * Merges two copies of a track. While the ledger can't be read, new points go only to the other copy, so each
 * may have points that the other lacks. Those in the ledger are older.
 */
export function mergeTracks(inLedger: TrackPoint[], elsewhere: TrackPoint[]): TrackPoint[] {
  const known = new Set(inLedger.map(({ time }) => time));
  return [...inLedger, ...elsewhere.filter(({ time }) => !known.has(time))];
}

/** What the app restores after a restart. */
interface RecordingRecoveryState extends SavedFile {
  source: 'file' | 'ledger';
}

/** Combines the file and the ledger if they hold the same recording, or else takes the newer one. */
export function selectRecordingRecoveryState(
  file: SavedFile | null,
  session: RecordingLedgerSession | null,
): RecordingRecoveryState | null {
  if (!session) return file && { source: 'file', ...file };
  const { sessionId: recoverySessionId, ownerUserId, updatedAt } = session;
  const isSame = file?.state.recoverySessionId === recoverySessionId;
  if (file && !isSame && updatedAt <= file.savedAt) return { source: 'file', ...file };

  const other = isSame && file ? file : { savedAt: 0, state: {} };
  const members =
    updatedAt >= other.savedAt ? { ...other.state, ...session.state } : { ...session.state, ...other.state };
  const joined = mergeTracks(session.points, other.state.points ?? []);
  const points = joined.slice(0, members.keptPoints ?? undefined);
  return {
    source: 'ledger',
    savedAt: Math.max(updatedAt, other.savedAt),
    state: { ...caughtUp(members, points), ownerUserId, recoverySessionId },
  };
}
