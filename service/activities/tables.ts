import type { Step } from '../core/database';

export const activityTables: Step[] = [
  `CREATE TABLE activities (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     recording_key TEXT UNIQUE,
     name TEXT NOT NULL,
     description TEXT NOT NULL DEFAULT '',
     activity_type TEXT NOT NULL,
     start_time TEXT NOT NULL,
     duration_secs REAL NOT NULL,
     distance_m REAL NOT NULL,
     ascent_m REAL NOT NULL,
     descent_m REAL NOT NULL,
     is_private INTEGER NOT NULL,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ')),
     updated_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT;
   CREATE INDEX activities_of_user ON activities (user_id, start_time);
   CREATE TABLE activity_tracks (
     activity_id INTEGER PRIMARY KEY REFERENCES activities ON DELETE CASCADE,
     points TEXT NOT NULL
   ) STRICT;
   CREATE TABLE activity_fells (
     activity_id INTEGER NOT NULL REFERENCES activities ON DELETE CASCADE,
     position INTEGER NOT NULL,
     name TEXT NOT NULL,
     PRIMARY KEY (activity_id, position)
   ) STRICT;
   CREATE TABLE photos (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     activity_id INTEGER NOT NULL REFERENCES activities ON DELETE CASCADE,
     media_type TEXT NOT NULL,
     content BLOB NOT NULL,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT`,
];
