import type { Database } from '../core/database';
import { type App, type Core, Refusal } from '../core/http';
import { addOnce } from '../core/idempotency';
import { readBody } from '../core/input';
import { invite } from './participants';
import { type Activity, ownActivity } from './store';

const SHARED_HILLS = `(SELECT count(*) FROM activity_fells AS theirs JOIN activity_fells AS mine ON mine.name = theirs.name
   WHERE theirs.activity_id = others.id AND mine.activity_id = ?1)`;

/** People who were on the same hills that day, except those whom the owner has invited or dismissed. */
export const companionsOf = (database: Database, activity: Activity) =>
  database
    .all<{ id: number; name: string; image: string | null; shared: number; all_hills: number }>(
      `SELECT people.id, people.name, people.image, max(${SHARED_HILLS}) AS shared,
         (SELECT count(*) FROM activity_fells WHERE activity_id = ?1) AS all_hills
       FROM activities_seen AS others JOIN users AS people ON people.id = others.user_id
       WHERE others.viewer_id = ?2 AND others.user_id <> ?2 AND others.completed
         AND date(others.start_time) = date(?3) AND ${SHARED_HILLS} > 0
         AND people.id NOT IN (SELECT user_id FROM activity_participants WHERE activity_id = ?1)
         AND people.id NOT IN (SELECT user_id FROM companion_dismissals WHERE activity_id = ?1)
       GROUP BY people.id ORDER BY shared DESC, people.name`,
      activity.id,
      activity.user_id,
      activity.start_time,
    )
    .map(({ id, name, image, shared, all_hills }) => ({
      id: String(id),
      userName: name,
      userImage: image,
      matchScore: Math.min(1, shared / all_hills),
    }));

/** Other users who have been up any of this activity's hills. */
export const routeCommunityOf = (database: Database, activity: Activity, viewerId: number) =>
  database
    .all<{ id: number; name: string; image: string | null }>(
      `SELECT DISTINCT people.id, people.name, people.image
       FROM activities_seen AS others JOIN users AS people ON people.id = others.user_id
       WHERE others.viewer_id = ?2 AND others.user_id <> ?3 AND others.completed AND others.id IN (
         SELECT activity_id FROM activity_fells WHERE name IN (SELECT name FROM activity_fells WHERE activity_id = ?1)
       )
       ORDER BY people.name LIMIT 12`,
      activity.id,
      viewerId,
      activity.user_id,
    )
    .map(({ id, name, image }) => ({ id: String(id), userName: name, userImage: image }));

export function registerCompanions(app: App, { database, requireUser }: Core) {
  app.post('/api/mobile/activity/:id{[0-9]+}/companion-suggestions', requireUser, async (context) => {
    const { action, suggestionId } = await readBody(context);
    const activity = ownActivity(database, Number(context.req.param('id')), context.get('user').id);
    addOnce(database, context, {
      add() {
        const person = companionsOf(database, activity).find(({ id }) => id === suggestionId);
        if (!person) throw new Refusal(404, 'You have already answered this suggestion.');
        const decided = { activity_id: activity.id, user_id: Number(person.id) };
        if (action === 'accept') return invite(database, activity.id, activity.user_id, Number(person.id));
        if (action === 'dismiss') return database.insert('companion_dismissals', decided);
        throw new Refusal(400, 'A suggestion can be accepted or dismissed.');
      },
    });
    return context.json({ success: true });
  });
}
