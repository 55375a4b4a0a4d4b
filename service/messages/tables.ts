import type { Migration } from '../core/database';

export const messageTables: Migration[] = [
  `CREATE TABLE conversations (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     name TEXT NOT NULL DEFAULT '',
     image TEXT,
     is_group INTEGER NOT NULL DEFAULT 0,
     status TEXT NOT NULL DEFAULT 'active',
     created_by INTEGER REFERENCES users ON DELETE SET NULL,
     created_at TEXT NOT NULL DEFAULT ''
   ) STRICT;
   CREATE TABLE conversation_members (
     conversation_id INTEGER NOT NULL REFERENCES conversations ON DELETE CASCADE,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     is_admin INTEGER NOT NULL DEFAULT 0,
     last_read_message_id INTEGER NOT NULL DEFAULT 0,
     PRIMARY KEY (conversation_id, user_id)
   ) STRICT;
   -- A message may have no text. The shared activity is no reference: the message outlives it.
   CREATE TABLE messages (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     conversation_id INTEGER NOT NULL REFERENCES conversations ON DELETE CASCADE,
     sender_id INTEGER REFERENCES users ON DELETE SET NULL,
     content TEXT,
     media_url TEXT,
     media_type TEXT,
     activity_id INTEGER,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT;
   CREATE INDEX messages_of_conversation ON messages (conversation_id, id);
   CREATE INDEX messages_of_activity ON messages (activity_id)`,
];
