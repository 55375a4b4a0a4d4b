import type { Context } from 'hono';
import { hiddenPlacesOf } from '../accounts/privacyZones';
import type { Columns, Database } from '../core/database';
import { type Env, Refusal } from '../core/http';
import { addOnce, type IdempotentInsert } from '../core/idempotency';
import { sketchOf, type TrackPoint, visibleStretches } from './track';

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
  updated_at: string;
  /** 0 for a planned route that nobody has walked yet. */
  completed: 0 | 1;
  /** "journal", "stitch", or "strava:" and a number. Null for a walk that the app recorded. */
  source_id: string | null;
  recorded_live: 0 | 1;
  /** JSON. */
  waypoints: string;
  visibility_settings: string;
  shortest_route: 0 | 1;
  location_name: string | null;
  location_lat: number | null;
  location_lng: number | null;
  temperature: number | null;
  weather_condition: string | null;
  highlighted: 0 | 1;
  deleted_at: string | null;
}

/** Returns undefined both for an activity that doesn't exist and for one that this viewer may not see. */
export const findActivity = (database: Database, id: number, viewerId: number): Activity | undefined =>
  database.first<Activity>('SELECT * FROM activities_seen WHERE viewer_id = ? AND id = ?', viewerId, id) ??
  sharedActivity(database, id, viewerId);

export function visibleActivity(database: Database, id: number, viewerId: number): Activity {
  const activity = findActivity(database, id, viewerId);
  if (!activity) throw new Refusal(404, 'This activity could not be found.');
  return activity;
}

/**
 * A private activity that its owner has sent to this viewer in a message, or a private plan that the viewer is
 * invited to. It is in no list.
 */
const sharedActivity = (database: Database, id: number, viewerId: number) =>
  database.first<Activity>(
    `SELECT * FROM activities_shown AS activities
     WHERE viewer_id = ?1 AND id = ?2 AND (
       EXISTS (
         SELECT 1 FROM messages_seen
         WHERE messages_seen.viewer_id = ?1 AND activity_id = activities.id AND sender_id = activities.user_id
       ) OR NOT completed AND EXISTS (
         SELECT 1 FROM activity_participants
         WHERE activity_id = activities.id AND activity_participants.user_id = ?1 AND status <> 'declined'
       )
     )`,
    viewerId,
    id,
  );

/** An activity that this user may change. */
export function ownActivity(database: Database, id: number, userId: number): Activity {
  const activity = visibleActivity(database, id, userId);
  if (activity.user_id !== userId) throw new Refusal(403, 'Only the owner of an activity can change it.');
  return activity;
}

/** Details that an owner can hide from others one by one. */
export type Detail =
  'distance' | 'ascent' | 'duration' | 'pace' | 'heartRate' | 'photos' | 'map' | 'allowGpxDownload';

/** Details show unless the owner has hidden them. */
export const maySeeDetail = (activity: Activity, viewerId: number, detail: Detail) =>
  activity.user_id === viewerId || JSON.parse(activity.visibility_settings)[detail] !== false;

/** Marks an activity as changed and returns the time, by which the editor notices changes from elsewhere. */
export function markActivityChanged(database: Database, id: number): string {
  const updated_at = new Date().toISOString();
  database.update('activities', id, { updated_at });
  return updated_at;
}

/** The part of the recorded track that this viewer may see. */
export function trackSeenBy(database: Database, activity: Activity, viewerId: number): TrackPoint[] {
  const row = database.first<{ points: string }>(
    'SELECT points FROM activity_tracks WHERE activity_id = ?',
    activity.id,
  );
  const track: TrackPoint[] = row ? JSON.parse(row.points) : [];
  if (activity.user_id === viewerId) return track;
  if (!maySeeDetail(activity, viewerId, 'map')) return [];
  const placeOf = ({ lat, lng }: TrackPoint): [number, number] => [lat, lng];
  const isHidden = hiddenPlacesOf(database, activity.user_id, track.map(placeOf));
  const stretches = visibleStretches(track, placeOf, isHidden);
  const seen = stretches.flatMap(([first, ...rest], at): TrackPoint[] => [
    at > 0 ? { ...first!, segmentBreak: true } : first!,
    ...rest,
  ]);
  return maySeeDetail(activity, viewerId, 'heartRate') ? seen : seen.map(({ hr, ...point }) => point);
}

/** The same track, without heights or times if they would reveal a hidden ascent or duration. */
export function pointsSeenBy(database: Database, activity: Activity, viewerId: number) {
  const showsHeights = maySeeDetail(activity, viewerId, 'ascent');
  const showsTimes = maySeeDetail(activity, viewerId, 'duration');
  return trackSeenBy(database, activity, viewerId).map(({ ele, time, ...point }) => ({
    ...point,
    ele: showsHeights ? ele : null,
    time: showsTimes ? time : undefined,
  }));
}

export interface NewActivity {
  userId: number;
  name: string;
  description: string;
  activityType: string;
  durationSecs: number;
  distanceM: number;
  ascentM: number;
  descentM: number;
  isPrivate: boolean;
  /** Names of the hills that were reached, in order. */
  fells: string[];
  track: TrackPoint[];
}

/** `more` holds columns that only some kinds of activity have. */
export function addActivity(database: Database, activity: NewActivity, more: Columns = {}): number {
  return database.transaction(() => {
    const id = database.insert('activities', {
      user_id: activity.userId,
      name: activity.name,
      description: activity.description,
      activity_type: activity.activityType,
      start_time: new Date(activity.track[0]?.time ?? Date.now()).toISOString(),
      duration_secs: activity.durationSecs,
      distance_m: activity.distanceM,
      ascent_m: activity.ascentM,
      descent_m: activity.descentM,
      is_private: activity.isPrivate,
      ...more,
    });
    if (activity.track.length > 0) setTrack(database, id, activity.track);
    for (const [position, name] of activity.fells.entries()) {
      database.insert('activity_fells', { activity_id: id, position, name });
    }
    return id;
  });
}

/** `addOnce` for activities. One that the user has deleted since the first try is added again. */
export const addActivityOnce = (
  database: Database,
  context: Context<Env>,
  making: IdempotentInsert,
): number =>
  addOnce(database, context, {
    ...making,
    isThere: (id) => findActivity(database, id, context.get('user').id) !== undefined,
  });

export function setTrack(database: Database, activityId: number, track: TrackPoint[]) {
  database.run('DELETE FROM activity_tracks WHERE activity_id = ?', activityId);
  database.insert('activity_tracks', {
    activity_id: activityId,
    points: JSON.stringify(track),
    sketch: JSON.stringify(sketchOf(track)),
  });
}

/** Replaces the hills of the old track by those of the new one. Hills that the user added by hand stay. */
export function setFells(database: Database, activityId: number, track: { before: string[]; now: string[] }) {
  const fells = database.all<{ name: string; is_tagged: 0 | 1 }>(
    'SELECT name, is_tagged FROM activity_fells WHERE activity_id = ? ORDER BY position',
    activityId,
  );
  const chosen = fells.filter(({ name }) => ![...track.before, ...track.now].includes(name));
  database.run('DELETE FROM activity_fells WHERE activity_id = ?', activityId);
  for (const [position, fell] of [...track.now.map((name) => ({ name })), ...chosen].entries()) {
    database.insert('activity_fells', { activity_id: activityId, position, ...fell });
  }
}
