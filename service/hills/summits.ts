import type { Database } from '../core/database';

/**
 * `summits` has a row for each time that somebody stood on a hill: `user_id`, `hill` (its name), `reached_at` and
 * `activity_id`, which is null where they marked the hill without a walk. Companions stood there too.
 */
export function createSummitView(database: Database) {
  database.script(`
    CREATE TEMP VIEW summits AS
      SELECT user_id, hill, reached_at, NULL AS activity_id FROM marked_summits
      UNION ALL
      SELECT user_id, activity_fells.name, start_time, activities.id
      FROM activities JOIN activity_fells ON activity_id = activities.id
      WHERE completed AND deleted_at IS NULL
      UNION ALL
      SELECT activity_participants.user_id, activity_fells.name, start_time, activities.id
      FROM activity_participants JOIN activities ON activities.id = activity_participants.activity_id
      JOIN activity_fells ON activity_fells.activity_id = activities.id
      WHERE status = 'accepted' AND completed AND deleted_at IS NULL`);
}
