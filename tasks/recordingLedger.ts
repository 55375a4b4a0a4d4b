import { isObject, parseJson } from '@/lib/api/read';
import { createQueue } from '@/lib/async';
import { messageOf } from '@/lib/messageOf';
import type { RecordingCopy } from '@/lib/recording/checkpoint';
import type { RecordingLedgerSession } from '@/lib/recording/recovery';
import type { LiveRecordingState, TrackPoint } from '@/lib/recording/types';
import { openDatabase } from '@/platform/database';
import type { Database, OpenDatabase, Queries, SqlValue } from '@/platform/database.types';
import { databaseFiles } from '@/platform/databaseFiles';
import { locationStore } from './locationStore';
import { logFailure } from './recordingLog';

/** Three days after its last point, a recording is stopped, or dropped if it has fewer than two points. */
export const RECORDING_LEDGER_MAX_AGE_MS = 259_200_000;

const POINTS_PER_STATEMENT = 100;

// SQLite enforces foreign keys only if the connection asks for it. Each position changes a few pages, and
// SQLite writes whole pages, so small ones save work. Only a new file can get them.
const SCHEMA = `
  PRAGMA page_size = 512;
  PRAGMA wal_autocheckpoint = 4000;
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

// Adding points also updates whether the walk is running. The ledger may have missed that it was stopped, and
// would otherwise bring it back as running.
const COUNT_POINTS = `
  INSERT INTO recording_sessions
    (id, owner_user_id, created_at, start_wall_ms, updated_at, distance_m, elev_gain_m, elev_loss_m, is_recording,
     stopped_elapsed_secs, activity_label, activity_color, activity_type_key)
  VALUES (?1, ?2, ?3, ?3, ?4, ?5, ?6, ?7, ?8, ?9, ?10, ?11, ?12)
  ON CONFLICT (id) DO UPDATE SET
    updated_at = ?4, distance_m = ?5, elev_gain_m = ?6, elev_loss_m = ?7, is_recording = ?8, stopped_elapsed_secs = ?9
`;

// One statement adds many points, because each statement is a round trip to the database. A point that breaks
// a constraint is skipped, so that the others are still written.
const addPoints = (count: number) => `
  INSERT OR IGNORE INTO recording_points
    (session_id, sequence, lat, lng, ele, time, accuracy, estimated, segment_break)
  VALUES ${Array(count).fill('(?, ?, ?, ?, ?, ?, ?, ?, ?)').join(', ')}
  ON CONFLICT (session_id, sequence) DO UPDATE SET
    lat = excluded.lat, lng = excluded.lng, ele = excluded.ele, time = excluded.time,
    accuracy = excluded.accuracy, estimated = excluded.estimated, segment_break = excluded.segment_break
`;

// Points newer than this state may already be in the database. `max` keeps their totals.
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

/** When the recording last grew, by the phone's clock or by GPS time: the phone's clock may be days slow. */
const TOUCHED = `max(updated_at, coalesce(
  (SELECT time FROM recording_points WHERE session_id = recording_sessions.id ORDER BY sequence DESC LIMIT 1), 0))`;

/**
 * A recording with two points or more is kept until it is saved or discarded, however long that takes and
 * whoever uses the phone meanwhile. Others expire.
 */
const IS_KEPT = `(${TOUCHED} >= ?
  OR (SELECT count(*) FROM recording_points WHERE session_id = recording_sessions.id) > 1)`;

const DATABASE = 'scarrowden-recordings.db';

const isDamage = (error: unknown) =>
  /malformed|not a database|SQLITE_(CORRUPT|NOTADB)/i.test(messageOf(error));

async function prepare(open: OpenDatabase): Promise<Database> {
  const database = await open(DATABASE);
  await database.script(SCHEMA);
  const columns = await database.all<{ name: string }>('PRAGMA table_info(recording_points)');
  if (!columns.some(({ name }) => name === 'segment_break')) {
    await database.script('ALTER TABLE recording_points ADD COLUMN segment_break INTEGER NOT NULL DEFAULT 0');
  }
  const version = await database.first<{ user_version: number }>('PRAGMA user_version');
  // Write this only if necessary: on a full disk the write would fail, and so would opening the database.
  if (version?.user_version !== 2) await database.script('PRAGMA user_version = 2');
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
  activity_type_key: LiveRecordingState['activeActivityTypeKey'];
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

const readSession = (row: SessionRow, points: PointRow[]): RecordingLedgerSession => {
  const state = parseJson(row.state_json);
  return {
    sessionId: row.id,
    ownerUserId: row.owner_user_id,
    updatedAt: row.updated_at,
    state: {
      startWallMs: row.start_wall_ms,
      ...(isObject(state) ? state : {}),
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

interface Accepted {
  sessionId: string;
  /** The session's values when the point was accepted, in the order of `COUNT_POINTS`. */
  row: SqlValue[];
  sequence: number;
  point: TrackPoint;
}

/** Combines a point with the recording's current totals. Null if there is no recording. */
function acceptedNow(point: TrackPoint, sequence: number): Accepted | null {
  const { recoverySessionId: sessionId, ownerUserId: owner, startWallMs: startMs } = locationStore;
  if (!sessionId || !owner || !startMs || sequence < 0) return null;
  const { distanceM, elevGainM, elevLossM, stoppedElapsedSecs } = locationStore;
  const { activityLabel, activityColor, activeActivityTypeKey } = locationStore;
  const totals = [distanceM, elevGainM, elevLossM];
  const status = [locationStore.isRecording ? 1 : 0, stoppedElapsedSecs];
  const type = [activityLabel, activityColor, activeActivityTypeKey];
  const row = [sessionId, owner, startMs, Date.now(), ...totals, ...status, ...type];
  return { sessionId, row, sequence, point };
}

/** The values of a point, in the order of `addPoints`. */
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

/** The ledger is a database that gets each accepted point at once. Checkpoints add the rest of the state. */
export function createRecordingLedger(open: OpenDatabase) {
  let opening: Promise<Database> | null = null;
  const enqueue = createQueue();
  /** Accepted points that aren't on disk yet. If a write fails, they are tried again with the next point. */
  let unwritten: Accepted[] = [];
  let isWriteQueued = false;
  let areWritesPaused = false;

  function database(): Promise<Database> {
    opening ??= prepare(open).catch((error) => {
      opening = null;
      throw error;
    });
    return opening;
  }

  /** Starts a new database with the points in memory. Keeps the damaged one until `removeDamaged`. */
  async function replaceDamaged() {
    const damaged = await opening?.catch(() => null);
    opening = null;
    await damaged?.close().catch(() => {});
    await databaseFiles.setAside(DATABASE);
    unwritten = locationStore.points.flatMap((point, sequence) => acceptedNow(point, sequence) ?? []);
  }

  /** Runs the work after all earlier work. If the database is damaged, replaces it and tries once more. */
  const use = <Result>(work: (database: Database) => Promise<Result>): Promise<Result> =>
    enqueue(async () => {
      try {
        return await work(await database());
      } catch (error) {
        if (!isDamage(error)) throw error;
        logFailure('[recording-ledger] The database is damaged and is replaced', error);
        await replaceDamaged();
        return work(await database());
      }
    });

  async function writePoints(queries: Queries, accepted: Accepted[]) {
    // Totals and points go into one transaction, which the caller opens. So they match even after a kill.
    const newest = new Map(accepted.map((entry) => [entry.sessionId, entry]));
    for (const { row } of newest.values()) await queries.run(COUNT_POINTS, ...row);
    for (let from = 0; from < accepted.length; from += POINTS_PER_STATEMENT) {
      const some = accepted.slice(from, from + POINTS_PER_STATEMENT);
      await queries.run(addPoints(some.length), ...some.flatMap(valuesOf));
    }
  }

  async function writeUnwritten(database: Database) {
    isWriteQueued = false;
    // Each transaction waits for the disk, so a whole walk should need only a few. Each success makes the
    // next one larger. On a full disk all writes fail, so start small to waste little work.
    for (let max = POINTS_PER_STATEMENT; unwritten.length > 0; max *= 10) {
      const accepted = unwritten.slice(0, max);
      await database.transaction((queries) => writePoints(queries, accepted));
      unwritten = unwritten.slice(accepted.length);
    }
  }

  return {
    /** Queues a point of the live track for writing, with the totals as they are now. Never throws. */
    appendAcceptedPointToRecordingLedger(point: TrackPoint, sequence: number): void {
      const accepted = areWritesPaused ? null : acceptedNow(point, sequence);
      if (accepted) unwritten.push(accepted);
      if (!accepted || isWriteQueued) return;
      isWriteQueued = true;
      use(writeUnwritten).catch((error) => {
        // If the database can't be opened, `writeUnwritten` never runs and can't reset this.
        isWriteQueued = false;
        logFailure('[recording-ledger] Could not append accepted point', error);
      });
    },

    /**
     * While writes are paused, the ledger stores nothing of the recording. If it couldn't be read when the app
     * started, it may hold newer points under the same numbers. Those must be read first.
     */
    setWritesPaused(isHeld: boolean) {
      areWritesPaused = isHeld;
    },
    areWritesPaused: () => areWritesPaused,

    /** Resolves once all points accepted so far are on disk or have failed to be written. */
    written: (): Promise<void> => enqueue(async () => {}),

    /** Rejects if the state, or a point before it, can't be written. */
    persistRecordingLedgerSnapshot: ({
      ownerUserId,
      savedAt,
      state,
      ledgerJson,
    }: RecordingCopy): Promise<void> =>
      use(async (database) => {
        if (!state.recoverySessionId || !state.startWallMs) return;
        if (areWritesPaused) throw new Error('Its own points have not been read yet.');
        await writeUnwritten(database);
        await database.run(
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
          ledgerJson,
        );
      }),

    /** The owner's newest recording, including everything queued before this call. */
    loadLatestRecordingLedger: (owner: string): Promise<RecordingLedgerSession | null> =>
      use(async ({ first, all }) => {
        const session = await first<SessionRow>(
          `SELECT * FROM recording_sessions WHERE owner_user_id = ? AND ${IS_KEPT}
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
      use(async ({ run }) => {
        unwritten = unwritten.filter((entry) => entry.sessionId !== sessionId);
        await run('DELETE FROM recording_sessions WHERE id = ? AND owner_user_id = ?', sessionId, owner);
      }),

    /** Deletes the damaged database. It is no longer needed once the walk is saved or discarded. */
    removeDamaged: () => databaseFiles.removeSetAside(DATABASE),

    pruneExpiredRecordingLedgers: (): Promise<void> =>
      use(({ run }) =>
        run(`DELETE FROM recording_sessions WHERE NOT ${IS_KEPT}`, Date.now() - RECORDING_LEDGER_MAX_AGE_MS),
      ),
  };
}

export type RecordingLedger = ReturnType<typeof createRecordingLedger>;

export const recordingLedger = createRecordingLedger(openDatabase);
