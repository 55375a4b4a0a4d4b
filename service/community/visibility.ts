import type { Database } from '../core/database';

/** What an owner can keep from others of an activity, with the setting that does so. */
const KEPT = new Map([
  ['distance_m', 'distance'],
  ['ascent_m', 'ascent'],
  ['descent_m', 'ascent'],
  ['duration_secs', 'duration'],
]);

/** The columns of an activity for a viewer. A plan's waypoints begin on a doorstep, where its line is cut. */
const columnsShown = (database: Database) =>
  database.all<{ name: string }>('PRAGMA table_info(activities)').map(({ name }) => {
    const shownIf = (condition: string, otherwise: string) =>
      `iif(viewer_id = user_id OR ${condition}, activities.${name}, ${otherwise}) AS ${name}`;
    if (name === 'waypoints') return shownIf('0', "'[]'");
    const setting = KEPT.get(name);
    return setting ? shownIf(`coalesce(visibility_settings ->> '${setting}', 1)`, '0') : `activities.${name}`;
  });

/** Whether either of two people has blocked the other. */
export const areApart = (one: string, other: string) => `EXISTS (
  SELECT 1 FROM blocks
  WHERE (blocker_id = ${one} AND blocked_id = ${other}) OR (blocker_id = ${other} AND blocked_id = ${one})
)`;

/**
 * The one rule for who may see what. Everything that shows people or activities reads these views, with the viewer's
 * id as `viewer_id` (`VISITOR` for nobody signed in):
 *
 * - `people_seen`: the rows of `users`, without those whom the viewer blocked or who blocked them. `is_open` tells
 *   whether the viewer may see what this person does, not just that they exist.
 * - `activities_shown`: the rows of `activities` outside the bin, without what their owner keeps from the viewer. Not
 *   all of them are for the viewer at all.
 * - `activities_seen`: those that are: one's own, those of open people that aren't private, and those that the viewer
 *   was invited to.
 * - `guests_seen`: the rows of `people_seen` who may show at an activity (`activity_id`): as companions, by likes and
 *   comments. Whom its owner has blocked shows to nobody there, since the owner can't take away what they don't see.
 * - `follows_seen`: who follows whom, of the people in the viewer's sight.
 *
 * The views belong to the connection, so that a change here is in force at the next start.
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
        AND NOT ${areApart('viewers.id', 'users.id')};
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
      WHERE NOT ${areApart('people_seen.id', 'activities.user_id')};
    CREATE TEMP VIEW follows_seen AS
      SELECT follower.viewer_id, follows.* FROM follows
      JOIN people_seen AS follower ON follower.id = follower_id
      JOIN people_seen AS followed ON followed.id = followed_id AND followed.viewer_id = follower.viewer_id
      WHERE status = 'accepted'`);
}
