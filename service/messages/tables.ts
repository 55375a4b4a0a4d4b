import type { Step } from '../core/database';

export const messageTables: Step[] = [
  `CREATE TABLE conversations (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     name TEXT NOT NULL DEFAULT '',
     is_group INTEGER NOT NULL DEFAULT 0,
     created_by INTEGER REFERENCES users ON DELETE SET NULL
   ) STRICT;
   CREATE TABLE conversation_members (
     conversation_id INTEGER NOT NULL REFERENCES conversations ON DELETE CASCADE,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     last_read_message_id INTEGER NOT NULL DEFAULT 0,
     PRIMARY KEY (conversation_id, user_id)
   ) STRICT;
   CREATE TABLE messages (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     conversation_id INTEGER NOT NULL REFERENCES conversations ON DELETE CASCADE,
     sender_id INTEGER REFERENCES users ON DELETE SET NULL,
     content TEXT NOT NULL,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT;
   CREATE INDEX messages_of_conversation ON messages (conversation_id, id)`,
  // A message may have no text. The shared activity is no reference: the message outlives it.
  `ALTER TABLE messages RENAME TO earlier_messages;
   DROP INDEX messages_of_conversation;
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
   INSERT INTO messages (id, conversation_id, sender_id, content, created_at)
     SELECT id, conversation_id, sender_id, content, created_at FROM earlier_messages;
   DROP TABLE earlier_messages;
   CREATE INDEX messages_of_conversation ON messages (conversation_id, id);
   CREATE INDEX messages_of_activity ON messages (activity_id);
   ALTER TABLE conversations ADD COLUMN image TEXT;
   ALTER TABLE conversations ADD COLUMN status TEXT NOT NULL DEFAULT 'active';
   ALTER TABLE conversations ADD COLUMN created_at TEXT NOT NULL DEFAULT '';
   ALTER TABLE conversation_members ADD COLUMN is_admin INTEGER NOT NULL DEFAULT 0;
   UPDATE conversation_members SET is_admin = 1
     WHERE (conversation_id, user_id) IN (SELECT id, created_by FROM conversations WHERE is_group)`,
];
