import type { Migration } from '../core/database';

export const importTables: Migration[] = [
  `CREATE TABLE import_jobs (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     type TEXT NOT NULL,
     status TEXT NOT NULL DEFAULT 'pending' CHECK (status IN ('pending', 'running', 'done', 'dismissed')),
     completed_at TEXT
   ) STRICT;
   CREATE INDEX import_jobs_of_user ON import_jobs (user_id);
   CREATE TABLE import_job_items (
     job_id INTEGER NOT NULL REFERENCES import_jobs ON DELETE CASCADE,
     position INTEGER NOT NULL,
     waiting TEXT,
     activity_id INTEGER REFERENCES activities ON DELETE SET NULL,
     PRIMARY KEY (job_id, position)
   ) STRICT`,
  // Stands in for Strava: the activities of connected accounts.
  `CREATE TABLE strava_activities (
     id INTEGER PRIMARY KEY,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     name TEXT NOT NULL,
     sport_type TEXT NOT NULL,
     start_time TEXT NOT NULL,
     points TEXT NOT NULL
   ) STRICT;
   CREATE INDEX strava_activities_of_user ON strava_activities (user_id, start_time)`,
  // A sync skips activities that are known already, even if the user has deleted them since.
  'ALTER TABLE strava_activities ADD COLUMN is_known INTEGER NOT NULL DEFAULT 0',
];
