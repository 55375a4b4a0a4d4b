import type { Migration } from '../core/database';

export const mapTables: Migration[] = [
  `CREATE TABLE offline_map_sessions (
     token_digest TEXT PRIMARY KEY,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     expires_ms INTEGER NOT NULL
   ) STRICT;
   CREATE TABLE offline_map_reports (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     report TEXT NOT NULL,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT`,
];
