import type { Database } from '../core/database';

/** Every page that shows a user's totals uses this, so that they agree. */
export const totalsOf = (database: Database, userId: number, viewerId = userId) =>
  database.first<{ distanceM: number; ascentM: number; activities: number; hills: number }>(
    `SELECT coalesce(sum(distance_m), 0) AS distanceM, coalesce(sum(ascent_m), 0) AS ascentM,
       count(*) AS activities,
       (SELECT count(DISTINCT hill) FROM summits_seen WHERE user_id = ?1 AND viewer_id = ?2) AS hills
     FROM activities_seen WHERE user_id = ?1 AND viewer_id = ?2 AND completed`,
    userId,
    viewerId,
  )!;
