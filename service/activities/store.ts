import type { Database } from '../core/database';
import { Refusal } from '../core/http';
import type { TrackPoint } from './track';

export interface Activity {
  id: number;
  user_id: number;
  name: string;
  description: string;
  activity_type: string;
  start_time: string;
  duration_secs: number;
  distance_m: number;
  ascent_m: number;
  descent_m: number;
  is_private: 0 | 1;
  created_at: string;
  updated_at: string;
}

/** An activity that this viewer may see. One that they may not looks like one that doesn't exist. */
export function visibleActivity(database: Database, id: number, viewerId: number): Activity {
  const activity = database.first<Activity>(
    'SELECT * FROM activities WHERE id = ? AND (user_id = ? OR NOT is_private)',
    id,
    viewerId,
  );
  if (!activity) throw new Refusal(404, 'This activity could not be found.');
  return activity;
}

/** An activity that this user may change. */
export function ownActivity(database: Database, id: number, userId: number): Activity {
  const activity = visibleActivity(database, id, userId);
  if (activity.user_id !== userId) throw new Refusal(403, 'Only the owner of an activity can change it.');
  return activity;
}

export function trackOf(database: Database, activityId: number): TrackPoint[] {
  const row = database.first<{ points: string }>(
    'SELECT points FROM activity_tracks WHERE activity_id = ?',
    activityId,
  );
  return row ? JSON.parse(row.points) : [];
}

export interface NewActivity {
  userId: number;
  /** The recorder's own name for the recording, which it sends again when it never heard an answer. */
  recordingKey: string | null;
  name: string;
  description: string;
  activityType: string;
  durationSecs: number;
  distanceM: number;
  ascentM: number;
  descentM: number;
  isPrivate: boolean;
  /** Names of the hills reached, in their order. */
  fells: string[];
  track: TrackPoint[];
}

export function addActivity(database: Database, activity: NewActivity): number {
  return database.transaction(() => {
    const { lastInsertRowid: id } = database.run(
      `INSERT INTO activities (user_id, recording_key, name, description, activity_type, start_time,
         duration_secs, distance_m, ascent_m, descent_m, is_private) VALUES (?, ?, ?, ?, ?, ?, ?, ?, ?, ?, ?)`,
      activity.userId,
      activity.recordingKey,
      activity.name,
      activity.description,
      activity.activityType,
      new Date(activity.track[0]!.time).toISOString(),
      activity.durationSecs,
      activity.distanceM,
      activity.ascentM,
      activity.descentM,
      activity.isPrivate ? 1 : 0,
    );
    database.run(
      'INSERT INTO activity_tracks (activity_id, points) VALUES (?, ?)',
      id,
      JSON.stringify(activity.track),
    );
    for (const [position, fell] of activity.fells.entries()) {
      database.run(
        'INSERT INTO activity_fells (activity_id, position, name) VALUES (?, ?, ?)',
        id,
        position,
        fell,
      );
    }
    return id;
  });
}
