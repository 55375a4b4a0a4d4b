import type { Migration } from '../core/database';

export const recordingTables: Migration[] = [
  `CREATE TABLE recording_diagnostics (
     id TEXT PRIMARY KEY,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     status TEXT NOT NULL DEFAULT 'recording' CHECK (status IN ('recording', 'finished', 'aborted')),
     started_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ')),
     last_heartbeat_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ')),
     activity_id INTEGER REFERENCES activities ON DELETE SET NULL,
     latest_payload TEXT NOT NULL,
     summary TEXT
   ) STRICT`,
];
