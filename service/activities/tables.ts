import type { Migration } from '../core/database';

export const activityTables: Migration[] = [
  `CREATE TABLE activities (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     name TEXT NOT NULL,
     description TEXT NOT NULL DEFAULT '',
     activity_type TEXT NOT NULL,
     -- A planned route is an activity that nobody has walked yet; a journal entry is one without a track.
     completed INTEGER NOT NULL DEFAULT 1,
     source_id TEXT,
     recorded_live INTEGER NOT NULL DEFAULT 1,
     start_time TEXT NOT NULL,
     duration_secs REAL NOT NULL,
     distance_m REAL NOT NULL,
     ascent_m REAL NOT NULL,
     descent_m REAL NOT NULL,
     waypoints TEXT NOT NULL DEFAULT '[]',
     shortest_route INTEGER NOT NULL DEFAULT 0,
     location_name TEXT,
     location_lat REAL,
     location_lng REAL,
     temperature REAL,
     weather_condition TEXT,
     is_private INTEGER NOT NULL,
     visibility_settings TEXT NOT NULL DEFAULT '{}',
     highlighted INTEGER NOT NULL DEFAULT 0,
     deleted_at TEXT,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ')),
     updated_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT;
   CREATE INDEX activities_of_user ON activities (user_id, start_time);
   CREATE TABLE activity_tracks (
     activity_id INTEGER PRIMARY KEY REFERENCES activities ON DELETE CASCADE,
     points TEXT NOT NULL,
     sketch TEXT NOT NULL DEFAULT '[]'
   ) STRICT;
   CREATE TABLE activity_fells (
     activity_id INTEGER NOT NULL REFERENCES activities ON DELETE CASCADE,
     position INTEGER NOT NULL,
     name TEXT NOT NULL,
     is_tagged INTEGER NOT NULL DEFAULT 0,
     PRIMARY KEY (activity_id, position)
   ) STRICT;
   CREATE TABLE photos (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     activity_id INTEGER NOT NULL REFERENCES activities ON DELETE CASCADE,
     media_type TEXT NOT NULL,
     content BLOB NOT NULL,
     caption TEXT,
     position INTEGER NOT NULL DEFAULT 0,
     -- The demonstration's photos are painted when somebody first looks at them.
     painting TEXT,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT;
   CREATE INDEX photos_of_activity ON photos (activity_id, position, id);
   CREATE TABLE activity_likes (
     activity_id INTEGER NOT NULL REFERENCES activities ON DELETE CASCADE,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ')),
     PRIMARY KEY (activity_id, user_id)
   ) STRICT;
   CREATE TABLE activity_saves (
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     activity_id INTEGER NOT NULL REFERENCES activities ON DELETE CASCADE,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ')),
     PRIMARY KEY (user_id, activity_id)
   ) STRICT;
   CREATE TABLE activity_participants (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     activity_id INTEGER NOT NULL REFERENCES activities ON DELETE CASCADE,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     status TEXT NOT NULL DEFAULT 'pending' CHECK (status IN ('pending', 'accepted')),
     UNIQUE (activity_id, user_id)
   ) STRICT;
   CREATE INDEX participations_of_user ON activity_participants (user_id);
   CREATE TABLE activity_comments (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     activity_id INTEGER NOT NULL REFERENCES activities ON DELETE CASCADE,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     parent_id INTEGER REFERENCES activity_comments ON DELETE CASCADE,
     body TEXT NOT NULL,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT;
   CREATE INDEX comments_of_activity ON activity_comments (activity_id, id);
   CREATE TABLE activity_comment_likes (
     comment_id INTEGER NOT NULL REFERENCES activity_comments ON DELETE CASCADE,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     PRIMARY KEY (comment_id, user_id)
   ) STRICT;
   CREATE TABLE companion_dismissals (
     activity_id INTEGER NOT NULL REFERENCES activities ON DELETE CASCADE,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     PRIMARY KEY (activity_id, user_id)
   ) STRICT`,
  'CREATE INDEX fells_by_name ON activity_fells (name)',
  // `start_time` is the only date that counts.
  'ALTER TABLE activities DROP COLUMN created_at',
  // SQLite can't change a column's CHECK.
  `ALTER TABLE activity_participants RENAME COLUMN status TO answer;
   ALTER TABLE activity_participants
     ADD COLUMN status TEXT NOT NULL DEFAULT 'pending' CHECK (status IN ('pending', 'accepted', 'declined'));
   UPDATE activity_participants SET status = answer;
   ALTER TABLE activity_participants DROP COLUMN answer`,
  'ALTER TABLE activities ADD COLUMN difficulty TEXT',
  'ALTER TABLE activities DROP COLUMN difficulty',
  // What the recorder last sent of the fields that can also be edited.
  "ALTER TABLE activities ADD COLUMN sent_form TEXT NOT NULL DEFAULT '{}'",
];
