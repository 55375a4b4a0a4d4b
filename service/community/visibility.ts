import type { Database } from '../core/database';

/** Columns of an activity that its owner can hide, with the setting for each. */
const HIDEABLE_COLUMNS = new Map([
  ['distance_m', 'distance'],
  ['ascent_m', 'ascent'],
  ['descent_m', 'ascent'],
  ['duration_secs', 'duration'],
]);

/**
 * The columns of an activity as the viewer may see them. Others never get a plan's waypoints: the first one
 * may be the owner's home, which is cut off the line.
 */
const columnsShown = (database: Database) =>
  database.all<{ name: string }>('PRAGMA table_info(activities)').map(({ name }) => {
    const shownIf = (condition: string, otherwise: string) =>
      `iif(viewer_id = user_id OR ${condition}, activities.${name}, ${otherwise}) AS ${name}`;
    if (name === 'waypoints') return shownIf('0', "'[]'");
    const setting = HIDEABLE_COLUMNS.get(name);
    return setting ? shownIf(`coalesce(visibility_settings ->> '${setting}', 1)`, '0') : `activities.${name}`;
  });

/** Whether either of two people has blocked the other. */
export const areBlocked = (one: string, other: string) => `EXISTS (
  SELECT 1 FROM blocks
  WHERE (blocker_id = ${one} AND blocked_id = ${other}) OR (blocker_id = ${other} AND blocked_id = ${one})
)`;

/**
 * Creates the views that decide who may see what. Everything that shows people or activities reads them, with
 * the viewer's id as `viewer_id` (`VISITOR` when nobody is signed in):
 *
 * - `people_seen`: the rows of `users`, without people whom the viewer has blocked or who have blocked the
 *   viewer. `is_open` tells whether the viewer may also see what this person does.
 * - `activities_shown`: the rows of `activities` outside the bin, without the details that their owner hides.
 *   It also has activities that this viewer may not open, so a query has to check that itself.
 * - `activities_seen`: the activities that the viewer may see. These are their own, and others that aren't
 *   private, if the owner is open to the viewer or has invited them.
 * - `guests_seen`: the people who may appear on an activity (`activity_id`): as companions, or with likes and
 *   comments. People whom the owner has blocked appear to nobody, because the owner couldn't see and delete
 *   their comments.
 * - `follows_seen`: who follows whom, among the people whom the viewer can see.
 *
 * The views are temporary and created at each start, so a change here needs no migration.
 */
export function createVisibilityViews(database: Database) {
  database.script(`
    CREATE TEMP VIEW people_seen AS
      SELECT viewers.id AS viewer_id, users.*,
        users.id = viewers.id OR NOT coalesce(users.settings ->> 'isPrivate', 0) OR EXISTS (
          SELECT 1 FROM follows
          WHERE follower_id = viewers.id AND followed_id = users.id AND status = 'accepted'
        ) AS is_open
      FROM users JOIN (SELECT id FROM users UNION ALL SELECT 0) AS viewers
      WHERE users.closed_at IS NULL AND (users.email_verified OR users.id = viewers.id)
        AND NOT ${areBlocked('viewers.id', 'users.id')};
    CREATE TEMP VIEW activities_shown AS
      SELECT people_seen.viewer_id, is_open, ${columnsShown(database)}
      FROM activities JOIN people_seen ON people_seen.id = activities.user_id
      WHERE deleted_at IS NULL;
    CREATE TEMP VIEW activities_seen AS
      SELECT * FROM activities_shown AS activities
      WHERE viewer_id = user_id OR (NOT is_private AND (is_open OR EXISTS (
        SELECT 1 FROM activity_participants
        WHERE activity_id = activities.id AND activity_participants.user_id = viewer_id AND status <> 'declined'
      )));
    CREATE TEMP VIEW guests_seen AS
      SELECT people_seen.*, activities.id AS activity_id FROM activities JOIN people_seen
      WHERE NOT ${areBlocked('people_seen.id', 'activities.user_id')};
    CREATE TEMP VIEW follows_seen AS
      SELECT follower.viewer_id, follows.* FROM follows
      JOIN people_seen AS follower ON follower.id = follower_id
      JOIN people_seen AS followed ON followed.id = followed_id AND followed.viewer_id = follower.viewer_id
      WHERE status = 'accepted'`);
}
