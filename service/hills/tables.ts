import type { Migration } from '../core/database';

export const hillTables: Migration[] = [
  `CREATE TABLE marked_summits (
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     hill TEXT NOT NULL,
     reached_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ')),
     PRIMARY KEY (user_id, hill)
   ) STRICT`,
];
