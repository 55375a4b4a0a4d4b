import type { Step } from '../core/database';
import { sketchOf } from './track';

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
  // A planned route is an activity that nobody has walked yet; a journal entry is one without a track.
  `ALTER TABLE activities ADD COLUMN completed INTEGER NOT NULL DEFAULT 1;
   ALTER TABLE activities ADD COLUMN source_id TEXT;
   ALTER TABLE activities ADD COLUMN recorded_live INTEGER NOT NULL DEFAULT 1;
   ALTER TABLE activities ADD COLUMN steps INTEGER NOT NULL DEFAULT 0;
   ALTER TABLE activities ADD COLUMN waypoints TEXT NOT NULL DEFAULT '[]';
   ALTER TABLE activities ADD COLUMN shortest_route INTEGER NOT NULL DEFAULT 0;
   ALTER TABLE activities ADD COLUMN visibility_settings TEXT NOT NULL DEFAULT '{}';
   ALTER TABLE activities ADD COLUMN location_name TEXT;
   ALTER TABLE activities ADD COLUMN location_lat REAL;
   ALTER TABLE activities ADD COLUMN location_lng REAL;
   ALTER TABLE activities ADD COLUMN temperature REAL;
   ALTER TABLE activities ADD COLUMN weather_condition TEXT;
   ALTER TABLE activities ADD COLUMN highlighted INTEGER NOT NULL DEFAULT 0;
   ALTER TABLE activities ADD COLUMN deleted_at TEXT;
   ALTER TABLE activity_tracks ADD COLUMN sketch TEXT NOT NULL DEFAULT '[]';
   ALTER TABLE activity_fells ADD COLUMN is_tagged INTEGER NOT NULL DEFAULT 0;
   ALTER TABLE photos ADD COLUMN caption TEXT;
   ALTER TABLE photos ADD COLUMN position INTEGER NOT NULL DEFAULT 0;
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
   ) STRICT`,
  (database) => {
    for (const { activity_id, points } of database.all<{ activity_id: number; points: string }>(
      'SELECT activity_id, points FROM activity_tracks',
    )) {
      database.run(
        'UPDATE activity_tracks SET sketch = ? WHERE activity_id = ?',
        JSON.stringify(sketchOf(JSON.parse(points))),
        activity_id,
      );
    }
  },
  // The demonstration's photos are painted when somebody first looks at them.
  'ALTER TABLE photos ADD COLUMN painting TEXT',
  `CREATE TABLE companion_dismissals (
     activity_id INTEGER NOT NULL REFERENCES activities ON DELETE CASCADE,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     PRIMARY KEY (activity_id, user_id)
   ) STRICT`,
  // Walks that were sent again were once known by this column.
  `INSERT INTO answered_requests (user_id, key, path, record_id)
   SELECT user_id, recording_key, '/api/mobile/activity/save', id FROM activities WHERE recording_key IS NOT NULL`,
  // They follow from the way.
  'ALTER TABLE activities DROP COLUMN steps',
];
