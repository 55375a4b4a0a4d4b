import type { Context } from 'hono';
import type { App, Core, Env } from '../core/http';
import { pageAccessOf } from './pageAccess';

interface MemoryRow {
  id: number;
  caption: string | null;
  created_at: string;
  activity_id: number;
  name: string;
  activity_type: string;
  start_time: string;
  location_name: string | null;
  hills: string;
}

/** The photos of one user's activities, newest walk first. */
export function registerMemories(app: App, { database, requireUser }: Core) {
  function reply(context: Context<Env>, ownerId: number) {
    const viewerId = context.get('user').id;
    const { name, locked } = pageAccessOf(database, ownerId, viewerId, 'showJournals');
    const rows = database.all<MemoryRow>(
      `SELECT photos.id, photos.caption, photos.created_at, activity_id, name, activity_type, start_time,
         location_name, (SELECT json_group_array(activity_fells.name) FROM activity_fells
           WHERE activity_fells.activity_id = photos.activity_id) AS hills
       FROM photos JOIN activities_seen ON activities_seen.id = activity_id
       WHERE user_id = ?1 AND viewer_id = ?2 AND media_type LIKE 'image/%'
         AND (?1 = ?2 OR coalesce(visibility_settings ->> 'photos', 1))
       ORDER BY start_time DESC, photos.position, photos.id`,
      ownerId,
      viewerId,
    );
    return context.json({ name, locked, photos: locked ? [] : rows.map(photoReply) });
  }

  app.get('/api/mobile/account/memories', requireUser, (context) => reply(context, context.get('user').id));
  app.get('/api/mobile/users/:id{[0-9]+}/memories', requireUser, (context) =>
    reply(context, Number(context.req.param('id'))),
  );
}

const photoReply = (row: MemoryRow) => ({
  id: row.id,
  url: `/api/photos/${row.id}/content`,
  caption: row.caption,
  createdAt: row.created_at,
  route: {
    id: row.activity_id,
    name: row.name,
    activityType: row.activity_type,
    activityDate: row.start_time,
    locationName: row.location_name,
    hillNames: JSON.parse(row.hills),
  },
});
