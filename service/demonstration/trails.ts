import { randomUUID } from 'node:crypto';
import type { Database } from '../core/database';
import { everybody, walkerIds } from './people';
import { addWalks } from './peopleAndWalks';

const DAY_MS = 24 * 60 * 60_000;
const daysAgo = (days: number) => new Date(Date.now() - days * DAY_MS).toISOString();

/** Fills the demonstration account's last year, so that all of its pages have something to show. */
export function addTrails(database: Database) {
  const people = everybody(database);
  const rowan = people.rowan!;
  addWalks(database, people, 'trails.txt');
  writeJournals(database);
  markHighlights(database, rowan);
  fillBin(database, rowan);
  notifyOfImport(database, rowan);
  addRecordingReports(database, rowan);
  // Makes the accounts older than their walks.
  database.script(
    "UPDATE users SET created_at = strftime('%Y-%m-%dT%H:%M:%fZ', 'now', '-3 years', '-' || id || ' months')",
  );
}

/** Turns activities of the type "journal" into journal entries, which have no track and no figures. */
const writeJournals = (database: Database) =>
  database.script(`
    DELETE FROM activity_tracks WHERE activity_id IN (SELECT id FROM activities WHERE activity_type = 'journal');
    UPDATE activities SET activity_type = 'hiking', source_id = 'journal', recorded_live = 0, duration_secs = 0,
      distance_m = 0, ascent_m = 0, descent_m = 0, name = 'Evening on ' || (
        SELECT name FROM activity_fells WHERE activity_id = activities.id AND position = 0)
    WHERE activity_type = 'journal'`);

/** Adds highlights, companions on two walks, and saved activities of other people. */
function markHighlights(database: Database, rowan: number) {
  const own = (hill: string) =>
    database.first<{ id: number }>(
      'SELECT id FROM activities JOIN activity_fells ON activity_id = id WHERE user_id = ? AND activity_fells.name = ?',
      rowan,
      hill,
    )!.id;
  for (const hill of ['Blencathra', 'Harrison Stickle', 'Bowfell']) {
    database.update('activities', own(hill), { highlighted: true });
  }
  const { moira, sian } = walkerIds(database);
  for (const [hill, companion] of [
    ['Ben Nevis', moira],
    ['Yr Wyddfa (Snowdon)', sian],
  ] as const) {
    database.insert('activity_participants', {
      activity_id: own(hill),
      user_id: companion,
      status: 'accepted',
    });
  }
  database.run(
    `INSERT INTO activity_saves (user_id, activity_id)
     SELECT ?1, id FROM activities WHERE user_id <> ?1 AND completed AND NOT is_private ORDER BY start_time DESC LIMIT 5`,
    rowan,
  );
}

/** Puts three short walks into the bin: deleted half a day, four days and six days ago. */
function fillBin(database: Database, rowan: number) {
  const shortest = database.all<{ id: number }>(
    `SELECT id FROM activities WHERE user_id = ? AND id NOT IN (SELECT activity_id FROM photos)
       AND id NOT IN (SELECT activity_id FROM activity_comments) ORDER BY distance_m LIMIT 3`,
    rowan,
  );
  for (const [at, { id }] of shortest.entries()) {
    database.update('activities', id, { deleted_at: daysAgo([0.5, 4.1, 6.2][at]!) });
  }
}

/** Adds a notification that says the older activities were imported. */
function notifyOfImport(database: Database, rowan: number) {
  const imported = database.all<{ id: number }>(
    'SELECT id FROM activities WHERE user_id = ? AND start_time < ? ORDER BY start_time DESC',
    rowan,
    daysAgo(140),
  );
  database.insert('notifications', {
    user_id: rowan,
    type: 'import_complete',
    message: `${imported.length} activities imported`,
    metadata: JSON.stringify({ routeIds: imported.map(({ id }) => id), source: 'strava' }),
    is_read: true,
    created_at: daysAgo(139),
  });
}

/** Adds diagnostics for the last recordings. The demonstration account may see them. */
function addRecordingReports(database: Database, rowan: number) {
  const walks = database.all<{ id: number; start_time: string; distance_m: number; duration_secs: number }>(
    `SELECT id, start_time, distance_m, duration_secs FROM activities
     WHERE user_id = ? AND completed AND source_id IS NULL AND deleted_at IS NULL ORDER BY start_time DESC LIMIT 4`,
    rowan,
  );
  for (const [at, { id, start_time, distance_m, duration_secs }] of walks.entries()) {
    const counts = { pointsAccepted: Math.round(duration_secs / 4), pointsRejected: 9 * at };
    database.run(
      `INSERT INTO recording_diagnostics
         (id, user_id, status, started_at, last_heartbeat_at, activity_id, latest_payload, summary)
       VALUES (?, ?, 'finished', ?, ?, ?, ?, ?)`,
      randomUUID(),
      rowan,
      start_time,
      new Date(Date.parse(start_time) + duration_secs * 1000).toISOString(),
      id,
      JSON.stringify({
        ...counts,
        distanceMetres: distance_m,
        rejections: at ? { accuracy: 7 * at, speed: 2 * at } : {},
      }),
      JSON.stringify({
        acceptedPoints: counts.pointsAccepted,
        rejectedPoints: counts.pointsRejected,
        distanceMetres: distance_m,
      }),
    );
  }
}
