import { isObject, type JsonObject, parseJson } from '@/lib/api/read';
import { createQueue } from '@/lib/async';
import type { RecordingCopy } from '@/lib/recording/checkpoint';
import type { LiveRecordingState, TrackPoint } from '@/lib/recording/types';
import { openDatabase } from '@/platform/database';
import type { Database, OpenDatabase, Queries, SqlValue } from '@/platform/database.types';
import { locationStore } from './locationStore';
import { logFailure } from './recordingLog';

/** A recording untouched for three days is neither brought back nor kept. */
export const RECORDING_LEDGER_MAX_AGE_MS = 259_200_000;

const POINTS_PER_STATEMENT = 100;

// SQLite holds to foreign keys only where the connection asks for it.
const SCHEMA = `
  PRAGMA journal_mode = WAL;
  PRAGMA synchronous = NORMAL;
  PRAGMA foreign_keys = ON;
  CREATE TABLE IF NOT EXISTS recording_sessions (
    id TEXT PRIMARY KEY NOT NULL,
    owner_user_id TEXT NOT NULL,
    created_at INTEGER NOT NULL,
    updated_at INTEGER NOT NULL,
    start_wall_ms INTEGER NOT NULL,
    is_recording INTEGER NOT NULL DEFAULT 1,
    stopped_elapsed_secs REAL,
    distance_m REAL NOT NULL DEFAULT 0,
    elev_gain_m REAL NOT NULL DEFAULT 0,
    elev_loss_m REAL NOT NULL DEFAULT 0,
    activity_label TEXT,
    activity_color TEXT,
    activity_type_key TEXT,
    state_json TEXT
  );
  CREATE TABLE IF NOT EXISTS recording_points (
    session_id TEXT NOT NULL REFERENCES recording_sessions (id) ON DELETE CASCADE,
    sequence INTEGER NOT NULL,
    lat REAL NOT NULL,
    lng REAL NOT NULL,
    ele REAL,
    time INTEGER NOT NULL,
    accuracy REAL,
    estimated INTEGER NOT NULL DEFAULT 0,
    segment_break INTEGER NOT NULL DEFAULT 0,
    PRIMARY KEY (session_id, sequence)
  );
  CREATE INDEX IF NOT EXISTS recording_sessions_owner_updated
    ON recording_sessions (owner_user_id, updated_at DESC);
`;

const COUNT_POINTS = `
  INSERT INTO recording_sessions
    (id, owner_user_id, created_at, start_wall_ms, updated_at, distance_m, elev_gain_m, elev_loss_m)
  VALUES (?1, ?2, ?3, ?3, ?4, ?5, ?6, ?7)
  ON CONFLICT (id) DO UPDATE SET
    updated_at = ?4, is_recording = 1, distance_m = ?5, elev_gain_m = ?6, elev_loss_m = ?7
`;

// One statement for many points: each costs a way to the database and back. A point that breaks a rule is left out,
// for it must not keep the others from being written.
const addPoints = (count: number) => `
  INSERT OR IGNORE INTO recording_points
    (session_id, sequence, lat, lng, ele, time, accuracy, estimated, segment_break)
  VALUES ${Array(count).fill('(?, ?, ?, ?, ?, ?, ?, ?, ?)').join(', ')}
  ON CONFLICT (session_id, sequence) DO UPDATE SET
    lat = excluded.lat, lng = excluded.lng, ele = excluded.ele, time = excluded.time,
    accuracy = excluded.accuracy, estimated = excluded.estimated, segment_break = excluded.segment_break
`;

// Points accepted since the state was taken may be written already: their totals stay.
const KEEP_STATE = `
  INSERT INTO recording_sessions
    (id, owner_user_id, created_at, start_wall_ms, updated_at, is_recording, stopped_elapsed_secs, distance_m,
     elev_gain_m, elev_loss_m, activity_label, activity_color, activity_type_key, state_json)
  VALUES (?1, ?2, ?3, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11, ?12, ?13)
  ON CONFLICT (id) DO UPDATE SET
    owner_user_id = ?2, updated_at = max(updated_at, ?4), is_recording = ?5, stopped_elapsed_secs = ?6,
    distance_m = max(distance_m, ?7), elev_gain_m = max(elev_gain_m, ?8), elev_loss_m = max(elev_loss_m, ?9),
    activity_label = ?10, activity_color = ?11, activity_type_key = ?12, state_json = ?13
`;

async function prepare(open: OpenDatabase): Promise<Database> {
  const database = await open('scarrowden-recordings.db');
  await database.script(SCHEMA);
  const columns = await database.all<{ name: string }>('PRAGMA table_info(recording_points)');
  if (!columns.some(({ name }) => name === 'segment_break')) {
    await database.script('ALTER TABLE recording_points ADD COLUMN segment_break INTEGER NOT NULL DEFAULT 0');
  }
  await database.script('PRAGMA user_version = 2');
  return database;
}

interface SessionRow {
  id: string;
  owner_user_id: string;
  updated_at: number;
  start_wall_ms: number;
  is_recording: number;
  stopped_elapsed_secs: number | null;
  distance_m: number;
  elev_gain_m: number;
  elev_loss_m: number;
  activity_label: string | null;
  activity_color: string | null;
  activity_type_key: string | null;
  state_json: string | null;
}

interface PointRow {
  lat: number;
  lng: number;
  ele: number | null;
  time: number;
  accuracy: number | null;
  estimated: number;
  segment_break: number;
}

export interface RecordingLedgerSession {
  sessionId: string;
  ownerUserId: string;
  updatedAt: number;
  /** The live state without its points. */
  state: JsonObject;
  points: TrackPoint[];
}

const readSession = (row: SessionRow, points: PointRow[]): RecordingLedgerSession => {
  const state = parseJson(row.state_json);
  return {
    sessionId: row.id,
    ownerUserId: row.owner_user_id,
    updatedAt: row.updated_at,
    state: {
      ...(isObject(state) ? state : {}),
      startWallMs: row.start_wall_ms,
      isRecording: row.is_recording === 1,
      stoppedElapsedSecs: row.stopped_elapsed_secs,
      distanceM: row.distance_m,
      elevGainM: row.elev_gain_m,
      elevLossM: row.elev_loss_m,
      activityLabel: row.activity_label,
      activityColor: row.activity_color,
      activeActivityTypeKey: row.activity_type_key,
    },
    points: points.map(readPoint),
  };
};

function readPoint({ accuracy, estimated, segment_break, ...place }: PointRow): TrackPoint {
  const point: TrackPoint = place;
  if (accuracy !== null) point.accuracy = accuracy;
  if (estimated === 1) point.estimated = true;
  if (segment_break === 1) point.segmentBreak = true;
  return point;
}

type Totals = Pick<LiveRecordingState, 'distanceM' | 'elevGainM' | 'elevLossM'>;

interface Accepted {
  sessionId: string;
  owner: string;
  startMs: number;
  atMs: number;
  totals: Totals;
  sequence: number;
  point: TrackPoint;
}

/** In the order of `addPoints`. */
const valuesOf = ({ sessionId, sequence, point }: Accepted): SqlValue[] => [
  sessionId,
  sequence,
  point.lat,
  point.lng,
  point.ele,
  point.time,
  point.accuracy ?? null,
  point.estimated ? 1 : 0,
  point.segmentBreak ? 1 : 0,
];

/** Every accepted fix goes to disk at once; a checkpoint adds the rest of the recording's state. */
export function createRecordingLedger(open: OpenDatabase) {
  let opening: Promise<Database> | null = null;
  const inTurn = createQueue();
  /** Accepted, but not on disk yet: what a full disk refused goes with the next point. */
  let unwritten: Accepted[] = [];
  let isWriteQueued = false;

  function database(): Promise<Database> {
    opening ??= prepare(open).catch((error) => {
      opening = null;
      throw error;
    });
    return opening;
  }

  async function writePoints(queries: Queries, accepted: Accepted[]) {
    // Totals and points belong together: a kill between them would let the two drift apart.
    const newest = new Map(accepted.map((entry) => [entry.sessionId, entry]));
    for (const { sessionId, owner, startMs, atMs, totals } of newest.values()) {
      const { distanceM, elevGainM, elevLossM } = totals;
      await queries.run(COUNT_POINTS, sessionId, owner, startMs, atMs, distanceM, elevGainM, elevLossM);
    }
    for (let from = 0; from < accepted.length; from += POINTS_PER_STATEMENT) {
      const some = accepted.slice(from, from + POINTS_PER_STATEMENT);
      await queries.run(addPoints(some.length), ...some.flatMap(valuesOf));
    }
  }

  async function writeUnwritten() {
    isWriteQueued = false;
    // Each transaction waits for the disk, so a whole walk wants few. On a full one every write is in vain, however
    // many points wait: only what succeeds makes the next try larger.
    for (let most = POINTS_PER_STATEMENT; unwritten.length > 0; most *= 10) {
      const accepted = unwritten.slice(0, most);
      await (await database()).transaction((queries) => writePoints(queries, accepted));
      unwritten = unwritten.slice(accepted.length);
    }
  }

  return {
    /** Writes the newest point of the live track, with the totals as they stand at the call. Never fails. */
    appendAcceptedPointToRecordingLedger(point: TrackPoint, sequence: number): void {
      const { recoverySessionId: sessionId, ownerUserId: owner, startWallMs: startMs } = locationStore;
      if (!sessionId || !owner || !startMs || sequence < 0) return;
      const { distanceM, elevGainM, elevLossM } = locationStore;
      const totals = { distanceM, elevGainM, elevLossM };
      unwritten.push({ sessionId, owner, startMs, atMs: Date.now(), totals, sequence, point });
      if (isWriteQueued) return;
      isWriteQueued = true;
      inTurn(writeUnwritten).catch((error) =>
        logFailure('[recording-ledger] Could not append accepted point', error),
      );
    },

    /** Settles once all points accepted before the call are on disk, or were refused. */
    written: (): Promise<void> => inTurn(async () => {}),

    /** Rejects when the copy, or a point before it, could not be written. */
    persistRecordingLedgerSnapshot: ({ ownerUserId, savedAt, state, json }: RecordingCopy): Promise<void> =>
      inTurn(async () => {
        if (!state.recoverySessionId || !state.startWallMs) return;
        await writeUnwritten();
        await (await database()).run(
          KEEP_STATE,
          state.recoverySessionId,
          ownerUserId,
          state.startWallMs,
          savedAt,
          state.isRecording ? 1 : 0,
          state.stoppedElapsedSecs,
          state.distanceM,
          state.elevGainM,
          state.elevLossM,
          state.activityLabel,
          state.activityColor,
          state.activeActivityTypeKey,
          json,
        );
      }),

    /** The owner's newest recording, after all that was to be written before the call. */
    loadLatestRecordingLedger: (owner: string): Promise<RecordingLedgerSession | null> =>
      inTurn(async () => {
        const { first, all } = await database();
        const session = await first<SessionRow>(
          `SELECT * FROM recording_sessions WHERE owner_user_id = ? AND updated_at >= ?
           ORDER BY updated_at DESC LIMIT 1`,
          owner,
          Date.now() - RECORDING_LEDGER_MAX_AGE_MS,
        );
        if (!session) return null;
        const points = await all<PointRow>(
          `SELECT lat, lng, ele, time, accuracy, estimated, segment_break FROM recording_points
           WHERE session_id = ? ORDER BY sequence`,
          session.id,
        );
        return readSession(session, points);
      }),

    clearRecordingLedger: (owner: string, sessionId: string): Promise<void> =>
      inTurn(async () => {
        unwritten = unwritten.filter((entry) => entry.sessionId !== sessionId);
        const { run } = await database();
        await run('DELETE FROM recording_sessions WHERE id = ? AND owner_user_id = ?', sessionId, owner);
      }),

    pruneExpiredRecordingLedgers: (): Promise<void> =>
      inTurn(async () => {
        const { run } = await database();
        await run(
          'DELETE FROM recording_sessions WHERE updated_at < ?',
          Date.now() - RECORDING_LEDGER_MAX_AGE_MS,
        );
      }),
  };
}

export type RecordingLedger = ReturnType<typeof createRecordingLedger>;

export const recordingLedger = createRecordingLedger(openDatabase);
