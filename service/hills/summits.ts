import type { Database } from '../core/database';

/**
 * Creates the view `summits_seen`. It has a row for each time that a user reached a hill, as far as the viewer
 * may know: `viewer_id`, `user_id`, `hill` (the hill's name), `reached_at` and `activity_id`.
 *
 * - The companions on a walk reach its hills too.
 * - When several people recorded the same day, a user's summits come from one person's recordings only: the
 *   user's own, if there are any.
 * - A hill that was marked by hand has no `activity_id`. It only counts while no walk leads over it, because
 *   the mark says that the user has climbed the hill, not when.
 * - A walk that is hidden from the viewer adds no rows. It also replaces none, because a missing row would
 *   reveal it.
 */
export function createSummitView(database: Database) {
  database.script(`
    CREATE TEMP VIEW walked_summits AS
      SELECT viewers.id AS viewer_id, walkers.user_id, activity_fells.name AS hill, start_time AS reached_at,
        activities.id AS activity_id, activities.user_id = walkers.user_id AS is_own, activities.user_id AS recorder_id
      FROM (
        SELECT id AS activity_id, user_id FROM activities
        UNION ALL
        SELECT activity_id, user_id FROM activity_participants WHERE status = 'accepted'
      ) AS walkers
      JOIN activities ON activities.id = walkers.activity_id
      JOIN activity_fells ON activity_fells.activity_id = activities.id
      JOIN users AS viewers
      WHERE completed AND deleted_at IS NULL AND NOT is_tagged AND (viewers.id = walkers.user_id OR EXISTS (
        SELECT 1 FROM activities_seen WHERE viewer_id = viewers.id AND activities_seen.id = activities.id
      ));
    CREATE TEMP VIEW summits_seen AS
      SELECT viewer_id, user_id, hill, reached_at, activity_id FROM walked_summits AS walked
      WHERE is_own OR NOT EXISTS (
        SELECT 1 FROM walked_summits AS same
        WHERE same.viewer_id = walked.viewer_id AND same.user_id = walked.user_id AND same.hill = walked.hill
          AND date(same.reached_at) = date(walked.reached_at)
          AND (same.is_own OR same.recorder_id < walked.recorder_id)
      )
      UNION ALL
      SELECT viewers.id, user_id, hill, reached_at, NULL FROM marked_summits JOIN users AS viewers
      WHERE NOT EXISTS (
        SELECT 1 FROM walked_summits AS walked
        WHERE viewer_id = viewers.id AND walked.user_id = marked_summits.user_id AND walked.hill = marked_summits.hill
      )`);
}

export interface SummitState {
  isBagged: boolean;
  /** Marked by hand, and never reached on a recorded walk. */
  isManual: boolean;
  baggedAt: string | null;
  bagCount: number;
}

const NEVER: SummitState = { isBagged: false, isManual: false, baggedAt: null, bagCount: 0 };

/** Returns a function that takes a hill's name and returns how often and when the user has reached it. */
export function summitStates(database: Database, userId: number) {
  const rows = database.all<{ hill: string; reached_at: string; times: number; walks: number }>(
    `SELECT hill, max(reached_at) AS reached_at, count(*) AS times, count(activity_id) AS walks
     FROM summits_seen WHERE user_id = ?1 AND viewer_id = ?1 GROUP BY hill`,
    userId,
  );
  const states = new Map(
    rows.map(({ hill, reached_at, times, walks }): [string, SummitState] => [
      hill,
      { isBagged: true, isManual: walks === 0, baggedAt: reached_at, bagCount: times },
    ]),
  );
  return (hill: string) => states.get(hill) ?? NEVER;
}

interface AscentRow {
  reached_at: string;
  activity_id: number | null;
  /** Null when the hill was marked by hand, or when a companion's walk has become private. */
  name: string | null;
  distance_m: number;
  ascent_m: number;
  activity_type: string;
}

/** All of the user's ascents of one hill, latest first. */
export const ascentsOf = (database: Database, userId: number, hill: string) =>
  database
    .all<AscentRow>(
      `SELECT reached_at, activity_id, name, distance_m, ascent_m, activity_type
       FROM summits_seen AS summits
       LEFT JOIN activities_seen AS activities ON activities.id = activity_id AND activities.viewer_id = ?1
       WHERE summits.user_id = ?1 AND summits.viewer_id = ?1 AND hill = ?2 ORDER BY reached_at DESC`,
      userId,
      hill,
    )
    .map((row) => ({
      id: row.activity_id ?? 'by-hand',
      baggedAt: row.reached_at,
      isManual: row.activity_id === null,
      route:
        row.name === null
          ? null
          : {
              id: row.activity_id,
              name: row.name,
              distance: row.distance_m,
              ascent: row.ascent_m,
              activityType: row.activity_type,
            },
    }));
