import type { Migration } from '../core/database';

export const communityTables: Migration[] = [
  `CREATE TABLE follows (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     follower_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     followed_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     status TEXT NOT NULL CHECK (status IN ('pending', 'accepted')),
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ')),
     UNIQUE (follower_id, followed_id)
   ) STRICT;
   CREATE INDEX follows_of_followed ON follows (followed_id, status);
   CREATE TABLE blocks (
     blocker_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     blocked_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ')),
     PRIMARY KEY (blocker_id, blocked_id)
   ) STRICT;
   CREATE INDEX blocks_of_blocked ON blocks (blocked_id)`,
];
