import type { Database } from '../core/database';

/**
 * `summits` has a row for each time that somebody stood on a hill: `user_id`, `hill` (its name), `reached_at` and
 * `activity_id`. Companions stood there too, unless they have recorded that day themselves. A hill marked by hand has
 * no `activity_id`, and counts only as long as no walk leads over it: the mark says that it was climbed, not when.
 *
 * `summits_seen` has those that a viewer may know of: a walk that is kept from them doesn't tell its hills either, nor
 * does it take a mark away.
 */
export function createSummitView(database: Database) {
  database.script(`
    CREATE TEMP VIEW walked_summits AS
      WITH own AS (
        SELECT user_id, activity_fells.name AS hill, start_time AS reached_at, activities.id AS activity_id
        FROM activities JOIN activity_fells ON activity_id = activities.id
        WHERE completed AND deleted_at IS NULL AND NOT is_tagged
      )
      SELECT * FROM own
      UNION ALL
      SELECT activity_participants.user_id, hill, reached_at, activity_id
      FROM activity_participants JOIN own USING (activity_id)
      WHERE status = 'accepted' AND NOT EXISTS (
        SELECT 1 FROM own AS theirs WHERE theirs.user_id = activity_participants.user_id
          AND theirs.hill = own.hill AND date(theirs.reached_at) = date(own.reached_at)
      );
    CREATE TEMP VIEW summits AS
      SELECT * FROM walked_summits
      UNION ALL
      SELECT user_id, hill, reached_at, NULL FROM marked_summits
      WHERE (user_id, hill) NOT IN (SELECT user_id, hill FROM walked_summits);
    CREATE TEMP VIEW walked_summits_seen AS
      SELECT viewers.id AS viewer_id, walked_summits.* FROM walked_summits JOIN users AS viewers
      WHERE viewers.id = walked_summits.user_id OR EXISTS (
        SELECT 1 FROM activities_seen WHERE viewer_id = viewers.id AND activities_seen.id = activity_id
      );
    CREATE TEMP VIEW summits_seen AS
      SELECT * FROM walked_summits_seen
      UNION ALL
      SELECT viewers.id, user_id, hill, reached_at, NULL FROM marked_summits JOIN users AS viewers
      WHERE NOT EXISTS (
        SELECT 1 FROM walked_summits_seen AS walked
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

/** Tells of a hill's name how often and when somebody stood on it. */
export function summitStates(database: Database, userId: number) {
  const rows = database.all<{ hill: string; reached_at: string; times: number; walks: number }>(
    `SELECT hill, max(reached_at) AS reached_at, count(*) AS times, count(activity_id) AS walks
     FROM summits WHERE user_id = ? GROUP BY hill`,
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
  /** Null without a walk, and for a companion's that has become private since. */
  name: string | null;
  distance_m: number;
  ascent_m: number;
  activity_type: string;
}

/** Every time that somebody stood on one hill, the latest first. */
export const ascentsOf = (database: Database, userId: number, hill: string) =>
  database
    .all<AscentRow>(
      `SELECT reached_at, activity_id, name, distance_m, ascent_m, activity_type
       FROM summits LEFT JOIN activities_seen AS activities ON activities.id = activity_id AND viewer_id = ?1
       WHERE summits.user_id = ?1 AND hill = ?2 ORDER BY reached_at DESC`,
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
