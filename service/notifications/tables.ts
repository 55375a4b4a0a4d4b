import type { Migration } from '../core/database';

export const notificationTables: Migration[] = [
  `CREATE TABLE notifications (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     actor_id INTEGER REFERENCES users ON DELETE CASCADE,
     type TEXT NOT NULL,
     message TEXT NOT NULL DEFAULT '',
     activity_id INTEGER REFERENCES activities ON DELETE CASCADE,
     comment_id INTEGER REFERENCES activity_comments ON DELETE CASCADE,
     follow_id INTEGER REFERENCES follows ON DELETE CASCADE,
     participant_id INTEGER REFERENCES activity_participants ON DELETE CASCADE,
     forum_post_id INTEGER,
     forum_reply_id INTEGER,
     link TEXT,
     -- JSON: what a notification of its type needs besides.
     metadata TEXT,
     is_read INTEGER NOT NULL DEFAULT 0,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT;
   CREATE INDEX notifications_of_user ON notifications (user_id, created_at)`,
];
