import type { Migration } from '../core/database';

export const forumTables: Migration[] = [
  `CREATE TABLE forum_posts (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     user_id INTEGER REFERENCES users ON DELETE SET NULL,
     title TEXT NOT NULL,
     body TEXT NOT NULL,
     category TEXT NOT NULL DEFAULT '',
     topics TEXT NOT NULL DEFAULT '[]',
     fell_name TEXT,
     fell_slug TEXT,
     fell_classification TEXT,
     national_park TEXT,
     area TEXT,
     activity_id INTEGER REFERENCES activities ON DELETE SET NULL,
     is_pinned INTEGER NOT NULL DEFAULT 0,
     is_locked INTEGER NOT NULL DEFAULT 0,
     views INTEGER NOT NULL DEFAULT 0,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT;
   CREATE INDEX forum_posts_by_time ON forum_posts (is_pinned, created_at);
   CREATE TABLE forum_replies (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     post_id INTEGER NOT NULL REFERENCES forum_posts ON DELETE CASCADE,
     parent_id INTEGER REFERENCES forum_replies ON DELETE CASCADE,
     user_id INTEGER REFERENCES users ON DELETE SET NULL,
     body TEXT NOT NULL,
     deleted_at TEXT,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT;
   CREATE INDEX forum_replies_of_post ON forum_replies (post_id, id);
   CREATE INDEX forum_replies_of_parent ON forum_replies (parent_id);
   CREATE TABLE forum_attachments (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     post_id INTEGER REFERENCES forum_posts ON DELETE CASCADE,
     reply_id INTEGER REFERENCES forum_replies ON DELETE CASCADE,
     url TEXT NOT NULL,
     type TEXT NOT NULL CHECK (type IN ('image', 'gpx')),
     name TEXT NOT NULL
   ) STRICT;
   CREATE INDEX forum_attachments_of_post ON forum_attachments (post_id);
   CREATE INDEX forum_attachments_of_reply ON forum_attachments (reply_id);
   CREATE TABLE forum_marks (
     post_id INTEGER NOT NULL REFERENCES forum_posts ON DELETE CASCADE,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     kind TEXT NOT NULL CHECK (kind IN ('like', 'helpful', 'bookmark')),
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ')),
     PRIMARY KEY (post_id, kind, user_id)
   ) STRICT`,
];
