import type { Migration } from '../core/database';

export const guideTables: Migration[] = [
  `CREATE TABLE saved_guides (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     guide_path TEXT NOT NULL,
     title TEXT NOT NULL,
     excerpt TEXT,
     image TEXT,
     guide_type TEXT NOT NULL,
     saved_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ')),
     UNIQUE (user_id, guide_path)
   ) STRICT`,
];
