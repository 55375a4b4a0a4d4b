import { measureTrack } from '../activities/measure';
import { suggestName } from '../activities/names';
import { addActivity, type NewActivity } from '../activities/store';
import { hillsOn, type TrackPoint } from '../activities/track';
import type { Columns, Database } from '../core/database';
import type { Core } from '../core/http';

const TYPES = new Map([
  ['hike', 'hiking'],
  ['hiking', 'hiking'],
  ['walk', 'walking'],
  ['walking', 'walking'],
  ['run', 'running'],
  ['running', 'running'],
  ['trailrun', 'trail_running'],
  ['trailrunning', 'trail_running'],
]);

/** The app's activity type for a sport that a device or another service names. */
export const activityTypeOf = (sport: string | null, otherwise: string): string =>
  TYPES.get((sport ?? '').toLowerCase().replace(/[^a-z]/g, '')) ?? otherwise;

interface Imported {
  userId: number;
  track: TrackPoint[];
  activityType: string;
  /** Without a name, the activity is named after its hills. */
  name?: string;
  description?: string;
  isPrivate: boolean;
}

/** Turns an imported recording into an activity, with the hills that its track crosses. */
export function readImported(
  catalogue: Core['catalogue'],
  { userId, track, activityType, name, description = '', isPrivate }: Imported,
): NewActivity {
  const fells = hillsOn(track, catalogue().hills);
  return {
    userId,
    name: name || suggestName(activityType, track[0]!.time, fells),
    description,
    activityType,
    isPrivate,
    fells,
    track,
    ...measureTrack(track),
  };
}

const SAME_DISTANCE = 0.1;
const ISO = "'%Y-%m-%dT%H:%M:%fZ'";

/** Finds an activity that is probably the same: it started at the same time and is about as long. */
export function findDuplicate(
  database: Database,
  userId: number,
  track: TrackPoint[],
  isBinSearched = false,
) {
  const { distanceM, durationSecs } = measureTrack(track);
  return database.first<{ id: number; name: string }>(
    `SELECT id, name FROM activities
     WHERE user_id = ?1 AND completed AND (deleted_at IS NULL OR ?5)
       AND start_time BETWEEN strftime(${ISO}, ?2, '-5 minutes') AND strftime(${ISO}, ?2, '+5 minutes')
       AND abs(distance_m - ?3) <= ?4 * max(distance_m, ?3)
     ORDER BY id LIMIT 1`,
    userId,
    new Date(track[0]!.time).toISOString(),
    distanceM,
    // Tracks without times all start at the time of the import, so only their exact length tells them apart.
    durationSecs > 0 ? SAME_DISTANCE : 0,
    Number(isBinSearched),
  );
}

/** Adds an activity. One that it replaces goes to the bin, and passes on its privacy settings. */
export function addAndReplace(
  database: Database,
  replaced: number | undefined,
  activity: NewActivity,
  more?: Columns,
): number {
  return database.transaction(() => {
    const visibility = database.first<Columns>(
      `UPDATE activities SET deleted_at = strftime('%Y-%m-%dT%H:%M:%fZ') WHERE id = ?
       RETURNING is_private, visibility_settings`,
      replaced ?? null,
    );
    return addActivity(database, activity, { ...more, ...visibility });
  });
}

/** An imported activity, in the form that the app shows for review. */
export function importedReply(database: Database, id: number) {
  const row = database.first<{
    name: string;
    activity_type: string;
    start_time: string;
    duration_secs: number;
    distance_m: number;
    ascent_m: number;
    sketch: string;
  }>(
    `SELECT name, activity_type, start_time, duration_secs, distance_m, ascent_m, sketch
     FROM activities JOIN activity_tracks ON activity_id = activities.id WHERE activities.id = ?`,
    id,
  )!;
  const sketch: [number, number][][] = JSON.parse(row.sketch);
  return {
    id,
    name: row.name,
    activityType: row.activity_type,
    startTime: row.start_time,
    endTime: new Date(Date.parse(row.start_time) + row.duration_secs * 1000).toISOString(),
    distance: row.distance_m,
    ascent: row.ascent_m,
    duration: row.duration_secs,
    mapPoints: JSON.stringify(sketch.flat().map(([lat, lng]) => ({ lat, lng }))),
  };
}
